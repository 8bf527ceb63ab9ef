#pragma once
// A part of a window whose behaviour is a script, without a window class around it:
//
//     { "type": "LuaComponent", "luaFilePath": "ui/Blinker", "fieldParams": [{"name": "text", "strValue": "Go", "isString": true}] }
//
//     local Blinker = {}
//     function Blinker:new() return setmetatable({params = {}}, {__index = self}) end
//     function Blinker:Start() print(self.params.text) end
//     function Blinker:PointerClick(event) print(event.position.x) end
//     return Blinker
//
// Each component has an object of its own. It finds its node in `gameObject`, and may have the functions Start, Update,
// OnEnable, OnDisable and OnDestroy, and PointerDown, Drag, Select and the like for what fingers do.
#include "engine/ui_graphic.h"
#include "engine/ui_pointer.h"
#include "scripting/owner.h"
#include "scripting/table.h"

struct LuaComponent : engine::Component {
    struct Param {
        std::string name, strValue;                    ///< for the script's table `params`
        engine::Handle<engine::Node> value;            ///< unless it is a text
        bool isString = false;
        std::string component;                         ///< this kind of component of that node, in its place
        engine::Asset<engine::Sprite> sprite;          ///< or a picture
        engine::Asset<engine::Texture> texture;
        FIELDS(Param, name, strValue, value, isString, component, sprite, texture)
    };
    std::string luaFilePath = "ui/Component";
    std::vector<Param> fieldParams;

    bool CheckLuaFile();
    /// Asks the script which parameters it wants, unless the template has some already or `reload` says so.
    void LoadParams(bool reload);

    void created() override;
    void switchedOn() override { CallLuaFunc("OnEnable"); }
    void started() override;
    void everyFrame() override { CallLuaFunc("Update"); }
    void switchedOff() override { CallLuaFunc("OnDisable"); }
    void ending() override;
    FIELDS(LuaComponent, luaFilePath, fieldParams)

  private:
    void Init();
    void AddListeners();
    void CallLuaFunc(const char* name);
    ScriptTable luaTable;                              // its object
    std::string lastCheckPath, lastLoadPath;
    bool lastCheckResult = false;
    std::vector<Connection> listening;
    LuaUDataGC gc;
};
