/*
 * Opens no specialization dialog and returns null, so the choice callback is not called.
 */
#include "game/dialogs/game_dialogs.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT engine::Dialog* GameDialogs::ShowSpecializationDialog(
    OstvarsGameController*, std::span<UpgradeDef* const>, UpgradeDef*, Callback<void(UpgradeDef*)>)
{
    return nullptr;
}

}
