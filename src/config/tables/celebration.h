#pragma once
// What footballers and referees do while the ball is dead. Animations go by name; one is drawn where there are several.
#include "config/tables/columns.h"

TABLE_ROW(RelaxDataConfigItem, (int, id), (std::string, name));

/// `anims` holds ids of `RelaxDataConfigItem`.
TABLE_ROW(RelaxActionDataConfigItem, (int, id, type, transType, Speed, emotion), (IntList, anims));

/// After the whistle: 1 for the side that leads, 2 for the other, 3 for a draw and at half-time.
TABLE_ROW(FinalRelaxDataConfigItem, (int, animType), (TextList, animName));

/// What the referee does: no card (1), a card (2), the second yellow one (3). `cardDisplay` says from when to when
/// each card is seen.
struct FoulShowActionDataConfigItem {
    COLUMNS(FoulShowActionDataConfigItem,
        (int, animType), (std::string, animName), (XNumber, distanceToPoint, canIntercepted), (PointList, cardDisplay))
    int hash = 0;
    void Init() { hash = animationHash("Base.Relax.", std::exchange(animName, {})); }
};

/// What the footballer does meanwhile.
struct PlayerFoulShowActionDataConfigItem {
    COLUMNS(PlayerFoulShowActionDataConfigItem, (int, type), (std::string, animName))
    int hash = 0;
    void Init() { hash = animationHash("Base.Relax.", std::exchange(animName, {})); }
};

/// After a goal against them: 1 for the goalkeeper, 2 for the others.
struct CelebrateDefenceActionDataConfigItem {
    COLUMNS(CelebrateDefenceActionDataConfigItem, (int, animType), (TextList, animName))
    IntList hashs;
    void Init() { hashs = animationHashes("Base.Celebrate.", animName); }
};

/// What the scorer may do, if he is of one of these types.
struct CelebrateGetScorePlayerDataConfigItem {
    COLUMNS(CelebrateGetScorePlayerDataConfigItem,
        (std::string, animName), (IntList, cameraTeam, celebrateType), (int, weight))
    int animHash = 0;
    void Init() { animHash = animationHash("Base.Celebrate.", animName); }
};

/// The types of a footballer; those of `playerID` 0 are everybody else's.
TABLE_ROW(CelebrateGetScorePlayerTypeConfigItem, (int, playerID), (IntList, celebrateType));

/// What his team-mates may do.
TABLE_ROW(CelebrateAttackPlayerDataConfigItem, (std::string, animName));
