#pragma once
// Pictures by the names that designers use: "flag_{0}" stands for the player's language, and "icon_ball_red" lies in the
// folder "icon/ball". Most are for windows; advertising boards and shirts show some too.
#include "engine/ui_graphic.h"

engine::Asset<engine::Sprite> GetSprite(const std::string& name);
engine::Asset<engine::Texture> GetTexture2D(const std::string& name);
std::string getSpritePath(const std::string& name);
