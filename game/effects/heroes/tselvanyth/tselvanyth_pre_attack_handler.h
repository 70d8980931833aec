#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The panther joins her hero and strikes just before each of his base attacks. The newest such ability counts.
class TselvanythPreAttackHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ReplaceOthers();
    void Cancel();
    void Come();
    void HasCome(bool finished);
    void Update();
    void AttackEnded() { hasStruck = false; }
    void SlotChanged(ActiveCampaignData&, Hero&);
    void Killed(ActiveCampaignData&, Hero&);

    AttackDef* attack = nullptr; // hers
    float timeBefore = 0; // seconds
    bool wasVisible = false; // before she came
    bool waits = false; // for a place
    bool hasStruck = false; // for the coming base attack
    bool cancelled = false;
};

}
