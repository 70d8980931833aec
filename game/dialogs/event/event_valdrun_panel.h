#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/dialogs/event/event_year_panel.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class EventContentDisplay;
class EventUpgradeDisplay;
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
    Ref<EventContentDisplay> equipment;
    Ref<engine::UniformScaledGraphic> chest;
    HoverTip chestTip;
    Ref<EventUpgradeDisplay> specializations;
    Ref<EventUpgradeDisplay> upgrades;
};

}
