#pragma once

#include "game/dialogs/event/event_year_panel.h"

namespace game
{

class ConsoleHeroDisplayBox;
class ConsoleHeroInfoStatsDisplay;
class EventDescriptionBox;
class EventHeroFeatures;

// The hero of a year as the menu's heroes look, what is new with him, and his story.
class ConsoleEventValdrunPanel : public EventYearPanel
{
public:
    ConsoleEventValdrunPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    const Ref<engine::Drawable> title;
    const Ref<ConsoleHeroInfoStatsDisplay> scores;
    const Ref<ConsoleHeroDisplayBox> card;
    const Ref<EventHeroFeatures> features;
    const Ref<EventDescriptionBox> biography;
};

}
