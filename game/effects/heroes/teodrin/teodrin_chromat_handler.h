#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Teodrin's spells leave acid and cold on monsters. His upgrades say how strong they are, and let explode who has both.
class TeodrinChromatHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t LingeringChillStackResetPercentage() const;
    Quad LastElementalExplosionDamage() const; // of the next one, if it has his present strength
    std::int32_t MaxElementalAdeptStacks() const;
    std::int32_t ElementalAdeptStacks() const { return stacks; }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Debuffs : base::Object {
        Ref<Effect> Acid;
        Ref<Effect> Cold;
        engine::SimpleTimer ColdTime;
        engine::SimpleTimer Countdown; // to the explosion
        bool Explodes = false; // at the end of the countdown
        Quad AcidPerTick;
    };

    struct DebuffValue {
        Symbol Key; // of the effect
        Symbol Name;
        Quad Amount;
    };

    const EffectKey* Upgrade(Symbol name) const; // or none
    Quad AmountOf(Symbol upgrade, double usual) const;
    Quad AcidPerTick() const;
    std::int32_t AcidTickTime() const; // milliseconds
    Quad ExplosionDamage(Quad acidPerTick) const;
    void UpgradesChanged();
    void AmountChanged();
    void Describe() const; // anew, while somebody reads it

    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    Debuffs& DebuffsOn(Monster&);
    void AddAcid(Monster&, Quad perTick);
    void AddCold(Monster&);
    Ref<Effect> Put(std::int32_t effectID, Monster&, std::initializer_list<DebuffValue>) const;
    void CheckExplosion(const Weak<Monster>&);
    void Explode(const Weak<Monster>&);
    void SetStacks(std::int32_t);

    void AreaChanged();
    void Forget(ActiveCampaignData&, Monster&);
    void ForgetAll();

    std::int32_t stacks = 0;
    Quad describedDamage; // of the next explosion
    Dictionary<Weak<Monster>, Ref<Debuffs>> debuffed;
};

}
