#pragma once

#include "game/dialogs/dialog_panel.h"
#include "game/user/forward.h"

namespace engine
{
class ProgressBar;
}

namespace game
{

// A page about one year of a special event.
class EventYearPanel : public DialogPanel
{
public:
    void SetYear(SpecialEventHandler& event, std::int32_t yearIndex); // shown from the next Show on

protected:
    SpecialEventHandler& Event() const { return *event; }
    SpecialEventYearData& Year() const;
    std::int32_t YearIndex() const { return yearIndex; }

private:
    SpecialEventHandler* event = nullptr;
    std::int32_t yearIndex = 0;
};

// How much of a year is completed.
Ref<engine::ProgressBar> AddEventProgress(engine::Drawable& to, const Rect& area);
void ShowEventProgress(engine::ProgressBar& bar, const SpecialEventHandler& event, std::int32_t yearIndex);

}
