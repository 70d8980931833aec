#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Raises a dead hero, who leaps to the monsters' side and fights for them until this monster dies.
class MonsterSpecialAttackReanimate : public MonsterSpecialAttackHandler
{
public:
    bool ActivateRanged(const Json& details, Projectile&) override;
    void Cancel() override { Finish(); }

private:
    void ShowHero(bool) const;
    void HideHero() { ShowHero(false); }
    void SlotChanged(ActiveCampaignData&, Hero&);
    void Finish();

    Weak<Monster> doppelganger;
    engine::SimpleTween doppelgangerMovementX;
    base::Subscriptions listen;
};

}
