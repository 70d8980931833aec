#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Heroes who attack a monster of this kind lose blood, until one of its kind dies or the area changes.
class BloodDrainHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey&) override { Remove(); }

protected:
    void AddEffect() override;
    void RemoveEffect() override { StopBleeding(); }

private:
    void AttemptingMonsterHit(ActiveCampaignData&, Hero&, Monster&);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void Drain();
    void StopBleeding();

    std::int32_t monsterId = 0;
    Dictionary<Weak<Hero>, Weak<OverlayGraphic>> bleeding;
    engine::SimpleTimer timer;
};

}
