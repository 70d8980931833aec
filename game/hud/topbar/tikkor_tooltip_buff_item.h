/*
 * Declares a tooltip row for a buff and its area, which has no place for its parts until Layout is
 * called.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A buff that an automation core applies, and in which area.
class TikkorTooltipBuffItem : public engine::Drawable
{
public:
    // Layout centres the texts in this height, so it is also the height of the row.
    static constexpr float IconSize = 30;

    TikkorTooltipBuffItem(BuffDef&, std::int32_t area);
    void Layout(std::int32_t width);

private:
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> noneAvailable;
    Ref<engine::UniformScaledGraphic> circle;
    Ref<engine::Drawable> areaText;
};

}
