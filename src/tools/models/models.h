#pragma once
// The sample data's models and pictures, made by a program because nobody has drawn any. `make_models` writes them to
// data/models/ and data/ui/; what an artist makes later replaces them there, file by file.
#include <string>
#include <utility>
#include <vector>

#include "engine/mesh.h"
#include "engine/texture.h"

/// Measures of the sample pitch in metres, its centre at the origin, x along it.
struct PitchMeasures {
    float length = 96.3f, width = 62.4f;
    float circle = 9.15f, boxLength = 16.5f, boxWidth = 40.3f, goalBoxLength = 5.5f, goalBoxWidth = 18.3f, spot = 11;
    float goalWidth = 7.32f, goalHeight = 2.44f, goalDepth = 2.3f;
};

/// Made to stand, or to be posed by its bones; coloured through masks.
engine::Asset<engine::Mesh> makeFootballer();
engine::Picture paintBody();                             ///< the mask of skin, hair and boots
enum class KitPattern { plain, stripes, sash };
engine::Picture paintKit(KitPattern);                    ///< the mask of a kit
engine::Picture paintNumber(int number);                 ///< white, on nothing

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
engine::Asset<engine::Mesh> makeBoards(const PitchMeasures&);
engine::Picture paintBoards();
engine::Asset<engine::Mesh> makeStand(const PitchMeasures&, bool nearSide);
engine::Picture paintCrowd();
engine::Picture paintBuilding();

/// The figure in one of several poses, as a template.
std::string makePose(std::string_view name);
std::vector<std::string> poseNames();

/// Panels, buttons and signs of windows, white to be tinted, side by side in one picture; and the files that cut them out,
/// by name.
engine::Picture paintHeadBar();
engine::Picture paintWindowParts();
std::vector<std::pair<std::string, std::string>> windowSprites();

/// Writes everything below this folder.
void makeModels(const std::string& dataFolder);

/// Kicks, whistles, spectators and a tune: names and files.
std::vector<std::pair<std::string, std::string>> makeSounds();
