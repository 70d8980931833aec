/*
 * Lets chat press buttons on windows by number. Registering a window puts a label on each of its
 * buttons and makes it the newest; ForwardClick looks only at the last entry. When a window closes
 * or is removed, its labels go and the window registered before it hears again.
 */
#include "game/chatplay/twitch_plays_active_button_manager.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "game/chatplay/twitch_plays_instrumented_window.h"

namespace game
{

void TwitchPlaysActiveButtonManager::RegisterWindow(TwitchPlaysInstrumentedWindow& window)
{
    // A second registration would add another set of labels and another entry.
    if (Find(window) != windows.end())
        return;
    // The window holds this callback, so the callback holds the window weakly; a strong reference
    // would keep the window alive through itself.
    window.OnClose = Bind(this, [this, kept = Weak(&window)] {
        if (kept)
            RemoveWindow(*kept);
    });
    Window& added = windows.emplace_back(Window{&window, {}});
    for (const Ref<engine::Drawable>& button : window.TwitchButtons) {
        const Ref<engine::DropShadowText> label = New<engine::DropShadowText>();
        added.Buttons.push_back({label, button});
        // The button is already in the list, so its size is the number to show: the first one
        // reads "!1".
        label->SetText(base::Concat("!", added.Buttons.size()), "Zhavarr26");
        label->SetMouseEnabled(false);
        // Needs the text set first, as it uses its size. A label 20 wide on a button 100 wide
        // starts at 40, and three quarters of its height stand above the button's top.
        label->SetPosition({(button->GetBounds().width - label->TextWidth()) * 0.5f, -0.75f * label->TextHeight()});
        button->addChild(label);
    }
}

std::vector<TwitchPlaysActiveButtonManager::Window>::iterator TwitchPlaysActiveButtonManager::Find(
    const TwitchPlaysInstrumentedWindow& window)
{
    return std::ranges::find_if(windows, [&window](const Window& entry) { return entry.Owner.Get() == &window; });
}

void TwitchPlaysActiveButtonManager::RemoveWindow(TwitchPlaysInstrumentedWindow& window)
{
    const auto found = Find(window);
    if (found == windows.end())
        return;
    // The window may stay on the screen after this, so the labels must be taken off its buttons.
    for (const LabeledButton& button : found->Buttons)
        button.Label->RemoveFromParent();
    windows.erase(found);
}

void TwitchPlaysActiveButtonManager::ForwardClick(std::int32_t index)
{
    if (windows.empty() || index < 0 || std::size_t(index) >= windows.back().Buttons.size())
        return;
    // Keeps the window alive: the press may close it, which erases its entry through OnClose, and
    // it is still needed below.
    const Ref<TwitchPlaysInstrumentedWindow> window = windows.back().Owner;
    engine::Drawable& target = *windows.back().Buttons[std::size_t(index)].Button;
    // Buttons of derived classes do more with a press than to call OnClick.
    auto* const button
        = typeid(target) == typeid(engine::DrawableButton) ? static_cast<engine::DrawableButton*>(&target) : nullptr;
    if (button && button->OnClick)
        button->OnClick();
    else
        target.Events().FireMouseDown();
    // If the press has already removed the window, RemoveWindow finds no entry and returns.
    if (window->DeregisterOnClick)
        RemoveWindow(*window);
}

}
