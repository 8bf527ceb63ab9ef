#include "core/event.h"

void ListenerList::add(std::shared_ptr<Listener> listener) {
    auto next = std::make_shared<List>();
    next->reserve((now ? now->size() : 0) + 1);
    if (now) *next = *now;
    next->push_back(std::move(listener));
    now = std::move(next);
}

void ListenerList::remove(const Listener* listener) {
    if (!now) return;
    for (size_t i = now->size(); i-- > 0;) {
        if ((*now)[i].get() != listener) continue;
        const auto old = now;                          // keeps the listener alive until the list is whole again
        if (old->size() == 1) {
            now = nullptr;
        } else {
            auto next = std::make_shared<List>(*old);
            next->erase(next->begin() + i);
            now = std::move(next);
        }
        return;
    }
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
    return one && !one->ended && !list.expired();
}
