#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/names.h"

namespace game
{

// Bars that scroll in a frame.
class ProgressBarListBox : public engine::Drawable
{
public:
    ProgressBarListBox();
    void SetItems(std::vector<ProgressBarData> items);
    void Layout(std::int32_t width, std::int32_t height);
    bool ShowRaw = false; // for items set from now on

private:
    class Row;
    void FillRow(Row& row, const ProgressBarData& data);
    void ShowItems();

    Ref<engine::Drawable> frame;
    Ref<engine::ConsoleScrollWindow<ProgressBarData, Row>> list;
    Ref<LabelledProgressBar> measured; // measures the height of each bar
    std::vector<ProgressBarData> items;
    std::int32_t barWidth = 0;
};

}
