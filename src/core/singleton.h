#pragma once
// A process-wide instance that is made when somebody first asks for it and lives to the end of the run.
//
//     class XTimeManager : public SingletonTemplate<XTimeManager> { ... };
//     XTimeManager::Singleton().delayCall(2, [] { ... });
#include <string_view>

/// The name of a type as it is written in the code.
template <class T> constexpr std::string_view typeName() {
    std::string_view name = __PRETTY_FUNCTION__;       // "... [with T = XTimeManager; ...]" or "... [T = XTimeManager]"
    name.remove_prefix(name.find("T = ") + 4);
    return name.substr(0, name.find_first_of(";]"));
}

/// The profiler measures here what making a singleton costs.
struct CreationProfile {
    void (*begin)() = [] {};
    void (*end)(std::string_view name) = [](std::string_view) {};
};
inline CreationProfile creationProfile;

template <class T> class SingletonTemplate {
  public:
    static T& Singleton() {
        static T& mSingleton = create();               // never destroyed: others may call it to the very end
        return mSingleton;
    }

  protected:
    SingletonTemplate() = default;
    SingletonTemplate(const SingletonTemplate&) = delete;

  private:
    static T& create() {
        creationProfile.begin();
        T* const made = new T();
        creationProfile.end(typeName<T>());
        return *made;
    }
};
