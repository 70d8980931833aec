#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Another ability's stacks are her clones. One of them dies instead of her, which strengthens her in this area.
class TeshkaCloneHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t CageUpgrade() const; // upgrade that owns the stacks
    void CountClones();
    void StacksChanged(ActiveCampaignData&, EffectStacks&, double change);
    void HeroDies(ActiveCampaignData&, Hero&);
};

}
