/*
 * Speeds up the party's time once a set delay has passed without a HeroAttacked event. Update
 * lengthens `quietFor` frame by frame, and when it reaches the delay, Start adds a time scale
 * multiplier and perhaps an overlay. An attack, or the benching of the key's hero, goes through
 * BeginAnew, which zeroes the wait and lets Stop take both back. `isFaster` pairs Start with Stop,
 * so repeated calls do nothing.
 */
#include "game/effects/generic/time_scale_when_not_attacked_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t torvika = 47;

}

double TimeScaleWhenNotAttackedHandler::Delay() const
{
    return SafeRead::Double(Data(), "delay"_sym);
}

void TimeScaleWhenNotAttackedHandler::AddEffect()
{
    quietFor = 0;
    // RemoveEffect has to take this off again with the same binding.
    effect->AddAdditionalCalculation(Bind<&TimeScaleWhenNotAttackedHandler::BonusSoFar>(this));
    listen(campaignEvents->HeroAttacked, Bind<&TimeScaleWhenNotAttackedHandler::BeginAnew>(this));
    listen(campaignEvents->UpgradePurchased, Bind<&TimeScaleWhenNotAttackedHandler::UpgradePurchased>(this));
    listen(campaignEvents->HeroBenched, Bind<&TimeScaleWhenNotAttackedHandler::HeroBenched>(this));
    listen(campaignEvents->AreaCompleted, Bind<&TimeScaleWhenNotAttackedHandler::AreaCompleted>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&TimeScaleWhenNotAttackedHandler::Update>(this));
}

void TimeScaleWhenNotAttackedHandler::RemoveEffect()
{
    // Without this the party would keep the multiplier after the effect is gone.
    Stop();
    effect->RemoveAdditionalCalculation(Bind<&TimeScaleWhenNotAttackedHandler::BonusSoFar>(this));
}

void TimeScaleWhenNotAttackedHandler::Update(float elapsed)
{
    const double delay = Delay();
    // Reads `quietFor` by reference, so a second call sees the new wait. With a delay of 10, a
    // wait of 3.9 gives 6 and one of 4.1 gives 5; the description is refreshed at such steps and
    // not in each frame.
    const auto secondsLeft = [&] { return static_cast<std::int32_t>(delay - quietFor); };
    const std::int32_t before = secondsLeft();
    // The wait stands still while game timers are stopped, and stays at 0 while the hero is
    // benched.
    if (controller->ShouldGameTimersRun())
        quietFor = hero && hero->Benched() ? 0 : quietFor + elapsed;
    if (quietFor >= delay)
        Start();
    else if (secondsLeft() != before)
        effect->FireDescriptionUpdated();
}

void TimeScaleWhenNotAttackedHandler::Start()
{
    // Update calls this in each frame once the delay has passed; only the first call may add the
    // multiplier.
    if (std::exchange(isFaster, true))
        return;
    const double percent
        = static_cast<double>(effectKey->GetEffectKeyValue(0, nullptr, EffectKeyCombineMode::Additive));
    // 50 percent becomes a factor of 1.5.
    gameInstance->AddTimeScaleMultiplier(*EffectSource(), static_cast<float>(percent / 100 + 1));
    const std::int32_t graphic = SafeRead::Int(Data(), "overlay_id"_sym);
    if (hero && graphic > 0) {
        OverlayDef look;
        look.OffsetY = -50;
        overlay = &ShowOverlay(*hero, graphic, look, OverlayShowFlags::Slot);
    }
    effect->FireDescriptionUpdated();
}

void TimeScaleWhenNotAttackedHandler::Stop()
{
    if (!std::exchange(isFaster, false))
        return;
    gameInstance->RemoveTimeScaleMultiplier(*EffectSource());
    HideOverlay(overlay);
    effect->FireDescriptionUpdated();
}

void TimeScaleWhenNotAttackedHandler::BeginAnew()
{
    // Zeroed before Stop, whose description update then shows the full delay again.
    quietFor = 0;
    Stop();
}

void TimeScaleWhenNotAttackedHandler::HeroBenched(ActiveCampaignData&, Hero& benched)
{
    if (&benched == hero)
        BeginAnew();
}

// The upgrade may have changed the amount.
void TimeScaleWhenNotAttackedHandler::UpgradePurchased()
{
    if (!isFaster)
        return;
    // Start reads the amount only when it adds the multiplier, hence the restart. `quietFor` is
    // kept, so there is no new wait.
    Stop();
    Start();
}

void TimeScaleWhenNotAttackedHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // CatchUpAreas counts those areas
        CountDashAreas(1);
}

void TimeScaleWhenNotAttackedHandler::CountDashAreas(std::int32_t areas)
{
    // Areas count only while the speed-up is on, and only for this one hero.
    if (isFaster && hero && hero->Def().ID == torvika)
        StatHandlerInstanced().CountForAccount("TorvikaDashAreas"_sym, areas);
}

Quad TimeScaleWhenNotAttackedHandler::BonusSoFar(
    EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    // Goes by the wait and not by `isFaster`: Update calls Start only after the wait has reached
    // the delay, so the amount is already let through when Start reads it.
    return quietFor >= Delay() ? amount : Quad();
}

std::string TimeScaleWhenNotAttackedHandler::GetTimeUntilActiveDesc() const
{
    if (isFaster)
        return "";
    // Whole seconds, rounded down: a delay of 10 and a wait of 8.5 give 1, which has a text of its
    // own.
    return DescriptionKeywords::Count(static_cast<std::int32_t>(Delay() - quietFor),
        {"time_until_active_1_second"_sym, "Time until active: 1 second", "time_until_active"_sym,
            "Time until active: $timeLeft seconds", "$timeLeft"});
}

}
