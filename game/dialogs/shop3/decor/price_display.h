#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// A price in the game's currency, in real money, or both. A sale strikes the usual price through.
class PriceDisplay : public engine::Drawable
{
public:
    PriceDisplay();
    void Init(const Cost* cost, PremiumItemDef* pack, bool startingAt, std::int32_t count = 1);
    void Init(std::string_view price);
    void SetFont(std::string_view to);
    using Drawable::SetText;
    Callback<void()> OnPriceChanged;
    void Layout(float scale);
    void Clear();
    bool ShowingSale() const;
    // Writes how much more of it the player needs; nothing if there is enough.
    static void ShowMissing(engine::ScalingText& text, const Cost& cost);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Show(engine::ScalingText& text, std::string_view shown);
    void Reset();

    Ref<engine::ScalingText> startingAtText;
    Ref<engine::UniformScaledGraphic> currency;
    Ref<engine::ScalingText> softCostText;
    Ref<engine::ScalingText> separatorText;
    Ref<engine::ScalingText> hardCostText;
    Ref<engine::Drawable> strike;
    Ref<engine::ScalingText> saleText;
    std::string font;
    Vector2 size;
};

}
