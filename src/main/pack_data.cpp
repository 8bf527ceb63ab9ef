// Writes the package that the game reads, from the data that people write. The build calls it.
#include <iostream>

#include "coach/set_up.h"
#include "config/check.h"
#include "match/leaves/register.h"
#include "match/requirements.h"
#include "modules/module.h"
#include "tools/packer/packer.h"

int main(int count, char** arguments) {
    if (count != 2 || arguments[1][0] == '-') {
        std::cerr << "usage: pack_data FOLDER\nchecks data/ and packs it into FOLDER\n";
        return 2;
    }
    try {
        joinCoachMode();
        registerTreeNodes();
        ModuleManager::needInited = true;              // modules read their data when they are asked
        DataReport report = checkData();
        if (report.faults.empty()) report.faults = damagedMatchData();
        for (const std::string& fault : report.faults) std::cerr << fault << "\n";
        if (!report.faults.empty()) return 1;
        PackageWriter package(arguments[1]);
        pack(package);
        std::cout << package.size() << " files in the package, " << package.written() << " of them new\n";
    } catch (const std::exception& failure) {
        std::cerr << "pack_data: " << failure.what() << "\n";
        return 1;
    }
}
