#include "core/event.h"

#include <algorithm>

void ListenerList::add(std::shared_ptr<Listener> listener) {
    auto next = std::make_shared<List>();
    next->reserve((now ? now->size() : 0) + 1);
    if (now) *next = *now;
    next->push_back(std::move(listener));
    now = std::move(next);
}

void ListenerList::remove(const Listener* listener) {
    if (!has(listener)) return;
    auto next = std::make_shared<List>(*now);
    std::erase_if(*next, [&](const auto& one) { return one.get() == listener; });
    // The old list dies last, so that what a listener holds finds the new one in place when it dies.
    const auto old = std::exchange(now, next->empty() ? nullptr : std::move(next));
}

bool ListenerList::has(const Listener* listener) const {
    return now && std::any_of(now->begin(), now->end(), [&](const auto& one) { return one.get() == listener; });
}

void ListenerList::endAll() {
    const auto old = std::exchange(now, nullptr);
    if (old) for (const auto& listener : *old) listener->ended = true;
}

void Connection::disconnect() {
    const auto ending = listener.lock();
    const auto from = list.lock();
    listener.reset();
    list.reset();
    if (ending) ending->ended = true;
    if (ending && from) from->remove(ending.get());
}

bool Connection::connected() const {
    const auto one = listener.lock();
    const auto from = list.lock();
    return one && from && from->has(one.get());
}
