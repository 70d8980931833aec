/*
 * Applies a list of effect definitions to any number of targets and remembers which effect each
 * definition produced on which target. Init supplies the list and its source, AddEventHandlers
 * opens the collection, and targets may then be added and removed. The subscription list doubles
 * as the open flag: while it is empty, no effect is added. Effects leave through TakeOff when the
 * collection removes them, or through EffectUnapplied when they end by themselves; both drop the
 * record before telling listeners.
 */
#include "game/effects/core/effect_collection_handler.h"

#include "base/scoped.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectCollectionHandler::EffectAddedToTarget()
{
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)> event;
    return event;
}

Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectCollectionHandler::EffectRemovedFromTarget()
{
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)> event;
    return event;
}

void EffectCollectionHandler::Init(
    OstvarsGameController& party, IEffectSource* from, Hero* ofHero, std::span<const Ref<EffectDef>> effects)
{
    // The controller must be set before AddEventHandlers, which reaches the campaign through it.
    // Effects already on targets stay there when the list is replaced.
    controller = &party;
    source = from;
    owner = ofHero;
    defs.assign(effects.begin(), effects.end());
}

std::int32_t EffectCollectionHandler::SourceUpgradeId() const
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(Source());
    return upgrade ? upgrade->ID : -1;
}

ActiveCampaignData& EffectCollectionHandler::ActiveCampaign() const
{
    return controller->ActiveCampaign();
}

void EffectCollectionHandler::AddEventHandlers()
{
    ActiveCampaignEventDispatcher& events = ActiveCampaign().EventDispatcher();
    listeners(events.MonsterKilled, Bind<&EffectCollectionHandler::MonsterGone>(this));
    listeners(events.MonsterPreEffectKeysCleared, Bind<&EffectCollectionHandler::MonsterGone>(this));
    listeners(events.AreaChanged, Bind<&EffectCollectionHandler::RemoveAllActiveEffects>(this));
}

void EffectCollectionHandler::RemoveEventHandlers()
{
    // Cleared first, so that a listener told of a removal below cannot add effects again:
    // AddEffectsToTarget returns at once.
    listeners.Clear();
    RemoveAllActiveEffects();
}

void EffectCollectionHandler::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    RemoveEffectsFromTarget(monster);
}

// --- Putting effects on targets

void EffectCollectionHandler::AddEffectsToTarget(
    IEffectOwner& target, std::optional<std::int32_t> applyCount, Callback<void(Effect&, std::int32_t)> alreadyApplied)
{
    // Works on a copy, because applying an effect can run code that calls Init and replaces the
    // list.
    for (const Ref<EffectDef>& def : std::vector(defs)) {
        if (listeners.IsEmpty())
            return; // the effect before has ended the ability
        // Looked up anew for each definition, since the Apply before may have changed the
        // dictionary.
        const EffectsByDef* const there = effectsByTarget.Find(Target(&target));
        const Ref<Effect> before = there ? there->Get(def) : nullptr;
        if (!before)
            Apply(*def, target, applyCount);
        else if (!def->StacksAcrossEffects)
            alreadyApplied(*before, applyCount.value_or(1));
        else
            for (EffectKey* const key : std::vector(before->AllOwnedEffectKeys()))
                if (key->CanAddStackTime(*key))
                    key->AddStackingTime(*key);
    }
}

void EffectCollectionHandler::Apply(EffectDef& def, IEffectOwner& target, std::optional<std::int32_t> applyCount)
{
    IEffectSource* const from = def.UseCollectionSource ? Source() : Owner();
    const Ref<Effect> effect = New<Effect>(controller, from, &def, &target);
    effect->SetOwner(owner);
    // Bound before the effect is applied. If it ends during that, EffectUnapplied finds no record
    // of it and raises no removal event for something never announced.
    effect->OnUnapplied.Add(Bind<&EffectCollectionHandler::EffectUnapplied>(this));
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    // With a count of 3, each handler that has stacks is set to 3. An effect that did not become
    // active is left alone.
    if (applyCount && effect->EffectActive())
        for (const Ref<EffectKeyHandler>& handler : effect->EffectKeyHandlers())
            if (EffectStacks* const stacks = handler->Stacks())
                stacks->SetStackCount(*applyCount);
    if (!effect->EffectActive())
        return; // its requirements don't hold, or its stacks ended it
    // Applying it has closed the collection. RemoveAllActiveEffects could not find this effect,
    // which is not recorded yet, so it has to be taken off here.
    if (listeners.IsEmpty()) {
        effect->UnApplyDestroy();
        return;
    }
    effectsByTarget[Target(&target)][&def] = effect;
    EffectAddedToTarget()(*this, target, *effect);
}

// --- Taking them off

void EffectCollectionHandler::RemoveEffectsFromTarget(IEffectOwner& target)
{
    if (!removing)
        TakeOff(Target(&target));
}

void EffectCollectionHandler::RemoveAllActiveEffects()
{
    // The keys are copied first because TakeOff erases entries. A target that a listener has
    // emptied meanwhile is skipped there.
    std::vector<Target> targets;
    for (const auto& [target, effects] : effectsByTarget)
        targets.push_back(target);
    for (const Target& target : targets)
        TakeOff(target);
}

void EffectCollectionHandler::TakeOff(const Target& target)
{
    EffectsByDef* const there = effectsByTarget.Find(target);
    if (!there)
        return;
    // Moved out before anyone is told: listeners no longer find the old effects, and effects they
    // add go into a new entry that this loop does not touch.
    const EffectsByDef effects = std::move(*there);
    effectsByTarget.Remove(target);
    const base::Scoped telling(removing, true);
    for (const auto& [def, effect] : effects) {
        if (target)
            EffectRemovedFromTarget()(*this, *target, *effect);
        // Unbound first, so that EffectUnapplied does not handle the same removal. This also runs
        // when the target itself is gone.
        effect->OnUnapplied.Remove(Bind<&EffectCollectionHandler::EffectUnapplied>(this));
        effect->UnApplyDestroy();
    }
}

void EffectCollectionHandler::EffectUnapplied(Effect& effect)
{
    effect.OnUnapplied.Remove(Bind<&EffectCollectionHandler::EffectUnapplied>(this));
    IEffectOwner* const target = effect.DefaultTarget();
    EffectsByDef* const there = effectsByTarget.Find(Target(target));
    // The record may belong to a newer effect of the same definition, which must stay.
    if (!there || there->Get(&effect.Def()) != &effect)
        return;
    // The dictionary may hold the last reference, and the effect is still needed for the event
    // below.
    const Ref<Effect> kept = &effect;
    there->Remove(&effect.Def());
    if (there->IsEmpty())
        effectsByTarget.Remove(Target(target));
    if (target)
        EffectRemovedFromTarget()(*this, *target, effect);
}

// --- Questions

std::vector<IEffectOwner*> EffectCollectionHandler::EffectedTargets() const
{
    std::vector<IEffectOwner*> targets;
    for (const auto& [target, effects] : effectsByTarget)
        if (target)
            targets.push_back(target);
    return targets;
}

bool EffectCollectionHandler::IsTargetEffected(IEffectOwner& target) const
{
    // Enough as a test because entries are erased together with their last effect.
    return effectsByTarget.Contains(Target(&target));
}

bool EffectCollectionHandler::IsTargetEffectedByAllEffectsInCollection(IEffectOwner& target) const
{
    return GetEffectsOnTarget(target).size() == defs.size();
}

std::vector<Effect*> EffectCollectionHandler::GetEffectsOnTarget(IEffectOwner& target) const
{
    std::vector<Effect*> effects;
    if (const EffectsByDef* const there = effectsByTarget.Find(Target(&target)))
        for (const auto& [def, effect] : *there)
            effects.push_back(effect);
    return effects;
}

}
