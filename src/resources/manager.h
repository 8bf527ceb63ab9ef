#pragma once
// Everything that the game loads into its scene goes through here: assets by kind, materials and pictures made while it
// runs, templates, and the scene objects made from them.
//
// Ownership is shared: nothing disappears while anybody shows it. What is counted here is how long things stay loaded for
// the next one who asks, and what `log` lists when memory runs short. So a use that is never given back shows up there
// as a leak. Misuse is logged, and harms nobody else. Main thread only.
#include <variant>

#include "engine/model_files.h"
#include "engine/shown.h"
#include "engine/sound.h"
#include "engine/template.h"
#include "resources/cache_queue.h"
#include "serialization/data_files.h"

struct ResManger {
    using Texture = engine::Asset<engine::Texture>;
    using Material = engine::Asset<engine::Material>;
    using Mesh = engine::Asset<engine::Mesh>;
    using Prefab = engine::Asset<engine::Template>;
    using GameObject = engine::Handle<engine::Node>;
    /// What a scene object may hold for as long as it lives.
    using Reference = std::variant<Material, Texture, Prefab, Mesh>;

    /// Frees what nobody uses: when a match begins, while it loads, and when it is left.
    static void unloadAllUnused();
    static bool memoryEnough();                        ///< for shadows, and for two scenes at a time
    /// For developers: all that is in use, by kind, as warnings.
    static void log();

    // ---- assets by path ----

    /// Goes through `hookTex`, by which a scene shows other pictures in other languages. Take `refTexture` to keep it.
    static Texture loadTexture(const std::string& name);
    static Texture loadTexture2D(const std::string& name);     ///< null for what a camera draws into
    static std::function<std::string(const std::string&)> hookTex;
    /// The last ten stay loaded: no kick waits for its file.
    static engine::Asset<engine::Sound> loadSound(const std::string& path);
    static engine::Asset<engine::Sprite> loadSprite(const std::string& path);
    static Mesh loadMesh(const std::string& path);
    static void unloadMesh(const Mesh&);
    static Material loadCustomMaterial(const std::string& path);
    static void unloadCustomMaterial(const Material&);

    // ---- materials and pictures ----

    /// New ones have no user yet.
    static Material newMaterial(const engine::Asset<engine::Shader>&);
    static Material newMaterial(const Material& source);       ///< a copy, which holds the same pictures
    static Material loadMaterial(const std::string& path);     ///< a copy for the caller alone
    /// `isRes`: it belongs to a loaded asset.
    static void refMaterial(const Material&, bool isRes);
    static void unloadMaterial(const Material&);               ///< with its last user it gives up its pictures
    static void refMaterialTex(const Material&, const Texture&);
    static void unloadMaterialTex(const Material&, const Texture&);

    static Texture newT2d(int width, int height, engine::PixelFormat format = engine::PixelFormat::rgba, bool mipmap = true);
    static void refTexture(const Texture&);                    ///< passes over what cameras draw into
    static void unloadTexture(const Texture&);

    /// Logged when missing; then it is the plain one for lit things.
    static engine::Asset<engine::Shader> FindShader(const std::string& shaderName);

    // ---- templates and scene objects ----

    /// `autoref`: the caller counts as a user.
    static Prefab loadPrefab(const std::string& path, bool autoref);
    static void refPrefab(const Prefab&);
    /// Without a user for a tenth of a second it goes: a window that closes and opens again reads nothing.
    static void unloadPrefab(const Prefab&);

    // `path` is a label for `log`. These objects give back what they hold when they end, whoever ends them.
    static GameObject newGameObject(const std::string& name, const std::string& path);
    static GameObject instantiate(GameObject from, const std::string& path, GameObject parent = {}, engine::Keep = engine::Keep::local);
    static GameObject instantiate(const Prefab& from, const std::string& path, GameObject parent = {}, engine::Keep = engine::Keep::local);
    /// Null when there is no such template, which stays loaded for as long as the object lives.
    static GameObject loadGameObject(const std::string& path);
    static GameObject loadViewObj(const std::string& path) { return loadGameObject(path); }
    static void refGameObject(GameObject, const Reference&);
    static void unloadGameObject(GameObject);
    static void Destroy(GameObject, float delay = 0);

    // ---- data files of their own kind ----

    static std::string videoName2Url(const std::string& videoName);          ///< empty for an empty name
    static std::optional<Bytes> loadXClothNum(const std::string& fileName);  ///< shirt numbers
    static std::optional<Bytes> loadPinchFace(const std::string& fileName);  ///< pieces of faces
    static std::optional<Bytes> loadSnapVideo(const std::string& fileName);
    /// A commentator's words: what the lobby has downloaded comes before the game's own. Null when there is none.
    static engine::Asset<engine::Sound> loadNar(const std::string& path);
    static std::optional<Bytes> loadTeamEmblem(const std::string& path);
};

/// Marks a scene object that holds something, and gives it back when the object ends.
struct MonoGameObject : engine::Component {
    bool destroyed = false;
    void ending() override;
};
void registerResourceTypes();
