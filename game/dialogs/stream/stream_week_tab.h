#pragma once

#include "base/subscriptions.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"

namespace game
{

class StreamChallengesPanel;
class StreamDayPanel;
class StreamSelector;
class StreamShopPanel;

// A week of the programme: its days, challenges and shop on the left, and what is chosen there.
class StreamWeekTab : public DialogPanel
{
public:
    StreamWeekTab();
    void Init(StreamWeekDef& shown) { week = &shown; } // before each Show
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    void GoToDay(const StreamDayDef& day);
    void BeginAnew() { shownWeek = 0; } // a running week will show its active day
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // what is chosen
    engine::IGamepadElement* FirstOfPage() const; // an answer, a ware; or none
    void Choose(StreamSelector& selector);
    bool ClaimReward(); // of the day that is shown; false: none is waiting

private:
    void Place();
    std::int32_t NumberOf(const StreamSelector&) const;

    Ref<StreamWeekDef> week;
    std::vector<Ref<StreamSelector>> selectors; // the last one is the shop's, before it may stand the challenges'
    Ref<StreamDayPanel> dayPanel;
    Ref<StreamChallengesPanel> challengesPanel;
    Ref<StreamShopPanel> shopPanel;
    std::int32_t chosen = 0; // a day, or 0: none yet. Stays from week to week, and when the data come anew
    std::int32_t shownWeek = 0;
    std::int32_t shownToday = 0; // the week's active day
    Vector2 size;
};

}
