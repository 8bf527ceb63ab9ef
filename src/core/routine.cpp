#include "core/routine.h"

#include <algorithm>
#include <stdexcept>

#include "core/log.h"

// ---- one routine and what it nests ----

RoutineRun::RoutineRun(Routine outermost, bool sync)
    : ignoresWaits(sync), root(std::move(outermost)), innermost(root.handle) {
    if (innermost) innermost.promise().run = this;
}

// Nested routines are entered and left by this loop and not from within each other, so that a long chain of them, or a
// thousand in a row that never wait, needs no stack.
void RoutineRun::step() {
    wait = {};
    while (innermost && wait.kind == Wait::Kind::none) innermost.resume();
    if (!innermost && root.handle)
        if (const auto error = std::exchange(root.handle.promise().error, nullptr)) std::rethrow_exception(error);
}

void RoutineRun::Nested::await_suspend(Routine::Handle outer) {
    auto& inner = routine.handle.promise();
    inner.run = outer.promise().run;
    inner.outer = outer;
    inner.run->innermost = routine.handle;
}

void RoutineRun::Nested::await_resume() const {
    if (routine && routine.handle.promise().error) std::rethrow_exception(routine.handle.promise().error);
}

Routine::promise_type::Pause Routine::promise_type::await_transform(Wait wait) {
    if (run->ignoresWaits) {
        if (wait.kind == Wait::Kind::test && !wait.test())
            throw std::runtime_error("a routine that was run at once waits for something that has not happened");
    } else {
        run->wait = std::move(wait);
    }
    return {*this};
}

bool Routine::promise_type::Pause::await_ready() const { return promise.run->ignoresWaits; }

void syncRun(Routine routine) { RoutineRun(std::move(routine), true).step(); }

// ---- all of them ----

RoutineId Routines::start(Routine routine, RoutineOwner owner) {
    if (!routine) return {};
    const auto one = std::make_shared<Running>();
    one->id = ++lastId;
    one->owner = owner;
    one->run = std::make_unique<RoutineRun>(std::move(routine));
    all.push_back(one);
    ++walks;
    step(*one);
    --walks;
    sweep();
    return {one->id};
}

void Routines::step(Running& one) {
    one.stepping = true;
    const bool went = runGuarded(describeOwner && one.owner ? "routine of " + describeOwner(one.owner) : "routine",
                                 [&] { one.run->step(); });
    one.stepping = false;
    one.waitsSince = clock.frame;
    one.waitsUntil = clock.now + one.run->wait.seconds;
    if (!went || one.run->done() || one.stopped) stop(one);
}

void Routines::stepAll(bool atEndOfFrame) {
    ++walks;
    for (size_t i = 0, count = all.size(); i < count; ++i) {   // those that start meanwhile have had their first step
        const auto one = all[i];
        if (!isDue(*one, atEndOfFrame)) continue;
        if (one->run->wait.kind == Wait::Kind::test) {
            bool isTrue = false;
            const std::function<bool()> test = std::move(one->run->wait.test);     // it may stop this very routine
            const bool went = runGuarded("test that a routine waits for", [&] { isTrue = test(); });
            if (!went) stop(*one);
            if (!one->run) continue;
            if (!isTrue) { one->run->wait.test = test; continue; }
        }
        step(*one);
    }
    --walks;
    sweep();
}

bool Routines::isDue(const Running& one, bool atEndOfFrame) const {
    if (one.stopped || one.stepping) return false;
    const Wait& wait = one.run->wait;
    if (atEndOfFrame || wait.kind == Wait::Kind::endOfFrame) return atEndOfFrame && wait.kind == Wait::Kind::endOfFrame;
    return one.waitsSince != clock.frame && (wait.kind != Wait::Kind::seconds || clock.now >= one.waitsUntil);
}

void Routines::stop(Running& one) {
    one.stopped = true;
    if (one.stepping) return;                          // `step` comes back here at the next wait
    const auto ending = std::move(one.run);            // its locals may call `stop` when they die
}

std::shared_ptr<Routines::Running> Routines::find(RoutineId id) const {
    const auto found = std::ranges::lower_bound(all, id.value, {}, [](const auto& one) { return one->id; });
    return found != all.end() && (*found)->id == id.value && !(*found)->stopped ? *found : nullptr;
}

bool Routines::running(RoutineId id) const { return find(id) != nullptr; }

void Routines::stop(RoutineId id) {
    const auto one = find(id);                         // held: what its locals do when they die may change the list
    if (!one) return;
    stop(*one);
    sweep();
}

void Routines::stopOwnedBy(RoutineOwner owner) {
    ++walks;
    for (size_t i = 0; owner && i < all.size(); ++i)
        if (const auto one = all[i]; one->owner == owner) stop(*one);
    --walks;
    sweep();
}

void Routines::stopAll() {
    ++walks;
    for (size_t i = 0; i < all.size(); ++i) stop(*std::shared_ptr(all[i]));
    --walks;
    sweep();
}

void Routines::sweep() {
    if (walks == 0) std::erase_if(all, [](const auto& one) { return one->stopped && !one->run; });
}

Routines& frameRoutines() {
    static Routines& once = *new Routines(frameClock); // never destroyed: its locals may need what is gone by then
    return once;
}
