/*
 * Lists the weeks that have clips in a scrolling window, whose entries hold week ids and borrow
 * their panels from a pool. Init picks the weeks, and Layout has to follow it, because there each
 * entry gets its height from a spare panel filled for measuring. When a picture makes a lent panel
 * higher, WeekGrew starts a timer and PlaceWeeks then corrects the heights.
 */
#include "game/dialogs/stream/stream_clips_tab.h"

#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_clips_week_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t margin = 10, edge = 4, spacing = 4;

}

StreamClipsTab::StreamClipsTab()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      noClips(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center"})),
      weeks(New<Weeks>())
{
    IsGamepadTraversible = true;
    background->SetNineRect(CenterNineRect);
    background->SetPosition({margin, margin});
    weeks->LendFromPool(Bind<&StreamClipsTab::FillWeek>(this), &StreamClipsTab::ClearWeek);
    weeks->SetPosition({margin + edge, margin + edge});
    addChild(weeks);
}

void StreamClipsTab::Init(StreamDef& shown)
{
    // The old entries go before the stream changes, because their ids are looked up in the stream
    // they came from.
    weeks->Clear();
    stream = &shown;
    for (const auto& [id, week] : stream->Weeks)
        if (week->HasDayClip())
            weeks->AddItem(id);
    noClips->SetVisible(weeks->ItemCount() == 0);
    // The time is that of the first week, so without weeks there is none to read and the text
    // stays as it was.
    if (!stream->Weeks.IsEmpty())
        engine::ChangeText(*noClips,
            game::Text("check_back_for_highlights"_sym, "Check back after $time for vote related episode highlights!",
                {{"$time",
                    engine::Utils::TimeUntilToWeekdayMonthDay(
                        float((*stream->Weeks.begin()).value->TimeToStream()))}}));
}

void StreamClipsTab::Clear()
{
    // Stopped first, so that no delayed placing runs for a list that has been emptied.
    placing.Stop();
    weeks->Clear();
    stream = nullptr;
}

void StreamClipsTab::Layout(std::int32_t width, std::int32_t height)
{
    const std::int32_t wide = width - 2 * margin, high = height - 2 * margin;
    background->SetWidth(float(wide));
    background->SetHeight(float(high));
    // A width of 600 and a scroll bar of 16 leave 600 - 20 - 8 - 16 = 556 for a week.
    itemWidth = wide - 2 * edge - weeks->ScrollBarWidth();
    // Pictures that haven't come yet add their height later.
    const Ref<StreamClipsWeekPanel> measure = New<StreamClipsWeekPanel>();
    for (auto* const entry : weeks->ScrollPane().Items()) {
        // The first Layout gives the width, which the panel needs if a picture comes during Init;
        // the second places the days that Init has just shown or hidden.
        measure->Layout(itemWidth);
        measure->Init(*stream->Weeks.Get(entry->Data()));
        measure->Layout(itemWidth);
        entry->SetWidth(float(itemWidth));
        entry->SetHeight(measure->Height());
    }
    weeks->Layout(wide - 2 * edge, high - 2 * edge, 1, {spacing, spacing});
    noClips->SetTextAreaWidth(float(width - 2 * margin));
    noClips->SetPosition({margin, (float(height) - noClips->TextHeight()) / 2});
}

void StreamClipsTab::FillWeek(StreamClipsWeekPanel& panel, const std::int32_t& week)
{
    // Bound before Init, or growth during Init would go unnoticed.
    panel.OnHeightChanged = Bind<&StreamClipsTab::WeekGrew>(this);
    panel.Layout(itemWidth);
    panel.Init(*stream->Weeks.Get(week));
    panel.Layout(itemWidth);
}

void StreamClipsTab::ClearWeek(StreamClipsWeekPanel& panel)
{
    // A panel back in the pool must not report to the tab any more.
    panel.OnHeightChanged = nullptr;
}

// Pictures that are known come while the list still asks for their week.
void StreamClipsTab::WeekGrew()
{
    // Waiting for the next pass keeps the heights from changing while the list is still filling
    // its entries.
    placing.Start(0, Bind<&StreamClipsTab::PlaceWeeks>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void StreamClipsTab::PlaceWeeks()
{
    // An entry without a panel at the moment keeps the height that Layout measured for it.
    for (auto* const entry : weeks->ScrollPane().Items())
        if (const StreamClipsWeekPanel* const panel = entry->Clip())
            entry->SetHeight(panel->Height());
    weeks->Refresh();
}

}
