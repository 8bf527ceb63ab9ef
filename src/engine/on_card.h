#pragma once
// Pictures, meshes and shaders are plain data and never call the graphics card. The painter makes its own copy of them
// when it first draws them, and hangs it here: it is renewed when the data changed, and ends with the data.
#include <cstdint>
#include <memory>

namespace engine {

struct CardCopy {
    virtual ~CardCopy() = default;
    virtual bool lost() const = 0;                               ///< with the painter that made it
};

class OnCard {
  public:
    OnCard() = default;
    OnCard(const OnCard&) {}                                     // a copy of the data gets a copy of its own
    OnCard& operator=(const OnCard&) { return changed(), *this; }

    void changed() { ++version; }
    /// The copy that `make` gives for the present state of the data.
    template <class Copy, class Make> Copy& copy(Make&& make) const {
        if (!held || heldVersion != version || held->lost()) {
            held.reset();
            held = make();
            heldVersion = version;
        }
        return static_cast<Copy&>(*held);
    }

  private:
    uint32_t version = 0;
    mutable uint32_t heldVersion = 0;
    mutable std::unique_ptr<CardCopy> held;
};

}  // namespace engine
