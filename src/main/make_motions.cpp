// Writes the sample motion set into the game's data: build/release/make_motions data
#include <iostream>

#include "tools/motions/motions.h"

int main(int count, char** arguments) {
    if (count != 2 || arguments[1][0] == '-') {
        std::cerr << "usage: make_motions FOLDER\nwrites the motion set below FOLDER/qavmotions, from FOLDER/motions\n";
        return 2;
    }
    try {
        makeMotions(arguments[1]);
    } catch (const std::exception& failure) {
        std::cerr << "make_motions: " << failure.what() << "\n";
        return 1;
    }
}
