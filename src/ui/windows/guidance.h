#pragma once
// Guides for newcomers, and which functions of the game they have unlocked. The lobby's scripts lead them.
#include <functional>

#include "config/tables/lobby.h"
#include "modules/module.h"
#include "scripting/script.h"

struct GuidanceModule : ModuleSingleton<GuidanceModule> {
    bool stageDataInited = false;                      ///< the server has said which stages the player has passed

    void OnGameStart() override;
    void OnLogin(const SimplePlayerData&) override { onGameStartCor(); }
    void OnLogOut() override;

    /// True when a guide of the lobby begins; it gives the input back by itself. Without guides the news are shown.
    bool CheckHallGuide(float delay);
    bool needCheckPatch() const { return ask("needCheckPatch", true); }        ///< a new version may interrupt him now
    bool CheckHallGuideStatus() const { return ask("CheckHallGuideStatus", false); }
    bool IsGuiding() const { return ask("IsGuiding", false); }

    void CheckFirstOpenGuide(int functionId, float delay) const { tell("CheckFirstOpenGuide", functionId, delay); }
    bool IsFirstOpenGuide(int groupId) const { return ask("IsFirstOpenGuide", false, groupId); }

    /// For each guide that begins when this window first opens: its number and two texts.
    void GetFirstOpenGuide(const std::string& winName,
                           const std::function<void(int id, const std::string&, const std::string&)>& action) const;

    // During a match of the tutorial.
    void ShowBattleGuide(int groupId) const { tell("ShowBattleGuide", groupId); }
    void CloseBattleGuide() const { tell("CloseBattleGuide"); }
    /// It goes on when the script calls `goOn`.
    void ShowSummarize(int summaryId, const std::function<void()>& goOn) const;
    void CloseGuide() const { tell("CloseGuide"); }
    bool IsGuidingMatchStep() const { return ask("IsGuidingMatchStep", false); }
    void FinishGuideMatchStep(bool finish) const { tell("FinishGuideMatchStep", finish); }

    /// What unlocks it; empty when nothing is known of it.
    std::optional<function_openConfigItem> getFunctionOpenConfig(int functionId) const;
    bool IsFunctionOpened(int functionId) const { return ask("IsFunctionOpened", false, functionId); }
    bool IsFunctionBanned(int functionId) const { return ask("IsFunctionBanned", false, functionId); }
    std::string GetBannedFunctionTips(int functionId) const { return ask("GetBannedFunctionTips", std::string(), functionId); }

  private:
    static constexpr const char* service = "GuidanceService";
    template <class T, class... Arguments>
    static T ask(std::string_view function, T usual, const Arguments&... arguments) {
        return callService<T>(service, function, arguments...).value_or(usual);
    }
    template <class... Arguments> static void tell(std::string_view function, const Arguments&... arguments) {
        callService(service, function, arguments...);
    }
};

enum class GuideEnum { Talk, Arrow, ExtraWindow };

/// A step of a guide, whose text has parts with ";" between them.
struct GuideContent {
    GuideEnum type;
    std::string content;

    std::string tips() const { return part(0); }
    std::string extraWindowResPath() const { return type == GuideEnum::ExtraWindow ? part(0) : ""; }
    std::vector<std::string> extraWindowParams() const;
    std::string guideWindowName() const;
    std::string componentPath() const;                 ///< in that window: what the arrow points at
    vec2 arrowOffset() const { return offset(2); }
    vec2 tipsOffset() const { return offset(3); }
    float rotationZOffside() const { return float(number(part(4))); }
    int viewType() const { return number(part(5)); }

  private:
    std::string part(size_t index) const;              ///< empty for one that is not there
    vec2 offset(size_t index) const;
    static int number(const std::string& text);
};
