#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionEventPanel;

// One run of a yearly event: what it had, and what the player has done of it.
struct EventYear {
    std::int32_t Year = 1;
    HeroDef* Hero = nullptr; // or none
    std::int32_t GraphicID = 0;
    std::vector<std::int32_t> AdventureIDs;
    std::vector<std::int32_t> CompletedAdventureIDs;
    std::vector<std::int32_t> AchievementIDs;

    std::int32_t HighestArea() const; // the highest that the player completed in one of its adventures
    CompletionSummaryData Progress() const; // of adventures and achievements
    bool IsComplete() const; // never, if there was nothing to do
    bool IsHeroRecruited() const;
};

// The collection of one event, year by year.
class EventSummaryHandler : public DataSummaryHandler
{
public:
    explicit EventSummaryHandler(std::int32_t eventID) : eventID(eventID) { }
    std::int32_t EventID() const { return eventID; }
    std::int32_t GraphicID() const { return graphicID; } // its lettering
    const std::vector<EventYear>& Years() const { return years; }
    std::int32_t YearsCompleted() const;
    std::int32_t GetHeroYear(const HeroDef& hero) const; // 0: he came with none

    Symbol ReferenceName() const override;
    std::string PanelName() const override { return name; }
    std::string ShortName() const override { return name; }
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;
    void ReadData(const Json& own) override; // this event's part of the record
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    const std::int32_t eventID;
    std::string name;
    std::int32_t graphicID = 0;
    std::vector<EventYear> years; // the first one first
    Ref<CollectionEventPanel> page; // from its first opening on
};

}
