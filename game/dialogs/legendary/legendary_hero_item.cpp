/*
 * Shows one hero's portrait beside six equipment boxes, each with the rarest item of its slot.
 * Init fills the parts for a hero and InitEmpty clears them, so one object can serve different
 * heroes in turn. Whether an item can be clicked and whether it is grey are decided separately. A
 * click passes the item on through OnChoose.
 */
#include "game/dialogs/legendary/legendary_hero_item.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// With a height of 80 the portrait is 68 and a box is 34, so two rows of boxes are as high as the
// portrait.
constexpr float edge = 6, portraitSize = LegendaryHeroItem::FixedSize.y - 2 * edge, boxSize = portraitSize / 2;
constexpr std::size_t columns = 3;
constexpr float bandHeight = 20;

bool IsImprovedBy(const LootDef& item, Symbol favor)
{
    // Items that aren't legendary count as not improved, and their legendary data is not touched.
    const ResetCurrencyDef* const used = item.IsLegendary() ? item.Legendary->GetResetCurrencyDef() : nullptr;
    return used && used->Name == favor.Text();
}

LootDef* BestOfSlot(const Hero& hero, std::int32_t slot)
{
    LootDef* best = nullptr;
    // The comparison is strict, so of two equally rare items the first one stays. A slot without
    // items gives null.
    for (LootDef* const item : hero.Loot())
        if (item->SlotID == slot && (!best || item->RarityValue() > best->RarityValue()))
            best = item;
    return best;
}

}

LegendaryHeroItem::LegendaryHeroItem()
{
    IsGamepadTraversible = true;
    engine::AddPanel(*this, "ContainerBox1", {0, 0, FixedSize.x, FixedSize.y});
    portrait = engine::AddIcon(*this, "", {portraitSize, portraitSize}, {edge, edge});
    const float bandTop = edge + portraitSize - bandHeight;
    seatBand = engine::AddBox(*this, {edge, bandTop, portraitSize, bandHeight}, Color::Black);
    seatBand->SetAlpha(0.5f);
    seat = engine::AddLabel(*this, "", "Verdana12", {{edge, bandTop + 2}, portraitSize, "center"});
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        boxes[i] = New<HeroEquipmentBox>();
        boxes[i]->Layout(std::int32_t(boxSize), std::int32_t(boxSize));
        // The division of i is a whole-number one and gives the row. Box 4 is in column 1 of row
        // 1, at 112 across and 40 down.
        boxes[i]->SetPosition(
            {2 * edge + portraitSize + boxSize * float(i % columns) - 2, edge + boxSize * float(i / columns)});
        boxes[i]->TooltipPosition = ToolTipPosition::Right;
        addChild(boxes[i]);
    }
}

void LegendaryHeroItem::Init(Hero& shown, Symbol favor)
{
    hero = &shown;
    portrait->Clear();
    portrait->SetGraphicByID(hero->Def().PortraitGraphic);
    ShowSeat(false);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        // Slots count from 1 and boxes from 0, so box 0 shows slot 1 and box 5 shows slot 6.
        LootDef* const item = BestOfSlot(*hero, std::int32_t(i) + 1);
        const bool canBeChosen = item && item->RarityValue() >= Rarity::Epic;
        boxes[i]->Init(item);
        boxes[i]->SetName(item ? item->Name : "");
        // Cleared first, or a box could keep the click of the hero shown before.
        boxes[i]->OnClick = nullptr;
        // OnChoose is read at the click, so it may be set after Init.
        if (canBeChosen)
            boxes[i]->OnClick = Bind(this, [this](LootDef& chosen) { OnChoose(chosen); });
        // Empty boxes are never grey. With a favor even an epic item turns grey, yet it can still
        // be clicked.
        boxes[i]->SetGreyscale(item && !(favor.IsEmpty() ? canBeChosen : IsImprovedBy(*item, favor)));
    }
    UpdateLegendaryLevels();
}

void LegendaryHeroItem::ShowAllInColour()
{
    for (const Ref<HeroEquipmentBox>& box : boxes)
        box->SetGreyscale(false);
    UpdateLegendaryLevels();
}

void LegendaryHeroItem::ShowSeat(bool to)
{
    seatBand->SetVisible(to);
    seat->SetVisible(to);
    // Only this branch reads the hero, so InitEmpty can hide the seat after setting the hero to
    // null. Showing the seat needs an Init before it.
    if (to)
        engine::ChangeText(*seat, game::Text("slot_x"_sym, "Seat $value", {{"$value", hero->Def().SeatID}}));
}

void LegendaryHeroItem::UpdateLegendaryLevels()
{
    for (const Ref<HeroEquipmentBox>& box : boxes)
        box->UpdateLegendaryTextVisible();
}

void LegendaryHeroItem::InitEmpty()
{
    hero = nullptr;
    portrait->Clear();
    ShowSeat(false);
    for (const Ref<HeroEquipmentBox>& box : boxes) {
        box->Init(nullptr);
        box->SetName("");
        box->OnClick = nullptr;
        box->SetGreyscale(false);
    }
}

}
