/*
 * Lets the player pick a hero, confirm, and then choose that hero's specializations again at the
 * price of one buff. Execute offers the heroes, Chosen asks for confirmation and Confirmed pays
 * and resets. Nothing is spent before that last step, so the player can back out of either dialog
 * for free.
 */
#include "game/effects/actions/reset_specializations_buff_action.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

ResetSpecializationsBuffAction::ResetSpecializationsBuffAction(BuffDef& buff) : buffId(buff.ID) { }

bool ResetSpecializationsBuffAction::Execute(OstvarsGameController& party, bool)
{
    controller = &party;
    std::vector<Hero*> heroes;
    // Only owned heroes with at least one chosen specialization are offered, since the others have
    // nothing to reset.
    for (Hero* const hero : party.GameInstance().HeroHandler().HeroesInInstance())
        if (hero->Owned && !hero->GetChosenSpecializationUpgrades().empty())
            heroes.push_back(hero);
    if (heroes.empty()) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("RESETSPECIALIZATIONSBUFFACTION_YOU_HAVE_TEXT"_sym,
                "You have no Valdruns with any specializations selected, so you can't use this item!"),
            "", "OK");
        // The message is the whole outcome here: the buff stays in the inventory.
        return true;
    }
    // Sorted by seat; heroes of the same seat keep the order in which the party lists them.
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    // Execute returns while the selector is still open, so the callback holds a reference that
    // keeps the action alive until the choice.
    GameDialogs::Instance().ShowHeroSelectorDialog(HeroSelectType::Respec,
        game::Text("select_valdrun_to_reset"_sym, "Select a Valdrun to reset Specializations"), heroes,
        Bind(this, [this, kept = Ref(this)](Hero* hero) { Chosen(hero); }), HeroSelectorDisplayType::Portrait, false,
        true, 0);
    return true;
}

void ResetSpecializationsBuffAction::Chosen(Hero* hero)
{
    // No hero means that the player chose none.
    if (!hero)
        return;
    // The hero is held by reference as well, since the answer may come much later.
    GameDialogs::Instance().Ask(game::Text("reset_specialization_choices_for_Hero"_sym,
                                    "Are you sure you want to reset Specialization choices for $heroName?",
                                    {{"$heroName", hero->Def().Name()}}),
        Bind(this, [this, kept = Ref(this), hero = Ref<Hero>(hero)] { Confirmed(*hero); }));
}

void ResetSpecializationsBuffAction::Confirmed(Hero& hero)
{
    // Taken before the reset because the event at the end reports the choices that were undone.
    const std::vector<UpgradeDef*> before = hero.GetChosenSpecializationUpgrades();
    if (before.empty())
        return; // another potion has reset them since the hero was offered
    UserBuffHandler& buffs = controller->GetUserData().BuffHandler();
    // Payment comes first: if the buff can't be used, the specializations stay as they are.
    if (!buffs.UseBuffWithoutActivating(buffId))
        return;
    controller->GetUserData().EventDispatcher().FireBuffInventoryUpdated();
    hero.RedoSpecializationChoices();
    controller->ActiveCampaign().EventDispatcher().FireReSpecBuffUsed(hero, before);
}

}
