// Writes the tables of data/config/ that the game computes, and the first lines of new ones.
#include <iostream>

#include "tools/tables/make_tables.h"

int main(int count, char**) {
    if (count != 1) {
        std::cerr << "usage: make_tables\nwrites the computed tables of data/config/, from the project's folder\n";
        return 2;
    }
    try {
        std::cout << makeTables() << " files changed\n";
    } catch (const std::exception& failure) {
        std::cerr << "make_tables: " << failure.what() << "\n";
        return 1;
    }
}
