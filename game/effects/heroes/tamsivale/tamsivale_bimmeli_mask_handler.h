#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While monsters attack the formation, and a little longer, Tamsivale wears a mask and has charms: one heals, one gives
// damage, and a third one gold, when she has told her story long enough.
class TamsivaleBimmeliMaskHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetHealingCharmDescription(bool shortForm) const;
    std::string GetToolsCharmDescirption(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override { TakeOff(); }

private:
    // An overlay that counts neighbours.
    struct Counter {
        std::int32_t graphic;
        std::int32_t count = 0;
        Weak<OverlayGraphic> shown;
    };

    void AttackersChanged();
    void PutOn();
    void TakeOff();
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void Update();
    void UpdateCharms();
    void CountNeighbours();
    void Show(Counter&);
    Ref<Effect> BeginCharm(std::int32_t effectID); // none without a definition

    const EffectKey* StoryTime() const; // or none
    std::int32_t StoryStacks() const;
    Quad HealPerSecond() const;
    Quad DamageFactor() const; // what others add to the damage charm
    float GoldPart() const; // of the damage charm
    std::int32_t StacksForGold() const;

    bool maskOn = false;
    engine::SimpleTimer unattacked;
    Ref<Effect> healing; // the charms, while the mask is on
    Ref<Effect> damage;
    Ref<Effect> gold;
    Weak<OverlayGraphic> mask;
    Counter tanks{9098};
    Counter supporters{9097};
};

}
