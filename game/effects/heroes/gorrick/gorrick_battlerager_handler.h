#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A base attack that strikes a monster again may be followed by the next one at once.
class GorrickBattleragerHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { struck.Clear(); }

private:
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Forget(ActiveCampaignData&, Monster&);

    Set<Weak<Monster>> struck;
};

}
