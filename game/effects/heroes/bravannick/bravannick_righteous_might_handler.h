#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each of his attacks with a critical hit adds a stack to the effect's first three keys for a while.
class BravannickRighteousMightHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Update(float elapsed);
    void SetStacks(std::int32_t);
    void UpdateUnderlay();

    std::vector<float> secondsLeft; // of each stack
    std::int32_t stacks = 0;
    Weak<OverlayGraphic> underlay; // none without stacks
};

}
