#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Events of the battle stack up on heroes or monsters. The stacks strengthen an effect, or start it once there are
// enough.
class StackingActiveEffect : public base::Object,
                             public IActiveGameChange,
                             public IManualActiveGameChange,
                             public IEffectSource
{
public:
    explicit StackingActiveEffect(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void HandleAreaChanged(std::int32_t level) override;
    base::Object& AsObject() override { return *this; }

private:
    enum class StackEvent { MonsterKilled, MonsterAttacked, MonsterAttackEnded };
    struct Stacks : base::Object {
        std::int32_t Count = 0;
        Ref<Effect> Stacked;
        Ref<Effect> Description; // instead of it, until there are enough stacks
    };
    // Heroes and monsters, by what they own.
    using Owners = Dictionary<Weak<base::Object>, Ref<Stacks>>;
    struct ShownOverlay {
        FormationSlot* Slot;
        Weak<Overlay> Shown;
    };

    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterDied(ActiveCampaignData&, Monster&);
    void MonsterDamaged(ActiveCampaignData&, Monster&);
    void MonsterAttackEnded(ActiveCampaignData&, Monster&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    bool Counts(const Monster&) const;

    void FireRandom();
    void FireActiveMonsters(const std::function<bool(const Monster&)>& which);
    void Fire(Hero&);
    void AddStacks(base::Object&, IEffectOwner&);
    void UpdateStacked(Stacks&, IEffectOwner&);
    void UpdateDescription(Stacks&, IEffectOwner&);
    double GetAmount(std::int32_t stacks) const;
    void EffectTimedOut(Effect&);
    void End(Stacks&);
    void Clear();

    void AddOverlay(Hero&);
    void RemoveOverlay(Hero&);
    void UpdateOverlay(Hero&);
    std::int32_t GetOverlaySequence(std::int32_t stacks) const;

    const Json details;
    StackEvent stackEvent = StackEvent::MonsterKilled;
    const bool whenFull; // the effect comes with the last stack, at once in full strength
    const bool multiplicative;
    const std::string name;
    const std::int32_t maxStacks;
    const std::pair<std::int32_t, std::int32_t> stackAmount; // of an event: any number between them
    const bool clearOnAreaChange;
    const std::string target; // "random", "killer", "boss" or "monster_id,2001"
    const double amount; // of a stack
    std::optional<float> timeout; // seconds
    const Ref<EffectDef> effectDef; // none: the rule does nothing
    Ref<EffectDef> descriptionDef;
    std::optional<OverlayDef> overlayDef;
    std::optional<std::vector<std::int32_t>> overlayStackSequences; // stacks needed for each next sequence
    Owners owners;
    Dictionary<Weak<Hero>, ShownOverlay> overlays;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
