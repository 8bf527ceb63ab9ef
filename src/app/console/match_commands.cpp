// The console's commands for matches: how the next ones are, and what happens to the one that runs. Only matches on
// this device can be ended here: for others the server has the last word.
#include "app/battle_state.h"
#include "app/coach_battle_state.h"
#include "app/console/window_gm.h"
#include "app/game_manager.h"
#include "coach/match/game_match.h"
#include "config/cells.h"
#include "core/timers.h"
#include "football/quick_battle.h"
#include "football/sync_setting.h"
#include "match/kinds/benches/property_practice.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/touch_areas.h"
#include "net/protocol/achievement_messages.h"
#include "net/services/online.h"
#include "net/transport/talk.h"

using engine::Handle;

static GameManager& game() { return GameManager::Singleton(); }

/// Null when none is played.
static GameMatch* runningMatch() {
    // The any is a copy held here, and the pointer cast gives null for a param that is absent or
    // of another type, where the reference form would throw. What is returned is the match pointer
    // read out of it, so it stays usable after the copy is gone.
    const std::any param = GameBattleState::windowParam();
    const auto* const shown = std::any_cast<MatchShown>(&param);
    return shown && game().CheckCurrentGameState(GameStateEnum::Battle) ? shown->match : nullptr;
}

/// "12", or "3_7" for all of them.
static void achieveStages(const std::string& text) {
    // A single number serves as both ends: "12" sends one message, "3_7" sends five, and "7_3"
    // sends none, as the loop does not start.
    const auto ends = splitAt(text, '_');
    const int first = listedNumber(ends[0]), last = ends.size() > 1 ? listedNumber(ends[1]) : first;
    if (!GameOnlineManager::MainConnection) return;
    // The counter is wider than the ends. With an int, a last stage at the top of its range would
    // overflow on the final step instead of ending the loop.
    for (int64_t stage = first; stage <= last; ++stage)
        talk::say(*GameOnlineManager::MainConnection, msg_struct::C2SStageAchieve{.StageID = int(stage)});
}

/// Sends the teams home.
static void leave(WindowGM& console, GameMatch& match) {
    // Callers write the score first: both endWithScore and win set the teams and then come here.
    // The half is marked as over before GameOver runs, and the change to Leave follows.
    match.halfState = HalfType::Over;
    match.GameOver();
    match.changeState(MatchStateEnum::Leave, TeamCamp::A);
    console.hidePanel();
}

// "2:1" gives side A two and side B one. A text without exactly two parts changes nothing, and the
// match goes on.
static void endWithScore(WindowGM& console, GameMatch& match, const std::string& text) {
    const auto parts = splitAt(text, ':');
    if (parts.size() != 2) return;
    // A part that is no whole number counts as 0, so "3:x" ends the match 3:0.
    const int scores[] = {wholeNumber<int>(parts[0]).value_or(0), wholeNumber<int>(parts[1]).value_or(0)};
    MatchTeam* const teams[] = {match.TeamA.get(), match.TeamB.get()};
    for (int i = 0; i < 2; ++i) {
        // The score is kept twice, on the team and in its statistics, and both get the same value
        // here so that they agree.
        teams[i]->score = teams[i]->statiticsData->goalCount = scores[i];
        // This takes the other side's number: after "2:1", A holds 1 and B holds 2.
        teams[i]->statiticsData->foulCount = scores[1 - i];
    }
    leave(console, match);
}

// Unlike endWithScore, this goes by play team and opponent, not by sides A and B, so it holds
// whichever side the player has. The numbers are drawn with the match's own random.
static void win(WindowGM& console, GameMatch& match) {
    const QuickScore score = drawQuickScore(1, match.random);
    match.GetPlayTeam()->score = score.own;
    match.GetOpponentTeam()->score = score.other;
    leave(console, match);
}

/// 0 to 9 are the places of side A, 10 to 19 those of side B.
static void tellKit(const GameMatch& match, int number) {
    // In C++ the remainder of a negative number is negative too: -3 % 10 is -3, which is no place
    // in a formation.
    if (number < 0) return;
    // 13 is place 3 of side B. Numbers from 20 up fall to side A by their last digit, so 25 is its
    // place 5.
    const MatchTeam& team = number >= 10 && number < 20 ? *match.TeamB : *match.TeamA;
    const Player* const player = team.GetPlayer(FormationPoint(number % 10));
    const MatchRender* const render = GameBattleState::Instance->renderer();
    const PlayerRender* const seen = player && render ? render->getPlayerRender(*player) : nullptr;
    if (!seen || !seen->root()) return;
    for (const Handle<engine::ShownSkin>& skin : seen->root()->all<engine::ShownSkin>(engine::Inactive::skip)) {
        // back() on an empty list is undefined, so a skin without materials is passed over. Of
        // several materials the last is taken as the kit.
        if (skin->materials.empty()) continue;
        const engine::Material& kit = *skin->materials.back();
        if (const colour now = kit.get<colour>("_AlbedoColor"); kit.has("_AlbedoColor"))
            XLogger::LogFormat("{0} _AlbedoColor RGBA({1:F3}, {2:F3}, {3:F3}, {4:F3})", kit.name, now.r, now.g, now.b,
                               now.a);
        for (const char* property : {"_Albedo", "_MixMap", "_Normalmap"}) {
            // A property the material lacks is passed over silently; one it has but with no
            // texture set is logged as missing.
            if (!kit.has(property)) continue;
            const auto texture = kit.get<engine::Asset<engine::Texture>>(property);
            if (texture)
                XLogger::LogFormat("{0} {1} {2} {3}x{4}", kit.name, property, texture->name, texture->width(),
                                   texture->height());
            else XLogger::LogFormat("{0} 没有 {1}", kit.name, property);
        }
    }
}

static void showPlayers(bool isShown) {
    const uint32_t players = engine::sightOf("player");
    const Handle<engine::Node> cameras = engine::findNode("cameraset");
    if (!cameras) return;
    // Cameras that are switched off are changed as well, so one that comes on later agrees with
    // the rest. Just the player bits move: with players at 0100, hiding turns 0111 into 0011, and
    // showing brings back 0111.
    for (const Handle<engine::Camera>& camera : cameras->all<engine::Camera>(engine::Inactive::see))
        camera->lens.sees = isShown ? camera->lens.sees | players : camera->lens.sees & ~players;
}

/// Half a match with one length of frames and half with another would be no match.
static void setFrameLength(int milliseconds) {
    if (GameBattleState::Instance) XLogger::LogError("the length of logic frames cannot change during a match");
    else SyncSetting::set(milliseconds);
}

// The match is looked up at the press, not when the button is made, so a press after it has gone
// does nothing. `running` lives to the end of the scope and so spans the call on the match.
static void endCoachMatch() {
    CGameMatch* const match = CoachGameBattleState::Instance ? CoachGameBattleState::Instance->playedMatch() : nullptr;
    if (!match) return;
    const RunningCoachMatch running(*match);
    match->TerminateAndLeave();
}

static void playCoachClip(const std::string& name) {
    CGameMatch* const match = CoachGameBattleState::Instance ? CoachGameBattleState::Instance->playedMatch() : nullptr;
    if (!match) return;
    const RunningCoachMatch running(*match);
    match->PlayHDByEditor(name, coach::HDMirrorType::None);
}

/// "3010" or "3010:0.5:1": a touch, and from 0 to 1 how far across and along its box the ball lies.
static void trainTouch(MatchPractice_Property& bench, const std::string& text) {
    const auto parts = splitAt(text, ':');
    // A part left out means the middle: "3010:0.2" gives 0.2 across and one half along.
    const auto share = [&](size_t at) { return parts.size() > at ? XNumber::Parse(parts[at]) : XNumber::half; };
    const int id = wholeNumber<int>(parts[0]).value_or(0);
    const auto* const row = DribbleAreaDataModule::Instance().GetDribbleCfg(DribbleCfgType::Train, id);
    if (!bench.trainTouch({.data = row, .dirFactor = XNumber::half, .xParam = share(1), .zParam = share(2)}))
        XLogger::LogError("match/DribbleTrainKickAreaData has no touch " + text);
}

/// "4000:20:15": a touch, the speed of the kick, and degrees upwards.
static void trainKick(MatchPractice_Property& bench, const std::string& text) {
    const auto parts = splitAt(text, ':');
    // Here a part left out becomes a default XNumber, not one half as in trainTouch.
    const auto number = [&](size_t at) { return parts.size() > at ? XNumber::Parse(parts[at]) : XNumber(); };
    const auto* const touch = Area3DDataModule::Instance().getConfig(wholeNumber<int>(parts[0]).value_or(0));
    // The fields stand in another order than the text: "4000:20:15" is speed 20 and angle 15.
    if (!bench.trainKick({.touch = touch, .vAngle = number(2), .kickMaxSpeed = number(1), .forceOnGround = true}))
        XLogger::LogError("match/Area3DData has no touch " + text);
}

/// "4000:5": a touch, and the speed of the ball afterwards.
static void trainSteal(MatchPractice_Property& bench, const std::string& text) {
    const auto parts = splitAt(text, ':');
    const auto* const touch = Area3DDataModule::Instance().getConfig(wholeNumber<int>(parts[0]).value_or(0));
    // "4000" alone kicks with speed 5, "4000:8" with 8.
    if (!bench.trainSteal({.touch = touch, .kickSpeed = parts.size() > 1 ? XNumber::Parse(parts[1]) : 5}))
        XLogger::LogError("match/Area3DData has no touch " + text);
}

/// "2100:12:90": a touch, how fast the ball comes from ahead, and degrees to where he takes it along.
static void trainStop(MatchPractice_Property& bench, const std::string& text) {
    const auto parts = splitAt(text, ':');
    const auto number = [&](size_t at) { return parts.size() > at ? XNumber::Parse(parts[at]) : XNumber(); };
    const auto* const touch = Area3DDataModule::Instance().getConfig(wholeNumber<int>(parts[0]).value_or(0));
    const XNumber turn = number(2);
    // The circle is cut into 24 sectors of 15 degrees, counted from 1. A turn of 90 gives 90 / 15
    // + 1 = 7; -30 is first made 330 and gives 23. A full 360 would give 25, which the minimum
    // below brings back to 24.
    const int sector = int((turn < 0 ? turn + 360 : turn) / 15) + 1;
    if (!bench.trainStop({.touch = touch, .kickDir = XVector3::right.rotate(turn), .outDir = std::min(sector, 24),
                          .ballVelocity = XVector3::left * number(1)}))
        XLogger::LogError("match/Area3DData has no touch " + text);
}

// Which entries appear is settled when the list is built, from the state the game is in then. What
// they act on is looked up again at the press, as the list can outlast the match.
static void addCommandsForNow(WindowGM& console) {
    if (game().CheckCurrentGameState(GameStateEnum::CoachBattle) && CoachGameBattleState::Instance) {
        const CGameMatch* const match = CoachGameBattleState::Instance->playedMatch();
        if (match && match->matchTimePassed > 0) console.addButton("结束比赛", endCoachMatch);
        console.addInput({"播放录像", "文件名", playCoachClip});
    }
    if (!game().CheckCurrentGameState(GameStateEnum::Battle)) return;
    // The match may have gone by the time somebody presses the button.
    const auto onMatch = [](auto act) {
        // The pack of arguments lets one wrapper serve buttons, which pass nothing, and inputs,
        // which pass their text. `act` is copied, because onMatch has returned long before the
        // press.
        return [act](const auto&... given) {
            GameMatch* const match = runningMatch();
            if (!match) return;
            // Held until `act` has returned, so it covers the whole command.
            const RunningMatch running(*match);
            act(*match, given...);
        };
    };
    const GameMatch* const match = runningMatch();
    // The cast of a null match is null too, so with no match these inputs simply stay away.
    if (dynamic_cast<const MatchPractice_Property*>(match)) {
        // The kind is tested again at the press: by then another match may run that is no practice
        // bench.
        const auto onBench = [](auto train) {
            return [train](const std::string& text) {
                if (auto* const bench = dynamic_cast<MatchPractice_Property*>(runningMatch())) train(*bench, text);
            };
        };
        console.addInput({"趟球动作训练", "3010:0.5:0.5", onBench(trainTouch)});
        console.addInput({"抢断动作训练", "4000:5", onBench(trainSteal)});
        console.addInput({"停球动作训练", "2100:12:90", onBench(trainStop)});
        console.addInput({"踢球速度训练", "4000:20:15", onBench(trainKick)});
    }
    // Even in the Battle state the match can be null. Before its clock has moved, the entries for
    // ending or winning are left out.
    const bool hasBegun = match && match->matchTimePassed > 0;
    if (hasBegun)
        console.addInput({"结束比赛", "A队比分:B队比分", onMatch([&console](GameMatch& now, const std::string& text) {
                              endWithScore(console, now, text);
                          })});
    // Just GameOver needs a match, so it alone is wrapped, and the last pair of brackets runs the
    // wrapper at once. The way back to the lobby works without one. The items are displayed anew
    // after the state has changed, since they depend on it.
    console.addButton("返回大厅", [&console, onMatch] {
        onMatch([](GameMatch& now) { now.GameOver(); })();
        game().changeStateNoLoading(GameStateEnum::Main);
        console.displayItems();
    });
    if (hasBegun) {
        // Same label as the input above, but the score stays as it stands, and the match goes
        // straight to Leave without the steps of leave().
        console.addButton("结束比赛", onMatch([&console](GameMatch& now) {
            now.changeState(MatchStateEnum::Leave, TeamCamp::A);
            console.hidePanel();
        }));
        console.addButton("赢得比赛", onMatch([&console](GameMatch& now) { win(console, now); }));
    }
    console.addInput({"查询球员衣服", "0", onMatch([](GameMatch& now, const std::string& text) {
                          // A text that is no number asks for 0, the first place of side A.
                          tellKit(now, wholeNumber<int>(text).value_or(0));
                      })});
    console.addInput({"播放录像", "文件名", onMatch([](GameMatch& now, const std::string& name) {
                          now.PlayCoachRecord(name);
                      })});
    console.addButton("设置帧率60 抗锯齿8倍", [] { engine::screen().frameRate = 60, engine::screen().samples = 8; });
    console.addBool("显示隐藏球员", showPlayers);
}

// These entries are there in every state; those that depend on the current one are added at the
// end.
void addMatchCommands(WindowGM& console) {
    console.addButton("进入record", [] { game().watchRecord(); });
    console.addBool("跳过开场动画", [](bool skips) { matchDefaults.skipOpenShow = skips; });
    console.addNumber("比赛时长设置", "300", [](int seconds) { matchDefaults.wholeTime = seconds; });
    console.addNumber("快速战斗", "0.正常战斗 1.胜利 2.失败 3.平局", [](int result) { fastEndBattle = result; });
    console.addNumber("游戏帧间隔(毫秒)", "50", setFrameLength);
    // A text input and not addNumber, whose callback takes whole numbers: a rate such as 0.5 has
    // to pass.
    console.addInput({"比赛速率", "1", [](const std::string& text) {
                          XTimeManager::Singleton().setWorldTimeScale(float(XNumber::Parse(text)));
                      }});
    console.addInput({"剧情关卡快速完成", "关卡ID", achieveStages});
    // Service and field are named by strings, which the compiler cannot check. Renaming either
    // means changing it here too.
    console.addBool("教练排位快速完成", [](bool jumps) { setServiceField("BattleService", "jumpCoachBattle", jumps); });
    console.addBool("教练模式使用本地剧本", [](bool isLocal) { game().coachBattleUseConfig = isLocal; });
    console.addBool("教练模式生成剧本", [](bool isWritten) { game().exportCoachScript = isWritten; });
    addCommandsForNow(console);
}
