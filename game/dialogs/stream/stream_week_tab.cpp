#include "game/dialogs/stream/stream_week_tab.h"

#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_day_panel.h"
#include "game/dialogs/stream/stream_selector.h"
#include "game/dialogs/stream/stream_shop_panel.h"

namespace game
{

namespace
{

constexpr std::int32_t shop = -1;
constexpr float edge = 10, gap = 6, listShare = 0.22f;

}

StreamWeekTab::StreamWeekTab() : dayPanel(New<StreamDayPanel>()), shopPanel(New<StreamShopPanel>())
{
    addChild(dayPanel);
    addChild(shopPanel);
}

void StreamWeekTab::Show()
{
    const std::size_t count = week->Days.Count() + 1;
    while (selectors.size() < count) {
        selectors.push_back(New<StreamSelector>());
        selectors.back()->OnClick = Bind<&StreamWeekTab::Choose>(this);
        addChild(selectors.back());
    }
    while (selectors.size() > count) {
        selectors.back()->RemoveFromParent();
        selectors.pop_back();
    }
    std::size_t next = 0;
    for (const auto& [id, day] : week->Days)
        selectors[next++]->Init(day);
    selectors[next]->Init(nullptr);

    const StreamDayDef* const first = week->DefaultDay();
    const bool isNew = std::exchange(shownWeek, week->ID) != week->ID;
    if (first && (chosenDay == 0 || (isNew && week->Active())))
        chosenDay = first->ID;
    const auto chosen = std::ranges::find_if(selectors, [this](const Ref<StreamSelector>& each) {
        return each->Day() ? each->Day()->ID == chosenDay : chosenDay == shop;
    });
    Choose(chosen == selectors.end() ? *selectors.front() : **chosen);
}

void StreamWeekTab::Hide()
{
    dayPanel->Clear();
    for (const Ref<StreamSelector>& selector : selectors)
        selector->Clear();
}

void StreamWeekTab::Choose(StreamSelector& selector)
{
    for (const Ref<StreamSelector>& each : selectors)
        each->SetSelected(each == &selector);
    StreamDayDef* const day = selector.Day();
    chosenDay = day ? day->ID : shop;
    dayPanel->SetVisible(day != nullptr);
    shopPanel->SetVisible(!day);
    if (day)
        dayPanel->Init(*day);
    else
        shopPanel->Init(*week);
    Place();
}

void StreamWeekTab::GoToDay(const StreamDayDef& day)
{
    for (const Ref<StreamSelector>& selector : selectors)
        if (selector->Day() == &day)
            return Choose(*selector);
}

void StreamWeekTab::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    Place();
}

void StreamWeekTab::Place()
{
    if (size.x <= 0)
        return;
    const float list = std::floor(size.x * listShare), high = size.y - 2 * edge, left = 2 * edge + list;
    const float each = std::floor((high + gap) / float(selectors.size())) - gap;
    float y = edge;
    for (const Ref<StreamSelector>& selector : selectors) {
        selector->SetPosition({edge, y});
        selector->Layout(list, each);
        y += each + gap;
    }
    dayPanel->SetPosition({left, edge});
    shopPanel->SetPosition({left, edge});
    dayPanel->Layout(size.x - left - edge, high);
    shopPanel->Layout(size.x - left - edge, high);
}

}
