#pragma once

#include "engine/display/drawable_button.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class BannerHighlight;
class PriceDisplay;

// A pack of chests that can be bought: how many there are, and the price on a banner. Chests that a sale adds count,
// and the usual number is struck through. It is off while the player can't pay. Nothing in the game makes one yet.
class ChestPackButton : public engine::DrawableButton
{
public:
    static constexpr Vector2 FixedSize{136, 92};

    ChestPackButton();
    void Init(const ChestPackData& pack, std::int32_t bonusChests);
    const ChestPackData& Pack() const { return *pack; }

private:
    void PlaceContents();

    Ref<const ChestPackData> pack;
    Ref<engine::UniformScaledGraphic> chest;
    Ref<engine::Drawable> usualCount;
    Ref<engine::Drawable> strike;
    Ref<engine::Drawable> count;
    Ref<engine::Drawable> banner;
    Ref<BannerHighlight> highlight;
    Ref<PriceDisplay> price;
};

}
