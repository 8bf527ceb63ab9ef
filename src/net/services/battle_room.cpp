#include "net/services/battle_room.h"

#include "core/clock.h"
#include "core/date_text.h"
#include "core/tasks.h"
#include "net/services/battle_results.h"
#include "net/services/game_server.h"
#include "net/transport/talk.h"
#include "platform/services/client_logger.h"
#include "scripting/script.h"
#include "serialization/binary.h"

using namespace msg_struct;

// ---- frames in their order ----

bool FrameOrder::take(const FrameInfo& frame) {
    if (!callback && frame.FrameNum == next) return true;          // it is asked for again later
    if (frame.FrameNum < next) return true;            // both ways bring the same frames
    const auto place = std::ranges::lower_bound(early, frame.FrameNum, {}, &FrameInfo::FrameNum);
    if (place == early.end() || place->FrameNum != frame.FrameNum) early.insert(place, frame);
    while (!early.empty() && early.front().FrameNum == next) {
        const FrameInfo due = std::move(early.front());
        early.pop_front();
        ++next;
        if (before) before(due);
        callback(due);
    }
    return early.size() < tooMany;
}

// ---- the link ----

BattleService& BattleService::Singleton() {
    static BattleService& service = *new BattleService;            // others may call it to the very end
    return service;
}

std::string BattleService::getDateTime(int64_t serverTime) {
    return dateText("yyyy-MM-dd HH:mm:ss", std::chrono::system_clock::time_point(std::chrono::milliseconds(serverTime)));
}

template <class M> void BattleService::say(const M& message) { if (conn) talk::say(conn->tcp, message); }

void BattleService::connectBattleServer() {
    conn = std::make_unique<TUdpConnection>();
    TUdpConnection& link = *conn;
    link.EventOnTcpConnected = [this](bool success) { onTcpConnected(success); };
    link.EventOnTcpDisconnected = [this] { onTcpDisconnected(); };
    link.EventOnKcpConnected = [&link](bool) {         // by now the service may have left this link
        talk::say(link.udp, C2RsActiveKcpSession());
        link.updateUdp();
    };
    listen(link);
    room->frames.before = [this](const FrameInfo& frame) { hear(frame); };
    lastPingTime = -1;
    attemptTime = Clock::real();
    link.Connect(room->ip, room->port);
}

void BattleService::listen(TUdpConnection& link) {
    talk::listen<Rs2CEnterRoom>(link.tcp, [this](const Rs2CEnterRoom& answer) { entered(answer); });
    talk::listen<Rs2CReenterRoom>(link.tcp, [this](const Rs2CReenterRoom& answer) { entered(answer); });
    talk::listen<RS2CActiveKcpSession>(link.udp, [this](const auto&) { if (room) room->canUseUdp = true; });
    talk::listen<RS2CNotice_UniformsInfomation>(link.tcp, [this](const auto& news) { if (news.player) room->oppTeam.clothId.setProperty(news.player->clothId); });
    talk::listen<Rs2CNotice_ReadyToLoad>(link.tcp, [this](const auto&) {
        room->oppTeam.state.setProperty(BattlePlayerState::KReadyToLoad);
        if (room->ownTeam.state.getProperty() == BattlePlayerState::KReadyToLoad) changeRoomState(RoomStateE::KInLoad);
    });
    talk::listen<Rs2CNotice_LoadProcess>(link.tcp, [this](const auto& news) { if (news.player) room->oppTeam.loadProgress.setProperty(news.player->loadProcess); });
    talk::listen<Rs2CNotice_RoomState>(link.tcp, [this](const auto& news) { onRoomState(news.state); });
    talk::listen<Rs2CNotice_Chat>(link.tcp, [this](const Rs2CNotice_Chat& words) { if (game.chat) game.chat(words); });
    talk::listen<Rs2CNotice_EndBattle>(link.tcp, [this](const Rs2CNotice_EndBattle& news) {
        room->ended = news.reason;
        if (room->state.getProperty() <= RoomStateE::KAllPlayerInRoom && game.refused) return game.refused(0);
        judgeAdmit();
    });
    talk::listen<Rs2CTemporaryBattle>(link.tcp, [](const auto& answer) {
        gameServer::showErrorCode(int(answer.errCode));
    });
    talk::listen<Rs2CNotice_UnSync_Ai_Takeover>(link.tcp, [this](const auto&) { if (game.leaveToComputer) game.leaveToComputer(); });
    talk::listen<Rs2CPing>(link.tcp, [this](const Rs2CPing& answer) {
        pong(answer, tcpPingCount);
        ClientLogger::Singleton().recordTcpDelay(float(pingDelay.getProperty()));
    });
    talk::listen<Rs2CPing>(link.udp, [this](const Rs2CPing& answer) {
        pong(answer, udpPingCount);
        ClientLogger::Singleton().recordUdpDelay(float(pingDelay.getProperty()));
    });
    const auto frame = [this](TcpConnection::Body body) { takeFrame(body); };
    link.tcp.registerMsg(int(NetMsgId::Rs2CNotice_PlayFrame), frame);
    link.udp.registerMsg(int(NetMsgId::Rs2CNotice_PlayFrame), frame);
}

void BattleService::onTcpConnected(bool success) {
    if (!success) {
        if (!reconnecting) return reconnectBattle();
        close();                                       // until the player wants another attempt
        if (isRoomOver) reconnecting = false;          // unless the frames that have come are all there are
        else if (game.lost) game.lost();
        return;
    }
    lastPingTime = Clock::real();
    if (!isReconnect) return say(C2RsEnterRoom{.RoomId = room->roomId, .PlayerId = room->ownTeam.playerId});
    room->frames.forgetEarly();
    say(C2RsReenterRoom{.RoomId = room->roomId, .PlayerId = room->ownTeam.playerId, .frameNum = room->frames.next});
}

void BattleService::onTcpDisconnected() {
    if (room && conn) reconnectBattle();
}

/// The link may be calling right now: it says nothing more, and ends with this frame.
void BattleService::close() {
    if (!conn) return;
    conn->tcp.close();
    ThreadHelper::addTask([old = std::shared_ptr<TUdpConnection>(std::move(conn))] {});
}

void BattleService::reconnectBattle() {
    XLogger::LogError("reconnectBattle ...");
    isReconnect = reconnecting = true;
    room->canUseUdp = false;
    close();
    connectBattleServer();
}

void BattleService::countWaiting(int frames) {
    constexpr size_t most = 20;
    if (!room || room->isPve()) return;
    waitingFrames.resize(most + 1);
    ++waitingFrames[std::min(size_t(frames), most)];
    // All that came of a finished room is played, and the match still goes on: it makes its last frames itself.
    if (frames == 0 && isRoomOver && !reconnecting) changeRoomState(RoomStateE::KEndBattle);
}

/// The room may be calling right now, too.
void BattleService::release() {
    if (room) lastGameType = room->gameType();
    if (const std::vector<int> counts = std::exchange(waitingFrames, {}); room && !counts.empty())
        ClientLogger::Singleton().sendFrameLockStepLog(room->roomId, counts);
    if (room) ThreadHelper::addTask([old = std::move(room)] {});
    close();
    isReconnect = reconnecting = repeatsCommands = isLoaded = serverIsReady = isPlayedOut = isRoomOver = false;
    tcpPingCount = udpPingCount = 0;
    frameTime = 0;
}

// ---- the room's states ----

void BattleService::entered(const Rs2CEnterRoom& answer) {
    if (answer.Result != RoomResultCodeE::KSuccess) {
        if (game.refused) game.refused(int(answer.Result));
        return;
    }
    // The other one may have been ready before, and his news went to nobody.
    takePlaces({.roomState = RoomStateE::KAllPlayerInRoom, .home = answer.home, .away = answer.away});
    changeRoomState(RoomStateE::KAllPlayerInRoom);
    conn->ConnectKcp(answer.KcpConnID);
}

static bool isReady(const std::optional<RoomTeamInfo>& team) {
    return team && std::ranges::any_of(team->players, &RoomPlayerInfo::isReady);
}

void BattleService::entered(const Rs2CReenterRoom& answer) {
    if (answer.Result != RoomResultCodeE::KSuccess) {
        if (isPlayedOut) changeRoomState(RoomStateE::KEndBattle);      // he needs only his rewards
        else if (isRoomOver) close(), reconnecting = false;            // and the frames that have come
        else if (game.refused) game.refused(int(answer.Result));
        return;
    }
    using enum RoomStateE;
    const bool wasReady = room->ownTeam.state.getProperty() >= BattlePlayerState::KReadyToLoad;
    takePlaces(answer);
    const bool isAbandoned = room->ended && answer.roomState <= KAllPlayerInRoom;
    Reader history(answer.historyFrame);
    const std::vector<FrameInfo> missed = readHistoryFrames(history, room->frames.next);
    // A room loads once both are ready. From then on a match counts, also for who has missed it.
    const bool neverBegan = answer.roomState == KEndBattle && room->state.getProperty() <= KAllPlayerInRoom &&
                            missed.empty() && !(isReady(answer.home) && isReady(answer.away));
    if ((isAbandoned || neverBegan) && game.refused) return game.refused(0);
    if (room->ended && game.end) {
        reconnecting = false;
        judgeAdmit();
        if (room && answer.roomState == KEndBattle) changeRoomState(KEndBattle);      // no more frames will come
        return;
    }
    if (room->frames.next == 0) {
        changeRoomState(std::max(answer.roomState, KAllPlayerInRoom));     // he waits for the other one there
        if (answer.roomState >= KInBattle && game.load) game.load();       // the others play already
    }
    if (!room) return;                                 // whoever heard of it has left
    if (conn) conn->ConnectKcp(answer.kcpConv);        // a room whose match has ended meanwhile needs no link any more
    for (const FrameInfo& frame : missed) take(frame);
    reconnecting = false;
    if (!room) return;
    send({.Operation = room->word});
    repeatsCommands = true;
    if (room->admitsDefeat) C2RsAdmitDefeat();
    // The other device waits for these, and they may have been lost with the old link.
    const bool isForgotten = wasReady && answer.roomState <= KAllPlayerInRoom &&
                             room->ownTeam.state.getProperty() == BattlePlayerState::kEnterRoom;
    if (isForgotten) C2RsReadyToLoad();
    if (isLoaded && (isForgotten || answer.roomState == KInLoad)) say(C2RsReadyToBattle());
    isRoomOver |= answer.roomState == KEndBattle;
    if (isPlayedOut) tellResults();
}

/// What both sides have done while this device was away.
void BattleService::takePlaces(const Rs2CReenterRoom& answer) {
    using enum Rs2CNotice_EndBattle::Reason;
    for (const bool isHome : {true, false}) {
        const std::optional<RoomTeamInfo>& team = isHome ? answer.home : answer.away;
        if (!team) continue;
        if (team->isAdmit) room->ended = isHome ? TeamHomeAdmit : TeamAwayAdmit;
        else if (team->isDisconnTimeout) room->ended = isHome ? TeamHomeDisconnTimeout : TeamAwayDisconnTimeout;
        if (team->players.empty()) continue;
        const RoomPlayerInfo& player = team->players.front();
        BattleTeamData& side = isHome == room->selfHolding ? room->ownTeam : room->oppTeam;
        if (player.clothId != 0) side.clothId.setProperty(player.clothId);
        if (answer.roomState <= RoomStateE::KAllPlayerInRoom)
            side.state.setProperty(player.isReady ? BattlePlayerState::KReadyToLoad : BattlePlayerState::kEnterRoom);
        if (&side == &room->oppTeam) side.loadProgress.setProperty(player.loadProcess);
    }
}

void BattleService::judgeAdmit() {
    if (!room || !room->ended || !game.end) return;
    using enum Rs2CNotice_EndBattle::Reason;
    const auto reason = *std::exchange(room->ended, {});
    const bool awayGone = reason == TeamAwayAdmit || reason == TeamAwayDisconnTimeout;
    const bool homeGone = reason == TeamHomeAdmit || reason == TeamHomeDisconnTimeout;
    if (reason == VerifyDataNotEqual) {                // its server has left: the match makes its last frames itself
        for (BattleTeamData* team : {&room->ownTeam, &room->oppTeam})
            team->state.setProperty(BattlePlayerState::KEndBattle);
        room->state.setProperty(RoomStateE::KEndBattle);
        close();
    }
    game.end(reason, room->selfHolding ? awayGone : homeGone);
}

void BattleService::changeRoomState(RoomStateE state) {
    if (state == room->state.getProperty()) return;
    using enum RoomStateE;
    using Player = BattlePlayerState;
    const std::map<RoomStateE, Player> players{{KInit, Player::kEnterRoom}, {KAllPlayerInRoom, Player::kEnterRoom},
                                               {KInLoad, Player::kInload}, {KInBattle, Player::kInBattle}, {KEndBattle, Player::KEndBattle}};
    const auto found = players.find(state);
    if (found == players.end()) return XLogger::LogErrorFormat("未知的比赛房间状态: {0}", int(state));
    for (BattleTeamData* team : {&room->ownTeam, &room->oppTeam}) {
        const bool isReady = team->state.getProperty() == Player::KReadyToLoad;
        if (state != KAllPlayerInRoom || !isReady) team->state.setProperty(found->second);
    }
    if (state == KAllPlayerInRoom && room->isPurePve()) room->oppTeam.state.setProperty(Player::KReadyToLoad);
    room->state.setProperty(state);
    if (state == KAllPlayerInRoom && game.meet) game.meet();
    if (state == KInLoad && game.load) game.load();
    if (state == KInBattle && game.fight) game.fight();
    if (state != KEndBattle) return;
    C2SUploadBattleRecord();
    reqCloseBattle();
    close();
}

/// The server may be ready before this device has loaded.
void BattleService::onRoomState(RoomStateE state) {
    const bool isOver = state == RoomStateE::KEndBattle && room->state.getProperty() <= RoomStateE::KAllPlayerInRoom;
    if (isOver && game.refused) return game.refused(0);
    if (state == RoomStateE::KEndBattle && room->state.getProperty() == RoomStateE::KInBattle && !isPlayedOut) {
        if (!std::exchange(isRoomOver, true)) reconnectBattle();       // he is behind, and may still lack the last frames
        return;
    }
    if (state != RoomStateE::KInBattle) return changeRoomState(state);
    serverIsReady = true;
    if (isLoaded) changeRoomState(state);
}

void BattleService::C2RsUniformsInfomation(int clothId) {
    room->ownTeam.clothId.setProperty(clothId);
    say(msg_struct::C2RsUniformsInfomation{.ClothId = clothId});
}

/// In a match on this device alone nobody else hears it.
void BattleService::c2RsChat(int chatId) {
    if (room && !room->isPve()) say(msg_struct::C2RsChat{.chatId = chatId});
    else if (room && game.chat) game.chat({.chatId = chatId, .playerID = room->ownTeam.playerId});
}
void BattleService::C2RsAdmitDefeat() {
    if (room) room->admitsDefeat = true;
    say(msg_struct::C2RsAdmitDefeat());
}
void BattleService::C2RsReadyToLoad() {
    if (room->isPve()) return changeRoomState(RoomStateE::KInLoad);    // the computer always is
    room->ownTeam.state.setProperty(BattlePlayerState::KReadyToLoad);
    const bool isOtherReady = room->oppTeam.state.getProperty() == BattlePlayerState::KReadyToLoad;
    say(msg_struct::C2RsReadyToLoad());
    if (isOtherReady) changeRoomState(RoomStateE::KInLoad);
}

/// The computer seems to load, too, now quicker and now slower than the user's device.
static int computersProgress(int own, int before, int others) {
    if (own >= 100) return 100;
    return std::min(99, others + (own > before ? std::rand() % (3 * (own - before)) : 0));
}

void BattleService::C2RsLoadProcess(int loadProgress) {
    const int before = room->ownTeam.loadProgress.getProperty();
    room->ownTeam.loadProgress.setProperty(loadProgress);
    if (room->isPve()) {
        room->oppTeam.loadProgress.setProperty(computersProgress(loadProgress, before, room->oppTeam.loadProgress.getProperty()));
        if (loadProgress >= 100) changeRoomState(RoomStateE::KInBattle);
        return;
    }
    say(msg_struct::C2RsLoadProcess{.Process = loadProgress});
    if (loadProgress < 100 || std::exchange(isLoaded, true)) return;
    say(C2RsReadyToBattle());
    if (serverIsReady) changeRoomState(RoomStateE::KInBattle);
}

void BattleService::C2RsEndBattle() {
    if (!room) return;
    if (room->nologin) return changeRoomState(RoomStateE::KEndBattle);
    if (room->info.pMatchType != MatchTypeEnum::Practice_11v11)
        ClientLogger::Singleton().sendPingLog(std::to_string(room->roomId), room->isPve());
    callService("LogService", "sendLog_MatchChat");
    isPlayedOut = true;
    if (!room->isPve()) return tellResults();
    changeRoomState(RoomStateE::KEndBattle);
    constexpr const char* guide = "GuidanceService";   // it may wait for this match
    if (callService<bool>(guide, "IsGuidingMatchStep").value_or(false))
        callService(guide, "FinishGuideMatchStep", isWon(played.match));
}

void BattleService::leaveMatch() {
    if (isPlayedOut && room && !room->isPve()) changeRoomState(RoomStateE::KEndBattle);
    played = {};
}

void BattleService::tellResults() {
    if (isRoomOver) return changeRoomState(RoomStateE::KEndBattle);
    say(msg_struct::C2RsEndBattle{.battleResult = getPlayerBattleResults(*room, played)});
}

void BattleService::C2RsTemporaryBattle(int frame, int scoreA, int scoreB) {
    PlayerBattleResults results;
    results.TeamA.emplace().basic = {.score = scoreA};
    results.TeamB.emplace().basic = {.score = scoreB};
    say(msg_struct::C2RsTemporaryBattle{.frameNo = frame, .battleResults = std::move(results)});
}

void BattleService::GMReplyCreateSoloRoomReq(std::vector<uint8_t> teamInfo) {
    say(msg_struct::GMReplyCreateSoloRoomReq{.teamInfo = std::move(teamInfo)});
}
void BattleService::GMReplyEnterSoloRoomReq(int64_t roomId, std::vector<uint8_t> teamInfo) {
    say(msg_struct::GMReplyEnterSoloRoomReq{.roomID = roomId, .teamInfo = std::move(teamInfo)});
}

// ---- frames and input ----

void BattleService::takeFrame(TcpConnection::Body body) {
    Reader in(body);
    const FrameInfo frame = readFrame(in);
    if (!in.ok()) return XLogger::LogErrorFormat("a frame from the room: {0}", in.error());
    take(frame);
}

void BattleService::take(const FrameInfo& frame) {
    frameTime = Clock::real();
    if (!room || room->frames.take(frame) || !room || reconnecting) return;
    XLogger::LogErrorFormat("收到的帧数据错误 local:{0}, remote:{1}", room->frames.next, frame.FrameNum);
    reconnectBattle();
}

void BattleService::C2RsClientInput(uint32_t operation, const std::shared_ptr<ICommand>& command) {
    if (!room) return;
    room->word = operation;
    const bool isNext = command && room->unanswered.empty() && !repeatsCommands;
    if (command) room->unanswered.push_back(command);
    if (!reconnecting) send({operation, isNext ? command : nullptr});
}

/// A frame has room for one command of each side: the next one is sent when a frame has brought the last one back. After a
/// break, and when it has answered a later question, the room may still hold that for its next frame: only then is it sure
/// that it was lost. A wish for a substitution that comes twice takes itself back.
void BattleService::hear(const FrameInfo& frame) {
    const auto bytesOf = [](const std::shared_ptr<ICommand>& command) {
        Writer out;
        write(out, command);
        return std::vector<uint8_t>(out.bytes().begin(), out.bytes().end());
    };
    std::vector<std::shared_ptr<ICommand>>& open = room->unanswered;
    const auto& own = frame.input(room->selfHolding ? TeamCamp::A : TeamCamp::B);
    const bool isBack = own && own->Command && !open.empty() && bytesOf(own->Command) == bytesOf(open.front());
    if (isBack) open.erase(open.begin());
    if (reconnecting) return;
    const bool isLost = std::exchange(repeatsCommands, false);
    if ((isBack || isLost) && !open.empty()) send({room->word, open.front()});
}

void BattleService::send(const FrameInput& input) {
    if (!conn) return;
    Writer out;
    write(out, input);
    const int id = int(NetMsgId::C2RsClientInput);
    const bool isFast = room->canUseUdp && out.bytes().size() < 255;           // a long command has no room on that way
    if (input.Command) commandTime = Clock::real(), isCommandFast = isFast;
    if (isFast) conn->udp.send(id, out.bytes());
    else conn->tcp.send(id, out.bytes());
}

void BattleService::c2sVerifyHash(int index, int hash) {
    if (!room) return;
    room->snapHashs.push_back(hash);
    if (!reconnecting) say(C2RsCommitVeritySnapShoot{.idx = index, .hashCode = hash});
}

// ---- how far the server is ----

void BattleService::update() {
    if (!conn) return;
    conn->updateUdp();
    showSilence();                                     // after what has come: a long picture is no bad line
    if (conn) ping();
}

/// Play stands still without frames, long before a question has no answer: the player sees why.
void BattleService::showSilence() {
    if (!room || room->isPve() || room->state.getProperty() != RoomStateE::KInBattle) return;
    const int seconds = int(Clock::real() - frameTime);
    if (frameTime > 0 && seconds > 0) pingDelay.setProperty(std::max(pingDelay.getProperty(), 1000 * seconds));
}

void BattleService::ping() {
    constexpr double interval = 5, longestAttempt = 8; // with the pings before it, a dead network shows within half a minute
    constexpr int patience = 3;                        // questions without an answer
    const double now = Clock::real();
    if (lastPingTime < 0 && now - attemptTime > longestAttempt) return onTcpConnected(false);
    if (lastPingTime < 0 || now - lastPingTime <= interval) return;
    lastPingTime = now;
    const C2RsPing question{.ClientSendTime = int64_t(now * 1000)};
    if (room->canUseUdp) talk::say(conn->udp, question), ++udpPingCount;
    say(question);
    if (++tcpPingCount <= patience && udpPingCount <= patience) return;
    tcpPingCount = udpPingCount = 0;
    reconnectBattle();
}

void BattleService::pong(const Rs2CPing& answer, int& waiting) {
    waiting = 0;
    if (room && !room->unanswered.empty() && (&waiting == &udpPingCount) == isCommandFast) {
        // Where frames come the other way, the one that brings the command back may still be behind this answer.
        const double delay = isCommandFast == room->canUseUdp ? 0 : 5;
        if (double(answer.ClientSendTime) > (commandTime + delay) * 1000) repeatsCommands = true;
    }
    pingDelay.setProperty(int((int64_t(Clock::real() * 1000) - answer.ClientSendTime) / 2));
}
