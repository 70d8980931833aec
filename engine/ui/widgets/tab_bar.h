#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A row of tabs for pages. The selected one is taller and can't be clicked.
class TabBar : public Drawable
{
public:
    // An index of -1 puts it at the end. Call Layout afterwards.
    DrawableButton& AddTab(std::string_view name, Callback<void()> onSelect, Callback<void()> onDeselect = {},
        std::string_view graphic = {}, std::int32_t index = -1);
    void ClearTabs(); // the selected index stays

    // Calls the callbacks of the old and the new tab, also when they are the same. Beyond the end: the first tab.
    void SetSelectedTab(std::int32_t index);
    void ReselectTab() { SetSelectedTab(selected); }
    std::int32_t SelectedTab() const { return selected; }
    void ClickTab(std::int32_t index); // ignored by the selected one
    void ShiftSelectedTab(std::int32_t by); // passes disabled tabs

    void ShowTab(std::int32_t index);
    void HideTab(std::int32_t index); // takes no room
    void Layout(float tabWidth, std::int32_t height, std::int32_t spacing);

    std::int32_t SelectedHeightDifference = 3;
    std::string TabFont = "Zhavarr14";

private:
    struct Tab {
        Ref<DrawableButton> button;
        Callback<void()> onSelect;
        Callback<void()> onDeselect;
    };
    Tab* Find(std::int32_t index);
    void Clicked(const DrawableButton* button);
    void Select(Tab& tab, bool isSelected);

    std::vector<Tab> tabs;
    std::int32_t selected = 0;
    float tabWidth = 100;
    std::int32_t height = 70;
    std::int32_t spacing = 8;
};

}
