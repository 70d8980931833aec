#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Strengthens all slots, the near ones most. Each kill adds a stack until the area is left.
class VessikWeaknessHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t CurrentStacks() const { return stacks; }
    std::int32_t MaxStacks() const;
    Quad GetTotalBuffPercent() const;

protected:
    void AddEffect() override;

private:
    void SetStacks(std::int32_t);
    void MonsterKilled();
    void AreaChanged() { SetStacks(0); }
    void SlotChanged(ActiveCampaignData&, Hero&);
    void KeyChanged(EffectKeyCollection&, EffectKey&);
    void UpdateBuffs();

    std::int32_t stacks = 0;
    Dictionary<FormationSlot*, Ref<Effect>> buffs;
};

}
