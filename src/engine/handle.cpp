#include "engine/handle.h"

#include <string>
#include <vector>

namespace engine {
namespace {

// The table outlives every scene, so that a handle from an earlier run of the engine is empty, not wild.
struct Slots {
    std::vector<Object*> objects{nullptr};             // slot 0 is the empty handle's
    std::vector<uint32_t> free;
    int lastId = 0;
};
Slots& slots() { static Slots table; return table; }

}  // namespace

Object::Object() {
    Slots& table = slots();
    if (table.free.empty()) {
        slot = static_cast<uint32_t>(table.objects.size());
        table.objects.push_back(this);
    } else {
        slot = table.free.back();
        table.free.pop_back();
        table.objects[slot] = this;
    }
    identity = ++table.lastId;
}

Object::~Object() { forget(*this); }

void forget(Object& object) {
    Slots& table = slots();
    if (table.objects[object.slot] != &object) return;  // forgotten before, and the slot may serve another by now
    table.objects[object.slot] = nullptr;
    table.free.push_back(object.slot);
}

Object* AnyHandle::object() const {
    Object* found = slots().objects[slot];
    return found && found->identity == identity ? found : nullptr;
}

void throwEmptyHandle(const char* type) { throw EmptyHandle("empty handle to " + std::string(type)); }

}  // namespace engine
