#pragma once

#include "game/defs/battle/overlay_def.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows spikes on monsters that certain attacks have hit. They look otherwise as soon as the damage over time is over.
class HobbelgrundsSpikeyOverlay : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool IsMeant(std::int32_t attack) const;
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void Update();

    std::vector<std::int32_t> attacks;
    OverlayDef look;
    Set<Weak<Monster>> spiked;
};

}
