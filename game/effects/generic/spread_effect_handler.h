#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A contagion: certain monsters give it to the heroes whom they attack, and these to their neighbours. A new area cures
// all.
class SpreadEffectHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void Infect(Hero&, std::string_view by);
    void Spread();
    void CureAll();

    struct Infected {
        Weak<Hero> hero;
        Ref<Effect> effect;
    };
    std::vector<Infected> infected; // also when the effect has ended by itself
    engine::SimpleTimer timer;
    base::Subscriptions listen;
};

}
