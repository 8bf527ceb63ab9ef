#pragma once
// The last two things that were made, for whoever asks for one of them again. Others may hold them for longer.
#include <algorithm>
#include <vector>

template <class Key, class Made> class LastUsed {
  public:
    template <class Make> const Made& get(const Key& key, Make&& make) {
        const auto found = std::ranges::find(entries, key, &Entry::key);
        if (found != entries.end()) std::rotate(found, found + 1, entries.end());      // now it is the newest
        else entries.push_back({key, make()});
        if (entries.size() > 2) entries.erase(entries.begin());
        return entries.back().made;
    }

  private:
    struct Entry { Key key; Made made; };
    std::vector<Entry> entries;                        // the oldest first
};
