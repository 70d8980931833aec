#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/collections/favour_summary_list_item.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class ListFrame;
class ProgressRings;

// The collection of blessings, by the favor that buys them.
class BlessingOverviewSummaryHandler : public DataSummaryHandler
{
public:
    bool Disabled() const override; // until the tutorial is completed
    Symbol ReferenceName() const override { return "blessings"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void FillRow(FavourSummaryListItem& row, const FavorBlessings& blessings) const;

    std::vector<FavorBlessings> favors; // those that buy any
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::ConsoleScrollWindow<FavorBlessings, FavourSummaryListItem>> list;
    Ref<ListFrame> frame;
    Vector2 rowSize;
};

}
