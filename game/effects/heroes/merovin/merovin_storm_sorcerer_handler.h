#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows a glow in the colour of his mood under all others whom the ability reaches.
class MerovinStormSorcererHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Underlay;

    void RefreshSoon();
    void Refresh();
    void Clear();
    void UpdateTint();
    void TargetsChanged(ActiveCampaignData&, Effect&);
    void HeroMoved(ActiveCampaignData&, Hero&);
    void UpgradeAdded(ActiveCampaignData&, Hero&);
    void MoodChanged(ActiveCampaignData&);

    engine::SimpleTimer refresh; // many changes at once count as one
    std::vector<Ref<Underlay>> underlays;
};

}
