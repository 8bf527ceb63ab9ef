// Writes the sample models and pictures into the game's data: build/release/make_models data
#include <iostream>

#include "tools/models/models.h"

int main(int count, char** arguments) {
    if (count != 2 || arguments[1][0] == '-') {
        std::cerr << "usage: make_models FOLDER\nwrites the sample models and pictures below FOLDER/models and FOLDER/ui\n";
        return 2;
    }
    try {
        makeModels(arguments[1]);
    } catch (const std::exception& failure) {
        std::cerr << "make_models: " << failure.what() << "\n";
        return 1;
    }
}
