#pragma once
// Where the game's data lies, and how it is read by paths relative to its root, with their extension.
//
//     packed game      the update folder, which the start-up update fills, and then the package
//     development      the files as they are edited, below the working folder
//
// The resource manager adds what the engine loads; tables, settings, trees and motions need no more than this.
#include "serialization/files.h"

struct ResPath {
    // Set by `DataFiles::init`.
    static inline std::string Path_StreamingAssets, streamingAssetsPath;      ///< in the package
    static inline std::string ResRoot01 = "ResRoot/", ResRoot02;              ///< the update folder, and the package
    static inline std::string MatchMoment = "MatchMoment/";                   ///< clips of the player's best moments
    static inline std::string Config = "Config/";                             ///< what the device remembers
    static inline std::string Records = "Records/";                           ///< recorded matches
    static inline std::string Logs = "Logs/";

    static constexpr const char* ResLua = "LuaScripts/";
    static constexpr const char* ResSpecial = "ResRoot/Res_Special/Res_Android/";
    static constexpr const char* ResEditor = "data/";                         ///< development, below the working folder

    static constexpr const char* Textures = "textures/";
    static constexpr const char* Sprites = "sprites/";
    static constexpr const char* Materials = "materials/";
    static constexpr const char* Meshs = "meshs/";
    static constexpr const char* AnimationClips = "legacyclips/";
    static constexpr const char* SnapVideo = "snapvideo/";
    static constexpr const char* XClothNum = "xclothnum/";
    static constexpr const char* PinchFace = "pinchface/";
    static constexpr const char* TeamEmblem = "teamemblem/";
    static constexpr const char* DIR_CONFIG = "config/";
    static constexpr const char* FootBallPath = "Prefabs/ball/";
    static constexpr const char* FootBallShadowPlanarStencil = "Prefabs/Other/shadow_planar_stencil_ball";
    static constexpr const char* BallFallingTarget = "Prefabs/ball/BallFallingTarget";
    static constexpr const char* HighModel = "player/high_model/";
    static constexpr const char* LowModel = "player/low_model/";
    static constexpr const char* linesmanFlag = "Prefabs/Other/Flag";
    static constexpr const char* referCard = "Prefabs/Other/refre_card";
    static constexpr const char* XPlayable = "xplayable/";
    static constexpr const char* SceneRes = "scene/res/";
    static constexpr const char* Share = "../Share/";
    static constexpr const char* http = "../http/";                           ///< downloaded commentary, beside the update folder
    static constexpr const char* MatchWalls = "matchwalls/";
    static constexpr const char* HighShoes = "shoes/high_model/";
    static constexpr const char* LowShoes = "shoes/low_model/";
    static constexpr const char* ShoesPose = "shoes/pose/";
    static constexpr const char* ResFolderName = "Res_Android";
    static constexpr const char* Platform = "android";

    /// Models lie in folders by the thousands of their number, or by their first letter: "23/23017", "k/keeper_a".
    static std::string modelResName2FilePath(const std::string& name);
};

/// What the names of resource files end in.
struct ResSuffix {
    static constexpr const char* XClothNum = ".num";
    static constexpr const char* PinchFace = ".face";
    static constexpr const char* TeamEmblem = ".emb";
    static constexpr const char* XAnimation = ".xani";
    static constexpr const char* SnapVideo = ".sv";
    static constexpr const char* Json = ".json";
    static constexpr const char* Narrator = ".nar";
    static constexpr const char* Video = ".mp4";
};

struct DataFiles {
    /// Once, before anything is read. `persistentFolder` is where the game may write; the package need not exist.
    static void init(bool packed, const std::string& persistentFolder, const std::string& package);
    static inline bool useAB = false;                  ///< whether this is the packed game

    /// The file that a path stands for, whether it exists or not. Empty for a path that leads out of the game's data.
    static std::string resolve(const std::string& path);

    // What is missing gives nothing. Paths of packed files are lower-cased, those of raw files are not.
    static bool existFile(std::string path);           ///< always true in development
    static std::optional<Bytes> loadRawBytes(const std::string& path);
    static std::optional<std::string> loadRawString(const std::string& path);
    static std::optional<Bytes> loadLz4Bytes(std::string path);
    static std::optional<std::string> loadLz4String(const std::string& path);              ///< not lower-cased
    /// Copies a file into a block that holds several, and moves the offset behind it. False, with nothing copied, when it
    /// is missing or has no room there.
    static bool loadLz4ByteNative(const std::string& path, std::span<uint8_t> block, size_t& offset);
    /// A configuration table's text, by its path without extension; empty when it is missing.
    static std::string loadCsv(const std::string& path);

    /// Whether a long loading routine should let the next frame be drawn. All of them share one budget: true at most once
    /// in `interval` seconds.
    static bool needYield(float interval);
    static bool LowMemoryDevice();                     ///< below 1680 MB
};

/// Files of the packed game that may lie in the package. Missing ones are logged.
struct ResABHelper {
    static std::string loadText(const std::string& path);
    static std::optional<Bytes> loadBytes(const std::string& path);
    /// The texts of all files that the folder's "index.idx" names, a line each.
    static std::vector<std::string> loadAllText(const std::string& path);
};
