/*
 * Shows an event's progress rings, its lettering and a scrolling list with a row for each year.
 * Layout does the main work: it places everything, then fills the list with year numbers, which
 * FillRow turns back into the event's data. ShowProgress updates only the rings.
 */
#include "game/dialogs/collections/collection_event_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/event_year_row.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/game_text.h"

#include <numeric>

namespace game
{

namespace
{

constexpr float rowHeight = 140; // at full size
constexpr Vector2 letteringSize{390, 110};

}

CollectionEventPanel::CollectionEventPanel(const EventSummaryHandler& event)
    : event(event),
      rings(New<ProgressRings>()),
      list(New<engine::ConsoleScrollWindow<std::int32_t, EventYearRow>>()),
      frame(New<ListFrame>(*list))
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add("valdruns_recruited"_sym, game::Text("collections_event_valdruns_desc"_sym, "Valdruns Recruited"));
    rings->Add("completed_years"_sym, game::Text("collections_event_years_desc"_sym, "Years Completed"));
    lettering = engine::AddIcon(*this, "", letteringSize);
    lettering->SetGraphicByID(event.GraphicID());
    list->LendFromPool(Bind<&CollectionEventPanel::FillRow>(this));
    list->SnaplessScroll = true;
    list->Reactive = true;
    addChild(frame);
}

void CollectionEventPanel::ShowProgress()
{
    rings->Update(event, true); // nothing of it is sold
}

void CollectionEventPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    const Rect area = rings->Layout(width, height);
    lettering->SetSize(letteringSize.x * scale, letteringSize.y * scale, 2);
    // Centred in the space above the list: if that is 150 high and the lettering 110, it starts at
    // 20. The size has to be set first, as MaxHeight is read here.
    lettering->SetPosition({area.x, std::floor((area.y - lettering->MaxHeight()) / 2)});
    rowSize = {frame->Layout(area), std::floor(rowHeight * scale)};
    // The items are numbers counted from 1, so three years give 1, 2, 3.
    std::vector<std::int32_t> years(event.Years().size());
    std::iota(years.begin(), years.end(), 1);
    list->SetItems(years, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    list->SetScrollPercent(0, true);
}

void CollectionEventPanel::FillRow(EventYearRow& row, const std::int32_t& year) const
{
    // Year 1 is at index 0. A number without a year would make at() throw.
    row.Init(event.Years().at(std::size_t(year) - 1));
    row.Layout(rowSize.x, rowSize.y);
}

}
