#pragma once

#include "game/defs/battle/overlay_def.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that she hits are distracted: the next hit by another hero does more damage.
class ZhessilBattleMasterHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void Calm(ActiveCampaignData&, Monster&);

    OverlayDef look;
    Set<Weak<Monster>> distracted;
};

}
