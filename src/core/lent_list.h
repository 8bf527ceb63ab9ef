#pragma once
#include <utility>
#include <vector>

/// A list for a moment. Its room comes out of a store and goes back there at the end of the scope, so that nobody asks for
/// memory while a match is played, and two who need one at the same time never share it.
///
///     LentList near(match.lists);
template <class T> class LentList : public std::vector<T> {
  public:
    explicit LentList(std::vector<std::vector<T>>& store) : store(store) {
        if (store.empty()) return;
        this->swap(store.back());
        store.pop_back();
    }
    ~LentList() {
        this->clear();
        store.push_back(std::move(*this));
    }
    LentList(const LentList&) = delete;
    using std::vector<T>::operator=;

  private:
    std::vector<std::vector<T>>& store;
};
