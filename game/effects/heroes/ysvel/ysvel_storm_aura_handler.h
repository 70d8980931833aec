#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Ysvel primes monsters, with time and with her hits. Further hits electrify them, and other keys of hers add stuns and
// a shield. The effect on each electrified monster grows with their number.
class YsvelStormAuraHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t GetNumElectrifiedEnemies() const { return static_cast<std::int32_t>(electrified.Count()); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    double ValueOf(Symbol key, double base) const; // with what the hero's keys add
    bool HasOwn(Symbol key) const;

    void PrimeSome();
    void Prime(Monster&);
    void ShowLightning(const Monster&) const;
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&);
    void Rage(Monster& around);
    void Electrify(std::span<Monster* const>);
    void Stun(Monster&, Symbol key, double seconds);
    void NumberChanged();

    void MonsterKilled(ActiveCampaignData&, Monster&);
    void Forget(ActiveCampaignData&, Monster&);

    void HeroAttackedPreDamage(ActiveCampaignData&, Hero&, Monster&);
    void TempHPChanged(Hero&, double now, double, IEffectSource* from);

    Dictionary<Weak<Monster>, Ref<Effect>> primed; // a monster is in one of the two
    Dictionary<Weak<Monster>, Ref<Effect>> electrified;
    engine::SimpleTimer primeTimer;
    engine::SimpleTimer shieldCooldown;
    Weak<OverlayGraphic> shield;
};

}
