#pragma once
// Where a walk through an object is: "Config.list[3].name". For tools that look for something in the memory.
//
//     StackPath path;
//     path.push("Config"), path.push("list"), path.pushBracket(), path.push(3);
#include <string>
#include <vector>

#include "core/format.h"

class StackPath {
  public:
    template <class T> void push(const T& value) { steps.push_back({toText(value), false}); }
    void pushBracket() { steps.push_back({"", true}); }        ///< the next one stands in brackets
    void pop() { steps.pop_back(); }
    std::string ToString() const {
        std::string path;
        for (size_t i = 0; i < steps.size(); ++i) {
            if (steps[i].opensBracket) path += i + 1 < steps.size() ? "[" + steps[i + 1].text + "]" : "[]", ++i;
            else path += (i > 0 ? "." : "") + steps[i].text;
        }
        return path;
    }

  private:
    struct Step { std::string text; bool opensBracket; };
    std::vector<Step> steps;
};

/// The place for a watcher of objects. So far it only says how they are called.
struct GCWatcher {
    template <class T> static std::string toString(const T& object) { return toText(object); }
    static std::string toString(const std::vector<std::string>& texts) {
        std::string all = "{";
        for (const std::string& text : texts) all += (all.size() > 1 ? "," : "") + text;
        return all + "}";
    }
};
