/*
 * Declares a tooltip of fixed width whose height depends on its rows. Init has to run before
 * Height means anything, since the stored height starts at 0 and is set when the rows are laid
 * out.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The season, and what its unlocked buffs do together.
class SeasonBuffTooltip : public engine::Drawable
{
public:
    SeasonBuffTooltip();
    void Init(std::span<std::int32_t const> seasonBuffIDs, OstvarsGameController* controller);
    float Width() const override;
    float Height() const override { return height; }

private:
    void MakeItems(std::span<std::int32_t const> buffIDs, OstvarsGameController* controller);
    void Layout();

    Ref<engine::Drawable> title;
    std::vector<Ref<SeasonBuffItem>> items;
    float height = 0;
};

}
