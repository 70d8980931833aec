/*
 * Gives the saved formation's preview portrait empty bodies, so Init ignores the heroes and the
 * formation it is handed.
 */
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT FormationSavePreviewPortrait::FormationSavePreviewPortrait(bool) { }
UNBUILT void FormationSavePreviewPortrait::Init(
    OstvarsGameController*, std::span<const std::int32_t>, std::int32_t, FormationDef*)
{
}
UNBUILT void FormationSavePreviewPortrait::Layout(std::int32_t, std::int32_t) { }

}
