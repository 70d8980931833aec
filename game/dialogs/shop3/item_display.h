#pragma once

#include "engine/core/simple_tween.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/lent.h"
#include "game/user/forward.h"

namespace engine
{
class ColorPalette;
class ScalingText;
}

namespace game
{

// The card of a shop's item: small on the shelves, or large with what buys it.
//
// From top to bottom it has the picture (a large card: what buys it), a line with the title, and texts with the price.
// Pointing at a small one lifts the title off the texts.
//
// Its sources are split: item_display.cpp (what it shows) and item_display_layout.cpp.
class ItemDisplay : public Box, public engine::IGamepadElementOwner
{
public:
    ItemDisplay();
    base::Object& AsObject() override { return *this; }

    // Set these before Init.
    Callback<void(ChestLootDetails&)> OnChestLootClicked;
    Callback<void(PremiumItemDef&)> OnPackClicked;
    Callback<void(ChestTypeDef&, std::int32_t amount)> OnChestsStartPurchase;
    Callback<void(const ChestLootList&)> OnPurchased;
    Callback<void()> OnClaimed;
    Callback<void(std::optional<Color> top, std::optional<Color> bottom)> OnColorSet;
    Callback<void(engine::ScalingText*)> OnTextSet; // none without a description

    void Init(ShopDisplayItemDef& shown);
    void SetDetails(const ChestLootDetails& loot); // tells of a part of a pack; lay it out again
    void SeparateMask(); // once it is placed: gives it another mask than its neighbours
    void Layout(float width, float height, float scale) override; // 0: the size of its style
    void Clear() override;
    ShopDisplayItemDef* DisplayData() const { return shown; }
    ChestItemPurchaseDisplay* GetChestItemPurchaseDisplay() const; // or none

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void SetPictureMask(std::int32_t layer);
    std::vector<ItemDisplay*> Neighbours() const;
    std::int32_t FreeMask() const; // one that no neighbour has, or 0
    void ShowTexts();
    void ShowHeroes(std::string_view caption, std::span<const std::int32_t> heroIDs, bool isOffer = false);
    void ShowPityTimer(const ChestTypeDef& chest);
    void ShowPrice();
    void ShowPicture();
    void ShowPurchase();
    void ShowCorners();
    void ShowClaim();
    std::string DescriptionOf(const ChestLootDetails& loot) const;
    void OfferEnded();
    void ShowAnew(); // after its stock or offer has expired, or a gift has come
    void AwaitGift();
    void WasClaimed();
    void ColorFound(const engine::ColorPalette* colors);
    void ClearTexts();

    void PointedAt();
    void PointedAway();
    void LiftTitle(float part);
    void ZoomPicture(float part);

    void LayoutTop();
    float LayoutTexts(); // returns how much room they miss above the price
    void LayoutCorners();
    void PlaceTitle();
    template <class T>
    T& AddPurchase();

    ShopDisplayItemDef* shown = nullptr;

    // From back to front: the texts, what covers them, the title, the picture, its corners.
    Ref<engine::Drawable> texts;
    Ref<engine::Drawable> details; // those that only a lifted title uncovers
    Ref<engine::Drawable> cover;
    Ref<engine::Drawable> line;
    Ref<engine::Drawable> fadeDown;
    Ref<engine::Drawable> titleLayer;
    Ref<engine::Drawable> mask;
    Ref<engine::Drawable> picture;
    Ref<engine::Drawable> fadeUp;
    Ref<engine::Drawable> corners;

    Lent<DescriptionDisplay> description;
    Lent<PriceDisplay> price;
    Lent<PurchasedDisplay> purchased;
    Lent<TagsDisplay> tags;
    Lent<TagsDisplay> heroInfo; // role, seat and alignment
    Lent<MultiHeroDisplay> heroes;
    Lent<PityTimerDisplay> pityTimer;
    Lent<AbilitiesAttacksDisplay> abilities;
    Lent<RemainingStockDisplay> remainingStock;
    Lent<TitleDisplay> title;
    Lent<RarityBackground> background;
    Lent<GraphicDisplay> graphic;
    std::vector<Ref<PurchaseDisplay>> purchases; // mostly one
    Lent<BannerDisplay> banner;
    Lent<LimitedTimeDisplay> limitedTime;
    Lent<PercentOffDisplay> percentOff;
    Lent<ClaimDisplay> claim;
    Ref<engine::Drawable> cornerGraphic;

    engine::SimpleTween titleTween;
    engine::SimpleTween zoomTween;
    float lifted = 0; // 0 … 1
    float zoomed = 0;

    float width = 0;
    float height = 0;
    float scale = 1;
    float margin = 0;
    float gap = 0;
    std::int32_t maskLayer = 0;
    float innerWidth = 0;
    float topHeight = 0;
    float titleHeight = 0; // with its line
    float bottomHeight = 0;
    float restingTitleY = 0;
    float liftedTitleY = 0;
};

}
