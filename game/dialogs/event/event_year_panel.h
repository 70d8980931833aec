#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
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
    static std::string Describe(const HeroDef& hero); // his race and class, and whom he swaps with
    Hero* OwnHero() const; // the account's figure of the year's hero, or none

private:
    SpecialEventHandler* event = nullptr;
    std::int32_t yearIndex = 0;
};

// How much of a year is completed.
Ref<engine::ProgressBar> AddEventProgress(engine::Drawable& to, const Rect& area);
void ShowEventProgress(engine::ProgressBar& bar, const SpecialEventHandler& event, std::int32_t yearIndex);

}
