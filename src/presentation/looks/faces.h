#pragma once
// A footballer's face is a head's picture with hair and beard painted over it, each in his own colour. So a few pieces give
// many faces, and those who look alike share their material.
#include "engine/shown.h"
#include "presentation/looks/model_data.h"
#include "resources/manager.h"

/// On the part of a figure that shows his head. Hair and eyebrows may be parts of their own beside it.
struct PinchFaceTextureHelper : engine::Component {
    PlayerModelFaceTexData data;
    std::string material;                              ///< the path of the one that his face is painted on
    bool dontUseFaceTex = false, dontUseHairTex = false, dontUseEyebrowTex = false;      ///< another part takes its place

    /// Once, when all parts are there.
    void Init();
    /// For the editor of footballers: again and again, on materials that others share.
    void InitForPlayerEdit();

    /// Null when there is no head. Relief is never tinted.
    static ResManger::Texture getTexture(const PlayerModelFaceTexFilePathPack& pack, const PlayerModelFaceTexData& data, bool isNormal);
    FIELDS(PinchFaceTextureHelper, data, material, dontUseFaceTex, dontUseHairTex, dontUseEyebrowTex)

  private:
    engine::Handle<engine::Shown> beside(const char* part, const char* whenBare) const;
    void tint(const char* part, const char* whenBare, colour colour, bool shared) const;
    bool inited = false;
};
