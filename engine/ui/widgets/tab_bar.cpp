/*
 * Keeps a row of pooled buttons, two callbacks for each, and the index of the selected tab. A
 * click on a button leads to Clicked, which looks up where its tab stands now and hands that index
 * to SetSelectedTab. AddTab and ClearTabs leave the selected index as it is, and the places of the
 * buttons are set in Layout alone.
 */
#include "engine/ui/widgets/tab_bar.h"

#include "engine/display/drawable_button.h"

namespace engine
{

using ButtonPool = SharedPool<DrawableButton, TabBar>;

DrawableButton& TabBar::AddTab(std::string_view name, Callback<void()> onSelect, Callback<void()> onDeselect,
    std::string_view graphic, std::int32_t index)
{
    const auto count = std::int32_t(tabs.size());
    // In a bar of 3 tabs both -1 and 9 become 3, so the insertion below stays within the list.
    index = index < 0 ? count : std::min(index, count);
    const Ref<DrawableButton> button = ButtonPool::Instance().GetNextObject();
    button->Init(graphic.empty() ? "UI_Tab" : graphic, name, TabFont);
    button->SetButtonText(name, TabFont); // also an empty one: the button may come from another bar
    button->RemoveIcon();
    button->DisabledFrame = graphic.empty() ? button->ToggledStateNormalFrame : 0; // the selected one
    button->BottomBorderThickness = 0; // tabs have no lip
    button->MatchTextSize = false;
    // Holds the button and not the index, since a tab inserted later in front of it would shift
    // the index.
    button->OnClick = Bind(this, [this, button = button.Get()] { Clicked(button); });
    button->SetEnabled(index != selected);
    addChild(button);
    tabs.insert(tabs.begin() + index, {button, std::move(onSelect), std::move(onDeselect)});
    return *button;
}

void TabBar::ClearTabs()
{
    // The list is emptied first, so that nothing called on the way finds a tab whose button is
    // already back in the pool.
    for (const Tab& tab : std::exchange(tabs, {})) {
        removeChild(tab.button);
        ButtonPool::Instance().ReturnObject(tab.button);
    }
}

TabBar::Tab* TabBar::Find(std::int32_t index)
{
    return index >= 0 && std::size_t(index) < tabs.size() ? &tabs[std::size_t(index)] : nullptr;
}

// --- Selection

void TabBar::Clicked(const DrawableButton* button)
{
    const auto tab = std::ranges::find(tabs, button, [](const Tab& tab) { return tab.button.Get(); });
    if (tab != tabs.end())
        SetSelectedTab(std::int32_t(tab - tabs.begin()));
}

void TabBar::SetSelectedTab(std::int32_t index)
{
    // There may be no old tab: the index outlives ClearTabs and can lie beyond the end.
    if (Tab* before = Find(selected)) {
        Select(*before, false);
        Callback<void()>(before->onDeselect)(); // a copy: the callback may change the tabs
    }
    // Asked only after the callback, as that may have cleared the tabs.
    if (tabs.empty())
        return;
    selected = Find(index) ? index : 0;
    Select(tabs[std::size_t(selected)], true);
    Callback<void()>(tabs[std::size_t(selected)].onSelect)();
}

void TabBar::Select(Tab& tab, bool isSelected)
{
    tab.button->SetEnabled(!isSelected);
    tab.button->SetHeight(float(isSelected ? height : height - SelectedHeightDifference));
}

void TabBar::ClickTab(std::int32_t index)
{
    if (const Tab* tab = Find(index))
        tab->button->Clicked();
}

void TabBar::ShiftSelectedTab(std::int32_t by)
{
    // The inner max keeps the upper bound at 0 for an empty bar; std::clamp must not get one below
    // the lower.
    std::int32_t to = std::clamp(selected + by, 0, std::max(0, std::int32_t(tabs.size()) - 1));
    // With tab 0 selected and tab 1 disabled, a step of 1 ends at 2. If it runs off the end
    // instead, ClickTab finds no tab and the selection stays.
    while (to != selected && Find(to) && !Find(to)->button->Enabled())
        to += by;
    ClickTab(to);
}

// --- Layout

void TabBar::ShowTab(std::int32_t index)
{
    // A hidden tab remains in the list and is merely no child, so the indices of the others don't
    // change.
    if (const Tab* tab = Find(index); tab && !contains(tab->button)) {
        addChild(tab->button);
        Layout(tabWidth, height, spacing);
    }
}

void TabBar::HideTab(std::int32_t index)
{
    if (const Tab* tab = Find(index)) {
        removeChild(tab->button);
        Layout(tabWidth, height, spacing);
    }
}

void TabBar::Layout(float newWidth, std::int32_t newHeight, std::int32_t newSpacing)
{
    tabWidth = newWidth;
    height = newHeight;
    spacing = newSpacing;
    const auto width = std::int32_t(tabWidth);
    std::int32_t x = 0;
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        DrawableButton& button = *tabs[i].button;
        if (!contains(&button))
            continue;
        button.SetDimensions(width, std::int32_t(i) == selected ? height : height - SelectedHeightDifference);
        button.SetX(float(x));
        // Hidden tabs don't get here: with a width of 100, a spacing of 8 and the second of three
        // hidden, the third stands at 108.
        x += width + spacing;
    }
}

}
