#pragma once

#include "game/effects/heroes/sylvath/sylvath_countdown.h"

namespace game
{

// The death of a protected monster gives her an effect for a while. Another ability may tell whom she protects.
class SylvathFierceProtectorHandler : public SylvathCountdown
{
public:
    std::string ProtectedTag() const; // an expression

protected:
    void AddEffect() override;

private:
    void KeyChanged(EffectKeyCollection&, EffectKey&);
    void MonsterKilled(ActiveCampaignData&, Monster&);

    Ref<Effect> anger;
};

}
