#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class PrimeState { Unprimed, Primed, Electrified };

// Knows from the keys that monsters get which of them Ysvel has primed or electrified.
class YsvelPrimeTrackerHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    static inline std::int32_t HeroID = 0; // the hero with this ability
    static YsvelPrimeTrackerHandler* Of(Hero*); // also while she is benched; or none
    std::int32_t GetElectrifiedCount() const { return electrified; } // of monsters; bosses count more
    PrimeState GetMonsterState(Monster&) const;
    std::vector<Monster*> GetStateMonsters(PrimeState) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterGone(ActiveCampaignData&, Monster&);
    void KeyAdded(EffectKeyCollection& holder, EffectKey&);
    void SetState(Monster&, PrimeState);
    void CountElectrified();
    void AreaChanged();
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);

    Symbol primeKey;
    Symbol electrifiedKey;
    Dictionary<Weak<Monster>, PrimeState> states;
    std::int32_t electrified = 0;
    std::int32_t electrifiedThisArea = 0;
    std::int32_t electrifiedPerArea = 0; // the most
};

}
