#pragma once
// What a user arranges on the substitution board. Nothing of it counts before the break ends: then it becomes one command.
#include <vector>

#include "football/substitution.h"
#include "match/team/records.h"

/// Places are counted through: the line-up first, the goalkeeper being 0, then the bench.
class SubstitutionPlan {
  public:
    SubstitutionPlan() = default;
    SubstitutionPlan(const std::vector<SubstitutionPlayerInfo>& lineUp, const std::vector<SubstitutionPlayerInfo>& bench, int restCount);

    int size() const { return static_cast<int>(places.size()); }
    bool isOnBench(int place) const { return place >= lineUpSize; }
    const SubstitutionPlayerInfo& man(int place) const { return places[static_cast<size_t>(place)].man; }
    /// He has come from the bench, or will sit down there.
    bool isChange(int place) const { return isOnBench(place) != isOnBench(startOf(place)); }
    int restCount() const { return left; }             ///< how many may still be changed

    /// The two change places. Refused where the laws of the game or the number of changes forbid it.
    bool exchange(int from, int to);
    /// What the team has to do: for each place who leaves it and who comes.
    std::vector<SubsJob> jobs() const;

  private:
    struct Place { SubstitutionPlayerInfo man; int start = 0; };       // where he began
    int startOf(int place) const { return places[static_cast<size_t>(place)].start; }
    bool isAllowed(int from, int to) const;
    std::vector<Place> places;
    int lineUpSize = 0, left = 0;
};
