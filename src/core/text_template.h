#pragma once
// Fills a text with values, keeps or drops parts of it, and repeats a part for each item of a list:
//
//     XTemplate page("#NAME#:#ROWS# #GOAL#, #ROWS#");
//     page.setValue("#NAME#", "Scorers");
//     page.beginLoop("#ROWS#");
//     for (const auto& scorer : scorers) page.setValue("#GOAL#", scorer), page.nextLoop();
//     page.endLoop();
//     write(page.getContent());
#include <string>
#include <string_view>

class XTemplate {
  public:
    explicit XTemplate(std::string text) : mContent(std::move(text)) {}

    // Inside a loop these change only the present copy of the repeated part.
    void setValue(std::string_view key, std::string_view value);
    /// Of the part from the first #IF_X# to the last #END_X#, for the condition X: drops the marks or all of it.
    void setCondition(std::string_view condition, bool value);
    /// The same where the condition itself stands at both ends.
    void setCondition2(std::string_view condition, bool value) { keepPart(condition, condition, value); }

    /// What stands between the first and the last `key` is repeated. False, and no loop, when there are no two of them.
    bool beginLoop(std::string_view key);
    void nextLoop();                                   ///< the present copy is complete
    void endLoop();                                    ///< empty lines between the copies go

    const std::string& getContent() const { return mContent; }

  private:
    std::string& filled() { return mIsLooping ? mLoopContent_Cell : mContent; }
    void keepPart(std::string_view from, std::string_view to, bool value);

    std::string mContent, mLoopTemplate_Cell, mLoopContent_Cell, mLoopContent_All;
    bool mIsLooping = false;
};
