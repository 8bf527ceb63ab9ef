#pragma once
// The pictures and kits of one side, made from its set-up when they are first wanted, and kept for the match.
#include "football/footballer_card.h"
#include "football/lobby_looks.h"
#include "football/match_info.h"
#include "resources/manager.h"

class TeamLooks {
  public:
    using Texture = ResManger::Texture;
    using Material = ResManger::Material;
    explicit TeamLooks(const TeamInfo& team) : team(team) {}

    // Null where there is none.
    Texture GetTeamEmblemTexture2D();
    Texture GetGuildTeamEmblemTexture2D();
    Texture GetTeamSponsorTexture2D(bool isGK);
    const ClothInfo& clothOf(bool isGk) const { return isGk ? team.clothGK : team.cloth; }
    /// A kit in its colours. `clothType` is the cut: "N", "S" or "E".
    Texture GetTeamClothTexture2D(bool isGk, const std::string& clothType);
    static Texture getClothTexture(const ClothInfo& info, const std::string& clothType);
    void release();

    const std::string& shoes() const { return team.resShoes; }         ///< empty: each has his own

    /// One edition of the game shows no real names.
    static inline std::function<bool()> hidesNames = [] { return false; };
    static std::string nameOnShirt(const PlayerPropertyConfigData& card) { return hidesNames() ? "" : card.cloth_name; }
    /// What a footballer of this side wears, with his name and number, made of his figure's plain cloth.
    Material dress(const engine::Material& cloth, bool isGk, const PlayerPropertyConfigData& card);

  private:
    const TeamInfo& team;
    std::optional<Texture> emblem, guildEmblem;        // empty: not asked for yet
    std::array<std::optional<Texture>, 2> sponsors, cloths;              // in the field, in goal
};

/// Plain cloth as a kit in its colours, and as it feels. Where nobody knows its pattern, it stays plain.
ResManger::Material makeKit(const engine::Material& cloth, const ClothInfo& kit, const ClothConfigData& layout, const std::string& clothType,
                            const ResManger::Texture& picture);
/// Adds a name and a number, as large as the layout has room for. They keep their shape.
void print(engine::Material& kit, const ClothInfo& fonts, const ClothConfigData& layout, const std::string& name, const std::string& number);

// ---- sponsors ----

/// The name of the sponsor's picture; empty where no script knows it.
std::string GetTeamSponsorTextureRes(int id);
inline std::string GetTeamSponsorTexture2DRes(const SponsorInfo& sponsor) { return GetTeamSponsorTextureRes(sponsor.sponsorId); }
ResManger::Texture GetTeamSponsorTexture2D(const SponsorInfo& sponsor);
