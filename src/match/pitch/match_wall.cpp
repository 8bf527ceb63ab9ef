#include "match/pitch/match_wall.h"

#include "core/log.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/pitch/grounds.h"
#include "math/geometry2d.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

void GoalWall::onInit() {
    normal = XVector3::Cross(Pos02 - Pos01, Pos04 - Pos01).normalized();
    right = (Pos01 - Pos04).normalized();
    up = (Pos02 - Pos01).normalized();
    width = (Pos01 - Pos04).magnitude();
    height = (Pos02 - Pos01).magnitude();
    center = (Pos01 + Pos02 + Pos03 + Pos04) / 4;
}

bool GoalWall::crossWall(XVector3 lastPos, XVector3 curPos) const {
    if (lastPos == curPos) return false;
    const XNumber before = XVector3::Dot(lastPos - center, normal), now = XVector3::Dot(curPos - center, normal);
    if ((before > 0) != (now < 0)) return false;
    const XVector3 hit = XVector3::Lerp(lastPos, curPos, before / (before - now));
    const XNumber along = XVector3::Dot(hit - Pos04, right), above = XVector3::Dot(hit - Pos01, up);
    return along >= 0 && along <= width && above >= 0 && above <= height;
}

bool GoalWall::crossWall_player(XVector2 lastPos, XVector2 curPos) const {
    if (lastPos == curPos) return false;
    const XNumber before = XVector2::Dot(lastPos - center.xz(), normal.xz());
    const XNumber now = XVector2::Dot(curPos - center.xz(), normal.xz());
    if (before <= 0 && now >= 0) return false;
    return Math2D::Point_Cross_SegmentAndSegment(lastPos, curPos, Pos01.xz(), Pos04.xz()).has_value();
}

XVector3 GoalWall::inverseDir(XVector3 dir) const {
    return right * XVector3::Dot(dir, right) + up * XVector3::Dot(dir, up) + normal * -XVector3::Dot(dir, normal);
}

// ---- all walls of a match ----

/// The name comes from a script, and must not lead to another folder. Empty when it could.
static std::string fileOfBoards(const std::string& scene) {
    std::string path = ResPath::MatchWalls;
    for (const char c : scene) {
        const char small = c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c;
        if ((small < 'a' || small > 'z') && (c < '0' || c > '9') && c != '_' && c != '-') return {};
        path += small;
    }
    return scene.empty() ? std::string() : path + ".json";
}

static std::vector<GoalWall> readBoards(const std::string& scene) {
    const std::string path = fileOfBoards(scene);
    if (path.empty()) {
        XLogger::LogError("no scene has this name: " + scene);
        return {};
    }
    try {
        const std::string text = DataFiles::loadRawString(path).value_or("");
        if (!text.empty()) return XJsonUtility::FromJson<std::vector<GoalWall>>(text, path);
    } catch (const std::exception& wrong) {
        XLogger::LogError(wrong.what());
    }
    return {};
}

MatchWall::MatchWall(GameMatch& match) : match(match) {
    for (const GoalDoor* door : {&match.comGround->leftDoor, &match.comGround->rightDoor})
        for (const DoorPlane* net : {&door->mRightPlane, &door->mBackPlane, &door->mTopPlane, &door->mLeftPlane})
            mDoorWalls.push_back({net->pos01, net->pos02, net->pos03, net->pos04});
    if (match.groundConfigData) mWalls = readBoards(match.groundConfigData->res);
    for (auto* walls : {&mDoorWalls, &mWalls})
        for (GoalWall& wall : *walls) wall.onInit();
}

void MatchWall::onLogicUpdate() {
    Football& ball = *match.ball;
    if (match.groundData->IsOut(ball.position2D()))
        for (const GoalWall& wall : mWalls) {
            if (!wall.crossWall(ball.lastPosition, ball.position)) continue;
            const XVector3 velocity = wall.inverseDir(ball.curVelocity) * XNumber::half;
            ball.resetPos(ball.lastPosition);
            ball.Kick(nullptr, velocity);
            ball.SetKickType(BallKickType::Other);
            match.playSound3D(10, ball.position);
            break;
        }
    for (Player* player : match.playerList) {
        if (match.groundData->CheckIn(player->position2D())) continue;
        for (const auto* walls : {&mWalls, &mDoorWalls})       // the goals' push comes on top of the boards'
            for (const GoalWall& wall : *walls) {
                const XVector3 last = player->motionEntity.playerLastPosition, step = player->Position3D - last;
                if (!wall.crossWall_player(last.xz(), player->position2D())) continue;
                // Along it. His movement goes on, or he would never get away from a net at his side.
                player->setPosition((last + XVector3::Project(step, wall.right)).ignoreY());
                break;
            }
    }
}
