#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleAdventureRewardsPanel;
class ConsoleGoldToBlessingDisplay;
class ConsoleHoldPrompt;

// The consequences of completing the adventure now. A does it, held for a second.
class ConsoleAdventureCompletePanel : public engine::Drawable
{
public:
    ConsoleAdventureCompletePanel();
    void Init(OstvarsGameController& controller);
    void SetForced(bool to); // true: the player must complete the adventure
    void Layout(float width, float height);
    void Update(); // the gold grows on while it is shown
    void Stop(); // the panel is hidden, perhaps with A still held
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    bool RefusesAll(); // while it is forced; its warning flashes

private:
    bool MustGoOn() const;
    void ShowAmounts();
    void ShowWarning();
    void Arrange();
    void Flash();
    void Complete();

    const Ref<engine::Drawable> glow, frame, title, line, consequences, owned, basedOn;
    const Ref<ConsoleGoldToBlessingDisplay> conversion;
    const Ref<engine::Drawable> gain;
    const Ref<ConsoleAdventureRewardsPanel> rewards;
    const Ref<engine::Drawable> warning;
    const Ref<ConsoleHoldPrompt> complete;
    const Ref<engine::ConsoleButton> viewMap;
    OstvarsGameController* controller = nullptr;
    Quad shownGold;
    Vector2 size;
    bool isForced = false;
    engine::SimpleTween flash;
};

}
