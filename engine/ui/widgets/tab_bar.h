#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class TabBar : public Drawable
{
public:
    DrawableButton& AddTab(std::string_view name, Callback<void()> onSelect, Callback<void()> onDeselect = {},
        std::string_view graphic = {}, std::int32_t index = -1);
    void ClearTabs();
    // Runs the old tab's deselect, then the select callback, always; beyond the end: 0.
    void SetSelectedTab(std::int32_t);
    void ReselectTab();
    void ClickTab(std::int32_t);
    void ShiftSelectedTab(std::int32_t);
    void ShowTab(std::int32_t);
    void HideTab(std::int32_t);
    void Layout(float tabWidth, std::int32_t height, std::int32_t spacing);
    std::int32_t SelectedHeightDifference = 3;
    std::string TabFont;
};

}
