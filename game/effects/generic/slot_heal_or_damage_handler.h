#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/effect_key_timed_action.h"
#include "game/names.h"

namespace game
{

struct SlotHealthChange {
    bool Hurts = false; // otherwise the handler heals
    bool IsPercent = false; // of the greatest health
    bool Unblockable = false;
    Callback<double(double)> Modifier; // of the amount of health, or of the part
    Callback<bool()> Condition; // of a heal
};

// Heals or hurts the hero on a slot by the amount of an effect key.
class SlotHealOrDamageHandler : public EffectKeyTimedAction
{
public:
    SlotHealOrDamageHandler(EffectKey&, FormationSlot&, SlotHealthChange);
    bool Execute(OstvarsGameController&, bool isUserActionEffect) override;
    void AmountChanged(Quad) override;
    Effect* FromEffect() const override;
    void PerFromEffectPostTimerHandler(OstvarsGameController&) override;
    void Start() override;
    void Stop() override;

private:
    bool Applies(const Hero&);
    void Hurt(Hero&, double amount) const;
    void Heal(Hero&, double amount) const;
    void AmountMayHaveChanged();

    const Weak<EffectKey> key;
    FormationSlot& slot;
    const SlotHealthChange change;
    double value = 0;
    std::int32_t extraTicks = 0; // of a heal, after its condition held last
    std::int32_t extraTicksLeft = 0;
};

}
