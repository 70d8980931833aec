/*
 * Shows what a hero wears as a grid of cards, three to a row. The cards are made once; Init gives
 * them the loot of another hero and Layout centres the grid.
 */
#include "game/console/panels/heroes/console_valdrun_info_equipment_panel.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/loot_def.h"
#include "game/game_text.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr std::int32_t cardsInRow = 3;
constexpr float cardScale = 1.4f, columnGap = 40, rowGap = 20;

}

ConsoleValdrunInfoEquipmentPanel::ConsoleValdrunInfoEquipmentPanel()
    : ConsoleValdrunInfoPanel(game::Text("EQUIPMENT_TEXT"_sym, "Equipment")),
      holder(New<engine::Drawable>()),
      nothing(New<ChestCardDef>())
{
    addChild(holder);
    holder->SetMouseChildren(false);
    for (Ref<ChestCard>& card : cards) {
        card = New<ChestCard>();
        card->SetCardScale(cardScale);
        holder->addChild(card);
    }
}

void ConsoleValdrunInfoEquipmentPanel::Init(OstvarsGameController& controller, Hero& hero)
{
    // Slots count from 1, so the first card shows slot 1. A slot without loot gets the shared
    // blank definition and no enchant.
    std::int32_t slot = 0;
    for (const Ref<ChestCard>& card : cards) {
        LootDef* const item = hero.GetLootBySlotID(++slot);
        card->Init(&controller, item ? *item->GetChestCardDef() : *nothing, item,
            item ? item->Enchant : std::optional<double>());
    }
}

void ConsoleValdrunInfoEquipmentPanel::Layout(std::int32_t width)
{
    const Vector2 size{float(cards.front()->CardWidth()), float(cards.front()->CardHeight())};
    // The last column has no gap after it, hence the gap added back: cards 200 wide on a page of
    // 1000 start at (1000 - 720 + 40) / 2 = 160.
    const float left = std::floor((float(width) - cardsInRow * (size.x + columnGap) + columnGap) / 2);
    Vector2 at{left, TitleHeight};
    for (std::size_t i = 0; i < cards.size(); ++i) {
        cards[i]->SetPosition(at + size / 2); // its middle
        at.x += size.x + columnGap;
        if ((i + 1) % cardsInRow == 0)
            at = {left, at.y + size.y + rowGap};
    }
    height = at.y;
}

}
