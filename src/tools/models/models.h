#pragma once
// The sample data's models and pictures, made by a program because nobody has drawn any. `make_models` writes them to
// data/models/ and data/ui/; what an artist makes later replaces them there, file by file.
#include <string>
#include <utility>
#include <vector>

#include "engine/mesh.h"
#include "engine/texture.h"
#include "presentation/looks/channels.h"

/// Measures of the sample pitch in metres, its centre at the origin, x along it.
struct PitchMeasures {
    float length = 96.3f, width = 62.4f;
    float circle = 9.15f, boxLength = 16.5f, boxWidth = 40.3f, goalBoxLength = 5.5f, goalBoxWidth = 18.3f, spot = 11;
    float goalWidth = 7.32f, goalHeight = 2.44f, goalDepth = 2.3f;
};

/// One mesh for crowds of the same man: scenes, scouting, statues. Made to stand, or to be posed by its bones; coloured
/// through masks.
engine::Asset<engine::Mesh> makeFootballer();

// ---- the parts of men who look like themselves ----

/// How thick trunk and limbs are.
struct Build { const char* name; float trunk, limbs; };
constexpr Build builds[] = {{"slim", 0.93f, 0.9f}, {"medium", 1, 1}, {"broad", 1.1f, 1.12f}};
enum class Detail { low, high };                         ///< for matches, and for the lobby
enum class Collar { round, polo };
struct FigurePart {
    std::string path;                                    ///< "hair/curls": the folder says which part it is
    engine::Asset<engine::Mesh> mesh;
};
std::vector<FigurePart> makeFigureParts(Detail);
/// What lies on a shirt of the lobby: name, numbers, sponsor.
std::vector<FigurePart> makeShirtPatches(const Build&);
engine::Asset<engine::Mesh> makeGloves(Detail);          ///< of goalkeepers; they fit everybody
std::vector<std::string> hairStyleNames();
/// Templates: the skeleton of a man who is put together, with what lies on his shirt; and what goalkeepers wear besides.
std::string makeRoot(std::string_view build, const std::vector<std::string>& patches);
std::string makeSpecialParts(const std::string& folder);
/// Footballers and officials: their descriptions, skeletons and materials.
void makeMen(const std::string& dataFolder);

int bodyDyeAt(vec2 at);                                  ///< which colour of the body a place in its picture has
engine::Picture paintBody();                             ///< the mask of skin, hair and boots
enum class KitPattern { plain, stripes, sash, hoops, halves, quarters };
engine::Picture paintKit(KitPattern);                    ///< the mask of a kit
engine::Picture paintKitIn(KitPattern, int width, const std::array<Colour, 7>& colours);         ///< finished, not a mask
engine::Picture paintRelief();                           ///< of ribbed cloth
XCloth2D weaveKit(KitPattern, int width);                ///< the same as the game paints it
engine::Picture paintNumber(int number);                 ///< white, on nothing
/// Heights in a kit's picture. Sleeves, shorts and socks go up from there by 0.1, 0.13 and 0.16.
namespace kitLayout { constexpr float hem = 0.02f, collar = 0.34f, sleeves = 0.36f, shorts = 0.54f, socks = 0.76f; }

engine::Asset<engine::Mesh> makeBall();
engine::Picture paintBall();

engine::Asset<engine::Mesh> makeGround(const PitchMeasures&);
engine::Asset<engine::Mesh> makeMarkings(const PitchMeasures&);
engine::Asset<engine::Mesh> makeFlag();                  ///< of a linesman
engine::Asset<engine::Mesh> makeCard();                  ///< of the referee
engine::Asset<engine::Mesh> makeLandingMark();           ///< where a high ball will come down
engine::Asset<engine::Mesh> makeGoal(const PitchMeasures&);  ///< frame and net; the goal line's middle is the origin
engine::Picture paintNet();
engine::Asset<engine::Mesh> makeBox();                   ///< one metre each way, its centre at the origin
engine::Asset<engine::Mesh> makeCone();                  ///< to mark a place
engine::Asset<engine::Mesh> makeArrow();                 ///< on the ground, towards x
engine::Picture paintGrass();
engine::Asset<engine::Mesh> makeTuft();                  ///< half a metre of lawn, blade by blade
engine::Asset<engine::Mesh> makeBoards(const PitchMeasures&);
engine::Picture paintBoards();
engine::Asset<engine::Mesh> makeStand(const PitchMeasures&, bool nearSide);
engine::Asset<engine::Mesh> makeCrowd(const PitchMeasures&, bool nearSide);
engine::Picture paintCrowd();                            ///< a strip of frames
engine::Asset<engine::Mesh> makeScreen();
engine::Picture paintBuilding();

/// The figure in one of several poses, as a template.
std::string makePose(std::string_view name);
std::vector<std::string> poseNames();
engine::Asset<engine::Mesh> makeStatue(std::string_view pose);       ///< the same, hewn out of one piece

/// Panels, buttons and signs of windows, white to be tinted, side by side in one picture; and the files that cut them out,
/// by name.
engine::Picture paintHeadBar();
engine::Picture paintWindowParts();
engine::Picture paintBackdrop();
engine::Picture paintEmojis();
std::vector<std::pair<std::string, std::string>> windowSprites();

/// Writes everything below this folder.
void makeModels(const std::string& dataFolder);
void makeLooks(const std::string& dataFolder);           ///< the part of it that tells clubs and faces apart

/// Kicks, whistles, spectators and a tune: names and files.
std::vector<std::pair<std::string, std::string>> makeSounds();
