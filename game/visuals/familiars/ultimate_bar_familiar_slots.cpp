/*
 * Runs several familiar slots as one strip on the ultimates bar. Each slot is registered with the
 * display and given a click function that sends it walking to a random available ultimate; when it
 * gets there, Arrived fires the ultimate or looks for another. In between, Update lets idle
 * familiars stroll. The mouse deals with the strip as a whole: a press fills the first free slot,
 * while the tip uses the first slot to stand for all.
 */
#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/bottombar/ultimates_bar_item.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/visuals/familiars/slot_frame.h"

namespace game
{

namespace
{

constexpr std::int32_t Slots = 4;
constexpr float StripHeight = 34;
constexpr float WanderSpeed = 30;
constexpr float WalkSpeed = 100;

}

UltimateBarFamiliarSlots::UltimateBarFamiliarSlots(FamiliarDisplay& display, UltimatesBar* bar)
    : display(display),
      bar(bar),
      cutoutBox(New<engine::Drawable>()),
      border(New<engine::Drawable>())
{
    // Invisible, but still there to catch the mouse for the whole strip.
    cutoutBox->SetAlpha(0);
    cutoutBox->Events().MouseDown.Add(Bind<&UltimateBarFamiliarSlots::MouseDown>(this));
    cutoutBox->Events().MouseEnter.Add(Bind<&UltimateBarFamiliarSlots::MouseOver>(this));
    cutoutBox->Events().MouseExit.Add(Bind<&UltimateBarFamiliarSlots::MouseOff>(this));
    border->SetMouseEnabled(false);
    // Named with its class because a virtual call in a constructor doesn't reach an override; a
    // derived class has to set up its own slots. On consoles the list stays empty, which is why
    // other methods check for that.
    if (!engine::IsConsole())
        UltimateBarFamiliarSlots::SetupSlots();
    display.SetUltimateBarSlots(*this);
}

void UltimateBarFamiliarSlots::SetupSlots()
{
    for (std::int32_t i = 0; i < Slots; ++i) {
        slots.push_back(New<FamiliarSlot>(display));
        // Refers to the slot itself and not to the list's element, so the click function's capture
        // stays good when the list grows.
        FamiliarSlot& slot = *slots.back();
        slot.Dropable = false; // the strip is the place
        display.AddSlot(slot);
        slot.SetAssignment(AssignmentType::Ultimates, i, Bind(this, [this, &slot] {
            MoveToAndActivateRandomSlot(slot);
            return true;
        }));
        addChild(&slot);
        slot.SetPosition({0, -5});
    }
}

void UltimateBarFamiliarSlots::UpdateLayout(std::int32_t width)
{
    // Set before anything else, since without ultimates the rest is skipped and the box and frame
    // keep their old size.
    Enabled = bar->CountUltimateItems() > 0;
    border->RemoveFromParent();
    cutoutBox->RemoveFromParent();
    if (!Enabled)
        return;
    // For a width of 400 the frame's right edge starts at 397 and ends at 400, and the box is 394
    // by 31, the space inside the frame.
    cutoutBox->Sprite().SetAsBox(
        width - std::int32_t(2 * SlotFrameThickness), std::int32_t(StripHeight - SlotFrameThickness));
    DrawSlotFrame(*border, {0, 0, float(width) - SlotFrameThickness, StripHeight});
}

// The first empty slot in order, or null when all are taken or there are none.
FamiliarSlot* UltimateBarFamiliarSlots::GetNextSlot() const
{
    const auto free = std::ranges::find_if(slots, [](const auto& slot) { return slot->IsEmpty(); });
    return free != slots.end() ? free->Get() : nullptr;
}

std::int32_t UltimateBarFamiliarSlots::NumFamiliars() const
{
    return std::int32_t(std::ranges::count_if(slots, [](const auto& slot) { return !slot->IsEmpty(); }));
}

void UltimateBarFamiliarSlots::UpdateText()
{
    // All slots here have the same assignment, so the first one's words fit the strip, with the
    // number of familiars in all of them.
    if (!slots.empty())
        display.UpdateFamiliarTip(*slots.front(), NumFamiliars());
}

bool UltimateBarFamiliarSlots::OverClickRegion(Vector2 place) const
{
    return cutoutBox->ScreenBounds().Contains(place);
}

void UltimateBarFamiliarSlots::Swap(FamiliarSlot& source)
{
    if (slots.empty())
        return;
    FamiliarSlot* const free = GetNextSlot();
    (free ? *free : *slots.front()).Swap(source);
}

void UltimateBarFamiliarSlots::MouseDown()
{
    // A press counts only while the display shows the slots, by its hot key or because it keeps
    // them shown.
    if (!display.HotKeyShowing() && !display.KeepShowing())
        return;
    if (FamiliarSlot* free = GetNextSlot()) {
        // The slot needs its familiar before it can be lifted. With no free slot, nothing is
        // assigned or lifted.
        display.AssignFamiliarToSlot(free, display.GetNextFamiliar());
        display.LiftFamiliar(*free);
    }
    UpdateText();
    display.HideFamiliarTip();
}

void UltimateBarFamiliarSlots::MouseOver()
{
    if (!slots.empty())
        display.ShowFamiliarTip(*slots.front(), NumFamiliars());
}

void UltimateBarFamiliarSlots::MouseOff()
{
    display.HideFamiliarTip();
}

// --- They wander, and fire ultimates

void UltimateBarFamiliarSlots::Update(float)
{
    for (const Ref<FamiliarSlot>& slot : slots)
        if (!slot->IsEmpty() && !slot->Moving() && !slot->GetFamiliar()->Clicking()) {
            // A background of 600, a slot of 64 and a DPS part of 100 leave 436 to stroll in. A
            // bar too narrow for that gives 0 and not a negative place. Slots that are moving are
            // passed over, so a walk to an ultimate isn't cut short from here.
            const float room = bar->BackgroundWidth() - float(slot->SlotSize()) - float(bar->UltDPSWidth());
            slot->SlideTo({engine::LooksPart() * std::max(0.0f, room), slot->Y()}, WanderSpeed, {});
        }
}

void UltimateBarFamiliarSlots::MoveToAndActivateRandomSlot(FamiliarSlot& slot)
{
    // With nothing available the familiar just goes on strolling until its click function is
    // called again.
    UltimatesBarItem* const item = bar->GetRandomAvailableUltimate();
    if (!item || slot.IsEmpty())
        return;
    // First to a point 30 below the item; Arrived does the rest. The item is held weakly because
    // it may be gone before the walk ends, and then Arrived gets null.
    slot.SlideTo({item->X() - float(bar->UltDPSWidth()), item->Y() + 30}, WalkSpeed,
        Bind(&slot, [this, &slot, item = Weak<UltimatesBarItem>(item)] { Arrived(slot, item); }));
}

void UltimateBarFamiliarSlots::Arrived(FamiliarSlot& slot, UltimatesBarItem* item)
{
    if (!item)
        return;
    slot.SlideTo({item->X() - float(bar->UltDPSWidth()), item->Y()}, WalkSpeed, {}); // back up, whatever follows
    // The familiar may have been taken away during the walk.
    if (slot.IsEmpty())
        return;
    const Hero* const hero = item->GetHero();
    const AttackDef* const ultimate = hero ? hero->UltimateAttack() : nullptr;
    // The ultimate was available when the walk began, but may have been fired or queued since;
    // then the familiar picks again.
    if (!ultimate || !ultimate->Ready() || ultimate->Queued)
        return MoveToAndActivateRandomSlot(slot);
    slot.ResetFacingDirection();
    item->UltimateClicked();
    slot.GetFamiliar()->Click();
}

}
