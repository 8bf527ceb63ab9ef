#pragma once
// For developers: a recorded match, as it was seen. One goes back and forth in it, flies a camera from one moment to
// another, and takes pictures.
//
//     build/release/football --boot Main --window UI/PropertyTest/RecordPlayer
//
// While the window is open, or `recordSnapData` is set in data/root.json, matches keep what was seen in their records.
#include "match/game_match.h"
#include "presentation/match_camera.h"
#include "ui/framework/view.h"

/// A slider over a record: its first key moment always lies at 0.3, the second at 0.7.
struct RecordTimes {
    XNumber begin, a, b, end;
    static constexpr XNumber placeOfA = 0.3_x, placeOfB = 0.7_x;
    XNumber at(XNumber place) const;
    XNumber placeOf(XNumber time) const;
};

class RecordPlayerWindow final : public UIWindow {
  public:
    static constexpr const char* path = "UI/PropertyTest/RecordPlayer";
    /// How the camera flies through the record that is watched.
    static std::shared_ptr<FreeFlight> data;
    static void showOrHide();
    /// A whole match with all that was seen of it takes more than other files may.
    static void makeRoomForRecords();

  private:
    enum Part {
        exit,
        screenshot,
        list,
        playRecord,
        focus,
        players = 7,
        saveA = 29,
        saveB,
        playButton,
        pauseButton,
        slider,
        now,
        total,
        toA,
        toB,
        rate,
        playAB
    };
    void onOpened() override;
    void onLateUpdate() override;
    void onClose() override;
    void listRecords();
    void openRecord();
    void show(bool isShown);

    void stopTime(bool stopped);
    void play();
    void pause();
    void step();
    void loop();  ///< from the first key moment to the second, again and again
    void goTo(XNumber place) { component<engine::Slider>(slider)->set(float(place)); }
    void keep(FreeFlight::Point& point, XNumber place);
    void moveCamera();
    void takePicture();

    RecordTimes times() const { return {begin, data->pointA.time, data->pointB.time, end}; }
    XNumber begin, end;
    const GameMatch* heard = nullptr;  // whose clock the window follows
    bool isRecorded = false;           // that match is played, not watched again
    Connection clock;
    std::optional<vec2> finger;
    bool isShown = true;
};

void registerRecordPlayer();
