#pragma once

#include "game/dialogs/event/event_year_panel.h"

namespace game
{

class EventHeroFeatures;
class HeroInfoStatsDisplay;
class LargeHeroDisplayBox;

// The hero of a year, and what is new with him.
class EventValdrunPanel : public EventYearPanel
{
public:
    EventValdrunPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    Ref<HeroInfoStatsDisplay> scores;
    Ref<LargeHeroDisplayBox> card;
    Ref<EventHeroFeatures> features;
};

}
