#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A title and a time that counts down. Its owner updates it.
class EventTimerDisplay : public engine::Drawable
{
public:
    EventTimerDisplay();
    void Init(OstvarsGameController* controller, std::int32_t secondsLeft);
    virtual void Update(float elapsed); // game time of the controller's party
    void Layout();
    void ForceWidth(std::int32_t width);

protected:
    explicit EventTimerDisplay(std::string_view titleText);

private:
    void ShowTime();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> text;
    bool isTitleAbove = false;
    OstvarsGameController* controller = nullptr;
    std::int32_t timeRemaining = 0;
    float timeFraction = 0; // of the running second
};

}
