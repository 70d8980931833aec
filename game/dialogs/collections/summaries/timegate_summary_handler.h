/*
 * Declares the category "timegate", which holds one record per hero and a page that shows them
 * all.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/collections/valdrun_timegate_box.h"
#include "game/user/completion/data_summary_handler.h"

#include <map>

namespace game
{

class ListFrame;
class TextBox;

// The collection of time gates, hero by hero. Heroes who are always there have none.
class TimegateSummaryHandler : public DataSummaryHandler
{
public:
    TimegateSummaryHandler();
    // Derived from the records instead of a stored flag: the category unlocks as soon as ReadData
    // has kept one hero.
    bool Disabled() const override { return dataByHero.empty(); }
    Symbol ReferenceName() const override { return "timegate"_sym; }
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
    void FillBox(ValdrunTimegateBox& box, const TimegateData& data) const;

    // Holds only heroes with a record; Fill makes blank entries for the others.
    std::map<std::int32_t, TimegateData> dataByHero; // by id
    Ref<TextBox> summary; // from the page's first opening on
    Ref<engine::ConsoleScrollWindow<TimegateData, ValdrunTimegateBox>> list;
    Ref<ListFrame> frame;
    Ref<engine::SingleSort> sort;
    // Set by LayoutStatPanel for Fill and FillBox. Fill does nothing while the width is not above
    // 0.
    Vector2 boxSize;
};

}
