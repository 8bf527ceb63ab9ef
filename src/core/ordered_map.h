#pragma once
// A map that is walked in the order of insertion, on every device the same. Taking an entry out keeps the order of the
// others; putting it in again puts it last. Up to eight entries are searched one by one, more through an index.
//
//     OrderedMap<int, Formation> formations;
//     for (auto& [id, formation] : formations) ...    // never write to the key here
//
// Entries lie side by side: pointers to values hold until the next insertion or removal.
#include <bit>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

/// Keys that are numbers, enumerations, pointers or texts, pairs of them, or have a `GetHashCode()`.
struct KeyHash {
    template <class Key> uint32_t operator()(const Key& key) const {
        if constexpr (std::is_convertible_v<const Key&, std::string_view>) {
            uint32_t hash = 2166136261u;
            for (const char letter : std::string_view(key)) hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619u;
            return mix(hash);
        } else if constexpr (std::is_integral_v<Key> || std::is_enum_v<Key>) {
            return mix(static_cast<uint64_t>(key));
        } else if constexpr (std::is_pointer_v<Key>) {
            return mix(reinterpret_cast<uintptr_t>(key));
        } else if constexpr (requires { key.first; key.second; }) {
            return mix(uint64_t((*this)(key.first)) << 32 | (*this)(key.second));
        } else {
            return mix(static_cast<uint64_t>(key.GetHashCode()));
        }
    }

  private:
    static constexpr uint32_t mix(uint64_t value) { return static_cast<uint32_t>((value * 0x9E3779B97F4A7C15u) >> 32); }
};

template <class Key, class Value, class Hash = KeyHash>
class OrderedMap {
  public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> items) {
        for (const value_type& item : items) insert(item.first, item.second);
    }

    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    /// The value, or null. A map of texts is searched with any kind of text.
    template <class K> Value* find(const K& key) {
        const size_t at = search(key);
        return at == none ? nullptr : &entries[at].second;
    }
    template <class K> const Value* find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    template <class K> bool contains(const K& key) const { return search(key) != none; }
    template <class K> Value& at(const K& key) {
        Value* value = find(key);
        return value ? *value : throw std::out_of_range("no such key");
    }
    template <class K> const Value& at(const K& key) const { return const_cast<OrderedMap*>(this)->at(key); }

    /// The value of a key, which is put in last with a default value if it is new.
    Value& operator[](const Key& key) {
        Value* const old = find(key);
        return old ? *old : *insert(key, Value()).first;
    }
    /// Puts a value in unless the key is there already. Gives the value now held, and whether it is the new one.
    std::pair<Value*, bool> insert(const Key& key, Value value) {
        if (Value* old = find(key)) return {old, false};
        entries.emplace_back(key, std::move(value));
        if (entries.size() > searchedOneByOne) {
            if (entries.size() * 2 > places.size()) rebuild();
            else place(entries.size() - 1);
        }
        return {&entries.back().second, true};
    }

    template <class K> bool erase(const K& key) {
        const size_t at = search(key);
        if (at == none) return false;
        entries.erase(entries.begin() + at);
        rebuild();
        return true;
    }
    /// Takes out every entry for which `test(key, value)` holds, in one walk.
    template <class Test> size_t eraseIf(Test test) {
        const size_t erased =
            std::erase_if(entries, [&](value_type& entry) { return test(std::as_const(entry.first), entry.second); });
        if (erased) rebuild();
        return erased;
    }
    void clear() {
        entries.clear();
        places.clear();
    }
    void reserve(size_t count) {
        entries.reserve(count);
        if (count > searchedOneByOne) places.reserve(std::bit_ceil(count * 4));
    }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

  private:
    static constexpr size_t none = ~size_t(0), searchedOneByOne = 8;

    template <class K> size_t search(const K& key) const {
        if (places.empty()) {
            for (size_t i = 0; i < entries.size(); ++i) if (entries[i].first == key) return i;
            return none;
        }
        for (size_t at = Hash()(key);; ++at) {
            const uint32_t entry = places[at & (places.size() - 1)];
            if (entry == 0) return none;
            if (entries[entry - 1].first == key) return entry - 1;
        }
    }
    void place(size_t entry) {
        size_t at = Hash()(entries[entry].first);
        while (places[at & (places.size() - 1)]) ++at;
        places[at & (places.size() - 1)] = static_cast<uint32_t>(entry + 1);
    }
    void rebuild() {
        places.clear();
        if (entries.size() <= searchedOneByOne) return;
        places.resize(std::bit_ceil(entries.size() * 4));
        for (size_t i = 0; i < entries.size(); ++i) place(i);
    }

    std::vector<value_type> entries;
    std::vector<uint32_t> places;                      // open addressing: number of the entry + 1, or 0
};
