#pragma once

#include "game/dialogs/event/event_year_panel.h"

namespace game
{

class EventYearChoiceOption;

// The first page of an event with several years: the latest one, and those before it.
class EventYearChoicePanel : public EventYearPanel
{
public:
    EventYearChoicePanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    Callback<void(std::int32_t yearIndex)> OnChosen;

private:
    void Chosen(std::int32_t yearIndex) { OnChosen(yearIndex); }

    std::vector<Ref<EventYearChoiceOption>> options; // the first year first
};

}
