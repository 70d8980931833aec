#include "game/dialogs/collections/progress_bar_list_box.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"

namespace game
{

namespace
{

constexpr std::int32_t barHeight = 32, rowGap = 16;
constexpr std::int32_t padding = 24;

}

// Gamepads find the list only if its rows are elements.
class ProgressBarListBox::Row : public LabelledProgressBar, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }
};

ProgressBarListBox::ProgressBarListBox()
    : frame(engine::AddPanel(*this, "BGStandard")),
      list(New<engine::ConsoleScrollWindow<ProgressBarData, Row>>()),
      measured(New<LabelledProgressBar>())
{
    IsGamepadTraversible = true;
    list->LendFromPool(Bind<&ProgressBarListBox::FillRow>(this));
    list->SnaplessScroll = true;
    list->Reactive = true;
    addChild(list);
}

void ProgressBarListBox::SetItems(std::vector<ProgressBarData> to)
{
    items = std::move(to);
    if (barWidth > 0)
        ShowItems();
}

void ProgressBarListBox::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    list->SetPosition({padding, padding});
    list->Layout(width - 2 * padding, height - 2 * padding, 1, {0, rowGap});
    barWidth = width - 2 * padding - list->ScrollBarWidth();
    ShowItems();
    list->SetScrollPercent(0, true);
}

void ProgressBarListBox::ShowItems()
{
    list->Clear();
    for (const ProgressBarData& item : items) {
        measured->Init(item);
        measured->SetSize(float(barWidth), barHeight);
        list->AddItem(item, barWidth, std::int32_t(measured->Height()));
    }
}

void ProgressBarListBox::FillRow(Row& row, const ProgressBarData& data)
{
    row.ShowRaw = ShowRaw;
    row.Init(data);
    row.SetSize(float(barWidth), barHeight);
}

}
