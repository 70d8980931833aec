#pragma once

#include "game/names.h"

// Stand-ins for what a fighting party needs and nobody has built yet: the least that lets it fight. One source for each
// class; the linker takes a function from here only while the game has none. Delete a source once its class is built.
#define UNBUILT [[gnu::weak]]
