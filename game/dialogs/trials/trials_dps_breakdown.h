/*
 * Declares a panel whose height follows from its texts. The owner gives it a campaign through Init
 * and a width through Layout, and can read Height after that.
 */
#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TrialsDayGoalItem;

// The parts of the player's own damage per second, and its growth.
class TrialsDPSBreakdown : public engine::Drawable
{
public:
    TrialsDPSBreakdown();
    void Init(const TrialsCampaignDef& campaign);
    void Layout(std::int32_t wide);
    float Height() const override { return height; }

private:
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> errandHeading;
    Ref<engine::Drawable> errand;
    Ref<engine::UniformScaledGraphic> errandDone;
    Ref<engine::Drawable> daysTitle;
    // Filled once in the constructor; an element's index is its day less one.
    std::vector<Ref<TrialsDayGoalItem>> days;
    Ref<engine::Drawable> dailyTotal;
    Ref<engine::Drawable> line;
    Ref<engine::Drawable> damageHeading;
    Ref<engine::Drawable> damage;
    Ref<engine::Drawable> additionalTotal;
    Ref<engine::Drawable> partyBonus;
    Ref<engine::Drawable> totalGround;
    Ref<engine::Drawable> total;
    // Kept from the last Layout so that Init can arrange new texts by itself; 0 means not laid out
    // yet.
    std::int32_t width = 0;
    float height = 0;
};

}
