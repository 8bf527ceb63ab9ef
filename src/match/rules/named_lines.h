#pragma once
// The lines across the pitch that trees can name, as a side sees them. Both match modes have the same ones.
#include <algorithm>
#include <optional>

#include "football/team_ai.h"
#include "modules/formations.h"

/// Where those are on average who hold some points of the formation. The steered one does not count.
template <class Team> std::optional<XNumber> lineNow(const Team& team, IntList FormationAddedLogicConfigItem::*points) {
    const FormationAddedLogicConfigItem* const row =
        FormationModule::Instance().GetFormationKickerById(team.formationID);
    XNumber sum;
    int count = 0;
    for (const auto* const player : team.playerList) {
        if (!row || player == team.GetControllPlayer()) continue;
        if (std::ranges::count(row->*points, int(player->formationCurrent.formationPoint)) == 0) continue;
        sum += player->position2D().x;
        ++count;
    }
    return count ? std::optional(sum / count) : std::nullopt;
}

/// Its x. WRITES as `GetOffsideCursor` does.
template <class Team> XNumber lineOf(Team& team, LineEnum line) {
    using Row = FormationAddedLogicConfigItem;
    switch (line) {
        case LineEnum::None: return 0;
        case LineEnum::BackLine: return team.GetBackLine();
        case LineEnum::MiddleLine: return team.GetMiddleLine();
        case LineEnum::FrontLine: return team.GetFrontLine();
        case LineEnum::BackLineNow: return lineNow(team, &Row::positionBack).value_or(0);
        case LineEnum::MiddleLineNow: return lineNow(team, &Row::positionMiddle).value_or(team.GetMiddleLine());
        case LineEnum::FrontLineNow: return lineNow(team, &Row::positionFront).value_or(team.GetFrontLine());
        case LineEnum::OurEndLine: return team.GetBottomLine();
        case LineEnum::OppEndLine: return -team.GetBottomLine();
        case LineEnum::OffLine: return team.GetOffsideCursor();
        case LineEnum::BearPressureLine: return team.bearPressureLine;
        case LineEnum::OppOffLine: return team.oppTeam->GetOffsideCursor();
        case LineEnum::NeedGoBackLine: return team.GetDefenseNeedGoBackLine();
    }
    return 0;
}

/// A man of it would be offside there. WRITES as above.
template <class Team> bool isOffside(Team& team, XNumber x) {
    const XNumber line = team.GetOffsideCursor();
    return team.isLeft() ? x > line : x < line;
}
