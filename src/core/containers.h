#pragma once
// Small containers and values for general use.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "core/ordered_map.h"
#include "math/floats.h"

/// First in, first out. Where there is nothing, it gives a default value.
template <class T> class XQueue {
  public:
    explicit XQueue(int capacity = 1) : items(capacity) {}
    int Count() const { return count; }
    void Enqueue(T item) {
        if (count == static_cast<int>(items.size())) {         // full: twice the room, the first item in front
            std::rotate(items.begin(), items.begin() + first, items.end());
            first = 0;
            items.resize(std::max<size_t>(1, items.size() * 2));
        }
        items[(first + count++) % items.size()] = std::move(item);
    }
    T Peek() const { return count ? items[first] : T(); }
    T Dequeue() {
        if (!count) return T();
        T item = std::exchange(items[first], T());
        first = (first + 1) % static_cast<int>(items.size());
        --count;
        return item;
    }

  private:
    std::vector<T> items;
    int first = 0, count = 0;
};

/// Keeps the best `capacity` values in ascending order. `compare(a, b)` says that a ranks at or after b; equal values
/// stand in the order in which they came.
template <class T> class XSortList {
  public:
    using Compare = std::function<bool(const T&, const T&)>;
    XSortList(int capacity, Compare compare) : capacity(capacity), compare(std::move(compare)) {}

    /// The lowest value that is kept; a default value when there is none.
    T Value() const { return items.empty() ? T() : items.front(); }
    void Add(T value) {
        const auto isBelow = [&](const T& held) { return compare(value, held); };
        const auto place = std::partition_point(items.begin(), items.end(), isBelow);
        items.insert(place, std::move(value));
        if (static_cast<int>(items.size()) > capacity) items.erase(items.begin());
    }
    const std::vector<T>& all() const { return items; }

  private:
    int capacity;
    Compare compare;
    std::vector<T> items;
};

/// A list that can be a key.
template <class T> struct HashList : std::vector<T> {
    using std::vector<T>::vector;
    int32_t GetHashCode() const {
        uint32_t hash = static_cast<uint32_t>(this->size());
        for (const T& item : *this) hash += KeyHash()(item);
        return static_cast<int32_t>(hash);
    }
    bool Equals(const HashList& other) const { return *this == other; }
};

/// Numbers its members in the order in which they first came.
template <class T> class HashSetWithIndex {
  public:
    /// False when the value was there already.
    bool Add(const T& value) {
        int index;
        return Add(value, index);
    }
    bool Add(const T& value, int& index) {
        const auto [held, isNew] = map.insert(value, Count());
        index = *held;
        return isNew;
    }
    int Count() const { return static_cast<int>(map.size()); }

  private:
    OrderedMap<T, int> map;
};

/// A fraction in 32 bits, which wraps around and is never reduced.
struct XFraction {
    int32_t Numerator = 0, Denominator = 1;

    constexpr XFraction() = default;
    constexpr XFraction(int32_t numerator, int32_t denominator) : Numerator(numerator), Denominator(denominator) {}
    explicit constexpr XFraction(int32_t whole) : XFraction(whole, 1) {}
    explicit constexpr XFraction(float value) : XFraction(toInt(value * 1000), 1000) {}
    explicit constexpr operator int32_t() const {
        return Denominator == 0 ? 0 : Denominator == -1 ? -Numerator : Numerator / Denominator;
    }
    explicit constexpr operator float() const { return float(Numerator) / float(Denominator); }

    friend constexpr XFraction operator+(XFraction a, XFraction b) {
        return {a.Numerator * b.Denominator + b.Numerator * a.Denominator, a.Denominator * b.Denominator};
    }
    friend constexpr XFraction operator-(XFraction a, XFraction b) {
        return {a.Numerator * b.Denominator - b.Numerator * a.Denominator, a.Denominator * b.Denominator};
    }
    friend constexpr XFraction operator*(XFraction a, XFraction b) {
        return {a.Numerator * b.Numerator, a.Denominator * b.Denominator};
    }
    friend constexpr XFraction operator/(XFraction a, XFraction b) {
        return {a.Numerator * b.Denominator, a.Denominator * b.Numerator};
    }
    constexpr bool operator==(const XFraction&) const = default;

    static constexpr int32_t getGCD(int32_t num1, int32_t num2) {
        uint32_t a = num1 < 0 ? -uint32_t(num1) : num1, b = num2 < 0 ? -uint32_t(num2) : num2;
        while (b) a = std::exchange(b, a % b);
        return static_cast<int32_t>(a);
    }
};

/// How far something is loaded, from 0 to 1. Where a part of the way is the work of somebody else, his own progress
/// moves it from the last mark to the next.
class LoadProgress {
  public:
    float getValue() const { return minProgress + (child ? (maxProgress - minProgress) * child->getValue() : 0); }
    operator float() const { return getValue(); }

    void setValue(float progress) {
        minProgress = maxProgress = progress;
        child = nullptr;
    }
    void setValue(float next, std::shared_ptr<const LoadProgress> part) {
        minProgress = std::exchange(maxProgress, next);
        child = std::move(part);
    }

  private:
    float minProgress = 0, maxProgress = 0;
    std::shared_ptr<const LoadProgress> child;
};
