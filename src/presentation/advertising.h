#pragma once
// The boards around a pitch show a picture, or film where the device can decode it: rows of "match/advertising_board".
#include "config/tables/surroundings.h"
#include "engine/video.h"
#include "resources/manager.h"

struct Advertising {
    static inline bool mayShowVideo = false;           ///< a match runs that is no practice, and nobody reviews the game
};

struct IAdvertisement {
    enum class Type { picture, video };
    virtual ~IAdvertisement() = default;
    virtual Type adType() const = 0;
    virtual void Init(engine::Handle<engine::Node> target) = 0;
    virtual void Play() = 0;
    virtual void Pause() {}
    virtual void Stop() {}
    virtual void Update(float /*deltaTime*/) {}
};

/// The first picture that there is.
class PictureAdvertisement : public IAdvertisement {
  public:
    Type adType() const override { return Type::picture; }
    void Init(engine::Handle<engine::Node> target) override;
    void Play() override;
    ~PictureAdvertisement() override;

  private:
    std::vector<advertising_boardConfigItem> configs;
    engine::Handle<engine::Shown> render;
    ResManger::Texture usedAdTex;
};

/// Films in turn. Each may run several times before the next, and only so often in a match.
class VideoAdvertisement : public IAdvertisement {
  public:
    struct unit {
        std::string videoName, url;
        int numPerCycle = 0, limitNum = 0;             ///< plays in a row, and altogether; 0: as many as one likes
        int totalNum = 0, numInACircle = 0;            ///< so far

        explicit unit(const advertising_boardConfigItem& row);
        bool CanPlay() const { return limitNum < 1 || totalNum < limitNum; }
        bool CanContinue() const { return numPerCycle == 0 || numInACircle < numPerCycle; }
        void AddPlayNum() { ++totalNum, ++numInACircle; }
        void Reset() { numInACircle = 0; }
    };

    Type adType() const override { return Type::video; }
    void Init(engine::Handle<engine::Node> target) override;
    void Play() override { needSwith = !units.empty(), disable = false; }
    void Pause() override { if (runningPlayer) runningPlayer->pause(); }
    void Stop() override { if (runningPlayer) runningPlayer->stop(); }
    void Update(float deltaTime) override;
    ~VideoAdvertisement() override;

    const std::vector<unit>& films() const { return units; }

  private:
    bool SwitchVideo(float deltaTime);
    size_t GetNextUnitIndex() const;

    std::vector<unit> units;
    size_t curUnitIndex = 0;
    engine::Handle<engine::VideoPlayer> runningPlayer; // null before Init, and where there are no rows
    engine::Handle<engine::Shown> board;
    bool needSwith = false;
    bool disable = false;                              ///< a single film goes on by itself
    float switchDelay = 0;                             ///< seconds until the next one
    Connection loopEnds;
};

/// On each board of a pitch's scene.
struct AdvertisingBoardController : engine::Component {
    void started() override;
    void everyFrame() override;
    void paused(bool isPaused) override { if (active) isPaused ? active->Pause() : active->Play(); }
    static bool videoIsSupported();
    FIELDS(AdvertisingBoardController)

  private:
    template <class Advertisement> void show();
    std::unique_ptr<IAdvertisement> active;
    int advertisingSetting = 0;                        // what the user has chosen: 0 pictures, 1 films
};
