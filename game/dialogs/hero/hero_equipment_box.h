#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

// An equipment slot: the item in the frame of its rarity with its tooltip, or the empty slot.
class HeroEquipmentBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    explicit HeroEquipmentBox(std::string_view background = {}, bool showShinyBorder = true);
    void Init(LootDef* item, bool owned = true, bool showPigments = false); // none: the empty slot
    void InitAsCard(ChestLootDetails& loot); // a reward that is drawn as a card
    void Layout(std::int32_t width, std::int32_t height); // 64 until then
    LootDef* GetLoot() const;
    bool IsEmpty() const;
    Callback<void(LootDef&)> OnClick; // only with it the pointer lights it up
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;
    // Of all boxes; after a change call UpdateLegendaryTextVisible() of each.
    static inline bool ShowLegendaryLevel = false;
};

}
