#pragma once

#include "base/subscriptions.h"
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
    // May be called again with other effects or another source.
    void Init(OstvarsGameController&, IEffectSource*, Hero* owner, std::span<const Ref<EffectDef>> defs);
    // Between these two it takes effects, and takes them off when their monster dies or the area changes.
    void AddEventHandlers();
    void RemoveEventHandlers(); // takes all effects off

    // New effects begin with `applyCount` stacks; none: as defined. `alreadyApplied` is called for those that the
    // target has, unless their time adds up.
    void AddEffectsToTarget(IEffectOwner&, std::optional<std::int32_t> applyCount,
        Callback<void(Effect&, std::int32_t applyCount)> alreadyApplied = {});
    void RemoveEffectsFromTarget(IEffectOwner&); // nothing while it tells of another removal
    void RemoveAllActiveEffects();
    std::vector<IEffectOwner*> EffectedTargets() const;
    bool IsTargetEffected(IEffectOwner&) const;
    bool IsTargetEffectedByAllEffectsInCollection(IEffectOwner&) const;
    std::vector<Effect*> GetEffectsOnTarget(IEffectOwner&) const;

    IEffectSource* Source() const { return source; }
    std::int32_t SourceUpgradeId() const; // -1 for none
    Hero* Owner() const { return owner; }
    ActiveCampaignData& ActiveCampaign() const;

    // Raised for all collections: compare the first argument.
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectAddedToTarget();
    static Event<void(EffectCollectionHandler&, IEffectOwner&, Effect&)>& EffectRemovedFromTarget();

private:
    using Target = Weak<IEffectOwner>;
    using EffectsByDef = Dictionary<EffectDef*, Ref<Effect>>;

    void Apply(EffectDef&, IEffectOwner&, std::optional<std::int32_t> applyCount);
    void TakeOff(const Target&);
    void EffectUnapplied(Effect&); // one of them has ended by itself
    void MonsterGone(ActiveCampaignData&, Monster&);

    OstvarsGameController* controller = nullptr;
    Weak<IEffectSource> source;
    Weak<Hero> owner;
    std::vector<Ref<EffectDef>> defs;
    Dictionary<Target, EffectsByDef> effectsByTarget; // no empty ones
    bool removing = false;
    base::Subscriptions listeners;
};

}
