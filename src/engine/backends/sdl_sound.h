#pragma once
// Sound, on libsndfile and SDL's device.
#include "engine/backend.h"

namespace engine {

/// Without a device it only decodes.
std::unique_ptr<SoundPort> makeSound(bool withDevice);

}  // namespace engine
