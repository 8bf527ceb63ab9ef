#pragma once
#include <gtest/gtest.h>

#include <set>

#include "football/frame.h"
#include "net/protocol/room_messages.h"
#include "online/message_server.h"
#include "serialization/binary.h"

using namespace msg_struct;

/// The server of a room for two, as far as its clients can see.
struct RoomServer : MessageServer {
    std::vector<FrameInfo> played;
    std::map<int64_t, FrameInput> inputs;              // the last word of each side, until the next frame
    Rs2CReenterRoom place{.roomState = RoomStateE::KInBattle, .kcpConv = 5};       // for who comes back
    std::set<int64_t> readyToLoad;                     // players
    int ready = 0, ended = 0;                          // devices that have loaded, and that have played to the end
    bool plays = false, isLossy = false;               // it leaves out frames
    int dropsCommands = 0;                             // so many of the next ones
    bool isHurried = false;                            // who does nothing wants to skip what is only shown
    std::function<void(const FrameInput&)> heard;      // from the home side
    std::string forged;                                // commands of this name go out under one that nobody knows

    Bytes sent(const Writer& out) const {
        Bytes bytes(out.bytes().begin(), out.bytes().end());
        const auto name = std::search(bytes.begin(), bytes.end(), forged.begin(), forged.end());
        if (!forged.empty() && name != bytes.end()) *name = 'X';
        return bytes;
    }

    void step() {
        MessageServer::step();
        if (plays) playFrame();
    }
    Client* other(const Client& client) {
        for (Client& each : clients) if (each.playerId && each.playerId != client.playerId) return &each;
        return nullptr;
    }
    void take(Client& from, int id, const Bytes& body) override {
        if (id == idOf<C2RsEnterRoom>) {
            from.playerId = decode<C2RsEnterRoom>(body).PlayerId;
            const auto side = [&](int64_t player) { return RoomTeamInfo{.players = {{.playerId = player, .isReady = readyToLoad.contains(player)}}}; };
            say(from, Rs2CEnterRoom{.KcpConnID = uint32_t(from.playerId), .home = side(1), .away = side(2)});
        } else if (id == idOf<C2RsReenterRoom>) {
            const auto question = decode<C2RsReenterRoom>(body);
            for (Client& old : clients) if (old.playerId == question.PlayerId) old.playerId = 0;
            from.playerId = question.PlayerId;
            Writer history;
            write(history, int32_t(played.size() - size_t(question.frameNum)));
            for (size_t i = size_t(question.frameNum); i < played.size(); ++i) write(history, played[i].TeamAInputs), write(history, played[i].TeamBInputs);
            place.historyFrame = sent(history);
            say(from, place);
        } else if (id == idOf<C2RsReadyToLoad>) {
            readyToLoad.insert(from.playerId);
            if (Client* const one = other(from)) say(*one, Rs2CNotice_ReadyToLoad{.playerId = from.playerId});
        } else if (id == idOf<C2RsReadyToBattle> && ++ready == 2) {
            for (Client& each : clients) say(each, Rs2CNotice_RoomState{.state = RoomStateE::KInBattle});
        } else if (id == idOf<C2RsEndBattle>) {
            ++ended;
        } else if (id == idOf<C2RsPing>) {
            say(from, Rs2CPing{.ClientSendTime = decode<C2RsPing>(body).ClientSendTime});
        } else if (id == idOf<C2RsChat>) {
            for (Client& each : clients)
                if (each.playerId) say(each, Rs2CNotice_Chat{.chatId = decode<C2RsChat>(body).chatId, .playerID = from.playerId});
        } else if (id == int(NetMsgId::C2RsClientInput)) {
            Reader in(body);
            FrameInput& waiting = inputs[from.playerId];
            const auto before = std::exchange(waiting, read<FrameInput>(in)).Command;
            if (waiting.Command && dropsCommands > 0) --dropsCommands, waiting.Command = nullptr;
            if (!waiting.Command) waiting.Command = before;            // a word doesn't take it back, another one does
            if (heard && from.playerId == 1) heard(inputs[1]);
            EXPECT_TRUE(in.ok()) << in.error();
        }
    }
    void playFrame() {
        FrameInfo frame{.FrameNum = int(played.size())};
        if (!isHurried) frame.TeamAInputs = frame.TeamBInputs = FrameInput{};
        if (inputs.contains(1)) frame.TeamAInputs = inputs[1];
        if (inputs.contains(2)) frame.TeamBInputs = inputs[2];
        inputs.clear();
        played.push_back(frame);
        if (isLossy && frame.FrameNum % 3 == 0) return;
        Writer out;
        write(out, frame);
        for (Client& each : clients) if (each.playerId) send(each, int(NetMsgId::Rs2CNotice_PlayFrame), sent(out));
    }
};
