#pragma once

#include "base/subscriptions.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"

namespace game
{

class StreamDayPanel;
class StreamSelector;
class StreamShopPanel;

// A week of the programme: its days and its shop on the left, and what is chosen there.
class StreamWeekTab : public DialogPanel
{
public:
    StreamWeekTab();
    void Init(StreamWeekDef& shown) { week = &shown; } // before each Show
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    void GoToDay(const StreamDayDef& day);

private:
    void Choose(StreamSelector& selector);
    void Place();

    Ref<StreamWeekDef> week;
    std::vector<Ref<StreamSelector>> selectors; // the last one is the shop's
    Ref<StreamDayPanel> dayPanel;
    Ref<StreamShopPanel> shopPanel;
    std::int32_t chosenDay = 0; // 0: none yet, −1: the shop. Stays from week to week, and when the data come anew
    std::int32_t shownWeek = 0;
    Vector2 size;
};

}
