#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Each imp that is out brings an effect of its own.
class TazraniImpEffects : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const; // of those that are active; the short one is empty

protected:
    explicit TazraniImpEffects(std::int32_t firstEffect); // the others follow by their ids
    void AddEffect() override;
    virtual IEffectOwner& TargetOf(std::int32_t imp) const;

private:
    void ImpSummoned(ActiveCampaignData&, std::int32_t imp);
    void ImpUnsummoned(ActiveCampaignData&, std::int32_t imp);

    const std::int32_t firstEffect;
    std::array<Ref<Effect>, 4> effects;
};

}
