#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionJournalPanel;

// The stories of one adventure's areas. The server sends them once, when the page first opens, which needs the
// completed adventure.
class JournalSummaryHandler : public DataSummaryHandler
{
public:
    explicit JournalSummaryHandler(AdventureDef& adventure);
    bool Disabled() const override;
    Symbol ReferenceName() const override { return "journal"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;
    float GetProgress(bool premium) const override; // the campaign's progress

    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel&, bool) override { } // each layout fills it
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    void Load();
    void Loaded(const Json& answer);

    Ref<AdventureDef> adventure; // campaigns make theirs anew when definitions are read again
    std::optional<Dictionary<std::int32_t, Ref<CinematicDef>>> scenes; // by area
    bool isLoading = false;
    Ref<CollectionJournalPanel> page; // from its first opening on
};

}
