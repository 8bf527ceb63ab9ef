// Draws movements moment by moment: build/release/show_motion run.png Base.RunWithoutBall:MoveSpeed=5
#include <iostream>

#include "animation/motion_files.h"
#include "engine/assets.h"
#include "engine/backends/backends.h"
#include "serialization/files.h"
#include "tools/motions/strip.h"

int main(int count, char** arguments) {
    if (count < 3 || arguments[1][0] == '-') {
        std::cerr << "usage: show_motion FILE STATE[:PARAMETER=VALUE...]...\n"
                     "draws states of data/qavmotions into a PNG file, a row each; from=0.5 and to=1 choose a part,\n"
                     "view=-90 shows him from ahead, view=90 from behind\n";
        return 2;
    }
    try {
        std::unique_ptr<const QAVAnimator> set;
        // `set` is dereferenced when the strips are drawn, so the loading has to be finished here.
        // `data` is a relative path: the tool must be started in the folder that holds it.
        syncRun(loadQAVMotion(motionFilesBelow("data"), set));
        engine::readAssetsFrom("data");
        std::vector<StripWish> wishes;
        // Wishes keep the order of the arguments, and with it the order of the rows.
        for (int i = 2; i < count; ++i) wishes.push_back(parseWish(arguments[i]));
        // The whole picture is made in memory first. If parsing or drawing throws, a former file
        // of that name stays as it was.
        const std::string picture = engine::encodePng(drawStrips(*set, wishes, engine::openOffscreen()));
        if (!XFile::WriteAllText(arguments[1], picture))
            throw std::runtime_error(std::string("cannot write ") + arguments[1]);
    } catch (const std::exception& failure) {
        std::cerr << "show_motion: " << failure.what() << "\n";
        return 1;
    }
}
