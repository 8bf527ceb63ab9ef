#pragma once
// Footballers and kits among windows. With a model stage they stand there, before the window's own background; without one
// they hang below the window's node. Parts of a figure are known by their names: "cloth", "pants", "num_up", "head", ...
#include "football/lobby_looks.h"
#include "presentation/looks/assembly.h"
#include "ui/framework/view.h"

/// The lamp beside a figure in a window, where its template wants another one than usual.
struct UILightParam : engine::Component {
    std::string lightPrefabName;                       ///< below "UI/Common/"
    vec3 lightLocalPosition, lightLocalRotation;
    std::string getLightResName() const { return lightPrefabName.empty() ? "" : "UI/Common/" + lightPrefabName; }
    FIELDS(UILightParam, lightPrefabName, lightLocalPosition, lightLocalRotation)
};

struct UIFigures {
    using Node = engine::Handle<engine::Node>;
    using Material = engine::Asset<engine::Material>;
    using Texture = engine::Asset<engine::Texture>;

    /// On a spot that the window marks: where that is on the screen, as far from the eye and turned as it says. Gives the
    /// kit, which is the figure's own.
    static Material SetUIModel(UIView& view, Node model, Node modelRoot, float scale);
    /// `isAlive`: it stands about and moves.
    static Material SetUIModel(Node model, vec3 position, float scale, vec3 localEulerAngles, int layer,
                               bool isAlive = true);
    static void AddShadow(Node model, float yOffset);

    /// A figure of the lobby, which comes in a later frame and belongs to the caller then. Only the latest one that a view asks
    /// for is handed over, and none to a view that has ended.
    static void LoadHighModel(UIView& view, ModelRequest asked, std::function<void(Node)> callback);
    /// A pair of boots alone, which turns. Where something of it is missing, an empty node that says so.
    static void LoadHallShoesModel(UIView& view, const std::string& resName, std::function<void(Node)> callback);
    static Node LoadUIModelLight(UIView& view, vec3 rotation, vec3 position, int layer, const std::string& lightResPath);
    static Node LoadUIModelLight(UIView& view, const UILightParam& lamp) {
        return LoadUIModelLight(view, lamp.lightLocalRotation, lamp.lightLocalPosition, lamp.node->layer, lamp.getLightResName());
    }

    /// The finished picture of a kit, or a mask that its colours fill; and how the cloth feels. A classic shirt takes the
    /// place of both.
    static void SetPlayerModelClothTexture(Material kit, Texture picture, const std::string& normal,
                                           const std::string& specular, const std::string& classic);
    static void SetPlayerModelClothTexture(Material kit, const std::string& mask, const std::string& normal,
                                           const std::string& specular, const std::string& classic);
    static void SetHighModelClothOtherTexture(Material material, const ClothConfigData& cloth);
    static void SetHighModelClothSponsorTex(Node root, const std::string& sponsor);
    static void SetHighModelClothSponsorColor(Node root, colour color);
    static void SetHighModelClothNameAndNumTex(Node root, int fontId, int number, const std::string& name, int nameFontId);
    static void SetHighModelClothNameAndNumColor(Node root, colour name, colour number, colour numberDown);
    static void SetPlayerColors(Material material, const std::vector<colour>& colors);
    static void SetClothTexture(Node from, Node to);   ///< both change their clothes
    static void SetModelBlack(Node model, bool revert);///< nobody knows him yet
};
