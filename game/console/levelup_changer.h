#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/console/fading_popup.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// The bumpers change how many levels X buys; this tells the new number for two seconds.
class LevelupChanger : public FadingPopup
{
public:
    explicit LevelupChanger(OstvarsGameScreen&);
    void ChangeLevelAmount(std::int32_t direction);
    static std::string NameOf(std::int32_t amount); // "x10"

private:
    void ShowAmount(std::int32_t amount);

    OstvarsGameScreen& screen;
    const Ref<engine::Drawable> panel;
    const Ref<engine::ConsoleButton> line;
    engine::SimpleTimer hideTimer;
};

}
