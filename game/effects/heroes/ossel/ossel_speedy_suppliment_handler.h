#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// One of three effects, another one maybe after 50 areas. Which ones come is settled for each reset.
class OsselSpeedySupplimentHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t Choose() const; // an index
    void Update();
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);

    std::int32_t chosen = -1;
    Ref<Effect> supplement;
};

}
