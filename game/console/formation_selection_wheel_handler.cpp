/*
 * Fills a selection wheel for one slot of the formation and carries out the choice.
 * GetWheelDetails makes a wedge for each seated hero, with a text from Describe and a callback to
 * Chosen. Chosen benches, buys, places or swaps the hero and clears Active when that is done; a
 * refused choice leaves it as it is. Changing the hero of a seat sets IsDirty instead, which the
 * next GetWheelDetails clears.
 */
#include "game/console/formation_selection_wheel_handler.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

using engine::ConsoleButtonData;
using engine::GamepadButton;
using Colors = engine::GamepadSelectorWheelColors;

FormationSelectionWheelHandler::FormationSelectionWheelHandler(OstvarsGameController& controller)
    : controller(controller)
{
    controller.ActiveCampaign().EventDispatcher().GoldGained.Add(
        Bind<&FormationSelectionWheelHandler::GoldGained>(this));
}

Quad FormationSelectionWheelHandler::Price(const Hero& hero) const
{
    // Without rules the price is 0. CanBuy therefore asks for the rules itself, or its gold test
    // would pass for nothing.
    const GameRules* const rules = controller.CurrentRules();
    return rules ? hero.GetCostOfLevelUpAtLevel(0, *rules) : 0;
}

bool FormationSelectionWheelHandler::CanBuy(const Hero& hero) const
{
    return controller.CurrentRules() && controller.ActiveCampaign().Gold() >= Price(hero)
        && controller.GameInstance().HeroHandler().CanPurchaseHero(hero.Def().ID, true);
}

// By seat.
FormationSelectionWheelHandler::Wedges FormationSelectionWheelHandler::GetWheelDetails()
{
    constexpr float iconSize = 120;
    IsDirty = false;
    Wedges wedges;
    if (!slot)
        return wedges;
    const UserInstanceHeroHandler& heroes = controller.GameInstance().HeroHandler();
    std::vector<Hero*> seated;
    std::ranges::copy_if(heroes.HeroesInInstance(), std::back_inserter(seated),
        [&](const Hero* hero) { return heroes.IsHeroSeated(*hero); });
    std::ranges::sort(seated, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    for (Hero* const hero : seated) {
        // A hero who isn't shown keeps a wedge but can't be chosen, and neither can one of level 0
        // who can't be bought now.
        const bool isShown = std::ranges::find(heroes.ShowHeroes(), hero) != heroes.ShowHeroes().end();
        const bool isEnabled = isShown && (hero->Level() > 0 || CanBuy(*hero));
        // The place in the formation is tested first, so a hero who stands there is green even if
        // the wedge is disabled.
        const std::optional<Color> color = hero->Slot() ? std::optional(Colors::Green)
            : isEnabled                                 ? std::nullopt
                                                        : std::optional(Colors::Grey);
        wedges.emplace_back(Describe(*hero), MakeIcon(hero->Def().PortraitGraphic, "", iconSize), hero->Def().ID,
            isEnabled, slot->GetHero() == hero, color);
        wedges.back().SetCallbacks(
            Bind(this, [this, hero](std::int32_t, GamepadButton button) { Chosen(*hero, button); }));
    }
    return wedges;
}

Ref<engine::Drawable> FormationSelectionWheelHandler::Describe(const Hero& hero) const
{
    const std::string price = engine::Utils::FormatBigNumber(Price(hero));
    const bool isNew = hero.Level() == 0;
    // The order matters: level 0 comes first, then a hero without a slot, then the one in this
    // slot. What remains stands in another slot and would trade places.
    const std::string verb = isNew ? game::Text("recruit_for_cost"_sym, "Recruit for $cost", {{"$cost", price}})
        : !hero.Slot()             ? game::Text("unbench"_sym, "Unbench")
        : hero.Slot() == slot      ? game::Text("bench"_sym, "Bench")
                                   : game::Text("swap"_sym, "Swap");
    std::vector<ConsoleButtonData> prompts{ConsoleButtonData(GamepadButton::A, "$ " + verb)};
    if (!controller.GameInstance().HeroHandler().GetSwapHeroes(hero).empty())
        prompts.emplace_back(GamepadButton::Y, "$ " + game::Text("cycle_seat"_sym, "Cycle Seat"));
    const std::string state
        = isNew ? game::Text("hero_list_item_unlocked"_sym, "Unlocked") : base::Concat("Level ", hero.Level());
    return MakeCenter(std::array{Line{hero.Def().Name(), "Zhavarr36"}, Line{state, "Zhavarr26"}}, prompts);
}

// --- What a choice does

void FormationSelectionWheelHandler::Chosen(Hero& hero, GamepadButton button)
{
    constexpr float timeToArrive = 0.5f;
    // Comes before the tests of the slot, so the seat's hero can be changed even if the slot is
    // locked.
    if (button == GamepadButton::Y)
        return ShowNext(hero);
    if (!slot || slot->Locked())
        return;
    // Choosing the hero who already stands here means benching, if the handler lets the slot be
    // emptied.
    if (slot->GetHero() == &hero) {
        if (!controller.GameInstance().HeroHandler().SlotCanRemoveHero(*slot))
            return;
        slot->Init(nullptr);
        Active = false;
        return;
    }
    // Looks half a second ahead: if the front monster will then be at x = 290, a slot at 300 is
    // refused, while 310 would do.
    const Monster* const front = controller.GetArea().GetFrontMonster({});
    if (front && front->EstimatePositionIn(timeToArrive).x < slot->SlotBasePosition().x)
        return; // the hero would stand among monsters
    // Buy stands last, so gold is spent only when everything else allows the move.
    if (!controller.GetFormation().IsEndDragAllowed(*slot, hero) || (hero.Level() == 0 && !Buy(hero)))
        return;
    // Read after Buy, which empties a place the new hero may have taken. A hero from another slot
    // trades places with this one; one without a slot is simply put in.
    if (hero.Slot())
        slot->SwapIn(*hero.Slot());
    else
        slot->Init(&hero);
    Active = false;
}

// The one with the next id, round the end.
void FormationSelectionWheelHandler::ShowNext(const Hero& hero)
{
    UserInstanceHeroHandler& heroes = controller.GameInstance().HeroHandler();
    std::vector<Hero*> others = heroes.GetSwapHeroes(hero);
    const auto id = [](const Hero* other) { return other->Def().ID; };
    std::ranges::sort(others, {}, id);
    if (others.empty())
        return;
    // Needs the sorting above. With the others at ids 3 and 12, hero 8 is followed by 12, and hero
    // 15 by 3 again.
    const auto next = std::ranges::upper_bound(others, hero.Def().ID, {}, id);
    heroes.SwapInHero(next == others.end() ? *others.front() : **next, false);
    IsDirty = true;
}

// A bought hero may take a place by itself.
bool FormationSelectionWheelHandler::Buy(Hero& hero)
{
    if (!CanBuy(hero))
        return false;
    hero.BulkLevelUp(controller.GameInstance(), 1, true, true, false);
    // Without this, Chosen would find the new hero in a slot and swap the two places instead of
    // filling the chosen one.
    if (hero.Level() > 0 && hero.Slot())
        hero.Slot()->Init(nullptr);
    // The level tells whether the purchase has worked; if it is still 0, Chosen stops.
    return hero.Level() > 0;
}

}
