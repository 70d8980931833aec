#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/collections/season_item.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class ListFrame;
class ProgressRings;

// The seasons that the player took part in. Nothing in the game makes one yet.
class SeasonSummaryHandler : public DataSummaryHandler
{
public:
    SeasonSummaryHandler();
    bool Disabled() const override;
    void SetDisabled(bool) override { }
    Symbol ReferenceName() const override { return "season"_sym; }
    std::string PanelName() const override { return "Seasons Completed"; }
    std::string ShortName() const override { return "Seasons"; }
    std::string Description() const override { return "$amount Season Progress"; }
    SummaryBoxLook BoxLook() const override;

    void ReadData(const Json& all) override; // keeps the seasons that it doesn't tell
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void FillRow(SeasonItem& row, const SeasonData& season) const;

    Dictionary<std::int32_t, SeasonData> seasonsByID;
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::ConsoleScrollWindow<SeasonData, SeasonItem>> list;
    Ref<ListFrame> frame;
    Vector2 rowSize;
};

}
