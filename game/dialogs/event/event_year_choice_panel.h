#pragma once

#include "engine/ui/forward.h"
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
    void Layout(std::int32_t, std::int32_t) override { } // its size is fixed
    Callback<void(std::int32_t yearIndex)> OnChosen;

private:
    void Chosen(std::int32_t yearIndex) { OnChosen(yearIndex); }
    Ref<EventYearChoiceOption> MakeOption(std::int32_t yearIndex);

    Ref<EventYearChoiceOption> latest;
    const Ref<engine::ScrollWindow<std::int32_t, EventYearChoiceOption>> earlier; // the first year stands at the bottom
};

}
