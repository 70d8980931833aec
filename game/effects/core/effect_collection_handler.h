#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Keeps a list of effects on many targets, each at most once. A field of its ability handler.
class EffectCollectionHandler : public base::Object
{
public:
    // Again to rebind.
    void Init(OstvarsGameController&, IEffectSource*, Hero* owner, std::span<const Ref<EffectDef>> defs);
    void AddEventHandlers();
    void RemoveEventHandlers(); // clears up after monsters and areas; removing takes all effects off
    void AddEffectsToTarget(
        IEffectOwner&, std::int32_t applyCount, Callback<void(Effect&, std::int32_t applyCount)> alreadyApplied = {});
    void RemoveEffectsFromTarget(IEffectOwner&);
    void RemoveAllActiveEffects();
    std::vector<IEffectOwner*> EffectedTargets() const;
    bool IsTargetEffected(IEffectOwner&) const;
    bool IsTargetEffectedByAllEffectsInCollection(IEffectOwner&) const;
    std::vector<Effect*> GetEffectsOnTarget(IEffectOwner&) const;
    IEffectSource* Source() const;
    std::int32_t SourceUpgradeId() const; // -1 for none
    Hero* Owner() const;
    ActiveCampaignData& ActiveCampaign() const;
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectAddedToTarget();
    // Of all collections, compare the first argument.
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectRemovedFromTarget();
};

}
