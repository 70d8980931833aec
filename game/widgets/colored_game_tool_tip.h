#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

// For a tooltip that must stay beside others; the shared one is GameDialogs::InitShowColoredToolTip.
class ColoredGameToolTip : public engine::Drawable
{
public:
    void Init(ToolTipData&, const ToolTipLook& = {});
    ColoredGameToolTip& Show(engine::Drawable& layer, const Rect& source, ToolTipPosition, std::int32_t padding,
        ToolTipAlignment = ToolTipAlignment::Center);
    void Hide();
    // It is shown.
    bool Active() const;
    void SetActive(bool to);
    void SetBackground(std::string_view graphic);
    void SetArrow(bool shown, std::string_view graphic);
    void SetGarnishes(bool left, bool right);
    float BackgroundWidth() const;
    float BackgroundHeight() const;
};

}
