/*
 * Hosts the news panel and fits the dialog to its height. Show hands the user to the panel, whose
 * Init calls back into Layout before the dialog opens; later page changes take the same path.
 * Gamepad bumpers turn the pages and the right stick scrolls the text.
 */
#include "game/dialogs/info/news_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/info/news_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 620, edge = 16, top = 60;

}

NewsDialog::NewsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("quick_button_news_tooltip"_sym, "News"), {width, 585}),
      panel(New<NewsPanel>(engine::IsConsole() ? "Verdana18" : "Verdana14"))
{
    addChild(panel);
    // Bound here because the panel calls it from Init without checking whether it is set.
    panel->ParentLayout = Bind<&NewsDialog::Layout>(this);
    panel->ShowChangeLog = Bind<&NewsDialog::ShowChangeLog>(this);
    DismissOnReload = false;
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] { panel->TurnPage(-1); }));
    SetButtonAction(engine::GamepadButton::RightBump, Bind(this, [this] { panel->TurnPage(1); }));
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void NewsDialog::Show(UserData& to)
{
    user = &to;
    panel->Init(to);
    ShowDialog();
}

// Centres the panel, 556 wide in 620, at x = 32. The dialog's height is the panel's plus 60 above
// and 16 below, so a panel of 274 gives 350.
void NewsDialog::Layout()
{
    panel->SetPosition({(float(width) - panel->Width()) / 2, top});
    Resize({width, top + panel->Height() + edge});
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    if (Active() && !IsTransitioning()) // a page with a picture is higher, so the dialog and its click region move
        ResolutionChanged(screen.ScreenWidth, screen.ScreenHeight);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
}

// Takes the right stick only while it is held; other input goes on to the base class.
bool NewsDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis != engine::GamepadAxis::RightStick || mode != engine::GamepadAxisMode::Sustain)
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    panel->ScrollByGamepad(stick);
    return true;
}

void NewsDialog::ShowChangeLog()
{
    // The news close first, so the two dialogs don't stand open together.
    Hide();
    GameDialogs::Instance().ShowChangelogDialog(*user);
}

}
