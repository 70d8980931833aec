#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/generic/held_animation.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After his ultimate he is a mastiff for a while, and the effect's other keys count. His base attack may also send a
// tendril to another monster; the account remembers the most that one of them has killed.
class GaskolShadowMastiffHandler : public BaseActiveEffectKeyHandler
{
public:
    void Transform(); // nothing while he is one

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void TimeIsUp();
    void TurnBack();
    void BecomeHimself();
    void SetBuffs(bool);

    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackEnded(ActiveCampaignData&, Hero&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void SendTendril(const Monster& from);

    bool isMastiff = false;
    bool returnsAfterAttack = false;
    engine::SimpleTimer time;
    HeldAnimation wayBack;
    std::int32_t kills = 0; // of this attack
};

}
