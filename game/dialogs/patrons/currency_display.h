#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The picture of a currency, and beside it the name and how much of it there is.
class CurrencyDisplay : public engine::Drawable
{
public:
    CurrencyDisplay();
    void Init(std::int32_t iconID, std::string_view name, double amount);
    void Layout(std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    static std::string AmountText(double amount); // "x12.5K"

private:
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> amount;
    Vector2 size;
};

}
