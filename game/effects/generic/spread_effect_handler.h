#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A contagion: certain monsters give it to the heroes whom they attack, and these to their neighbours. A new area cures
// all.
class SpreadEffectHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { CureAll(); }

private:
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void Infect(Hero&, std::string_view by);
    void Spread();
    void CureAll();

    Dictionary<Weak<Hero>, Ref<Effect>> infected;
    engine::SimpleTimer timer;
};

}
