#pragma once
// Gestures on the screen, each of which asks for a trick with the ball.
#include "config/tables/moves.h"
#include "core/ordered_map.h"
#include "math/random.h"
#include "modules/module.h"

struct Player;

struct GestureDataModule : ModuleSingleton<GestureDataModule> {
    std::vector<GestureConfigItem> mGestureCfgs;
    std::vector<SpmoveActionDataConfigItem> list_spmoves;

    void OnGameStart() override;
    /// How much a drawn shape is like a template, 100 at best: both tell the directions in which they run. `loopAble`:
    /// a closed shape, which may begin anywhere.
    static int cal_score(std::string_view pattern, std::string_view code, bool loopAble);
    /// The first trick whose shape it is; null for none.
    const GestureConfigItem* getLogicCode(std::string_view code) const;
    /// A trick as he can do it: what he drew, his level, and the condition for it.
    static int getActionId(int srcId, int gear, int condition) { return srcId + 100 * gear + 1000 * condition; }
    /// The tricks that a touch belongs to; null for none.
    const std::vector<int>* getActionCode(int area3d_id) const { return mActionMaps.find(area3d_id); }
    int GetFancyMoveId(int id) const;                  ///< the special move behind a drawn code; 0 for none
    const SpmoveActionDataConfigItem* GetSpmoveActionData(int fancyId, int level) const;   ///< null for none
    int levelOnCard(const Player& player) const;       ///< his level of the trick that he is asked for; 0 without it
    /// By which his touches for it go. Unless a setting says so, everybody has the same.
    int GetSkillMoveGear(const Player& player) const;
    /// DRAWS. The trick of any of them; 0 where the table has none.
    int GetRandomGestureCode() const {
        return mGestureCfgs.empty() ? 0
                                    : int(mGestureCfgs[size_t(XRandom::Range(0, int(mGestureCfgs.size())))].code_logic);
    }

  private:
    OrderedMap<int, std::vector<int>> mActionMaps;     // by touch
};
