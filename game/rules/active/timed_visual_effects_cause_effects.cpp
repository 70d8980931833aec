/*
 * Plays visuals at random intervals and then applies effects to heroes and the campaign. DoVisuals
 * restarts the timer, runs the visuals and leaves it to a CountWaiter to call DoEffects once they
 * have all reported back. Apply keeps the effects that aren't instant in activeEffects, from which
 * RemoveEffects takes them back. RemoveEffects also clears the controller, which tells a late
 * DoEffects that the rule has ended.
 */
#include "game/rules/active/timed_visual_effects_cause_effects.h"

#include "engine/core/count_waiter.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

namespace
{

// Entries that give no def are left out, so users of the list needn't check for null.
std::vector<Ref<EffectDef>> ReadEffects(const Json& list)
{
    std::vector<Ref<EffectDef>> effects;
    for (const Json& effect : list.Items())
        if (Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect))
            effects.push_back(std::move(def));
    return effects;
}

}

// Without max_time the interval is fixed: a min_time of 90 alone means every 90 seconds. As the
// default reads minTime, that member has to be declared before maxTime.
TimedVisualEffectsCauseEffects::TimedVisualEffectsCauseEffects(const Json& details)
    : minTime(SafeRead::Float(details, "min_time"_sym, 60)),
      maxTime(SafeRead::Float(details, "max_time"_sym, minTime)),
      startAtArea(SafeRead::Int(details, "start_at_area"_sym)),
      applyGlobalEffectsIfAllSave(!SafeRead::Bool(details, "dont_apply_global_effects_if_all_save"_sym)),
      slotEffects(ReadEffects(details["slot_effects"_sym])),
      globalEffects(ReadEffects(details["global_effects"_sym]))
{
    for (const Json& visual : details["visuals"_sym].Items()) {
        const Symbol type = SafeRead::GetSymbol(visual, "type"_sym);
        visuals.push_back({.Debris = type == "drop_debris"_sym ? New<CinematicAction>(visual) : nullptr,
            .Shakes = type == "screen_shake"_sym,
            .Strength = SafeRead::Float(visual, "strength"_sym, 1),
            .Time = SafeRead::Float(visual, "time"_sym, 0.5f)});
    }
}

void TimedVisualEffectsCauseEffects::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    ResetTimer();
}

void TimedVisualEffectsCauseEffects::RemoveEffects()
{
    timer.Stop();
    for (const Ref<Effect>& effect : std::exchange(activeEffects, {}))
        effect->UnApplyDestroy();
    controller = nullptr;
}

void TimedVisualEffectsCauseEffects::ResetTimer()
{
    timer.Start(
        engine::Utils::RandomFloatInRange(minTime, maxTime), Bind<&TimedVisualEffectsCauseEffects::DoVisuals>(this));
}

// The effects follow when all visuals are done. One of unknown kind never is.
void TimedVisualEffectsCauseEffects::DoVisuals()
{
    // Comes before the area check, so the rule keeps trying until startAtArea is reached. The
    // interval thus runs from the start of the visuals, not from their end.
    ResetTimer();
    if (controller->ActiveCampaign().CurrentAreaID() < startAtArea)
        return;
    // All visuals are registered before the first one runs, and the waiter holds back until Go, so
    // one that finishes at once can't set off the effects early.
    const auto waiter = New<engine::CountWaiter>(engine::CountWaiterMode::WaitForGo);
    waiter->Init(Bind<&TimedVisualEffectsCauseEffects::DoEffects>(this));
    waiter->WaitMany(static_cast<std::int32_t>(visuals.size()));
    for (const Visual& visual : visuals)
        if (visual.Debris) {
            visual.Debris->Run(*controller, waiter->WaitDoneCallback());
        } else if (visual.Shakes) {
            // Nothing waits for the shake to end; it counts as done once started.
            controller->GameScreen().ShakeScreen(visual.Strength, visual.Time);
            waiter->WaitDone();
        }
    waiter->Go();
}

void TimedVisualEffectsCauseEffects::DoEffects()
{
    if (!controller)
        return; // the rule has ended meanwhile
    // Drops timed effects that have no keys left, so that the list doesn't grow with every round.
    std::erase_if(activeEffects, [](const Ref<Effect>& effect) {
        const bool ended = effect->HasTimer() && effect->AllOwnedEffectKeys().empty();
        if (ended)
            effect->UnApplyDestroy();
        return ended;
    });
    bool hit = false;
    for (const Ref<EffectDef>& def : slotEffects)
        for (const FormationSlot* const slot : controller->GetFormation().Slots()) {
            Hero* const hero = slot->GetHero();
            // The throw is made per effect and hero, so a hero may escape one effect and suffer
            // the next. An effect without a save throw hits every hero.
            SaveThrowInfo* const saveThrow = def->BaseEffectKeyParams->SaveThrow;
            if (!hero || (saveThrow && saveThrow->DoSaveThrow(hero)))
                continue;
            Apply(*def, *hero);
            hit = true;
        }
    // With no heroes or no slot effects nothing is hit either, and the setting alone decides about
    // the global effects.
    if (hit || applyGlobalEffectsIfAllSave)
        for (const Ref<EffectDef>& def : globalEffects)
            Apply(*def, controller->ActiveCampaign());
}

void TimedVisualEffectsCauseEffects::Apply(EffectDef& def, IEffectOwner& owner)
{
    const auto effect = New<Effect>(controller, &controller->ActiveCampaign(), &def, &owner, true);
    // Instant effects remove themselves when finished and needn't be kept for RemoveEffects.
    if (def.BaseEffectKeyParams->Def->IsInstantAction)
        effect->RemoveOnFinish();
    else
        activeEffects.push_back(effect);
    effect->CheckRequirementsAndApply();
}

}
