#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/console/fading_popup.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// The formation's damage below it, and which button changes what it counts. UIController adds and places it.
class ConsoleDPSPrompt : public FadingPopup
{
public:
    ConsoleDPSPrompt();
    void Init(Formation&);
    void Layout(std::int32_t width, std::int32_t height);
    void UpdateMode(); // the formation counts something else
    float Height() const override;

private:
    void Changed() { UpdateMode(); }

    Formation* formation = nullptr;
    const Ref<engine::Drawable> damage;
    const Ref<engine::ConsoleButton> hint;
    base::Subscriptions listen;
};

}
