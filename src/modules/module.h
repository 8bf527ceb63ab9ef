#pragma once
// Modules keep the game's tables, its bridges to the lobby and several services: one shared instance of each class.
//
//     struct SpmoveModule : ModuleSingleton<SpmoveModule> { void OnGameStart() override; ... };
//     SpmoveModule::Instance().GetConfig(id);
//
// The manager starts the modules in their fixed order, spread over several frames. Whoever asks for one that has not
// had its turn starts it at that moment, so nobody needs to know how far the manager has come. Main thread only.
#include <map>
#include <memory>
#include <string_view>
#include <vector>

#include "core/clock.h"
#include "core/routine.h"
#include "core/singleton.h"

struct SimplePlayerData;

class ModuleBase {
  public:
    virtual ~ModuleBase() = default;
    virtual void OnGameStart() {}
    virtual void OnLogin(const SimplePlayerData&) {}
    virtual void OnLogOut() {}
    virtual void OnGameQuit() {}
    virtual void OnResRelease(int /*instanceId*/) {}

    /// Starts the module unless that has happened. Its hook runs once in the life of the process, even when it fails,
    /// and when it asks for its own module.
    void onGameStartCor();
    bool inited() const { return state == State::started; }
    bool failed() const { return state == State::failed; }
    virtual std::string_view name() const = 0;         ///< of its class

    /// A throttle for whatever `waitId` stands for: false when the caller may act now, and then true for so many seconds.
    bool NeedWaitForTime(int waitId, float waitTime) { return NeedWaitForTime(waitId, 0, waitTime); }
    bool NeedWaitForTime(int waitId, int extraId, float waitTime);
    void CancelWaitForTime(int waitId, int extraId = 0);

  private:
    enum class State : uint8_t { waiting, starting, started, failed } state = State::waiting;
    std::map<int64_t, double> waitForTimeDict;         // deadlines, in seconds since the program started
};

class ModuleManager {
  public:
    /// Gives a class its place in the order; for each library's list of its modules. A class without a place there is
    /// started by its first request, and hears no broadcast.
    template <class T> static void join() { join(typeName<T>(), []() -> ModuleBase& { return T::created(); }); }

    static void OnGameStart();
    /// Starts what has not started yet. Whoever needs all modules runs a routine of his own, and waits for it.
    static Routine onStartCor();
    static inline bool needInited = false;             ///< from now on a request starts a module
    static inline float progress = 0;                  ///< exactly 1 once all have had their turn
    static const std::vector<ModuleBase*>& moduleList();

    static void OnGameLogin(const SimplePlayerData& loginData);
    static void OnGameLogout();
    static void OnResRelease(int instanceId);
    static void OnGameQuit();
    /// Back to the state before the start, for tests and tools that start the game twice in one process. What modules
    /// have loaded stays.
    static void reset();

  private:
    static void join(std::string_view name, ModuleBase& (*make)());
};

template <class T> class ModuleSingleton : public ModuleBase {
  public:
    static T& Instance() {
        T& instance = created();
        if (ModuleManager::needInited) [[likely]] instance.onGameStartCor();
        return instance;
    }
    std::string_view name() const final { return typeName<T>(); }

  private:
    friend class ModuleManager;
    static T& created() {
        static T& instance = *new T();                 // never destroyed: others may still ask while the program ends
        return instance;
    }
};

/// Something that loads over several frames, for routines to wait for: co_await until([&] { return marker.IsDone; }).
struct LoadingCoroutine { bool IsDone = false; };
