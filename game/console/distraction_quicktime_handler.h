#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// Catches passers-by with a gamepad, which can't point at them: each shows two buttons, and both together catch it.
// Owned by the battle's screen.
class DistractionQuicktimeHandler : public base::Object
{
public:
    void GenerateQuicktime(Distraction&);
    void RemoveQuicktime(Distraction&); // clicked, or gone
    // While the trigger is held, the other buttons catch passers-by and do nothing else: true.
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);
    void SetVisible(bool); // false while something else takes the buttons
    void Clear(); // buttons let go under a dialog aren't held

private:
    struct Prompt : base::Object {
        Weak<Distraction> distraction;
        engine::GamepadButton button;
        Ref<engine::ConsoleButton> node;
        engine::SimpleTween shaking;
        float x = 0;
        void Shake(float angle);
    };

    void CheckQuicktimes();

    std::vector<Ref<Prompt>> prompts;
    Set<engine::GamepadButton> held;
    bool visible = true;
};

}
