/*
 * Declares a framed strip of reward boxes with arrows. Width and Height return what the last
 * Layout computed, so call it after Update before asking for them.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class RewardItemBox;
class SimpleSquare;
struct SpecialReward;

// A campaign's special rewards, two at a time.
class RewardsProgressDisplay : public engine::Drawable
{
public:
    RewardsProgressDisplay();
    void Update(std::span<const SpecialReward> rewards);
    void Layout();
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Turn(std::int32_t by);

    Ref<SimpleSquare> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> star;
    Ref<engine::DrawableButton> back;
    Ref<engine::DrawableButton> next;
    std::vector<Ref<RewardItemBox>> boxes;
    // Update and Turn keep it within 0 and boxes.size() - 2, or at 0 for fewer boxes.
    std::size_t first = 0; // of the two
    Vector2 size;
};

}
