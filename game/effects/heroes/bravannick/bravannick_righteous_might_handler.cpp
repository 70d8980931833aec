/*
 * Each of the hero's attacks with a critical hit adds a stack that runs out on its own timer. The
 * list of remaining times is the source of the count: HeroAttackEnded appends to it, and Update
 * shortens the times and drops those that are over. SetStacks passes a changed count on to the
 * buffs and to the graphic under the hero.
 */
#include "game/effects/heroes/bravannick/bravannick_righteous_might_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t buffs = 3; // the effect's first keys

}

void BravannickRighteousMightHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&BravannickRighteousMightHandler::HeroAttackEnded>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&BravannickRighteousMightHandler::Update>(this));
}

void BravannickRighteousMightHandler::RemoveEffect()
{
    // The times go together with the stacks, so that none of them can bring the count back.
    secondsLeft.clear();
    SetStacks(0);
}

void BravannickRighteousMightHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // One stack for an attack, however many of its hits were critical.
    if (&attacker != hero || !attack.HasAnyCrits())
        return;
    // New stacks do not renew older ones: attacks at 0 and 5 seconds, with a duration of 20, end
    // at 20 and 25.
    secondsLeft.push_back(SafeRead::Float(Data(), "duration"_sym, 20));
    SetStacks(stacks + 1);
}

// Stacks also end while the party's timers stand still.
void BravannickRighteousMightHandler::Update(float elapsed)
{
    if (!controller->GameInstanceRunning())
        return;
    for (float& left : secondsLeft)
        left -= elapsed;
    std::erase_if(secondsLeft, [](float left) { return left <= 0; });
    // Called every frame, also when no stack has ended; SetStacks returns at once if the count is
    // the same.
    SetStacks(static_cast<std::int32_t>(secondsLeft.size()));
}

void BravannickRighteousMightHandler::SetStacks(std::int32_t to)
{
    // Stores the new count and compares the old one in one step, so the code below already sees
    // the new value.
    if (std::exchange(stacks, to) == to)
        return;
    UpdateUnderlay();
    // A key that is absent or has no stacks is passed over, and the others are still set.
    for (std::int32_t index = 0; index < buffs; ++index)
        if (const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index); buff && buff->Stacks())
            buff->Stacks()->SetStackCount(stacks);
}

void BravannickRighteousMightHandler::UpdateUnderlay()
{
    constexpr std::int32_t lastSequence = 3;
    if (stacks == 0)
        return HideOverlay(underlay);
    // Made once when the first stack comes; later changes only choose another sequence.
    if (!underlay) {
        OverlayDef look;
        look.OffsetX = SafeRead::Int(Data(), "underlay_offset_y"_sym); // the data have them crossed
        look.OffsetY = SafeRead::Int(Data(), "underlay_offset_x"_sym);
        look.SortBottom = true;
        look.SortOffset = 0.5;
        look.PlayMode = OverlayPlayMode::PlayAlways;
        look.Location = SlotOverlayLocation::Slot;
        underlay = &ShowOverlay(*hero, SafeRead::Int(Data(), "underlay_graphic"_sym, 20), look, OverlayShowFlags::Slot);
    }
    const std::int32_t full = SafeRead::Int(Data(), "underlay_state_max"_sym);
    // Spreads the stacks over sequences 0 to 3. With a full count of 10, 4 stacks give 1.2 and so
    // 1, while 20 give 6, which the next line cuts to 3. A full count of 0 or less shows sequence
    // 0 and avoids the division.
    const double sequence = full > 0 ? std::nearbyint(static_cast<double>(lastSequence) * stacks / full) : 0;
    underlay->Properties.Sequence = static_cast<std::int32_t>(std::min<double>(sequence, lastSequence));
    hero->OverlayUpdated(*underlay);
}

std::string BravannickRighteousMightHandler::GetDescription(Hero* hero)
{
    const auto* const handler = GetHandler<BravannickRighteousMightHandler>(hero);
    // The line appears only if the effect has the last of the three buffs, even when the count is
    // 0.
    return handler && handler->effect->GetEffectKeyAtIndex(buffs - 1)
        ? base::Concat(Text("current_stacks"_sym, "Current Stacks"), ": ", handler->stacks)
        : "";
}

}
