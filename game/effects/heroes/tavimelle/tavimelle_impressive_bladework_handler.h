#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After each of her attacks another one follows that strikes a boss, if there is one.
class TavimelleImpressiveBladeworkHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectKeyHandler* AttackChange() const; // or none
    Monster* FindBoss() const;
    void ChangeAttack();
    void RestoreAttack();
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage);

    bool isChanged = false;
    engine::SimpleTimer stuckTimer; // for an attack that never comes
};

}
