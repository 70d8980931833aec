/*
 * Times each area with a countdown and applies another key of the same effect, the reduction, if
 * the area is completed before it runs out. The reduction stays through the transition and is
 * taken back when the next area begins, which also restarts the countdown.
 */
#include "game/effects/heroes/vorzak/vorzak_railroad_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

void VorzakRailroadHandler::AddEffect()
{
    // The countdown stands still whenever the game's timers do, and each new second refreshes the
    // effect's description.
    countdown.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    countdown.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&VorzakRailroadHandler::AreaBegins>(this));
    listen(campaignEvents->AreaCompleted, Bind<&VorzakRailroadHandler::AreaCompleted>(this));
}

void VorzakRailroadHandler::RemoveEffect()
{
    countdown.Stop();
}

EffectKeyHandler* VorzakRailroadHandler::Reduction() const
{
    return effect->GetEffectKeyByKey("chance_reduce_quest_requirement"_sym);
}

// The countdown doesn't run faster with the game.
void VorzakRailroadHandler::AreaBegins()
{
    if (EffectKeyHandler* const reduction = Reduction())
        reduction->UnapplyEffect(UnapplyReason::MayReturn);
    countdown.Start(
        static_cast<float>(effectKey->GetDefaultComputedAmount()), {}, engine::Repeat::Once, engine::FrameTime::Real);
}

void VorzakRailroadHandler::AreaCompleted()
{
    EffectKeyHandler* const reduction = Reduction();
    // With an amount of 30, an area completed after 20 seconds earns the reduction, and one
    // completed after 31 doesn't.
    if (countdown.Active() && reduction)
        reduction->ApplyEffect();
}

std::string VorzakRailroadHandler::GetFormattedSeconds(Hero* of)
{
    const auto* const handler = GetHandler<VorzakRailroadHandler>(of);
    // Without a handler or a running countdown this is 0, shown as "0 seconds".
    const std::int32_t seconds = handler && handler->countdown.Active() ? handler->countdown.TimeSecondsLeft() : 0;
    return seconds == 1 ? Text("1_second"_sym, "1 second")
                        : Text("amount_seconds"_sym, "$amount seconds", {{"$amount", seconds}});
}

}
