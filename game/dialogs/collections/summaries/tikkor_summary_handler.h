#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/collections/tikkor_core_box.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class ListFrame;
class ProgressRings;

// The collection of automation cores, with the best that each of them did. The server keeps that.
class TikkorSummaryHandler : public DataSummaryHandler
{
public:
    TikkorSummaryHandler();
    Symbol ReferenceName() const override { return "tikkor"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void Refresh() override;
    void ReadData(const Json& all) override;
    Json SaveData() const override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void FillRow(TikkorCoreBox& row, const CoreRecord& record) const;

    std::vector<CoreRecord> cores;
    Ref<ProgressRings> rings; // from the page's first opening on
    Ref<engine::ConsoleScrollWindow<CoreRecord, TikkorCoreBox>> list;
    Ref<ListFrame> frame;
    Vector2 rowSize;
};

}
