#pragma once

#include "engine/display/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Vorrissa's ultimate gives her a coin. As long as she has it, other keys of the effect are on, and her ultimate can't
// be used. She gives it away for the next boss. The party remembers the level of that one.
class VorrissaSoulCoinHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void TakeCoin();
    void GiveCoin();
    void SetHasCoin(bool);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void UltimateChanged(ActiveCampaignData&, Hero&);
    void PlaceCoin();
    std::int32_t LastLevel();
    void SetLastLevel(std::int32_t);

    bool hasCoin = false;
    base::Subscriptions withCoin;
    Ref<engine::Drawable> coin; // on the button of her ultimate; none before anybody sees it
};

}
