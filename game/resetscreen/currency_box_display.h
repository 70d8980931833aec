#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A box with the icon and the amount of a currency. It grows with its text.
class CurrencyBoxDisplay : public engine::Drawable
{
public:
    enum class CurrencyType { Gold, Divine, Gems };

    explicit CurrencyBoxDisplay(CurrencyType type);
    void SetGraphic(std::int32_t id);
    void SetEarnedText(std::string_view to);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> text;
    Vector2 size;
};

}
