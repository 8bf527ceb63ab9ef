// Few movements serve many situations, so that most rows only repeat which touch that is: see data/motions/states.json
// for their ids. Each has a twin with the other foot, with the next id.
// Directions are eighths of a turn from his facing, clockwise.
#include "tools/tables/kicks.h"

#include "config/table.h"
#include "config/tables/pass.h"
#include "config/tables/shot.h"

namespace {

bool isAhead(int eighth) { return eighth <= 2 || eighth >= 7; }
/// Kicks ahead reach a little aside, and kicks to the side a little ahead.
IntList forEighth(int eighth, const IntList& ahead, const IntList& right, const IntList& back, const IntList& left) {
    switch (eighth) {
        case 1: case 8: return ahead;
        case 2: return joined({right, ahead});
        case 3: return right;
        case 4: case 5: return back;
        case 6: return left;
        default: return joined({left, ahead});
    }
}
const IntList passAhead{1000, 1001, 1002, 1003, 1004, 1005, 1012, 1013}, passRight{1007, 1008, 1015, 1016},
    passLeft{1006, 1009, 1014, 1017}, passBack{1010, 1011, 1018, 1019, 1020, 1021}, passLong{1100, 1101, 1102, 1103, 1104, 1105},
    passHard{1024, 1025, 1026, 1027, 1028, 1029}, pokes{1030, 1031, 1032, 1033}, standingShots{1200, 1201},
    shots{1200, 1201, 1202, 1203, 1204, 1205, 1208, 1209}, placed{1206, 1207, 1212, 1213}, overhead{1210, 1211},
    headers{1300, 1302, 1304, 1308};
/// Only for those who have learnt them.
const IntList lowVolleys{1214, 1215}, backHeels{1022, 1023}, flyingHeaders{1306};

std::string passes() {
    std::vector<PassActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = forEighth(eighth, passAhead, passRight, passBack, passLeft),
                      hard = forEighth(eighth, passHard, passRight, passBack, passLeft);
        rows.push_back({eighth, isAhead(eighth) ? pokes : IntList{}, touches, touches,
                        eighth == 4 || eighth == 5 ? backHeels : IntList{}, hard});
    }
    return tableText(rows);
}
std::string longPasses() {
    std::vector<PassHighActionDataConfigItem> rows;
    for (const int eighth : {1, 2, 7, 8}) rows.push_back({eighth, pokes, passLong});
    for (const int eighth : {3, 4, 5, 6}) rows.push_back({eighth, {}, {}});
    return tableText(rows);
}
std::string headedPasses() {
    std::vector<PassHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth)
        rows.push_back({eighth, isAhead(eighth) ? headers : IntList{}});
    return tableText(rows);
}
/// Only to a mate behind him he lets the ball pass. The jump of a header, upright and the higher the better he jumps.
std::string feignedHeaders() {
    std::vector<FakeHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth)
        rows.push_back({eighth, eighth == 4 || eighth == 5 ? IntList{1300, 1302} : IntList{}, {XNumber::half, 1, XNumber::half}});
    return tableText(rows);
}
std::string longHeaders() {
    std::vector<PassHeadHighActionDataConfigItem> rows;
    for (const int force : {0, 1})
        for (int eighth = 1; eighth <= 8; ++eighth)
            rows.push_back({eighth, force, isAhead(eighth) ? headers : IntList{}});
    return tableText(rows);
}
std::string clearances() {
    std::vector<ClearanceActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = isAhead(eighth) ? joined({passLong, shots}) : IntList{};
        rows.push_back({eighth, isAhead(eighth) ? pokes : IntList{}, touches, eighth == 4 || eighth == 5 ? overhead : IntList{}});
    }
    return tableText(rows);
}
std::string headedClearances() {
    std::vector<ClearanceHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth)
        rows.push_back({eighth, isAhead(eighth) ? headers : IntList{}});
    return tableText(rows);
}
std::string shootings() {
    std::vector<ShootActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        // To the side and backwards he hooks it like a pass. Without that he would stand at the ball and find no touch.
        const IntList touches = forEighth(eighth, shots, passRight, passBack, passLeft);
        const auto ahead = [&](const IntList& ids) { return isAhead(eighth) ? ids : IntList{}; };
        const IntList acrobatics = eighth == 4 || eighth == 5 ? overhead : IntList{};
        // Only a ball at his feet is so easy that he needs neither to have had it nor to let go of the button.
        rows.push_back({eighth, ahead(pokes), ahead(placed), ahead(placed), touches, ahead(lowVolleys), ahead(standingShots),
                        acrobatics});
    }
    return tableText(rows);
}
std::string headedShots() {
    std::vector<ShootHeadActionDataConfigItem> rows;
    for (int eighth = 1; eighth <= 8; ++eighth) {
        const IntList touches = isAhead(eighth) ? headers : IntList{};
        rows.push_back({eighth, touches, touches, touches, isAhead(eighth) ? flyingHeaders : IntList{}});
    }
    return tableText(rows);
}

constexpr ComputedTable tables[] = {
    {"match/PassActionData", passes},
    {"match/PassHighActionData", longPasses},
    {"match/PassCenterActionData", longPasses},
    {"match/PassHeadActionData", headedPasses},
    {"match/FakeHeadActionData", feignedHeaders},
    {"match/PassHeadHighActionData", longHeaders},
    {"match/PassHeadCenterActionData", longHeaders},
    {"match/ClearanceActionData", clearances},
    {"match/ClearanceHeadActionData", headedClearances},
    {"match/ShootActionData", shootings},
    {"match/ShootHeadActionData", headedShots},
};

}  // namespace

std::span<const ComputedTable> kickTables() { return tables; }
