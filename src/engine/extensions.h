#pragma once
// Small operations on materials, scene objects and directions, for whatever is shown. Nothing here may change a
// match.
#include "engine/shown.h"

namespace engine {

/// All hues, from the bottom row to the top one, to choose a colour from.
Asset<Texture> getHTexture2D(int width, int height);

/// Materials and textures belong to all who hold them, and end with the last one.
struct MaterialExtension {
    /// Passes over what cameras draw into: that belongs to its camera.
    static void setTexture(Material&, PropertyName, const Asset<Texture>&);
    /// Looks for the material's shader anew, by its name. A queue that the material has of its own stays.
    static void reset(Material*);
    static void resetShader(Handle<Node>);             ///< of all that is drawn at the node and below, inactive too
    static void setSharedMaterial(Shown&, const Asset<Material>&);
    static void setMaterial(Shown& shown, const Asset<Material>& material) { setSharedMaterial(shown, material); }
    static void setSharedMaterials(Shown& shown, const std::vector<Asset<Material>>& all) { shown.materials = all; }
};

struct RendererExtension {
    static void setSharedMesh(ShownSkin& shown, const Asset<Mesh>& mesh) { shown.mesh = mesh; }
};

struct VideoPlayer;
struct VideoPlayerExtension {
    static void PlayWithCheck(Handle<VideoPlayer>);    ///< unless it has nothing to show, or its file is missing
};

struct TransformExtension {
    /// The first of that name from the root down, active ones only.
    static Handle<Node> find(Handle<Node> root, std::string_view name) { return root->find(name, Inactive::skip); }
    static std::string getPath(Handle<Node>);          ///< "hall.stand.seat."
};

/// Angles are in degrees.
struct Vector3Extension {
    /// How far `to` lies to the right of `from`, as seen from above.
    static float angleY(vec3 from, vec3 to) { return signedAngle(from.flat(), to.flat(), vecUp); }
    /// The same in the plane square to `up`.
    static float angleUp(vec3 from, vec3 to, vec3 up) { return signedAngle(onPlane(from, up), onPlane(to, up), vecUp); }
    /// How much higher above the ground `to` points.
    static float angleXZ(vec3 from, vec3 to);
    /// To the left, as seen from above.
    static vec3 rotate(vec3, float yaw);
    static vec2 Rotate(vec2, float yaw);
};

struct QuaternionExtension {
    /// What an angle has beyond the base, on either side, counts only as one part in `rate`.
    static float getAngle(float angle, float baseAngle, float rateAngle) {
        return getAngle(angle, baseAngle, rateAngle, baseAngle, rateAngle);
    }
    static float getAngle(float angle, float baseAngleAdd, float rateAngleAdd, float baseAngleSub, float rateAngleSub);

    struct Limit { float base, rate = 1; };            ///< rates below 1 count as 1
    /// Turns from one rotation towards another: about the upright axis, then up or down, then about what is left, each
    /// softened beyond its limit.
    static quat approach(quat from, quat to, Limit axisY, Limit axisXZUp, Limit axisXZDown, Limit axisForwardUp,
                         Limit axisForwardDown);
};

/// For developers: a camera's picture as the file "aaaaa.png" in the working folder.
struct ExportPng : Component {
    Handle<Camera> camera;
    void exportPicture();
    FIELDS(ExportPng, camera)
};

/// Texts as QR codes, black on white unless told otherwise. There is no margin: show them on a light ground.
struct QrCodeHelper {
    enum class ECCLevel { L, M, Q, H };                ///< 7, 15, 25 or 30 percent may be covered
    /// At most `texSize` pixels square, since all modules are equal. Null for an empty text and one that is too long.
    static Asset<Texture> GetTexture(const std::string& content, int texSize, Colour darkColor, Colour lightColor, ECCLevel);
    static Asset<Texture> GetTexture(const std::string& content, int texSize, ECCLevel level = ECCLevel::Q) {
        return GetTexture(content, texSize, Colour::black(), Colour::white(), level);
    }
};

}  // namespace engine
