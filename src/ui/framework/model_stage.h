#pragma once
// A small scene beside the windows, in which the lobby shows footballers before a background.
#include "engine/ui_graphic.h"

class ModelStage {
  public:
    /// Nothing is made unless the game's switches want it.
    void build(engine::Handle<engine::Node> root);
    explicit operator bool() const { return bool(camera); }

    engine::Handle<engine::Camera> camera;
    engine::Handle<engine::Node> modelLightRoot, modelObjRoot, modelBG;

    void setCamera(bool on) const;
    void fit(float aspect) const;                              ///< the background to the screen
    void setModelObjRootVisible(bool visible) const { if (modelObjRoot) modelObjRoot->setActive(visible); }
    /// An effect among the models; none for an empty name.
    engine::Handle<engine::Node> AddModelParticles(const std::string& particleRes) const;
    /// The sprite behind the figures; none without a stage.
    engine::Handle<engine::ShownSprite> background() const { return modelBG ? modelBG->get<engine::ShownSprite>() : engine::Handle<engine::ShownSprite>(); }
    /// A copy of a window's picture on the background, where it is on the screen.
    engine::Handle<engine::ShownSprite> AddModelBGChildSprite(const engine::SpritePicture& child) const;
    /// What the stage shows now.
    engine::Asset<engine::Target> picture() const;

  private:
    float unitsInMetre() const;
};
