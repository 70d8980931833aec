/*
 * Lists progress bars as rows of a scroll window that borrows its row objects from a pool. Items
 * can be set before the box has a size: they are stored, and rows are built once Layout has found
 * a width. Each row's height is measured beforehand on a spare bar that is never added as a child,
 * and FillRow later gives the borrowed row the same size.
 */
#include "game/dialogs/collections/progress_bar_list_box.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float barHeight = 32, rowGap = 24, padding = 24; // at full size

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
    // Before the first Layout barWidth is 0 and no bar can be measured, so the items wait until
    // Layout shows them.
    if (barWidth > 0)
        ShowItems();
}

void ProgressBarListBox::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    const float scale = DataSummaryUtils::ElementScale(1);
    const auto margin = std::int32_t(padding * scale);
    list->SetPosition({float(margin), float(margin)});
    list->Layout(width - 2 * margin, height - 2 * margin, 1, {0, std::floor(rowGap * scale)});
    // At scale 1 a box 500 wide has a margin of 24 and a list of 452, from which the scroll bar's
    // width still goes off.
    barWidth = width - 2 * margin - list->ScrollBarWidth();
    ShowItems();
    list->SetScrollPercent(0, true);
}

void ProgressBarListBox::ShowItems()
{
    list->Clear();
    for (const ProgressBarData& item : items) {
        measured->Init(item);
        measured->SetSize(float(barWidth), barHeight * DataSummaryUtils::ElementScale(1));
        list->AddItem(item, barWidth, std::int32_t(measured->Height()));
    }
    list->ScrollPane().EnsureScrollPositionValid(); // the list may have become shorter
}

void ProgressBarListBox::FillRow(Row& row, const ProgressBarData& data)
{
    // Set on each fill, before Init, because a pooled row may have shown another item.
    row.ShowRaw = ShowRaw;
    row.Init(data);
    row.SetSize(float(barWidth), barHeight * DataSummaryUtils::ElementScale(1));
}

}
