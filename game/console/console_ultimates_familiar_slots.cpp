/*
 * Moves familiars along the strip of ultimates and has them fire one. Idle familiars slide from
 * one random place to the next; one that is sent to activate walks to a random available ultimate
 * and, if that can still be used on arrival, passes it a press of A.
 */
#include "game/console/console_ultimates_familiar_slots.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/looks_random.h"
#include "game/battle/heroes/hero.h"
#include "game/console/console_ultimate_display.h"
#include "game/console/console_ultimate_item.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr float wanderSpeed = 30, walkSpeed = 100; // a second

}

ConsoleUltimatesFamiliarSlots::ConsoleUltimatesFamiliarSlots(FamiliarDisplay& familiars, ConsoleUltimateDisplay& strip)
    : UltimateBarFamiliarSlots(familiars, nullptr),
      strip(strip)
{
    ConsoleUltimatesFamiliarSlots::SetupSlots();
}

void ConsoleUltimatesFamiliarSlots::Update(float)
{
    // A slide or click under way isn't disturbed. In a row of 400 a slot of 40 gets a goal between
    // 0 and 360.
    for (const Ref<FamiliarSlot>& slot : slots)
        if (!slot->IsEmpty() && !slot->Moving() && !slot->GetFamiliar()->Clicking())
            slot->SlideTo({engine::LooksPart() * std::max(0.f, strip.RowWidth() - float(slot->SlotSize())), slot->Y()},
                wanderSpeed, {});
}

void ConsoleUltimatesFamiliarSlots::MoveToAndActivateRandomSlot(FamiliarSlot& slot)
{
    ConsoleUltimateItem* const item = strip.GetRandomAvailableUltimate();
    if (!item || slot.IsEmpty())
        return;
    // The item is held weakly, as it may be gone before the familiar gets there.
    slot.SlideTo({item->X(), slot.Y()}, walkSpeed,
        Bind(&slot, [this, &slot, item = Weak<ConsoleUltimateItem>(item)] { Arrived(slot, item); }));
}

void ConsoleUltimatesFamiliarSlots::Arrived(FamiliarSlot& slot, ConsoleUltimateItem* item)
{
    if (slot.IsEmpty())
        return;
    // Things may have changed during the walk. Then another ultimate is sought, until none is
    // available.
    if (!item || !item->AttackAllowed() || item->GetHero()->UltimateAttack()->Queued)
        return MoveToAndActivateRandomSlot(slot);
    slot.ResetFacingDirection();
    item->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    slot.GetFamiliar()->Click();
}

}
