#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// A hero's equipment, as a row of six small boxes with tooltips.
class HeroEquipmentCompactDisplay : public engine::Drawable
{
public:
    HeroEquipmentCompactDisplay();
    void Init(std::span<LootDef* const>); // each goes to its slot
    void Layout(float width, float height, float padding); // −1: as high as they like
    void SetDisplayPigments(std::uint32_t bits);
    void EnableToolTips();
    void DisableToolTips();
    std::int32_t LootCount() const { return lootCount; }
    std::span<const Ref<HeroEquipmentCompactDisplayItem>> EquipmentBoxes() const { return boxes; } // six, elements
    bool ToolTipActive() const { return toolTipActive; }
    Callback<void(bool)> OnToolTipChange;

protected:
    using MakeBox = Ref<HeroEquipmentCompactDisplayItem> (*)();
    explicit HeroEquipmentCompactDisplay(MakeBox);

private:
    void MouseEntered(HeroEquipmentCompactDisplayItem&);
    void MouseLeft();

    std::array<Ref<HeroEquipmentCompactDisplayItem>, 6> boxes; // of slot 1 and on
    std::int32_t lootCount = 0;
    ToolTipData toolTip;
    bool toolTipActive = false;
};

}
