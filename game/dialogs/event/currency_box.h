#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// An icon in a small box, and beside it how many the player has.
class CurrencyBox : public engine::Drawable
{
public:
    static constexpr std::int32_t IconSize = 28;

    CurrencyBox();
    void Init(std::int32_t graphicID, double amount, std::string_view currency);
    void UpdateText(double amount, std::string_view currency);
    float Width() const override;
    float Height() const override { return IconSize + 1; }

private:
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> text;
};

}
