// Scripts of a lobby that was written elsewhere find every name that they use: names.lua has them all.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/game_manager.h"
#include "app/register.h"
#include "engine/engine.h"
#include "scripting/lua_helper.h"
#include "scripting/script_class.h"
#include "serialization/data_files.h"
#include "serialization/registry.h"
#include "ui/framework/windows.h"

/// Whether a class has a value, though it may be nil.
static bool offers(const std::string& name, const std::string& value) {
    return std::ranges::any_of(offeredToScripts(), [&](const ScriptClass& one) {
        return one.name == name && !one.record && std::ranges::count(one.properties, value, &ScriptProperty::name);
    });
}

static engine::Handle<engine::Component> put(const std::string& type) {
    const engine::ComponentType* const found = engine::findType(type);
    const engine::Handle<engine::Node> node = engine::newNode(type);
    node->setActive(false);  // it shall not begin to work
    return found ? node->add(*found) : engine::Handle<engine::Component>();
}

TEST(NamesOfScripts, AreAllThere) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("names_test" + std::to_string(getpid()));
    DataFiles::init(true, folder.string(), "");
    std::ifstream names("tests/app/names.lua");
    const std::string text(std::istreambuf_iterator<char>(names), {});
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Names.lua", text));
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Global.lua", "Global = {}"));
    {
        engine::Engine engine{{}};
        engine::nameLayers({"Default", "", "", "", "", "UI"});
        newGameManager();
        offerFunctions("test", {method<&offers>("offers"), method<&put>("put")});
        UIManager::set(std::make_unique<Windows>());
        LuaHelper::init(true, true);
        const auto problems = serviceField<std::vector<std::string>>("Names", "problems");
        ASSERT_TRUE(problems);
        for (const std::string& each : *problems) ADD_FAILURE() << each;
        UIManager::set(std::make_unique<UIManager>());
        LuaHelper::close();
    }
    DataFiles::init(false, "", "");
    std::filesystem::remove_all(folder);
}

TEST(NamesOfRecords, OfStoredDataAreAllKnown) {
    registerAllRecords();
    for (const auto& [family, name] : missingRecords()) ADD_FAILURE() << family << ": " << name;
}
