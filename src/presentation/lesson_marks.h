#pragma once
// Shows what stands on the pitch in a lesson: painted areas and lines, cones, walls, boards, small goals; and the arrow
// that points to the receiver of a pass. It reads the tutorial's obstacles and never writes into them.
#include "core/event.h"
#include "engine/shown.h"

struct MatchPractice_Newbie;
struct ObstacleBase;

class LessonMarks {
  public:
    explicit LessonMarks(const MatchPractice_Newbie& match);
    ~LessonMarks();
    void onRenderUpdate();

    /// Something that changes its colour with the obstacle's state.
    enum class Paint { area, edge, cone, arrow, solid };
    struct Part { engine::Handle<engine::ShownMesh> shown; Paint paint; };

  private:
    struct Mark {
        const ObstacleBase* obstacle;
        engine::Handle<engine::Node> node;
        std::vector<Part> parts;
        int shownState = -1;
    };
    void build();
    void paint(Mark& mark);
    void followMan(Mark& mark);
    void keepSharedCones();
    void showArrow();

    const MatchPractice_Newbie& match;
    std::vector<Mark> marks;
    engine::Handle<engine::Node> arrow;
    Connection listening;
};
