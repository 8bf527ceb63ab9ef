#pragma once
// Where an attacker can wait for a cross: gaps in the opponents' back line, from one of its men to the next or to the
// touch line. Both match modes look for them alike, each between its own footballers.
//
// `Mode` names the classes of footballer and team, and answers where the modes differ.
#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "config/settings/team_ai.h"
#include "core/keep_room.h"
#include "core/lists.h"
#include "math/zones.h"
#include "serialization/fields.h"

/// An edge of a gap: a man of the back line, or a touch line.
struct VacancyPoint {
    static constexpr int sideId = 10000;
    int id = 0;                                        ///< his `ID`; -10000 for the touch line at +z, 10000 at -z
    XNumber value;                                     ///< where it is across the pitch
    FIELDS(VacancyPoint, id, value)
    bool IsSideLinePoint() const { return std::abs(id) == sideId; }
};

/// A gap, and who waits there.
template <class Mode> struct CrossRegionOf {
    using Player = typename Mode::Player;
    ENUM_INSIDE(CrossType, Near, Far)

    VacancyPoint vacancyPos1, vacancyPos2;             ///< its edges, the one with the smaller z first
    RectangleSimple rect;                              ///< from a metre before the offside line to two beyond it
    const std::vector<Player*>* opponents = nullptr;
    bool isFrontType = false;                          ///< the ball is level with it, and the spot there is free
    XVector2 center;                                   ///< where to wait, on the offside line
    CrossType crossType{};                             ///< how far across the pitch that is from the ball
    std::vector<Player*> players;                      ///< who waits here
    FIELDS(CrossRegionOf, vacancyPos1, vacancyPos2, isFrontType, center, crossType, players)

    bool IsBind(const Player* player) const { return std::ranges::count(players, player) > 0; }
    void BindPlayer(Player* player) { if (!IsBind(player)) players.push_back(player); }
    void UnBindPlayer(const Player* player) { std::erase(players, player); }
    bool Equal(const CrossRegionOf& other) const {
        return vacancyPos1.id == other.vacancyPos1.id && vacancyPos2.id == other.vacancyPos2.id;
    }
    bool IsUpSideLineRegion() const { return vacancyPos2.IsSideLinePoint(); }
    bool IsDownSideLineRegion() const { return vacancyPos1.IsSideLinePoint(); }
    bool IsSideLineRegion() const { return IsUpSideLineRegion() || IsDownSideLineRegion(); }
    /// `z` lies between these two, and no opponent stands there.
    bool CheckIn(XNumber z, XNumber from, XNumber to) const {
        const XVector2 spot((rect.xmin + rect.xmax) / 2, z);
        return z >= from && z <= to && std::ranges::none_of(*opponents, [&](const Player* player) {
            return (player->position2D() - spot).sqrMagnitude() <= 0.25_x;
        });
    }
};

/// The gaps of one team's attack.
template <class Mode> struct Crosses {
    using Player = typename Mode::Player;
    using CrossRegion = CrossRegionOf<Mode>;

    explicit Crosses(typename Mode::Team& team) : mTeam(team) {
        constexpr size_t men = 11, most = men + 1;     // regions between them and both touch lines, now and before
        keepRoom(most, mListCrossRegion, mListCrossRegionLast);
        keepRoom(most + 1, mListVacancyPoint, mListVacancyPointLast);
        keepRoom(men, team.VacancyPlayerList, before);
        emptyLists.resize(2 * most);
        for (auto& list : emptyLists) keepRoom(men, list);
    }

    typename Mode::Team& mTeam;
    std::vector<VacancyPoint> mListVacancyPoint, mListVacancyPointLast;   ///< of the last update, and the one before
    std::vector<CrossRegion> mListCrossRegion, mListCrossRegionLast;      ///< the same; the best region comes first
    FIELDS(Crosses, mListVacancyPoint, mListVacancyPointLast, mListCrossRegion)

    /// Once a frame, whoever attacks. Who waits in a gap stays bound to it while the same two edges bound it.
    void LogicUpdate() {
        findVacancyPlayers();
        findVacancyPoints();
        findRegions();
        rank();
        for (CrossRegion& region : mListCrossRegion) keepWhoWaits(region);
        spread();
    }

    std::vector<CrossRegion>& GetListCrossRegion() { return mListCrossRegion; }
    /// Where he waits; the last one counts. Null when nowhere. It lives until the update after the next.
    CrossRegion* GetBindRegion(const Player* player) {
        CrossRegion* found = nullptr;
        for (CrossRegion& region : mListCrossRegion) if (region.IsBind(player)) found = &region;
        return found;
    }
    void UnBindPlayer(const Player* player) {
        if (CrossRegion* region = GetBindRegion(player)) region->UnBindPlayer(player);
    }
    /// 1 for the best one. For null and one that is not there any more: how many there are, less 1.
    int GetRegionIndex(const CrossRegion* region) const {
        for (size_t i = 0; region && i < mListCrossRegion.size(); ++i)
            if (mListCrossRegion[i].Equal(*region)) return int(i) + 1;
        return int(mListCrossRegion.size()) - 1;
    }
    /// Of the regions in which somebody waits, he has the worst one; `isInLimit`: he has one.
    bool IsWrostRegionInCamp(const Player* player, bool isInLimit) const {
        for (size_t i = mListCrossRegion.size(); i-- > 0;) {
            const CrossRegion& region = mListCrossRegion[i];
            if (region.IsBind(player)) return true;
            if (!region.players.empty() && !isInLimit) return false;
        }
        return false;
    }

  private:
    std::vector<Player*> before;                       // who formed the line a frame ago: scratch
    std::vector<std::vector<Player*>> emptyLists;      // of past regions: they keep their memory

    static const SupplyCross& settings() { return AIParameterConfig::Singleton().supplyCross; }

    /// The opponents who form the line: who was in it a frame ago may be farther off it. Who goes for the ball is not.
    void findVacancyPlayers() {
        std::swap(mTeam.VacancyPlayerList, before);
        mTeam.VacancyPlayerList.clear();
        if (!Mode::isInOpenPlay(mTeam)) return;
        for (Player* player : mTeam.oppTeam->playerList) {
            if (player->IsGk() || goesForBall(*player)) continue;
            if (settings().VacancyPlayerMustBeBackLine && !Mode::isOnBackLine(*player)) continue;
            const bool wasThere = std::ranges::count(before, player) > 0;
            const XNumber limit = wasThere ? settings().disVacancyPlayer.y : settings().disVacancyPlayer.x;
            if (XIntMath::Abs(player->position2D().x - mTeam.oppTeam->bearPressureLine) <= limit)
                mTeam.VacancyPlayerList.push_back(player);
        }
    }
    bool goesForBall(const Player& player) const {
        const auto& opponents = *mTeam.oppTeam;
        if (&player != opponents.GetControllPlayer() && &player != opponents.defenderHelper) return false;
        const auto& edges = Mode::looksFartherBack ? mListVacancyPointLast : mListVacancyPoint;
        const bool wasEdge = std::ranges::count(edges, player.ID, &VacancyPoint::id) > 0;
        const XVector2 limits = settings().disVacancyPlayerDelete;
        return XVector2::Distance(Mode::soon(player), Mode::ballBase(mTeam)) <= (wasEdge ? limits.x : limits.y);
    }

    void findVacancyPoints() {
        const XNumber touchLine = Mode::pitch(mTeam).height / 2;
        std::swap(mListVacancyPoint, mListVacancyPointLast);
        mListVacancyPoint = {{-VacancyPoint::sideId, touchLine}, {VacancyPoint::sideId, -touchLine}};
        for (const Player* player : mTeam.VacancyPlayerList)
            mListVacancyPoint.push_back({player->ID, player->position2D().y});
        sortInPlace(mListVacancyPoint, &VacancyPoint::value);
    }

    void findRegions() {
        std::swap(mListCrossRegion, mListCrossRegionLast);
        for (CrossRegion& region : mListCrossRegion) {
            region.players.clear();
            emptyLists.push_back(std::move(region.players));
        }
        mListCrossRegion.clear();
        const XNumber goalX = mTeam.oppTeam->OwnDoor->getCenter().x, line = mTeam.GetOffsideCursor();
        const int forward = goalX > 0 ? 1 : -1;
        if (XIntMath::Abs(line + 2 * forward - goalX) <= 1) return;
        for (size_t i = 1; i < mListVacancyPoint.size(); ++i) {
            const VacancyPoint &from = mListVacancyPoint[i - 1], &to = mListVacancyPoint[i];
            if (to.value - from.value <= settings().disRegionMin) continue;
            CrossRegion& region = mListCrossRegion.emplace_back();
            if (!emptyLists.empty()) {
                region.players = std::move(emptyLists.back());
                emptyLists.pop_back();
            }
            region.vacancyPos1 = from;
            region.vacancyPos2 = to;
            region.rect = {line + 2 * forward, line - forward, from.value, to.value};
            region.opponents = &mTeam.oppTeam->playerList;
            placeCenter(region, line);
        }
    }
    /// Level with the ball if that is free, else a little inside the edge that is nearer to `reference`.
    void placeCenter(CrossRegion& region, XNumber line) const {
        const XNumber ball = Mode::ballBase(mTeam).y, from = region.vacancyPos1.value, to = region.vacancyPos2.value;
        region.isFrontType = region.CheckIn(ball, from, to);
        const XNumber inside = XIntMath::Min((to - from) / 2, settings().disCrossAway);
        const bool isFromNearer = XIntMath::Abs(reference() - from) < XIntMath::Abs(reference() - to);
        region.center = {line, region.isFrontType ? ball : isFromNearer ? from + inside : to - inside};
        const bool isNear = XIntMath::Abs(region.center.y - ball) <= settings().disNear;
        region.crossType = isNear ? CrossRegion::CrossType::Near : CrossRegion::CrossType::Far;
    }
    /// Across the pitch, what a region should be near to: the ball, or the goal once the ball is near its line.
    XNumber reference() const {
        const XVector2 ball = Mode::ballBase(mTeam);
        const bool isFar = XIntMath::Abs(ball.x - mTeam.oppTeam->GetBottomLine()) >= settings().disJudgeMethod;
        return isFar ? ball.y : mTeam.oppTeam->OwnDoor->getCenter().y;
    }

    void rank() {
        const XNumber wanted = reference();
        sortInPlace(mListCrossRegion, [&](const CrossRegion& region) {
            return std::pair(region.crossType, XIntMath::Abs(region.center.y - wanted));
        });
    }
    void keepWhoWaits(CrossRegion& region) const {
        for (const CrossRegion& before : mListCrossRegionLast)
            if (before.Equal(region))
                std::ranges::copy_if(before.players, std::back_inserter(region.players), Mode::runsToCross);
    }
    /// Regions beside the first one in which somebody waits come last.
    void spread() {
        const auto taken = std::ranges::find_if(mListCrossRegion, [](const CrossRegion& region) {
            return !region.players.empty();
        });
        if (taken == mListCrossRegion.end()) return;
        const XVector2 center = taken->center;
        sortInPlace(mListCrossRegion, size_t(taken - mListCrossRegion.begin()) + 1, [&](const CrossRegion& region) {
            return XVector2::Distance(region.center, center) < settings().disSortToEnd;
        });
    }
};
