#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleHoverButton;

// The tabs of the console's menu, between the prompts of the bumpers that switch them, and the B that leads back. The
// selected one stands in the middle, the others go round it, so with few tabs names repeat.
class ConsoleModalMenuSelector : public engine::Drawable
{
public:
    static constexpr float StripHeight = 64;

    ConsoleModalMenuSelector();
    void SetTabs(std::vector<std::string> tabs, std::int32_t selected);
    void Layout(float width);
    void SetEnabled(bool to); // else its prompts are grey, and nobody can click a tab
    void ShowBack(bool to); // else what the stick and B do inside the page
    Callback<void(std::int32_t)> OnSelected; // by the player
    // Uses the bumpers, also while the tabs slide.
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void Shift(std::int32_t by);
    void Place(float beyond);
    ConsoleHoverButton& TabAt(std::int32_t offset); // from the selected one

    const Ref<engine::Drawable> window, strip, leftFade, rightFade;
    const Ref<engine::ConsoleButton> leftBump, rightBump, back, browse;
    std::vector<std::string> names;
    std::int32_t selected = 0;
    std::vector<Ref<ConsoleHoverButton>> tabs; // the used tabs come first
    std::size_t used = 0;
    engine::SimpleTween sliding;
    float width = 0;
};

}
