/*
 * Accepts a request to save BG stacks and stores nothing.
 */
#include "game/effects/generic/stacks_data_binder_handler.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void StacksDataBinderHandler::SaveBGStacksForGameInstance(std::int32_t) { }

}
