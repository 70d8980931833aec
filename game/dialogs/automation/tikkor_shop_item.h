/*
 * Declares a row of fixed size that shows one core and reports what the player wants through two
 * callbacks. The row itself neither buys nor opens the preview.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// An automation core for sale. It asks before it is bought.
class TikkorShopItem : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 620, FixedHeight = 140;

    TikkorShopItem();
    // Keeps a pointer to the def and no copy, so the def must outlive its use here.
    void Init(TikkorCoreDef& offered);
    Callback<void(TikkorCoreDef&)> OnPurchase;
    Callback<void(TikkorCoreDef&)> OnPreview;

private:
    void AskToPurchase();

    TikkorCoreDef* core = nullptr;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::UniformScaledGraphic> costIcon;
    Ref<engine::Drawable> cost;
    Ref<engine::DrawableButton> purchaseButton;
    Ref<engine::DrawableButton> previewButton;
};

}
