#pragma once
// For tests of whole matches with the game's own movements. Other tests play with small ones of their own.
#include <gtest/gtest.h>

#include "animation/motions.h"
#include "match/headless/played_match.h"

struct RealMatches : testing::Test {
    RealMatches() {
        std::swap(inUse(), own);
        startMatchModules();
    }
    ~RealMatches() override {
        std::swap(inUse(), own);
        ModuleManager::reset();
    }

  private:
    static std::unique_ptr<const QAVAnimator>& inUse() { return QAVMotionModule::Instance().controller; }
    static inline std::unique_ptr<const QAVAnimator> own;   // while no such test runs; during one, the others'
};
