#pragma once
// Short words for what is done with lists all the time.
#include <algorithm>
#include <functional>
#include <vector>

/// Objects are held by pointers, so for them this asks for the very same one.
template <class List, class T> bool contains(const List& items, const T& item) {
    return std::find(std::begin(items), std::end(items), item) != std::end(items);
}

template <class T> void addIfNotExist(std::vector<T>& items, const std::type_identity_t<T>& item) {
    if (!contains(items, item)) items.push_back(item);
}

/// For short lists: equal items keep their order, and no memory is taken, as std::stable_sort would.
template <class List, class Key> void sortInPlace(List& items, size_t from, Key&& key) {
    const auto begin = items.begin() + std::ptrdiff_t(from);
    const auto goesBefore = [&](const auto& a, const auto& b) { return std::invoke(key, a) < std::invoke(key, b); };
    for (auto next = begin; next < items.end(); ++next)
        std::rotate(std::upper_bound(begin, next, *next, goesBefore), next, next + 1);
}
template <class List, class Key> void sortInPlace(List& items, Key&& key) { sortInPlace(items, 0, key); }

/// Highest first; but an item passes another one only if it is higher by more than `margin`: little changes.
template <class List, class Key, class Margin> void BattleForRank(List& items, Key&& key, Margin margin) {
    for (size_t i = 1; i < items.size(); ++i) {
        const auto height = key(items[i]);
        for (size_t j = 0; j < i; ++j) if (height > key(items[j]) + margin) std::swap(items[i], items[j]);
    }
}

/// True when the item is new. Null is never added.
template <class Set, class T> bool add(Set& set, T* item) { return item && set.insert(item).second; }

/// Adds the items up to the first null; false if there is one.
template <class Set, class List> bool addRange(Set& set, const List& items) {
    for (const auto& item : items) {
        if (!item) return false;
        set.insert(item);
    }
    return true;
}
