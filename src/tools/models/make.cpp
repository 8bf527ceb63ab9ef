/*
 * Makes the sample models, pictures, poses, sounds and window sprites and writes them below one
 * data folder. Most results are built in memory by a make or paint function, encoded by a small
 * lambda and passed to one common writer. Looks and men write their own files and get the data
 * folder itself. The first failed write in the common writer throws, which ends the run and leaves
 * the earlier files in place.
 */
#include "engine/model_files.h"
#include "serialization/files.h"
#include "tools/models/models.h"

using namespace engine;

void makeModels(const std::string& dataFolder) {
    const std::string folder = dataFolder + "/models/";
    const auto write = [&](const std::string& name, std::string_view bytes) {
        if (!XFile::WriteAllText(folder + name, bytes)) throw std::runtime_error("cannot write " + folder + name);
    };
    const auto mesh = [&](const char* name, const Asset<Mesh>& made) {
        Writer out;
        writeSections(out, *made);
        // The bytes are only viewed, not copied here, so the Writer must live until the file is
        // written.
        write(std::string(name) + ".mesh", {reinterpret_cast<const char*>(out.bytes().data()), out.size()});
    };
    const auto picture = [&](const std::string& name, const Picture& made) { write(name + ".png", encodePng(made)); };

    makeLooks(dataFolder);
    mesh("footballer", makeFootballer());
    makeMen(dataFolder);
    picture("body", paintBody());
    picture("kit_plain", paintKit(KitPattern::plain));
    picture("kit_stripes", paintKit(KitPattern::stripes));
    picture("kit_sash", paintKit(KitPattern::sash));
    for (int number = 1; number <= 23; ++number) picture("numbers/" + std::to_string(number), paintNumber(number));
    for (const std::string& pose : poseNames()) {
        write("poses/" + pose + ".json", makePose(pose));
        // The same pose name gives both the pose and its statue, so the two files can be matched.
        mesh(("statues/" + pose).c_str(), makeStatue(pose));
    }

    mesh("ball", makeBall());
    picture("ball", paintBall());

    // One set of measures for ground, markings, goal, boards, stands and crowds, so that they fit
    // together.
    const PitchMeasures pitch;
    mesh("ground", makeGround(pitch));
    picture("grass", paintGrass());
    mesh("markings", makeMarkings(pitch));
    mesh("tuft", makeTuft());
    mesh("landing_mark", makeLandingMark());
    mesh("flag", makeFlag());
    mesh("card", makeCard());
    mesh("goal", makeGoal(pitch));
    mesh("box", makeBox());
    mesh("sheet", Mesh::quad());
    mesh("cone", makeCone());
    mesh("arrow", makeArrow());
    picture("net", paintNet());
    mesh("boards", makeBoards(pitch));
    picture("boards", paintBoards());
    mesh("stand", makeStand(pitch, false));
    mesh("near_stand", makeStand(pitch, true));
    mesh("crowd", makeCrowd(pitch, false));
    mesh("near_crowd", makeCrowd(pitch, true));
    picture("crowd", paintCrowd());
    mesh("screen", makeScreen());
    picture("building", paintBuilding());

    // These paths climb out of models/ into its neighbours ui/ and music/.
    picture("../ui/head_bar", paintHeadBar());
    picture("../ui/parts", paintWindowParts());
    picture("../ui/backdrop", paintBackdrop());
    picture("../ui/emojis", paintEmojis());
    for (const auto& [name, sprite] : windowSprites()) write("../ui/" + name + ".sprite", sprite);
    for (const auto& [name, file] : makeSounds()) write("../music/" + name + ".wav", file);
}
