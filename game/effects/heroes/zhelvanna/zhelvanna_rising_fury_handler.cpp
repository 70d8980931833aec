/*
 * Publishes the stack count of the effect's buff_upgrade key as fury, shows it on an overlay and
 * lets it fade. Each stack update runs through StacksUpdated, which sets the overlay's frame and
 * then fires the static event that the rage handler listens to. The calm timer loops, and an
 * attack on a hero starts it over.
 */
#include "game/effects/heroes/zhelvanna/zhelvanna_rising_fury_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void ZhelvannaRisingFuryHandler::AddEffect()
{
    using H = ZhelvannaRisingFuryHandler;
    const EffectKeyHandler* const fury = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    stacks = fury ? fury->Stacks() : nullptr;
    if (!hero || !stacks)
        return;
    OverlayDef look;
    look.OffsetY = -75;
    look.Frame = 0;
    overlay = &ShowOverlay(*hero, 13300, look);
    listen(campaignEvents->HeroAttacked, Bind<&H::WaitForCalm>(this));
    listen(stacks->OnStacksUpdated, Bind<&H::StacksUpdated>(this));
    effect->CallbackOnApplyEffects(Bind<&H::StacksUpdated>(this)); // needs the active stacks
    WaitForCalm();
}

void ZhelvannaRisingFuryHandler::RemoveEffect()
{
    // Reporting 0 lets listeners end what they built on the fury, such as the rage.
    FuryStacksUpdated()(*this, 0);
}

std::int32_t ZhelvannaRisingFuryHandler::Fury() const
{
    return Active() && stacks && stacks->Active() ? static_cast<std::int32_t>(stacks->StackCount()) : 0;
}

std::int32_t ZhelvannaRisingFuryHandler::GetCurrentFuryStacks(Hero* of)
{
    const auto* const handler = GetHandler<ZhelvannaRisingFuryHandler>(of);
    return handler ? handler->Fury() : 0;
}

void ZhelvannaRisingFuryHandler::StacksUpdated()
{
    const std::int32_t fury = Fury();
    if (overlay) {
        // No fury is frame 0, 1 to 9 is frame 1, 10 to 19 is frame 2, and 50 is frame 6.
        overlay->Properties.Frame = fury < 1 ? 0 : fury / 10 + 1;
        hero->OverlayUpdated(*overlay);
    }
    FuryStacksUpdated()(*this, fury);
}

void ZhelvannaRisingFuryHandler::WaitForCalm()
{
    const auto seconds = static_cast<float>(std::max(1, SafeRead::Int(Data(), "time"_sym)));
    // Because the timer loops, the fury goes on fading at each interval until the next attack.
    StartTimer(calm, seconds, Bind<&ZhelvannaRisingFuryHandler::CalmDown>(this), engine::Repeat::Loop);
}

void ZhelvannaRisingFuryHandler::CalmDown()
{
    const std::int64_t percent = SafeRead::Int(Data(), "amount"_sym);
    if (stacks->Active())
        stacks->RemoveStacks((stacks->StackCount() * percent + 99) / 100);
}

}
