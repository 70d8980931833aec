#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class CroppedConsolePortrait;
class UniformScaledGraphic;
}

namespace game
{

enum class AssignmentType;

// The contents and actions of a card.
struct ConsoleFamiliarEntry {
    std::string Name;
    std::int32_t FamiliarGraphicID = 0; // 0: nobody
    bool IsAway = false; // a familiar that is away can't work here
    std::optional<AssignmentType> Task; // mark in the corner

    // For a place to work, drawn behind the familiar: the hero, another picture, or the mark of what is done.
    std::int32_t PortraitID = 0;
    std::int32_t PictureID = 0;
    std::optional<AssignmentType> Place;

    // As prompts are written.
    std::string Note; // while it isn't selected
    std::string PressPrompt; // while it is
    std::string SkinPrompt;
    Callback<void()> OnPressed;
    Callback<void()> OnSkin;
};

// A familiar, or a place where one may work.
class ConsoleFamiliarCard : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 CardSize{180, 200};

    ConsoleFamiliarCard();
    base::Object& AsObject() override { return *this; }
    void Init(ConsoleFamiliarEntry entry); // again whenever something has changed
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return frame; }

private:
    void ShowPlace();
    void ShowPrompts();

    ConsoleFamiliarEntry entry;
    const Ref<engine::CroppedConsolePortrait> portrait;
    const Ref<engine::UniformScaledGraphic> picture;
    const Ref<engine::Drawable> familiar;
    Ref<engine::Drawable> frame, name;
    Ref<engine::UniformScaledGraphic> task;
    const Ref<engine::ConsoleButton> note, pressPrompt, skinPrompt;
    bool isSelected = false;
};

}
