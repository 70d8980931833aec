#pragma once

#include "game/dialogs/shop3/pass_display.h"

namespace game
{

// The pass with some levels at once, and the best of what these bring.
class PassPlusDisplay : public PassDisplay
{
public:
    PassPlusDisplay();
    void ShowRewards(); // of the player's next levels

    // Sorted: what players want most comes first.
    static std::vector<SeasonRewardDef*> RewardsOfLevels(std::int32_t seasonID, std::int32_t after, std::int32_t upTo);

private:
    float LayoutAbove(float width, float scale) override;
    float LayoutBelow(float y, float width, float scale) override;

    Ref<BannerDisplay> banner;
    Ref<engine::Drawable> plusGlow;
    Ref<engine::Drawable> plus;
    Ref<engine::ScalingText> blurb;
    std::array<Ref<RewardDisplay>, 2> rewards;
};

}
