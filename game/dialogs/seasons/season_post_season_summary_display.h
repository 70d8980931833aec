#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// The results of a season that is over, and the way to what is left to claim.
class SeasonPostSeasonSummaryDisplay : public engine::Drawable
{
public:
    explicit SeasonPostSeasonSummaryDisplay(SeasonsDialog& dialog);
    void Init(std::int32_t seasonID);
    void Layout(float width, float height);
    void GoToRewards();

private:
    SeasonsDialog& dialog;
    Ref<engine::Drawable> ground;
    Ref<engine::Drawable> title;
    std::vector<Ref<engine::Drawable>> lines;
    Ref<engine::Drawable> reminder;
    Ref<engine::DrawableButton> rewardsButton;
    bool goesToBonusRewards = false;
};

}
