#include "modules/module.h"

#include <gtest/gtest.h>

namespace {
std::string starts;
}

// Two modules take the places of real ones; the third has none.
struct CCDataModule : ModuleSingleton<CCDataModule> {
    void OnGameStart() override { starts += "keeper "; Instance(); }       // asks for itself
    void OnLogOut() override { starts += "out "; }
};
struct AudioModule : ModuleSingleton<AudioModule> {
    void OnGameStart() override { starts += "audio "; CCDataModule::Instance(); throw std::runtime_error("no sound"); }
};
struct FreeModule : ModuleSingleton<FreeModule> {
    void OnGameStart() override { starts += "free "; }
    void OnLogOut() override { starts += "never "; }
};

TEST(Modules, StartOnceInTheirOrderOrWhenSomebodyAsks) {
    EXPECT_THROW(ModuleManager::join<FreeModule>(), std::logic_error);
    ModuleManager::join<CCDataModule>();
    ModuleManager::join<AudioModule>();
    AudioModule::Instance();                           // too early: made, not started
    EXPECT_EQ(starts, "");
    ModuleManager::OnGameStart();
    for (int i = 0; i < 3 && ModuleManager::progress < 1; ++i) frameClock.advance(0.02), frameRoutines().onFrame();
    EXPECT_EQ(ModuleManager::progress, 1);
    FreeModule::Instance();
    AudioModule::Instance();                           // it failed, and is not tried again
    EXPECT_EQ(starts, "audio keeper free ");
    EXPECT_TRUE(AudioModule::Instance().failed());
    ModuleManager::OnGameLogout();
    EXPECT_EQ(starts, "audio keeper free out ");

    EXPECT_FALSE(FreeModule::Instance().NeedWaitForTime(7, 60));
    EXPECT_TRUE(FreeModule::Instance().NeedWaitForTime(7, 60));
    EXPECT_FALSE(FreeModule::Instance().NeedWaitForTime(7, 1, 60));
    FreeModule::Instance().CancelWaitForTime(7);
    EXPECT_FALSE(FreeModule::Instance().NeedWaitForTime(7, 60));
    ModuleManager::reset();
}
