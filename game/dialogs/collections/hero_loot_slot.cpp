/*
 * Shows one item in a square frame: its picture, checkmark and hover card if the player has it,
 * otherwise a placeholder picture. Init settles isOwned, and Layout sizes the picture by it, so
 * each Init needs a Layout after it.
 */
#include "game/dialogs/collections/hero_loot_slot.h"

#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t unknownItem = 22881;
constexpr float inset = 4, checkShare = 0.35f; // of the side

}

HeroLootSlot::HeroLootSlot() : frame(New<SimpleSquare>()), tip(*frame)
{
    addChild(frame);
    frame->SetPadding(1);
    picture = engine::AddIcon(*this, "", {});
    checkmark = New<Checkmark>(16);
    addChild(checkmark);
    // The tip belongs to the frame, so the parts above it must not catch the mouse.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, checkmark}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

void HeroLootSlot::Init(LootDef* shown)
{
    item = shown;
    // False for an empty slot, too, so whatever is done only for owned items may use item without
    // a null check.
    isOwned = item && UserData::Instance().LootHandler().GetEquipmentCount(*item) > 0;
    frame->SetBorderColour(UIConstants::RarityColors::GetRarityColor(item ? std::int32_t(item->RarityValue()) : 0));
    picture->Clear();
    picture->SetGraphicByID(isOwned ? item->Graphic : unknownItem);
    checkmark->SetVisible(isOwned);
    // Describe is bound only while the item is owned, which is why it can dereference item.
    tip.OnShow = isOwned ? Callback<void(ToolTipData&)>(Bind<&HeroLootSlot::Describe>(this)) : nullptr;
}

void HeroLootSlot::Layout(float side)
{
    frame->SetSize(std::int32_t(side), std::int32_t(side));
    // With a side of 60, an owned item's picture is 52 wide and starts at 4, while the placeholder
    // is 30 wide and starts at 15.
    const float room = isOwned ? side - 2 * inset : std::floor(side / 2);
    picture->SetSize(room, room, 4);
    picture->SetPosition({std::floor((side - room) / 2), std::floor((side - room) / 2)});
    const float check = std::floor(side * checkShare);
    checkmark->SetSize(std::int32_t(check));
    checkmark->SetPosition({side - check, 0});
}

float HeroLootSlot::Width() const
{
    return frame->Width();
}

void HeroLootSlot::Describe(ToolTipData& toolTip)
{
    tip.Position = DataSummaryUtils::SideWithRoom(*frame);
    toolTip.InitCard(*item);
}

}
