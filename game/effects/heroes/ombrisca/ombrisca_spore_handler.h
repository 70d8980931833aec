#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class OmbriscaSpore;

// Spores grow on Ombrisca, and she sends them to monsters. Whoever strikes such a monster hurts it for a while, and her
// ultimate makes the spores burst.
class OmbriscaSporeHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetSporesUsedDescription(bool shortForm) const;
    std::int32_t NumReserveSpores() const;
    bool ReserveAtMaxSpores() const;
    std::int32_t SporesUsedThisArea() const { return usedInArea; }
    std::int32_t NumMonsterSpores() const; // the spores on monsters
    void InfestSoon(HeroAttackInstance&); // called by her ultimate

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Spore : base::Object {
        Ref<MonsterTarget> Target; // none in the reserve
        float Flight = 0; // seconds until it is there
        Ref<OmbriscaSpore> Node; // none in headless parties
    };
    enum class Leaving { Fading, AtOnce };

    std::int32_t SumOf(Symbol key) const; // of her own keys
    std::int32_t Overridden(Symbol key, std::int32_t usual) const;
    float GrowthInterval() const; // seconds
    std::int32_t MaxSpores() const;
    void KeyChanged(EffectKeyCollection&, EffectKey&);
    std::int32_t Graphic() const;
    void Update(float elapsed);
    void Grow();
    void Shoot();
    Monster* FindTarget() const; // or none
    void Arrive(Spore&) const;
    void Infest(HeroAttackInstance&);
    void Burst(MonsterTarget&, Quad damage, IEffectSource*) const;
    template <class Test>
    void RemoveSpores(Leaving, const Test&);
    void ReserveChanged() const;
    void SetUsed(std::int32_t);
    void UpdateUltimate() const;
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad damage, Quad, IEffectSource*, MonsterDamageCategory);
    Quad DamagePart(std::int32_t spores) const;
    void MonsterLeaves(ActiveCampaignData&, Monster&);
    void AliveChanged();
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void AreaChanged() { SetUsed(0); }
    void HeroSkinChanged(ActiveCampaignData&, Hero&);

    std::vector<Ref<Spore>> spores; // the oldest first
    Dictionary<Ref<MonsterTarget>, std::int32_t> placed; // how many it has got, also those that burst
    Ref<DamageOverTimeData> overTime;
    std::int32_t usedInArea = 0;
    float untilGrowth = 0; // seconds
    float untilShot = 0;
};

}
