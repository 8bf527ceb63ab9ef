#pragma once
// The whole game with its lobby's scripts, as on a phone, but without a picture.
#include "app/game_manager.h"
#include "app/packed_game.h"
#include "engine/engine.h"
#include "modules/module.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "presentation/register.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"

struct Phone : PackedGame {
    std::unique_ptr<engine::Engine> game;

    Phone() {
        localChance.seed(7);                           // or each run would play other matches
        engine::setAssetSource(DataFiles::loadRawBytes);
        game = std::make_unique<engine::Engine>(engine::Options{.mode = engine::Mode::offscreen, .step = 0.1});
        registerPresentationTypes();
        GameManager& root = newGameManager();
        root.pBootState = GameStateEnum::Empty;
        while (!root.inited || ModuleManager::progress < 1) game->frame();
        BattleService::Singleton().game.meet = [] { BattleService::Singleton().C2RsReadyToLoad(); };
        callService("BattleService", "TakeTeam", 1001);
    }
    ~Phone() override {
        game = nullptr;
        LuaHelper::close();
        ModuleManager::reset();
    }
    /// Runs a script that changes others.
    static void script(const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
        callService(name, "run");
    }
};
