#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class HeroEquipmentCompactDisplay : public engine::Drawable
{
public:
    void Init(std::span<LootDef* const>); // each goes to its slot
    void Layout(float width, float height, float padding); // −1: as high as they like
    void SetDisplayPigments(std::uint32_t bits);
    void EnableToolTips();
    void DisableToolTips();
    std::int32_t LootCount() const;
    std::span<const Ref<HeroEquipmentCompactDisplayItem>> EquipmentBoxes() const; // six items, elements
    bool ToolTipActive() const;
    Callback<void(bool)> OnToolTipChange;
};

}
