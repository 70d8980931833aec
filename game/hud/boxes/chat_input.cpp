/*
 * Draws a text entry that looks different while it is in use. When idle, a label shows the text;
 * Activate hides it and registers a GUI handler that draws a platform text field in its place.
 * Both work on the same typed string, so a draft outlives a press elsewhere and is emptied when
 * Enter hands it to OnMessage. After Disconnected the reconnect button stands where the label was
 * until it is clicked.
 */
#include "game/hud/boxes/chat_input.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "platform/input/gui.h"

namespace game
{

namespace
{

constexpr Vector2 textCorner{8, 5};
constexpr float roomForResizing = 36; // at the right
constexpr std::int32_t maskLayer = 5; // none of the chat's lists

}

ChatInput::ChatInput()
    : background(engine::AddPanel(*this, "BGThin")),
      window(engine::AddBox(*this, {}, Color::White)),
      shownText(engine::AddLabel(*this, "", "Verdana11", {.at = textCorner, .color = {0.9f, 0.9f, 0.9f, 1}})),
      reconnectButton(engine::AddButton(*this, "Button_SimpleBlue", "Reconnect", {100, 29}, {4, 1}))
{
    SetName("chat input");
    window->SetMouseEnabled(false);
    window->SetMask(maskLayer);
    shownText->SetMaskedBy(window);
    background->Events().MouseClick.Add(Bind<&ChatInput::Activate>(this));
    reconnectButton->SetVisible(false);
    reconnectButton->OnClick = Bind<&ChatInput::Reconnect>(this);
}

void ChatInput::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    window->Sprite().SetAsBox(width - 8, height - 12);
    window->SetPosition({4, 4});
    shownText->SetTextAreaWidth(float(width) - roomForResizing - textCorner.x);
    reconnectButton->SetDimensions(width - std::int32_t(roomForResizing), height - 8);
}

// --- Writing

void ChatInput::Activate()
{
    // A second click while the field is open must not register the handler and the press listener
    // again.
    if (std::exchange(active, true))
        return;
    engine::GUIManager::Instance().Add(this, Bind<&ChatInput::HandleGuiEvent>(this));
    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&ChatInput::Deactivate>(this));
    shownText->SetVisible(false);
}

void ChatInput::Deactivate()
{
    if (!std::exchange(active, false))
        return;
    engine::GUIManager::Instance().Remove(this);
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&ChatInput::Deactivate>(this));
    engine::ChangeText(*shownText, WithoutMarkup(typed));
    // Label and reconnect button share one place, so the label stays hidden while the button is
    // offered.
    shownText->SetVisible(!reconnectButton->Visible());
}

void ChatInput::HandleGuiEvent()
{
    using platform::Gui;
    if (Gui::FocusedControl() != Name())
        Gui::FocusControl(Name());
    const bool isEnter
        = Gui::Current().IsKey(platform::KeyCode::Return) || Gui::Current().IsKey(platform::KeyCode::KeypadEnter);
    // Taken before the text field is drawn, and used up, so the field doesn't get this Enter as
    // well. The exchange empties the draft before OnMessage runs.
    if (isEnter && !typed.empty()) {
        Gui::Use();
        return OnMessage(std::exchange(typed, {}));
    }
    // Bounds are in units of the 2D camera, the text field wants pixels. At a scale of 2 the left
    // inset of 8 becomes 16 and the font size 24.
    const float scale = engine::EngineSettings::Instance().Default2DCamera->Scale();
    const Rect box = background->ScreenBounds();
    const Rect pixels{(box.x + textCorner.x) * scale, (box.y + textCorner.y) * scale,
        (box.width - roomForResizing - textCorner.x) * scale, (box.height - 15) * scale};
    // Names the field drawn next, which is what the focus check above compares with, so nothing
    // may be drawn between these two calls.
    Gui::SetNextControlName(Name());
    typed = Gui::TextField(pixels, typed, 0, {.fontSize = 12 * scale});
}

// --- The connection

void ChatInput::Disconnected()
{
    reconnectButton->SetVisible(true);
    shownText->SetVisible(false);
}

void ChatInput::Reconnect()
{
    reconnectButton->SetVisible(false);
    shownText->SetVisible(!active);
    OnReconnect();
}

}
