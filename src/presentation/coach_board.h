#pragma once
// A coach match as coaches see it: from high above, as a board with a piece for each footballer. Under those whom both
// sides steer lie circles, over them hang their names, and now and then a word about what somebody has just done.
//
// It reads the match and never writes into it.
#include "core/event.h"
#include "engine/camera.h"
#include "football/coach.h"
#include "presentation/head_bar.h"

struct CGameMatch;
struct CPlayer;

class CoachBoard {
  public:
    /// Looks through the camera of the scene; without one there is only the board.
    explicit CoachBoard(CGameMatch& match);
    ~CoachBoard();
    CoachBoard(const CoachBoard&) = delete;

    void onRenderUpdate(float lerp);                   ///< 0: as it was a logic frame ago, 1: as it is

  private:
    struct Piece {
        const CPlayer* player;
        engine::Handle<engine::Node> node, circle;
        engine::Handle<MeshFightHeadBar> bar;
        float tipLeft = 0;                             // seconds for which the bar tells what he has done
    };
    void placeCamera() const;
    void addPiece(const CPlayer& player);
    void showNews(CoachActionEventType type, const CPlayer* player);
    void update(Piece& piece, float lerp) const;
    void updateBall(float lerp);

    CGameMatch& match;
    const engine::Handle<engine::Camera> camera;
    const engine::Handle<engine::Node> board;          // whose end takes everything along
    engine::Handle<engine::Node> ball;
    std::vector<Piece> pieces;
    Connection news;
};
