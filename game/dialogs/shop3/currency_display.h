/*
 * Shows one of three counts, where corrupted gems come before tokens and plain gems stand in when
 * neither is set; Clear ends the listening that an Init began.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// The gems, an event's tokens or the corrupted gems that the player has.
class ShopCurrencyDisplay : public engine::Drawable
{
public:
    ShopCurrencyDisplay();
    void Init(SpecialEventTokenInfo* tokens); // none: gems
    void Init(CorruptedGemInfo& gems);
    // Called at each refresh, also from within Init, and even if the number is the same.
    Callback<void()> OnNumberChanged;
    void Layout(float height, float scale);
    void Clear();
    float Width() const override;
    float Height() const override { return height; }

private:
    void Refresh();
    void Place();

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::ScalingText> amount;
    Ref<SpecialEventTokenInfo> token;
    Ref<CorruptedGemInfo> corrupted;
    // Whether the account's events are subscribed to; corrupted gems have an event of their own.
    bool follows = false;
    float height = 0;
    float scale = 1;
};

}
