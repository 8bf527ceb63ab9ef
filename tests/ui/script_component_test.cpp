#include "ui/framework/script_component.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/ui_box.h"
#include "scripting/lua_helper.h"
#include "scripting/script_class.h"
#include "serialization/data_files.h"

namespace fs = std::filesystem;

TEST(ScriptComponent, EachHasAnObjectOfItsOwnAndEndsWithIt) {
    const fs::path folder = fs::temp_directory_path() / ("script_component_test" + std::to_string(getpid()));
    DataFiles::init(true, folder.string(), "");
    const auto write = [](const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    };
    write("Global", "Global = {}");
    write("Trace", "return { text = '' }");
    write("ui/Part", R"(
        local Trace = require("Trace")
        local Part = { made = 0 }
        Part.inspectorParams = { { name = "word", type = "string" }, { name = "ball", type = Part } }
        function Part:new()
            Part.made = Part.made + 1
            return setmetatable({ number = Part.made, params = {} }, { __index = Part })
        end
        local function say(part, what) Trace.text = Trace.text .. part.number .. what .. " " end
        function Part:OnEnable() say(self, "on") end
        function Part:Start() say(self, "start:" .. self.params.word) end
        function Part:PointerClick(event) say(self, "click:" .. event.position.x) end
        function Part:OnDestroy() say(self, "gone") end
        return Part)");
    LuaHelper::init(true, true);
    {
        engine::Engine engine{{}};
        std::vector<engine::Handle<LuaComponent>> parts;
        for (const char* const word : {"a", "b"}) {
            const engine::Handle<engine::Node> node = engine::newNode("part");
            node->setActive(false);
            parts.push_back(node->add<LuaComponent>());
            parts.back()->luaFilePath = "ui/Part";
            parts.back()->fieldParams = {{"word", word, {}, true}};
            node->setActive(true);
        }
        engine.frame();
        engine::Touch touch{.finger = 1, .at = {7, 3}};
        EXPECT_TRUE(engine::pass(touch, engine::PointerEvent::click, parts[1]->node));
        EXPECT_FALSE(engine::pass(touch, engine::PointerEvent::drag, parts[1]->node));
        engine::destroyNow(parts[0]->node);
        EXPECT_EQ(serviceField<std::string>("Trace", "text"), "1on 2on 1start:a 2start:b 2click:7.0 1gone ");

        parts[1]->LoadParams(true);                    // what the script wants; a type may be anything
        ASSERT_EQ(parts[1]->fieldParams.size(), 2u);
        EXPECT_TRUE(parts[1]->fieldParams[0].isString && !parts[1]->fieldParams[1].isString);
    }
    LuaHelper::close();
    DataFiles::init(false, "", "");
    fs::remove_all(folder);
}
