// The game: reads the command line and starts.
#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <random>
#include <string_view>

#include "app/battle_state.h"
#include "app/game_manager.h"
#include "app/register.h"
#include "app/script_functions.h"
#include "coach/set_up.h"
#include "config/check.h"
#include "core/clock.h"
#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/shown.h"
#include "football/footballer_card.h"
#include "football/sync_setting.h"
#include "match/kinds/set_up.h"
#include "modules/module.h"
#include "presentation/register.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/asset_files.h"
#include "serialization/data_files.h"
#include "serialization/registry.h"
#include "tools/pitch_layout.h"
#include "tools/play_drill.h"
#include "tools/play_match.h"
#include "tools/spectator.h"
#include "ui/framework/ui_manager.h"

constexpr std::string_view version = "football " FOOTBALL_VERSION "\n";
constexpr std::string_view usage =
    "usage: football [--mode MODE] [--scene NAME | --boot STATE | --play MATCH] [--window PATH] [--picture FILE]\n"
    "  --mode window     plays on the screen; this is what it does unless told otherwise\n"
    "  --mode offscreen  draws without a display\n"
    "  --mode headless   computes and draws nothing\n"
    "  --size WxH        the screen's size in pixels: 1334x750, unless told otherwise\n"
    "  --scene NAME      shows only this scene of data/scenes/: match, figures, hall, layout, limbs\n"
    "  --boot STATE      starts the whole game in this state: Battle (a match, unless told otherwise), Login, Main, ...\n"
    "                    Verify plays matches again for a Redis server: -ip ADDRESS -port NUMBER -bufSize BYTES\n"
    "  --window PATH     opens a window over it: UI/Notice/NoticeWindow_one\n"
    "  --picture FILE    writes what the camera sees as a PNG file, and ends\n"
    "  --play MATCH      plays a set-up of data/matches/ without a screen and tells what happens, or a file of situations/\n"
    "  --matches COUNT   plays so many, each with other chances, and prints what both sides did in a match;\n"
    "                    of situations it names those that end otherwise with other chances, or 10 cm beside\n"
    "  --before FILE     prints the table of earlier matches from this file beside theirs\n"
    "  --hashes FILE     writes there a hash of each frame, to find where two matches part\n"
    "  --coach           plays it as a coach match: on a script, which it tells entry by entry\n"
    "  --collect FOLDER  writes there how everybody runs and dribbles in that match\n"
    "  --as KIND         plays it, or the match that --boot starts, as another kind: Practice_GoalKeeper, QorShootTrain\n"
    "  --lesson NUMBER   begins the tutorial with this step\n"
    "  --seed NUMBER     gives that match other chances than its set-up\n"
    "  --frames COUNT    ends after so many frames, and tells how fast they were\n"
    "  --package FOLDER  reads its data from there; else from \"package\" beside the program\n"
    "  --check-data      reads all tables and settings of data/, compares them with the package, and lists faults\n"
    "  --missing-records lists the names in stored data that no class answers to yet\n"
    "  --help            prints this text\n";

int refuse(std::string_view what, std::string_view argument) {
    std::cerr << "football: " << what << " \"" << argument << "\"; --help lists what there is\n";
    return 2;
}

std::string besideProgram(const char* name) {
    std::error_code none;
    return (std::filesystem::read_symlink("/proc/self/exe", none).parent_path() / name).string();
}

/// Where the game may write.
std::string userFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    return (data ? data : std::string(home ? home : ".") + "/.local/share") + "/football";
}

int checkAllData(const std::string& package) {
    joinCoachMode();
    const double start = Clock::real();
    DataReport report = checkDataAndPackage(package);
    for (const std::string& fault : checkSetUps()) report.faults.push_back(fault);
    const double seconds = Clock::real() - start;
    size_t rows = 0, written = 0;
    std::string empty;
    for (const auto& [name, size] : report.tables) {
        rows += size;
        if (size) std::cout << name << ": " << size << " rows\n";
        else empty += " " + name;
    }
    for (const auto& [name, size] : report.settings) {
        written += size > 0;
        if (size) std::cout << name << ": " << size << " bytes\n";
    }
    if (!empty.empty()) std::cout << "no rows yet:" << empty << "\n";
    for (const std::string& fault : report.faults) std::cerr << fault << "\n";
    std::cout << report.tables.size() << " tables with " << rows << " rows, " << report.settings.size()
              << " settings of which " << written << " have files, " << report.faults.size() << " faults, " << seconds
              << " seconds\n";
    return report.faults.empty() ? 0 : 1;
}

struct Wishes {
    engine::Mode mode = engine::Mode::window;
    int width = 1334, height = 750;
    GameStateEnum boot = GameStateEnum::Battle;
    std::string scene, window, picture, package = besideProgram("package");
    bool checkData = false, coach = false;
    MatchWishes match;                                 // to play without a screen
    std::optional<MatchTypeEnum> kind;                 // of match, in place of the set-up's own
    int lesson = 0;                                    // a step of the tutorial, in place of a match
    int frames = 0;                                    // 0: until the window closes
    std::vector<std::string> forState;                 // what the first state wants to know
};

/// Shows that scripts and modules answer.
void tellStart(const GameManager& game) {
    constexpr int somebody = 110;
    std::cout << nameOf(game.pBootState) << " after " << Clock::real() << " s, logic frames of "
              << std::lround(SyncSetting::intervalFloat() * 1000) << " ms\n";
    const auto card = callService<PlayerPropertyConfigData>("TeamManageService", "CSGetPlayerPropertyConfigData", somebody, 1, 0, "", "");
    if (!card) return;
    std::cout << card->cloth_name << ", " << card->good_at << ":";
    for (int type = 0; type < int(PropertyType::max); ++type)
        std::cout << " " << nameOf(PropertyType{type}) << " " << card->rating(PropertyType{type});
    std::cout << "\n";
}

/// Draws so many pictures, and tells how fast they came and what they cost.
void measure(engine::Engine& engine, int frames) {
    const double start = Clock::real();
    int drawn = 0;
    while (drawn < frames && engine.frame()) ++drawn;
    const engine::DrawCounts counts = engine.counts();
    std::cout << drawn / (Clock::real() - start) << " frames a second, " << counts.calls << " draw calls, " << counts.triangles
              << " triangles\n";
}

int boot(engine::Engine& engine, const Wishes& wishes) {
    engine::app().arguments = wishes.forState;
    GameManager& game = newGameManager();
    game.pBootState = wishes.boot;
    if (wishes.kind) game.pMatchType = *wishes.kind;
    if (wishes.lesson) game.pMatchType = MatchTypeEnum::Practice_Newbie, game.NewbieStageId = wishes.lesson;
    const auto isReady = [&] {
        const GameStateActionBase* const state = game.inited ? game.stateMachine().current() : nullptr;
        return state && state->InitProgress() >= 1 && ModuleManager::progress == 1;
    };
    const bool isServer = wishes.boot == GameStateEnum::Verify || wishes.boot == GameStateEnum::Judge;
    const bool isPlayed = wishes.frames == 0 && wishes.picture.empty() && !isServer;   // or nobody is there to choose another match
    if (isPlayed) std::srand(std::random_device()());
    while (!isReady()) {
        if (!engine.frame()) return 0;
        if (GameManager::failure && !isPlayed) std::rethrow_exception(GameManager::failure);
    }
    if (!isPlayed) tellStart(game);
    if (!wishes.window.empty() && UIManager::Singleton().open(wishes.window, GameBattleState::windowParam()) == UIManager::Opened::no) return refuse("there is no window", wishes.window);
    if (wishes.picture.empty() && wishes.frames == 0) {
        engine.run();
        if (GameManager::failure && !isPlayed) std::rethrow_exception(GameManager::failure);
        return 0;
    }
    measure(engine, std::max(wishes.frames, 2));
    return wishes.picture.empty() || XFile::WriteAllText(wishes.picture, encodePng(engine.picture())) ? 0 : refuse("cannot write", wishes.picture);
}

int play(const Wishes& wishes) {
    using engine::Mode;
    DataFiles::init(true, userFolder(), wishes.package);
    if (!wishes.match.what.empty()) {
        MatchWishes match = wishes.match;
        if (wishes.frames > 0) match.frames = wishes.frames;
        offerGameToScripts();                          // they say what is allowed in this kind of game
        LuaHelper::init(DataFiles::useAB, true);
        if (match.matches > 0) return match.what.ends_with(".json") ? playVariants(match) : measureMatches(match);
        if (wishes.coach) return playCoachMatch(match);
        return wishes.kind ? playDrill(match, *wishes.kind) : playMatch(match);
    }
    engine::setAssetSource(AssetFiles::load);
    engine::Backends backends;
    if (wishes.mode == Mode::window) backends = engine::openWindow("Football", wishes.width, wishes.height);
    if (wishes.mode == Mode::offscreen) backends = engine::openOffscreen();
    engine::Engine game({.mode = wishes.mode, .width = wishes.width, .height = wishes.height, .fps = 0}, std::move(backends));
    engine::app().saveFolder = userFolder();
    registerPresentationTypes();
    registerToolTypes();
    if (wishes.scene.empty()) return boot(game, wishes);
    if (!engine::loadScene(wishes.scene)) return refuse("there is no scene", wishes.scene);

    if (!wishes.picture.empty()) {
        game.frame();
        return XFile::WriteAllText(wishes.picture, encodePng(game.picture())) ? 0
                                                                              : refuse("cannot write", wishes.picture);
    }
    if (const auto camera = engine::mainCamera(); camera && wishes.mode == Mode::window) camera->node->add<Spectator>();
    if (wishes.frames == 0) return game.run(), 0;
    game.frame();
    game.picture();                                    // the first one prepares what the others use
    measure(game, wishes.frames);
    return 0;
}

int main(int count, char** arguments) {
    std::signal(SIGPIPE, SIG_IGN);                     // a line that breaks is an error of whoever writes, not the end
    logMathError = [](std::string_view line) { XLogger::LogError(line); };
    Wishes wishes;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        if (argument == "--help") {
            std::cout << version << usage;
            return 0;
        }
        if (argument == "--missing-records") {
            registerAllRecords();
            for (const auto& [family, name] : missingRecords()) std::cout << family << ": " << name << "\n";
            return 0;
        }
        if (argument == "--check-data") {
            wishes.checkData = true;
            continue;
        }
        if (argument == "--coach") {
            wishes.coach = true;
            continue;
        }
        const std::string value = i + 1 < count ? arguments[i + 1] : "";
        if (argument == "--mode") {
            constexpr std::string_view modes[] = {"headless", "offscreen", "window"};
            const auto mode = std::ranges::find(modes, value);
            if (mode == std::end(modes)) return refuse("unknown mode", value);
            wishes.mode = static_cast<engine::Mode>(mode - modes);
        } else if (argument == "--size") {
            if (std::sscanf(value.c_str(), "%dx%d", &wishes.width, &wishes.height) != 2 ||
                std::min(wishes.width, wishes.height) < 1 || std::max(wishes.width, wishes.height) > 8192)
                return refuse("no size such as 1334x750 is", value);
        } else if (argument == "--scene") {
            wishes.scene = value;
        } else if (argument == "--window") {
            wishes.window = value;
        } else if (argument == "--boot") {
            wishes.boot = valueOf<GameStateEnum>(value).value_or(GameStateEnum::UnKnown);
            if (wishes.boot == GameStateEnum::UnKnown) return refuse("unknown state", value);
        } else if (argument == "--picture") {
            wishes.picture = value;
        } else if (argument == "--play") {
            wishes.match.what = value;
        } else if (argument == "--matches") {
            wishes.match.matches = std::atoi(value.c_str());
        } else if (argument == "--before") {
            wishes.match.before = value;
        } else if (argument == "--hashes") {
            wishes.match.hashes = value;
        } else if (argument == "--collect") {
            wishes.match.collected = value;
        } else if (argument == "--seed") {
            wishes.match.seed = std::atoi(value.c_str());
        } else if (argument == "--as") {
            wishes.kind = valueOf<MatchTypeEnum>(value);
            if (!wishes.kind) return refuse("there is no kind of match", value);
        } else if (argument == "--lesson") {
            wishes.lesson = std::atoi(value.c_str());
        } else if (argument == "--package") {
            wishes.package = value;
        } else if (argument == "--frames") {
            wishes.frames = std::atoi(value.c_str());
        } else if (argument == "-ip" || argument == "-port" || argument == "-bufSize") {
            wishes.forState.insert(wishes.forState.end(), {std::string(argument), value});
        } else {
            return refuse("unknown argument", argument);
        }
        if (value.empty()) return refuse("something is missing behind", argument);
        ++i;
    }
    try {
        return wishes.checkData ? checkAllData(wishes.package) : play(wishes);
    } catch (const std::exception& failure) {
        std::cerr << "football: " << failure.what() << "\n";
        if (wishes.mode == engine::Mode::window && wishes.match.what.empty())
            std::cerr << "--mode offscreen --picture FILE draws without one\n";
        return 1;
    }
}
