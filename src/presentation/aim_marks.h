#pragma once
// Aids for who takes or keeps a set piece on this device: a spot on the grass, a spot in the goal, and an arrow there that
// tells which way the goalkeeper will go.
#include "football/sides.h"
#include "presentation/ground_marks.h"

class AimMark {
  public:
    XVector3 position;
    /// Only for a kick of the user's own side, and if he steers it himself.
    void onEnable(TeamCamp kickCamp);
    void onDisable();
    bool isShown() const { return mark.node && mark.node->active(); }

  protected:
    AimMark(TeamCamp myCamp, ControllerType myCtrlType, const char* name, engine::Asset<engine::Mesh> mesh);
    void show(vec3 place, quat turned, float scale = 1) const;
    GroundMark mark;

  private:
    const bool isSteered;
    const TeamCamp myCamp;
};

struct AimPointOnGround : AimMark {
    AimPointOnGround(TeamCamp myCamp, ControllerType myCtrlType);
    void onRenderUpdate() const;
};

struct AimPointOnDoor : AimMark {
    AimPointOnDoor(TeamCamp myCamp, ControllerType myCtrlType);
    void onEnable(TeamCamp kickCamp);
    void setColor(bool red) const;
    void onRenderUpdate() const;
    XNumber scale = 1;
};

struct AimArrowOnDoor : AimMark {
    AimArrowOnDoor(TeamCamp myCamp, ControllerType myCtrlType);
    void onEnable(TeamCamp kickCamp, XNumber posX);
    void setPos_Z(XNumber z) { position.z = z; }
    void setCatchDirection(XVector2 way) { catchDirection = way; }     ///< aside and up; zero: none is chosen
    void onRenderUpdate() const;

  private:
    XVector2 catchDirection;
};
