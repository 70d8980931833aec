#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts his lives, and shows the number behind his name. A boss that is beaten gives the spirit a new one; those that
// are beaten while he lives are counted too.
class MurrabuVersionNumberHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void BossBeaten();
    void AreasCompletedOffline(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    std::int32_t Version();
    void CountBosses(std::int32_t more);
    void ShowVersion();
};

}
