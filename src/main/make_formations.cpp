// Writes the sample formations into the game's data: build/release/make_formations data
#include <iostream>

#include "core/format.h"
#include "serialization/files.h"
#include "serialization/json.h"
#include "tools/formations/formations.h"

int main(int count, char** arguments) {
    // The count is tested first, since `arguments[1]` may be read only when there is one. A
    // leading dash, as in `--help`, asks for the usage text and is not taken for a folder.
    if (count != 2 || arguments[1][0] == '-') {
        std::cerr << "usage: make_formations FOLDER\nwrites the sample formations below FOLDER/otherdata/formation\n";
        return 2;
    }
    try {
        const std::string folder = std::string(arguments[1]) + "/otherdata/", file = folder + "part_door.json";
        GroundData pitch;
        // The cast assigns to the base part alone: what else `GroundData` holds keeps its default
        // values. A file that cannot be read counts as empty text.
        static_cast<GroundDataConfig::Part_Door&>(pitch) =
            XJsonUtility::FromJson<GroundDataConfig::Part_Door>(XFile::ReadAllText(file).value_or(""), file);
        for (const FormationShape& shape :
             {FormationShape{43300, "4-3-3", {4, 3, 3}}, {34300, "3-4-3", {3, 4, 3}}, {53200, "5-3-2", {5, 3, 2}}}) {
            // Shape 43300 goes to `formation/formation43300.json`. When a write fails, the shapes
            // before it are already on the disk.
            const std::string path = formatText("{0}formation/formation{1}.json", folder, shape.id);
            if (!XFile::WriteAllText(path, formationFile(drawFormation(shape, pitch))))
                throw std::runtime_error("cannot write " + path);
        }
    } catch (const std::exception& failure) {
        std::cerr << "make_formations: " << failure.what() << "\n";
        return 1;
    }
}
