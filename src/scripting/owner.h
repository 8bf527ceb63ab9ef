#pragma once
// What scripts give the program while a window, a list cell or another owner is at work ends with that owner: no
// callback of a closed window runs, and nothing keeps its script alive.
//
//     LuaUDataGC scripts;                             // a member of the window
//     { LuaUDataGC::Scope ours(scripts); call the window's script; }
//     scripts.onGcUdatas();                           // when it closes; its destructor does the same
//
// The other way round nothing needs an owner: scripts get copies of records, and of scene objects only their numbers.
#include <functional>

#include "core/event.h"
#include "scripting/script.h"

class LuaUDataGC {
  public:
    /// While it lives, and no other one inside it, functions from scripts belong to this owner. It also ends when an
    /// error passes.
    class Scope {
      public:
        explicit Scope(LuaUDataGC* owner) : owner(owner), outer(std::exchange(innermost, this)) {}
        explicit Scope(LuaUDataGC& owner) : Scope(&owner) {}
        Scope(const Scope&) = delete;
        ~Scope() { innermost = outer; }

      private:
        friend LuaUDataGC;
        LuaUDataGC* owner;                             // null once it has ended: what still comes belongs to nobody
        Scope* const outer;
    };

    LuaUDataGC() = default;
    LuaUDataGC(const LuaUDataGC&) = delete;
    ~LuaUDataGC();

    /// The function belongs to this owner from now on, whoever was at work when it came.
    void take(const ScriptFunction& function);
    /// Scripts listen to an event.
    void addEvent(Connection listening) { events.push_back(std::move(listening)); }
    /// Scripts listen no more, but what they have given stays.
    void endEvents() { events.clear(); }
    /// A widget has callbacks of scripts: how to make it drop them. The widget must live as long.
    void addEventGC(std::function<void()> removeAllListeners) { customEvents.push_back(std::move(removeAllListeners)); }
    /// Ends all that. The owner can go on, and fill up again.
    void onGcUdatas();

    static void note(const std::shared_ptr<ScriptFunction::Held>& function);   ///< it belongs to the innermost owner
    /// The script itself ends this function with `end`: it has no owner, however often it comes, before and after.
    static void disown(const ScriptFunction& function);
    /// Nobody calls it any more. False when it had not been disowned, or has ended already.
    static bool end(const ScriptFunction& function);

  private:
    static inline Scope* innermost = nullptr;
    std::vector<std::weak_ptr<ScriptFunction::Held>> funcRefs;
    std::vector<Connection> events;
    std::vector<std::function<void()>> customEvents;
};
