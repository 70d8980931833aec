/*
 * Places a week's clips in a grid inside a frame whose height follows the number of rows. Init
 * matches the day displays to the week's days and Layout then positions the visible ones, so
 * Layout is needed again after each Init. Whenever a picture turns out higher than the rows are,
 * DayGrew raises all rows together, lays out anew and tells the owner.
 */
#include "game/dialogs/stream/stream_clips_week_panel.h"

#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_clips_day_display.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"

namespace game
{

namespace
{

constexpr std::int32_t gap = 10;

}

StreamClipsWeekPanel::StreamClipsWeekPanel() : panel(New<StreamGenericContentPanel>())
{
    IsGamepadTraversible = true;
    addChild(panel);
}

void StreamClipsWeekPanel::Init(StreamWeekDef& shown)
{
    // Reset before the days are filled, because a picture that comes during their Init already
    // raises it again.
    rowHeight = 0;
    std::size_t count = 0;
    for (const auto& [id, day] : shown.Days) {
        if (count == days.size()) {
            days.push_back(New<StreamClipsDayDisplay>());
            days.back()->OnClipLoaded = Bind<&StreamClipsWeekPanel::DayGrew>(this);
            addChild(days.back());
        }
        // Days without a clip are filled too, so that a reused display drops the clip it had
        // before.
        days[count]->Init(*day);
        days[count++]->SetVisible(day->HasClip());
    }
    // Displays left over from a week with more days stay in the list for later use.
    for (; count < days.size(); ++count)
        days[count]->SetVisible(false);
}

void StreamClipsWeekPanel::Layout(std::int32_t to)
{
    width = to;
    panel->LayoutWidth(width);
    // A content width of 500 gives (500 - 20) / 3 = 160 for each clip. The fifth visible one has
    // index 4 and so stands in column 1 of row 1, at 170 from the left.
    const std::int32_t each = (panel->ContentWidth() - (columns - 1) * gap) / columns;
    std::int32_t shown = 0;
    for (const Ref<StreamClipsDayDisplay>& day : days) {
        if (!day->Visible())
            continue;
        day->Layout(each, rowHeight);
        day->SetPosition({float(panel->ContentX() + shown % columns * (each + gap)),
            float(panel->ContentY() + shown / columns * (rowHeight + gap))});
        ++shown;
    }
    const std::int32_t rows = (shown + columns - 1) / columns;
    // Four clips need (4 + 2) / 3 = 2 rows, with one gap between them. Without clips the sum would
    // be -10, hence the lower bound.
    panel->LayoutContentHeight(std::max(rows * (rowHeight + gap) - gap, 0));
}

float StreamClipsWeekPanel::Height() const
{
    return panel->Height();
}

void StreamClipsWeekPanel::DayGrew(StreamClipsDayDisplay& day)
{
    const auto height = std::int32_t(day.Height());
    // Rows grow but do not shrink until the next Init, so a lower picture changes nothing.
    if (height <= rowHeight)
        return;
    rowHeight = height;
    Layout(width);
    OnHeightChanged();
}

}
