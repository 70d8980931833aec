#pragma once

#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class EventSummaryHandler;
class ListFrame;
class ProgressRings;
class SummaryBoxItem;

// The collection of events. It has no box among the others, but counts with them, and heroes tell where they came from.
class EventOverviewHandler : public DataSummaryHandler
{
public:
    EventOverviewHandler();
    // The event and year that brought him, none and 0.
    static std::pair<EventSummaryHandler*, std::int32_t> FindEventHeroOrigin(const HeroDef& hero);

    bool Disabled() const override; // until the tutorial is completed
    Symbol ReferenceName() const override { return "event"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;
    void ReadData(const Json& all) override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void Fill();
    void FillTile(SummaryBoxItem& box, const Ref<EventSummaryHandler>& event);

    std::vector<Ref<EventSummaryHandler>> events; // in the order of the server
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::ConsoleScrollWindow<Ref<EventSummaryHandler>, SummaryBoxItem>> list;
    Ref<ListFrame> frame;
    Ref<engine::SingleSort> sort;
    StatPanel* shownOn = nullptr; // opens an event's page
    Vector2 tileSize;
};

}
