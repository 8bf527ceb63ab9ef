#pragma once
// What is seen at a node: cameras, meshes, skins, lights. Each puts itself into the frame's `Stage`, from which the
// painter draws.
#include "core/event.h"
#include "engine/backend.h"
#include "engine/model_files.h"
#include "engine/node.h"

namespace engine {

struct Camera : Component {
    Lens lens;
    Event<> drawn;                                     ///< its picture of this frame is there, and nothing covers it yet
    /// The camera in its place, looking at the screen or its target.
    View view() const;
    /// Draws into a target now, also when switched off.
    void renderNow(const Asset<Target>& into);
    vec3 toScreen(vec3 point) const { return view().toScreen(point); }
    vec3 toView(vec3 point) const { return view().toView(point); }
    vec3 toWorld(vec2 screen, float distance) const { return view().toWorld(screen, distance); }
    Ray ray(vec2 inView) const { return view().ray(inView); }
    FIELDS(Camera, lens)
};
/// The first switched-on camera on a node tagged `main`.
Handle<Camera> mainCamera();

struct Light : Component {
    Lamp lamp;                                         ///< it shines where its node looks
    FIELDS(Light, lamp)
};

/// Base of all that is drawn at a node.
struct Shown : Component {
    std::vector<Asset<Material>> materials;            ///< shared, one for each section of the mesh
    Properties overrides;                              ///< for this one thing, over its materials
    bool castShadow = true, receiveShadow = true;
    int order = 0;

    /// A copy of a material for this thing alone, made at first use.
    Material& ownMaterial(int index = 0);
    virtual void show(Stage&) = 0;
    FIELDS(Shown, materials, castShadow, receiveShadow, order)

  protected:
    void put(Stage&, const Asset<Mesh>&, const DrawItem& common);
    std::vector<Asset<Material>> own;                  ///< to tell them from those that were put in their place
};

struct ShownMesh : Shown {
    Asset<Mesh> mesh;
    void show(Stage&) override;
    FIELDS_WITH_BASE(ShownMesh, Shown, mesh)
};

/// A mesh that follows bones, in the order of its bind poses.
struct ShownSkin : Shown {
    Asset<Mesh> mesh;
    std::vector<Handle<Node>> bones;
    Handle<Node> rootBone;
    void show(Stage&) override;
    FIELDS_WITH_BASE(ShownSkin, Shown, mesh, bones, rootBone)
};

/// Dresses the figure at or below its node: many share one template, each in his own kit.
struct Outfit : Component {
    std::vector<Asset<Material>> materials;            ///< in the order of the mesh's sections
    Asset<Texture> number;                             ///< on the kit, which is the last of them
    void created() override;
    FIELDS(Outfit, materials, number)
};

/// For this frame: the mesh at many places in one call, at most 1000. They cast no shadows.
void drawInstanced(const Asset<Mesh>&, int section, const Asset<Material>&, std::span<const mat4> places);

/// Fills the stage with all that is active in the scene.
void setStage(Stage&);
/// What belongs to the scene as a whole.
struct SceneLook {
    Colour ambient{0.4f, 0.42f, 0.45f, 1};
    Asset<Material> sky;
};
SceneLook& sceneLook();

}  // namespace engine
