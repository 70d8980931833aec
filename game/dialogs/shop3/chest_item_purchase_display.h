#pragma once

#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/option_row.h"
#include "game/dialogs/shop3/purchase_display.h"

namespace game
{

class TitledCheckbox;

// Chests for gems or tokens, as many as the player wants, or a pack with chests.
class ChestOptionRow : public OptionRow
{
public:
    ChestOptionRow();
    void Init(ChestTypeDef& chest, PremiumItemDef* pack, ShopItemDef* gemItem); // one for corrupted gems, or none
    void Init(UserOfferDef& offer, PremiumItemDef* pack);
    Callback<void(ChestLootDetails&)> OnItemClicked;
    Callback<void(PremiumItemDef&)> OnPackClicked;
    Callback<void(ChestTypeDef&, std::int32_t amount)> OnChestsStartPurchase;
    Callback<void(const ChestLootList&)> OnPurchased;
    void Layout(float width, float height, float scale) override;
    void Clear() override;

    bool MoreChestsOptionShowing() const;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowPack();
    void ShowChestsOf(const UserOfferDef& offer);
    void StrikeOut(std::int32_t count);
    void ShowSoftCost();
    void ChooseAmount(std::int32_t affordable);
    void ShowAmount();
    void SliderChanged(std::int32_t to) override;
    void MoreChestsToggled();
    void ItemClicked();
    void PurchaseClicked() override;
    void Buy(ChestTypeDef& wanted, ShopItemDef* from, std::int32_t count);
    void Purchased(const ChestTypeDef& bought, bool success, const ChestLootList& loot);

    Ref<TitledCheckbox> showMore; // a hundred chests aren't enough for everybody
    ChestTypeDef* chest = nullptr;
    PremiumItemDef* pack = nullptr;
    ShopItemDef* gemItem = nullptr;
    Cost* cost = nullptr;
    std::string baseText;
    std::vector<Ref<engine::Drawable>> offeredChests; // small pictures of an offer's chests, in place of a large one
    Ref<engine::ScalingText> usualCount; // measures what the bar strikes out
    Ref<engine::Drawable> strike; // through the count without a sale's chests
    std::int32_t amount = 1;
};

// The ways to get a chest.
class ChestItemPurchaseDisplay : public PooledPurchaseDisplay<ChestItemPurchaseDisplay>
{
public:
    ChestItemPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    const std::vector<Ref<ChestOptionRow>>& ChestPacks() const { return rows; }
    engine::GamepadElements GetAllGamepadElements() const override;

private:
    ChestOptionRow& AddRow(const Color& tint);

    Ref<engine::ScalingText> title;
    Ref<MultiItemDisplay<ChestOptionRow>> list;
    std::vector<Ref<ChestOptionRow>> rows;
};

}
