/*
 * Puts together the packs on offer and shows them as buttons in centred rows. PacksOf makes the
 * list, Init binds it to pooled buttons, and Layout breaks it into rows and records the height
 * that Height() returns. A click passes the button's current pack to OnChosen.
 */
#include "game/dialogs/shop/chest_pack_picker.h"

#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/chest_pack_button.h"
#include "game/user/account/chest_pack_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_sale_handler.h"

namespace game
{

ChestPackPicker::ChestPackPicker()
{
    IsGamepadTraversible = true;
}

std::vector<Ref<ChestPackData>> ChestPackPicker::PacksOf(const SpecialEventHandler* running)
{
    constexpr std::int32_t silverCounts[]{1, 3, 5, 10, 25};
    std::vector<Ref<ChestPackData>> packs;
    // A running event replaces the gem packs altogether: if its chest or token is absent, the list
    // is empty.
    if (running) {
        const ChestTypeDef* const chest
            = OstvarsGameDataSet::Instance().GetChestTypeDefByID(running->PremiumChestTypeID());
        if (chest && running->EventToken) {
            packs.push_back(New<ChestPackData>(*chest, 1, running->PremiumChestTokenCost));
            packs.back()->EventID = running->EventID;
        }
        return packs;
    }
    const auto add = [&](std::int32_t chestID, std::int32_t count) {
        // A chest that the data set doesn't know is left out. The price is plain multiplication:
        // an amount of 50 for 5 chests gives 250.
        if (ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestID))
            packs.push_back(New<ChestPackData>(*chest, count, double(chest->GetCost().Amount * count)));
    };
    for (const std::int32_t count : silverCounts)
        add(ChestTypeDef::SILVER_CHEST_ID, count);
    add(ChestTypeDef::GOLD_CHEST_ID, 1);
    return packs;
}

void ChestPackPicker::Init(std::span<const Ref<ChestPackData>> packs, const Sale* sale)
{
    // Detaches buttons left from a longer list; they stay in the pool for later use.
    RemoveAllChildren();
    shown = packs.size();
    while (buttons.size() < shown) {
        const Ref<ChestPackButton>& button = buttons.emplace_back(New<ChestPackButton>());
        // The handler holds the button itself, not the reference into the vector, which growth
        // would leave dangling. It asks for the pack at the click, so a reused button reports its
        // present one.
        button->OnClick = Bind(this, [this, button = button.Get()] { OnChosen(button->Pack()); });
    }
    for (std::size_t i = 0; i < shown; ++i) {
        const std::int32_t item = packs[i]->ItemID; // packs for gems have no item, and no sale
        buttons[i]->Init(*packs[i], sale && item > 0 ? sale->GetBonusChests(item) : 0);
        addChild(buttons[i]);
    }
}

void ChestPackPicker::Layout(float width)
{
    constexpr float gap = 6;
    // A row of n buttons has n - 1 gaps, so one gap is added to the width before dividing: 420
    // gives 426 / 142 = 3 buttons. The minimum of 1 keeps the loop below advancing when the width
    // is less than one button.
    const auto inRow = std::max<std::size_t>(1, std::size_t((width + gap) / (ChestPackButton::FixedSize.x + gap)));
    std::vector<engine::Arrangement> rows;
    for (std::size_t first = 0; first < shown; first += inRow) {
        // The last row may be shorter: 7 packs at 3 in a row make 3, 3 and 1.
        const auto end = std::min(first + inRow, shown);
        rows.push_back(
            engine::Row(gap, {buttons.begin() + std::ptrdiff_t(first), buttons.begin() + std::ptrdiff_t(end)}));
    }
    const engine::Arrangement all = engine::Column(gap, std::move(rows), engine::Across::Middle);
    height = all.Size().y;
    all.PlaceInMiddleOf({0, 0, width, height});
}

}
