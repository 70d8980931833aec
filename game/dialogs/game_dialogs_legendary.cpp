/*
 * Opens the legendary item dialog and its reforge dialog. The first takes a pointer to the item,
 * the second a reference, so reforging needs an actual item.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/legendary/legendary_dialog.h"
#include "game/dialogs/legendary/legendary_reforge_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

LegendaryDialog& GameDialogs::ShowLegendaryDialog(LootDef* item)
{
    return OpenDialog<LegendaryDialog>(UseLayer::Dialogs, item);
}

LegendaryReforgeDialog& GameDialogs::ShowLegendaryReforgeDialog(LootDef& item)
{
    return OpenDialog<LegendaryReforgeDialog>(UseLayer::Dialogs, item);
}

}
