/*
 * Opens the hero selector and the card upgrade dialogs, all on the Dialogs layer. The selector has
 * two overloads: one takes a ready list of heroes with its display options and a callback, the
 * other only a buff. The methods hold no state; what the player picks comes back through the
 * callbacks, where there are any.
 */
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/card_upgrade/multi_card_upgrade_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
#include "game/dialogs/open_dialog.h"

// Potions for what heroes wear.
namespace game
{

using engine::UseLayer;

// Both heroes and selected are taken by value and moved on, so the list is not copied again here.
// The description is a view, so its text must stay alive for the call.
HeroSelectorDialog& GameDialogs::ShowHeroSelectorDialog(HeroSelectType type, std::string_view description,
    std::vector<Hero*> heroes, Callback<void(Hero*)> selected, HeroSelectorDisplayType mode, bool showLoot,
    bool showSpecializations, std::uint32_t pigmentBits)
{
    return OpenDialog<HeroSelectorDialog>(UseLayer::Dialogs, type, description, std::move(heroes), std::move(selected),
        mode, showLoot, showSpecializations, pigmentBits);
}

// With a buff there is no callback here: the dialog gets nothing else to work from.
HeroSelectorDialog& GameDialogs::ShowHeroSelectorDialog(BuffDef& buff)
{
    return OpenDialog<HeroSelectorDialog>(UseLayer::Dialogs, buff);
}

CardUpgradeDialog& GameDialogs::ShowCardUpgradeDialog(OstvarsGameController* controller, std::string_view title,
    std::string_view description, std::string_view confirmText, std::string_view doAgainText)
{
    return OpenDialog<CardUpgradeDialog>(UseLayer::Dialogs, controller, title, description, confirmText, doAgainText);
}

MultiCardUpgradeDialog& GameDialogs::ShowMultiCardUpgradeDialog(OstvarsGameController* controller,
    std::string_view title, std::string_view description, std::string_view confirmText, std::string_view doAgainText,
    BuffDef& buff, Hero& hero, Callback<void(std::int32_t slotID)> confirm, Callback<bool(LootDef&)> filter,
    Callback<void()> onClose)
{
    return OpenDialog<MultiCardUpgradeDialog>(UseLayer::Dialogs, controller, title, description, confirmText,
        doAgainText, buff, hero, std::move(confirm), std::move(filter), std::move(onClose));
}

}
