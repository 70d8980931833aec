#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

struct ConsoleSelectorEntry {
    std::int32_t GraphicID = -1;
    std::string Name;
    std::string Amount;
    std::optional<std::string> Prompt; // "[Y] Swap", or empty; unset: A, and B while it is entered
};

// A row of a ConsoleSelector: a picture in its frame, a name, below it an amount. It shines and prompts A while it is
// selected, B while it is entered. Both fade in and out.
class ConsoleSelectorRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class State : std::uint8_t { Plain, Selected, Entered };

    ConsoleSelectorRow();
    base::Object& AsObject() override { return *this; }
    void Init(const ConsoleSelectorEntry& entry);
    void Clear(); // before it goes back to its pool
    void Layout(std::int32_t width, std::int32_t height);
    engine::UniformScaledGraphic& Picture() const { return *picture; }
    Ref<engine::Drawable> Extra; // what else stands on the picture; Clear and Init remove it
    void SetState(State to);
    void SetPromptEnabled(bool to); // grey where A does nothing
    Callback<void()> OnFocused; // set by the list

    bool OnGamepadSelectionChanged(bool selected) override;
    const engine::Drawable* RingedPart() const override { return frame; }

private:
    void RemoveExtra();
    void Shine(float alpha);

    const Ref<engine::Drawable> area; // the row's full width: the gamepad finds rows below each other
    const Ref<engine::Drawable> band, ground, frame;
    const Ref<engine::UniformScaledGraphic> picture;
    const Ref<engine::Drawable> name, amount;
    const Ref<engine::ConsoleButton> prompt;
    bool hasOwnPrompt = false;
    engine::SimpleTween fading;
    State state = State::Plain;
    float shine = 0;
    Vector2 size;
};

}
