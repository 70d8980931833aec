#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Every few drops of gold bring Vosmari a coin. When she has enough of them the weakest hero gets a buff for a while.
class VosmariHordesPersonHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetDescription() const;

protected:
    void AddEffect() override;

private:
    std::int32_t CoinsNeeded() const;
    std::int32_t DropsPerCoin() const;
    void GoldDropped(Goober&);
    void DropCoin(Goober& beside);
    void CoinCollected();
    void SummonDemon();
    void Describe();

    Hero* vosmari = nullptr; // the hero with the key
    std::int32_t drops = 0; // since the last coin
    std::int32_t coins = 0; // since the last buff
    Ref<Effect> buff;
};

}
