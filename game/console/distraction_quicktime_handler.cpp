/*
 * Lets a gamepad catch distractions with the right trigger and a face button. Each distraction
 * gets a prompt with a random button, hung on its graphic; a new press is checked against all
 * prompts, and the distraction's click event takes its prompt away again.
 */
#include "game/console/distraction_quicktime_handler.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/looks_random.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/visuals/background/distraction.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr std::array faceButtons{GamepadButton::A, GamepadButton::B, GamepadButton::X, GamepadButton::Y};
constexpr float below = 20, shakeReach = 5, shakeTime = 0.35f;
constexpr float threeSwings = 6 * std::numbers::pi_v<float>;

}

void DistractionQuicktimeHandler::GenerateQuicktime(Distraction& distraction)
{
    const auto prompt = New<Prompt>();
    prompt->distraction = &distraction;
    // A part of 0.6 gives 0.6 * 4 = 2.4, so index 2, which is X.
    prompt->button = faceButtons[std::size_t(engine::LooksPart() * float(faceButtons.size()))];
    prompt->node = New<engine::ConsoleButton>();
    prompt->node->Init(
        engine::ConsoleButtonData(std::vector{GamepadButton::RightTrigger, prompt->button}, "$ + $", "Zhavarr26", 40));
    prompt->node->Layout();
    engine::Drawable& graphic = distraction.Graphic();
    // A mirrored graphic would mirror the prompt too, so it is mirrored back. It then extends to
    // the other side of its position: a width of 60 needs x = 30 instead of -30 to stay centred.
    const bool mirrored = graphic.ScaleX() < 0;
    prompt->x = (mirrored ? 1 : -1) * prompt->node->Width() / 2;
    prompt->node->SetScaleX(mirrored ? -1 : 1);
    prompt->node->SetPosition({prompt->x, below});
    prompt->node->SetVisible(visible);
    graphic.addChild(prompt->node);
    prompts.push_back(prompt);
    distraction.OnClickedEvent.Add(Bind(this, [this, &distraction] { RemoveQuicktime(distraction); }));
}

void DistractionQuicktimeHandler::RemoveQuicktime(Distraction& distraction)
{
    std::erase_if(prompts, [&](const Ref<Prompt>& prompt) {
        // Prompts whose distraction no longer exists go as well.
        if (prompt->distraction && prompt->distraction.Get() != &distraction)
            return false;
        prompt->shaking.Stop();
        prompt->node->RemoveFromParent();
        return true;
    });
}

void DistractionQuicktimeHandler::SetVisible(bool to)
{
    visible = to;
    for (const Ref<Prompt>& prompt : prompts)
        prompt->node->SetVisible(visible);
}

void DistractionQuicktimeHandler::Clear()
{
    held.Clear();
}

bool DistractionQuicktimeHandler::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Add tells whether the button is new, so a repeated Down doesn't try the catch again.
    if (mode == engine::GamepadButtonMode::Up)
        held.Remove(button);
    else if (mode == engine::GamepadButtonMode::Down && held.Add(button))
        CheckQuicktimes();
    return held.Contains(GamepadButton::RightTrigger);
}

void DistractionQuicktimeHandler::CheckQuicktimes()
{
    if (!held.Contains(GamepadButton::RightTrigger))
        return;
    // Goes over a copy, since a click may remove prompts from the list during the loop.
    for (const Ref<Prompt>& prompt : std::vector(prompts)) {
        Distraction* const distraction = prompt->distraction;
        if (!distraction || !held.Contains(prompt->button))
            continue;
        if (!distraction->SimulateClick())
            prompt->shaking.Init(
                Bind<&Prompt::Shake>(prompt.Get()), engine::SimpleTween::EaseLinear, 0, threeSwings, shakeTime);
    }
}

// The angle runs from 0 to 6 pi: three swings of up to 5 to each side, ending at x again, where
// the sine is 0.
void DistractionQuicktimeHandler::Prompt::Shake(float angle)
{
    node->SetX(x + shakeReach * std::sin(angle));
}

}
