/*
 * Keeps one tile for each hero in the formation who has an ultimate attack, and after them an
 * optional tile for damage. Init() matches the tiles to the present formation and can be called
 * again whenever that changes. Buttons go to the selected hero's tile, and a used ultimate comes
 * back through UltimateUsed(), which decides whether the attack is queued.
 */
#include "game/console/console_ultimate_display.h"

#include "base/random.h"
#include "game/app/game_settings.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_ultimate_item.h"
#include "game/console/console_ultimates_familiar_slots.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"

namespace game
{

ConsoleUltimateDisplay::ConsoleUltimateDisplay(OstvarsGameController* controller)
    : ConsoleRow(10),
      controller(controller),
      familiars(New<ConsoleUltimatesFamiliarSlots>(controller->GetFamiliarDisplay(), *this))
{
    addChild(familiars);
}

void ConsoleUltimateDisplay::Init()
{
    std::vector<Hero*> heroes;
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        if (Hero* const hero = slot->GetHero(); hero && !hero->IsEscort() && hero->UltimateAttack())
            heroes.push_back(hero);
    // Ordered by seat, not by place in the formation, so moving a hero about doesn't move his
    // tile.
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });

    // Taken before the items are rebuilt. It equals the number of items when the damage tile or
    // nothing is selected.
    const auto place = std::int32_t(
        std::ranges::find_if(items, [this](const auto& item) { return item.Get() == SelectedTile(); }) - items.begin());
    // Heroes who stay get their old tile back, which keeps the selection on it. Each reused tile
    // is erased from this list, so what remains at the end belongs to heroes who left.
    std::vector<Ref<ConsoleUltimateItem>> before = std::exchange(items, {});
    for (Hero* const hero : heroes) {
        const auto own = std::ranges::find(before, hero, &ConsoleUltimateItem::GetHero);
        if (own != before.end()) {
            items.push_back(*own);
            before.erase(own);
        } else {
            items.push_back(New<ConsoleUltimateItem>(controller));
            items.back()->OnUltimateUsed = Bind<&ConsoleUltimateDisplay::UltimateUsed>(this);
            addChild(items.back());
        }
        items.back()->Init(*hero);
    }
    for (const Ref<ConsoleUltimateItem>& gone : before)
        gone->RemoveFromParent();
    if (GameSettings::Instance().NewDPS && !damageItem) {
        damageItem = New<ConsoleUltimateDamageItem>(controller);
        addChild(damageItem);
    }
    // The list above still owns the removed tiles, so the selection isn't null yet: only the
    // missing parent tells that its tile is gone.
    if (SelectedTile() && !contains(SelectedTile())) {
        Enter(1);
        // The smaller of the old place and the last hero's index: if the last of 4 heroes leaves,
        // place 3 becomes 2. Without heroes -1 is raised to 0, which keeps what Enter() selected.
        // Place is the upper bound because it can't be below 0, as the clamp needs.
        ShiftItem(std::clamp(std::int32_t(items.size()) - 1, 0, place)); // selects the hero who took his place
    }
    // Tiles added above would otherwise cover the familiars.
    setChildIndex(familiars, -1);
}

std::vector<ConsoleTile*> ConsoleUltimateDisplay::Tiles() const
{
    std::vector<ConsoleTile*> tiles(items.begin(), items.end());
    if (damageItem)
        tiles.push_back(damageItem);
    return tiles;
}

void ConsoleUltimateDisplay::Update(float elapsed)
{
    for (const Ref<ConsoleUltimateItem>& item : items)
        item->Update(elapsed);
    if (damageItem)
        damageItem->Update();
    familiars->Update(elapsed);
}

ConsoleUltimateItem* ConsoleUltimateDisplay::GetHeroUltimate(std::int32_t heroID) const
{
    for (const Ref<ConsoleUltimateItem>& item : items)
        if (item->GetHero()->Def().ID == heroID)
            return item;
    return nullptr;
}

// Null when no ultimate is ready. Heroes with the effect named below are left out even if their
// attack is allowed.
ConsoleUltimateItem* ConsoleUltimateDisplay::GetRandomAvailableUltimate() const
{
    std::vector<ConsoleUltimateItem*> ready;
    for (const Ref<ConsoleUltimateItem>& item : items)
        if (item->AttackAllowed()
            && !item->GetHero()->CheckHasEffect("disallow_roaming_familiar_ult_trigger"_sym, true))
            ready.push_back(item);
    return ready.empty() ? nullptr : ready[std::size_t(base::EngineRandom().Next(0, std::int32_t(ready.size())))];
}

bool ConsoleUltimateDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const auto item = std::ranges::find_if(items, [this](const auto& one) { return one.Get() == SelectedTile(); });
    // False for the damage tile too, as it isn't among the items.
    return item != items.end() && (*item)->OnGamepadButton(button, mode);
}

void ConsoleUltimateDisplay::UltimateUsed(Hero&, AttackDef& attack)
{
    const GameRules* const rules = controller->CurrentRules();
    const UIController* const ui = controller->GameScreen().GetUIController();
    // Without rules or a UI, or during a cinematic, the request is dropped, not kept for later.
    if (rules && rules->AllowUltimates && ui && !ui->GetCinematicPopup().CinematicShowing())
        attack.Queue();
}

}
