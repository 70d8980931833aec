#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class CountingText : public engine::Drawable
{
public:
    void SetValue(Quad, bool animate = true, std::string_view font = {}, std::string_view align = {});
    void SetInitialValue(Quad); // a plain text as on any node
    Callback<void(bool)> OnAnimationChanged;
    std::string Prefix;
    Color BaseColor;
    Color ValueUpColor;
    Color ValueDownColor;
    // Shows it (none: the target) for measuring, until RestoreOriginalValue().
    void SetTempFinalValueForSizing(std::optional<Quad> = {});
    void EnableDynamicResizing(std::int32_t maxWidth, std::string_view smallerFont);
};

}
