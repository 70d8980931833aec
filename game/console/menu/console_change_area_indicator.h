#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/console/console_area_change.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class ConsoleButton;
class ConsoleProgressBar;
}

namespace game
{

// Shows how long the stick that leads to another area has been held, and where it leads; otherwise whether the party
// goes on by itself. Its owner calls Update in each pass.
class ConsoleChangeAreaIndicator : public engine::Drawable
{
public:
    explicit ConsoleChangeAreaIndicator(OstvarsGameController&);
    void Layout(std::int32_t width, float scale);
    void Update(float elapsed);

private:
    // What the texts depend on. They are only written when it changes.
    struct State {
        AreaStep Direction{};
        std::int32_t AreasBack = 0;
        bool TriggerHeld = false, GoesOn = false, HasOtherAreas = false;
        bool operator==(const State&) const = default;
    };
    void AddFamiliarSlot();
    void WriteTexts(const State&);
    void PlaceHints();

    OstvarsGameController& controller;
    const Ref<engine::ConsoleProgressBar> bar;
    const Ref<engine::ConsoleButton> press, hint; // below the bar: what pressing and pushing the stick do
    float barLeft = 0;
    Ref<FamiliarSlot> familiarSlot; // only if the rules allow it: its familiar lets the party go on
    std::optional<State> shown;
};

}
