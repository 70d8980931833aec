#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TrialsSimpleBorder;

// A day of the campaign: what its errand earns, and whether the player has done it.
class TrialsDayGoalItem : public engine::Drawable
{
public:
    static constexpr Vector2 TileSize{34, 42};

    TrialsDayGoalItem();
    void Init(std::int32_t day, std::int32_t today, std::int32_t bonus, bool completed); // days count from 1

private:
    Ref<TrialsSimpleBorder> border;
    Ref<engine::Drawable> number;
    Ref<engine::Drawable> amount;
    Ref<engine::UniformScaledGraphic> mark;
};

}
