#pragma once
// The pitch and the formations, as the data files describe them. Read once, kept for the life of the program.
#include "core/ordered_map.h"
#include "match/pitch/ground_data.h"
#include "modules/module.h"

/// A pitch that the club owns, and the stadium around it.
struct PlaygroundConfigData {
    int id = 0;
    std::string name, res;
    int vip = 0, effect_type = 0;
    int id_anchor = 0;                                 ///< which places its named regions have
    FIELDS(PlaygroundConfigData, id, name, res, vip, effect_type, id_anchor)
};

class GroundDataModule : public ModuleSingleton<GroundDataModule> {
  public:
    using FormationData = GroundDataConfig::FormationData;
    using LineType = GroundDataConfig::FormationSnapShoot::LineType;

    GroundData groundData;

    std::vector<std::string> faults;                   ///< of the pitch's files, which leave the defaults then

    /// Reads the four parts of the pitch, each by itself.
    void OnGameStart() override;

    XNumber Width() const { return groundData.width; }
    XNumber Height() const { return groundData.height; }
    const GroundData& GetGroundAreaConfig() const { return groundData; }
    /// A formation's layouts, read when somebody first asks for them; null when there are none.
    const FormationData* GetFormationConfig(int id);
    static std::string formationFile(int id);

    struct BallX { XNumber x; bool useLimit = false; };
    /// Where the ball must be along the pitch so that a line of the formation stands at a place. `useLimit`: the line
    /// never goes that far, and this is its limit.
    BallX getFootballPosXByLine(bool isAttack, XNumber linePosX, LineType type, int formationId);

  private:
    OrderedMap<int, std::unique_ptr<const FormationData>> formations;      // by the number that was asked for
};
