/*
 * Declares the panel for one event, which reads its years through a reference to the event's
 * handler, so the handler must outlive the panel.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/forward.h"
#include "game/names.h"

namespace game
{

class EventSummaryHandler;
class EventYearRow;
class ListFrame;
class ProgressRings;

// An event's lettering, and its years.
class CollectionEventPanel : public engine::Drawable
{
public:
    explicit CollectionEventPanel(const EventSummaryHandler& event); // its owner
    void ShowProgress();
    void Layout(std::int32_t width, std::int32_t height);

private:
    void FillRow(EventYearRow& row, const std::int32_t& year) const;

    const EventSummaryHandler& event;
    Ref<ProgressRings> rings;
    Ref<engine::UniformScaledGraphic> lettering;
    Ref<engine::ConsoleScrollWindow<std::int32_t, EventYearRow>> list; // from year 1 on
    Ref<ListFrame> frame;
    // Set in Layout before the list gets its items, because FillRow reads it.
    Vector2 rowSize;
};

}
