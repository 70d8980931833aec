/*
 * Limits how long an effect key lasts. RecalculateEffectTime or SetEffectKeyTime settles duration,
 * MatchTimeOfOthers may replace it with what older keys have left, and StartKeyTimer then runs the
 * timer, which unapplies the effect when it ends. UpdateEffectKeyTimer prolongs a running timer.
 * The stacks of the handler and of its effect can have timers too, and the queries at the end take
 * those into account.
 */
#include "engine/core/simple_timer.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/rules/game_rules.h"

#include <cmath>

namespace game
{

bool EffectKeyHandler::TimesItsKeys() const
{
    return ownsKeys && params->ForTime && !params->StackAcrossEffects;
}

void EffectKeyHandler::RecalculateEffectTime()
{
    if (!ownsKeys)
        return;
    if (TimesItsKeys()) {
        float seconds = static_cast<float>(parent.GetBuffedEffectTime(*params->ForTime));
        OstvarsGameController* const controller = parent.Controller();
        if (Key() == "disable_hero_properties"_sym && controller) {
            // The multiplier comes before the subtraction: 10 seconds at 0.5 with a key of 2 make
            // 3, the other way round they would make 4.
            if (const GameRules* const rules = controller->CurrentRules())
                seconds *= rules->DisableHeroPropertiesMultiplier;
            for (const EffectKey* const key : controller->ActiveCampaign().EffectKeys().GetEffectsByKey(
                     "decrease_stun_time_on_valdruns"_sym, ParentMode::IncludeParents))
                seconds -= static_cast<float>(key->GetDefaultComputedAmount());
        }
        duration = seconds;
    }
    if (stacks)
        stacks->RecalculateTimer();
}

void EffectKeyHandler::SetEffectKeyTime(double seconds)
{
    if (!ownsKeys)
        return;
    if (params->StackAcrossEffects) {
        // The next line writes through data, so the copy has to exist by then.
        EnsureCopiedEffectData();
        data->Set("for_time"_sym, seconds);
    } else
        duration = static_cast<float>(seconds);
}

void EffectKeyHandler::SetEffectKeyTimeStack(EffectKeyTimeStacking value)
{
    timeStacking = value;
}

bool EffectKeyHandler::UpdateEffectKeyTimer()
{
    if (!duration || params->StackAcrossEffects || !keyTimer || !keyTimer->Active())
        return false;
    // Without a mode the time is reset. With a duration of 10 and 4 seconds left, TimeReset gives
    // 10 and TimeAdd 14; other modes leave the timer alone, yet the method still returns true.
    const EffectKeyTimeStacking mode = timeStacking.value_or(EffectKeyTimeStacking::TimeReset);
    if (mode == EffectKeyTimeStacking::TimeReset)
        keyTimer->SetTime(*duration);
    else if (mode == EffectKeyTimeStacking::TimeAdd)
        keyTimer->AddTime(*duration);
    parent.FireDescriptionUpdated();
    return true;
}

// Keys that time themselves and make others last as long: where some slots could not be reached, the new keys take over
// the time that is left to the old ones.
void EffectKeyHandler::MatchTimeOfOthers()
{
    // If each candidate was reached, or there are none, all_of is true and there is nothing to
    // take over.
    if (HasPlainData() || !EffectData().Has("for_time"_sym)
        || params->TimeStacking != EffectKeyTimeStacking::NoneAndAlwaysResetOthers
        || std::ranges::all_of(candidateSlots, [this](FormationSlot* slot) { return DoesTarget(*slot); }))
        return;
    const std::vector<IEffectOwner*> owners
        = parent.ActiveCampaign()->DetermineCollectionOwners(*def, EffectData(), parent.DefaultTarget());
    if (owners.empty() || !owners.front())
        return;
    std::int32_t longest = 0;
    for (EffectKey* const key : owners.front()->EffectKeys().GetEffectsByKey(Key(), ParentMode::DontIncludeParents)) {
        // Done before TimeRemaining is read, so longest includes the added time.
        key->CanAddStackTime(*this); // lengthens it
        if (key->AllowedStacking == EffectKeyAllowedStacking::SameEffectOnly
            && Effect::KeysAreMatching(key->ParentEffectKeyHandler(), *this))
            longest = std::max(longest, key->TimeRemaining());
    }
    // StartKeyTimer reads duration, so this has to run before it to have an effect.
    if (longest > 0 && EffectData().Has("match_existing_time_remaining"_sym))
        duration = static_cast<float>(longest);
}

void EffectKeyHandler::StartKeyTimer()
{
    if (!duration || params->StackAcrossEffects)
        return;
    // Made once; a later start reuses the timer and its bindings.
    if (!keyTimer) {
        keyTimer = New<engine::SimpleTimer>();
        keyTimer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(parent.Controller());
        keyTimer->OnSecondsChanged = Bind<&EffectKeyHandler::UpdateBonusDesc>(this);
    }
    keyTimer->Start(*duration, Bind<&EffectKeyHandler::KeyTimeIsUp>(this));
}

void EffectKeyHandler::KeyTimeIsUp()
{
    UnapplyEffect(UnapplyReason::Removed);
    UpdateDPS(true);
}

bool EffectKeyHandler::HasTimer() const
{
    // A time that is set counts, running or not; HasActiveTimer asks for a running one.
    const EffectStacks* const ofEffect = parent.GetEffectStacks();
    return duration || (stacks && stacks->HasTimer()) || (ofEffect && ofEffect->HasTimer());
}

bool EffectKeyHandler::HasActiveTimer() const
{
    const EffectStacks* const ofEffect = parent.GetEffectStacks();
    return (keyTimer && keyTimer->Active()) || (stacks && stacks->HasActiveTimer())
        || (ofEffect && ofEffect->HasActiveTimer());
}

std::int32_t EffectKeyHandler::TimeLeft() const
{
    // Rounded up, so 0.2 seconds left still show as 1.
    const auto inWholeSeconds = [](float seconds) { return static_cast<std::int32_t>(std::ceil(seconds)); };
    if (keyTimer && keyTimer->Active())
        return inWholeSeconds(keyTimer->TimeLeft());
    // The handler's own stacks are asked before those of the effect.
    for (const EffectStacks* const timed : {stacks.Get(), parent.GetEffectStacks()})
        if (timed && timed->HasActiveTimer())
            return inWholeSeconds(timed->TimeLeft());
    return 0;
}

}
