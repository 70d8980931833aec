#pragma once

#include "game/effects/generic/hero_frame_indicator.h"

namespace game
{

// Shows on a hero how much slower he attacks than the hero whom the key comes from.
class AttacksSpeedDiffIndicator : public HeroFrameIndicator
{
protected:
    void AddEffect() override;
    std::int32_t GraphicID() const override;
    std::optional<std::int32_t> Frame() const override;

private:
    void AttackTimeChanged(ActiveCampaignData&, Hero&, AttackDef*);
};

}
