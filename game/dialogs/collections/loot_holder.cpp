/*
 * Shows up to four items of one slot in a row, inside a frame coloured by the best one owned. Init
 * fills the slots and sets the colour; Layout sizes the slots and then fits the frame around them.
 */
#include "game/dialogs/collections/loot_holder.h"

#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/collections/hero_loot_slot.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float gap = 4, edge = 5;

}

LootHolder::LootHolder() : frame(New<SimpleSquare>())
{
    addChild(frame);
    frame->SetPadding(1);
    for (Ref<HeroLootSlot>& slot : slots) {
        slot = New<HeroLootSlot>();
        addChild(slot);
    }
}

void LootHolder::Init(std::vector<LootDef*> items)
{
    // Items of equal rarity keep their order. Those past the fourth are not shown.
    std::ranges::stable_sort(items, {}, &LootDef::RarityValue);
    Rarity best = Rarity::Common;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        LootDef* const item = i < items.size() ? items[i] : nullptr;
        slots[i]->Init(item);
        // Rarity rises along the row, so the last owned item is the best. An owned slot has an
        // item, so it isn't null here. With none owned, Common stays.
        if (slots[i]->IsOwned())
            best = item->RarityValue();
    }
    frame->SetBorderColour(UIConstants::RarityColors::GetRarityColor(std::int32_t(best)));
}

void LootHolder::SetOutline(const Color& color)
{
    frame->SetBorderColour(color);
}

void LootHolder::Layout(float width)
{
    // A width of 150 gives floor(144 / 4) - 4 = 32 for each slot.
    const float side = std::floor((width - 2 * edge + gap) / float(slots.size())) - gap;
    std::vector<engine::Arrangement> parts;
    for (const Ref<HeroLootSlot>& slot : slots) {
        slot->Layout(side);
        parts.emplace_back(slot);
    }
    const Vector2 size = engine::Row(gap, std::move(parts)).PlaceAt({edge, edge});
    frame->SetSize(std::int32_t(size.x + 2 * edge), std::int32_t(size.y + 2 * edge));
}

float LootHolder::Width() const
{
    return frame->Width();
}

float LootHolder::Height() const
{
    return frame->Height();
}

}
