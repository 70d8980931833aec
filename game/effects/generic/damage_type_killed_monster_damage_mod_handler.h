#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each monster that a base attack kills weakens the attack's type of damage and strengthens the others. The balance is
// saved with the adventure.
class DamageTypeKilledMonsterDamageModHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetEffectDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override { effects.Clear(); }

private:
    struct Pair {
        Ref<Effect> increase; // these two may be none
        Ref<Effect> decrease;
    };

    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void SetEffectStacks();
    void Save() const;

    Dictionary<Symbol, std::int32_t> balance; // by type of damage
    Dictionary<Symbol, Pair> effects; // stacks are updated at the next kill
};

}
