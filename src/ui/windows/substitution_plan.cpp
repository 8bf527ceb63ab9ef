#include "ui/windows/substitution_plan.h"

#include <utility>

SubstitutionPlan::SubstitutionPlan(const std::vector<SubstitutionPlayerInfo>& lineUp, const std::vector<SubstitutionPlayerInfo>& bench, int restCount)
    : lineUpSize(static_cast<int>(lineUp.size())), left(restCount) {
    for (const auto* men : {&lineUp, &bench})
        for (const SubstitutionPlayerInfo& man : *men) places.push_back({man, size()});
}

bool SubstitutionPlan::isAllowed(int from, int to) const {
    if (from == to || (isOnBench(from) && isOnBench(to)) || !man(from).couldFight || !man(to).couldFight) return false;
    // Who was sent off may change places on the board, so that his gap moves. Nobody replaces him, and the goal is never empty.
    const auto isGap = [&](int gap, int other) { return man(gap).redCard() && (isOnBench(other) || other == 0); };
    return !isGap(from, to) && !isGap(to, from);
}

bool SubstitutionPlan::exchange(int from, int to) {
    if (!isAllowed(from, to)) return false;
    if (isOnBench(from) != isOnBench(to)) {
        const int bench = isOnBench(from) ? from : to, pitch = isOnBench(from) ? to : from;
        const bool isFresh = isOnBench(startOf(bench)), isStarter = !isOnBench(startOf(pitch));
        if (isFresh && isStarter && left == 0) return false;
        if (isFresh == isStarter) left += isFresh ? -1 : 1;            // a change, or one that is taken back
    }
    std::swap(places[static_cast<size_t>(from)], places[static_cast<size_t>(to)]);
    return true;
}

std::vector<SubsJob> SubstitutionPlan::jobs() const {
    std::vector<int> starts;
    for (const Place& place : places) starts.push_back(place.start);
    const auto start = [&](int place) -> int& { return starts[static_cast<size_t>(place)]; };
    // The bench keeps its seats: a substitute who has wandered along it goes home, and whoever sits there takes his seat.
    for (int seat = lineUpSize; seat < size(); ++seat)
        while (isOnBench(start(seat)) && start(seat) != seat) std::swap(start(seat), start(start(seat)));
    // Whichever of two who were sent off is where, the gaps are the same: neither goes to the other's place.
    for (int place = 0; place < lineUpSize; ++place)
        while (start(place) != place && man(place).redCard() && man(start(place)).redCard())
            std::swap(start(place), start(start(place)));

    std::vector<SubsJob> jobs;
    for (int place = 0; place < lineUpSize; ++place) {
        const int from = start(place);
        if (from == place) continue;
        if (!isOnBench(from)) {
            jobs.push_back({SubsJobType::Switch, from, place});
            continue;
        }
        // Announced are the first who comes and the first who goes, and so on: he takes the seat that the other leaves.
        jobs.push_back({SubsJobType::Up, from - lineUpSize, place});
        jobs.push_back({SubsJobType::Down, start(from), from - lineUpSize});
    }
    return jobs;
}
