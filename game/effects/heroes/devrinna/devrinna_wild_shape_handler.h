#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Devrinna fights as a beast, but not in boss areas, nor once a crowd has come.
class DevrinnaWildShapeHandler : public BaseActiveEffectKeyHandler
{
public:
    bool IsWildShape() const { return isWild; } // from the beginning of the change; ThingsTransformed tells its end

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void NumMonstersChanged();
    void HeroKilled(ActiveCampaignData&, Hero&);
    void Change(bool toWild);
    void HasChanged();
    void UpdateCooldown();
    void AttackChanged(ActiveCampaignData&, Hero&, AttackDef*);
    void UseOwnAttack(bool);

    bool isWild = false;
    bool wasWild = false; // after the last change that has ended
    bool isChangingAttack = false;
};

}
