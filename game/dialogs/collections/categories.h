#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// All of the collections, in the order in which they are shown, refreshed and read.
std::vector<Ref<DataSummaryHandler>> MakeCollectionCategories();

}
