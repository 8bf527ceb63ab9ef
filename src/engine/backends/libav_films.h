/*
 * Gives out the film backend as a port that the caller owns.
 */
#pragma once
#include "engine/backend.h"

namespace engine {
std::unique_ptr<FilmPort> makeFilms();
}
