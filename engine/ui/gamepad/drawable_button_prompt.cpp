/*
 * Joins an icon and a ring that fills while a button is held, behind the DrawableButtonPrompt
 * interface. Init builds the icon and centres the circle on it, so it has to come before a hold,
 * which takes its size from that icon. StartHold and StopHold also add and remove the listener for
 * a change of focus. Whether the icon is grey depends on the caller's wish and on the button that
 * GamepadInput ignores.
 */
#include "engine/display/drawable_button_prompt.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/button_press_circle.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"

namespace engine
{

class ConsoleButtonPrompt : public DrawableButtonPrompt
{
public:
    ConsoleButtonPrompt() : circle(New<ButtonPressCircle>()), icon(New<ConsoleButton>())
    {
        SetMouseEnabled(false);
        SetMouseChildren(false);
        addChild(circle);
        addChild(icon);
        // The ignored button changes without a call to this prompt, so the grey must follow the
        // event.
        GamepadManager::Instance().EventDispatcher.IgnoredButtonChanged.Add(
            Bind<&ConsoleButtonPrompt::ShowEnabled>(this));
    }

    void Init(GamepadButton to, std::int32_t toHeight) override
    {
        // The same button at the same height keeps its icon and the state of its ring.
        if (button == to && height == toHeight)
            return;
        button = to;
        height = toHeight;
        icon->Init(ConsoleButtonData(button, "$", "Zhavarr20", height));
        const UniformScaledGraphic& embed = *icon->GetEmbed(0);
        circle->SetPosition(embed.Position() + Vector2{embed.MaxWidth(), embed.MaxHeight()} / 2);
        ShowRing();
        ShowEnabled();
    }
    void SetEnabled(bool to) override
    {
        enabled = to;
        ShowEnabled();
    }
    void SetNeedsHold(bool to) override
    {
        // The ring is drawn again only when the value really changes.
        if (std::exchange(needsHold, to) != to)
            ShowRing();
    }

    void StartHold(Callback<void()> full, bool onRepeat) override
    {
        GamepadManager& gamepads = GamepadManager::Instance();
        // A running or finished circle isn't started again, which also keeps the listener from
        // being added twice. A hold that goes on from an earlier press counts only with onRepeat.
        if (circle->IsActive() || circle->IsFinished || (gamepads.IsRepeatedButtonHold() && !onRepeat))
            return;
        // After a change of focus another element hears of the release.
        gamepads.EventDispatcher.ChangeFocus.Add(Bind<&ConsoleButtonPrompt::StopHold>(this));
        circle->Start(icon->GetEmbed(0)->MaxWidth(), std::move(full));
    }
    void StopHold() override
    {
        GamepadManager::Instance().EventDispatcher.ChangeFocus.Remove(Bind<&ConsoleButtonPrompt::StopHold>(this));
        circle->Stop();
    }
    void ResetHold() override
    {
        // Stopping first takes the focus listener away as well; Reset alone would leave it.
        StopHold();
        circle->Reset();
    }

private:
    // Also grey while a press would be taken for the second one of a double press.
    void ShowEnabled() { icon->SetEnabled(enabled && !GamepadManager::Instance().Input().Ignores(button)); }
    void ShowRing() { circle->ShowRing(needsHold ? float(height) : 0); }

    Ref<ButtonPressCircle> circle;
    Ref<ConsoleButton> icon;
    GamepadButton button{};
    std::int32_t height = 0;
    bool needsHold = false;
    bool enabled = true;
};

Ref<DrawableButtonPrompt> DrawableButtonPrompt::Make()
{
    return New<ConsoleButtonPrompt>();
}

}
