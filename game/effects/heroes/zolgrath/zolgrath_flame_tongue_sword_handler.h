#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After his ultimate his sword burns for a while: he looks different, and the effect's other keys count.
class ZolgrathFlameTongueSwordHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Light();
    void PutOut();

    engine::SimpleTimer burning;
    bool isLit = false; // also while he strikes again
};

}
