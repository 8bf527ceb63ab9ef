#pragma once
// Sounds of windows, and numbers made of pictures.
#include "engine/node.h"

/// Heard each time that its node is shown.
struct UIWindowOpenSound : engine::Component {
    int soundId = 28;
    void switchedOn() override;
    FIELDS(UIWindowOpenSound, soundId)
};

struct UIWindowSound : engine::Component {
    ENUM_INSIDE(Type, Start, Enable, Disable, OnDestroy)
    struct Unit {
        Type type = Type::Start;
        int soundId = 28;
        FIELDS(Unit, type, soundId)
    };
    std::vector<Unit> sounds;
    void started() override { play(Type::Start); }
    void switchedOn() override { play(Type::Enable); }
    void switchedOff() override { play(Type::Disable); }
    void ending() override { play(Type::OnDestroy); }
    FIELDS(UIWindowSound, sounds)

  private:
    void play(Type moment) const;
};

/// A number whose digits are templates, such as the large ones of a result.
struct UICustomNumber : engine::Component {
    std::string templateNamePrefix = "UI/Fight/jiesuan_score_";
    void setNumber(int number);
    engine::Handle<engine::Node> loadNumber(const std::string& text);
    FIELDS(UICustomNumber, templateNamePrefix)

  private:
    std::vector<engine::Handle<engine::Node>> shown;
};
