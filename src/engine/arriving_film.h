#pragma once
// A film that begins while the rest of its file is still on its way. Only its own threads wait for that.
#include <string_view>

#include "engine/backend.h"

namespace engine {

struct ArrivingFilm : FilmReader {
    enum class State { opening, ready, none };  ///< none: it is no film
    /// Its size and length are known, and pictures may be asked for, from `ready` on.
    virtual State state() const = 0;
    virtual void add(std::string_view piece) = 0;  ///< of its file
    virtual void finish() = 0;                     ///< that was all
    /// What belongs to this time isn't there yet: whoever plays it stands still.
    virtual bool waits(float time) const = 0;
    /// `sound()` is silence of the right length; from now on it fills with what is heard, ahead of who plays it.
    virtual void fill(std::shared_ptr<const SoundData>) = 0;
};

struct ArrivingFilms : FilmPort {
    virtual std::shared_ptr<ArrivingFilm> arriving() = 0;
};

}  // namespace engine
