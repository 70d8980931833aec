/*
 * Gives the inherited reminder dialog its console look. The constructor takes out the parts that
 * consoles don't use, restyles others and adds a banner, lines and button prompts; Layout then
 * stacks them and derives the dialog's size from the result. A opens the menu above this dialog,
 * and Update hides the dialog while the menu covers it.
 */
#include "game/dialogs/features/console_soft_reset_reminder_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float border = 14, gap = 10;
constexpr Vector2 bannerSize{422, 80};
constexpr float iconRim = 4;

}

ConsoleSoftResetReminderDialog::ConsoleSoftResetReminderDialog(engine::Drawable* parentClip)
    : SoftResetReminderDialog(parentClip),
      darkness(engine::AddBox(*this, {}, Color::Black)),
      glow(engine::AddPanel(*this, "UI_ValdrunBorderGlow")),
      banner(engine::AddPanel(*this, "ConsoleDialogBanner", {0, 0, bannerSize.x, bannerSize.y}))
{
    // These parts come from the base class. They only leave the display here; the members still
    // hold them.
    for (engine::Drawable* const part :
        {static_cast<engine::Drawable*>(flairs), hint.Get(), static_cast<engine::Drawable*>(buttons)})
        part->RemoveFromParent();
    darkness->SetAlpha(0.8f);
    glow->SetAlpha(0.15f);
    // The order of drawing matters: the darkness lies at the bottom, the glow above it, and the
    // banner directly below the icon's frame, so that it doesn't cover the icon.
    addChildAt(darkness, 0);
    addChildAt(glow, 1);
    addChildAt(banner, getChildIndex(iconFrame));
    background->LoadFromGraphicName("ConsoleDialogBorder");
    background->SetTint(Color::White);
    iconFrame->LoadFromGraphicName("ConsoleBorder");
    iconFrame->SetTint(Color::White);
    headline->SetTint(UIConstants::LightYellow);
    for (Ref<engine::Drawable>& line : lines)
        line = engine::AddGraphic(*this, "ConsoleSeperatorLine");
    complete = ConsoleLook::AddPrompt(*this,
        engine::ConsoleButtonData(
            GamepadButton::A, base::Concat("$ ", game::Text("COMPLETE_TEXT"_sym, "Complete")), "Zhavarr26"));
    close = ConsoleLook::AddPrompt(*this,
        engine::ConsoleButtonData(
            GamepadButton::B, base::Concat("$ ", game::Text("CLOSE_TEXT"_sym, "Close")), "Zhavarr26"));
    menuHint = ConsoleLook::AddPrompt(*this,
        engine::ConsoleButtonData(
            game::Text("complete_this_adventure_anytime"_sym,
                "Complete this adventure at any time from the $button menu", {{"$button", "[SEL]"}}),
            "Zhavarr14"));
    // Only A is bound here; the prompts made above are labels.
    SetButtonAction(GamepadButton::A, Bind<&ConsoleSoftResetReminderDialog::OpenMenu>(this));
}

void ConsoleSoftResetReminderDialog::OpenMenu()
{
    GameDialogs::Instance().ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Adventure);
}

// Stays open below the menu, which would let it shine through.
void ConsoleSoftResetReminderDialog::Update(float elapsed)
{
    SoftResetReminderDialog::Update(elapsed);
    // The dialog stays visible while the menu is in transition, and disappears only when the menu
    // stands still. It returns as soon as the menu starts to leave or is gone.
    const auto* const menu = engine::DialogManager::Instance().GetActiveDialog<ConsoleModalMenuDialog>();
    SetVisible(!menu || menu->IsTransitioning());
}

void ConsoleSoftResetReminderDialog::Layout()
{
    // The lines need their width before the column is measured.
    for (const Ref<engine::Drawable>& line : lines)
        line->SetWidth(0.75f * width);
    // The two spaces keep a border of 14 at the top and bottom, and make the column at least as
    // wide as the inherited width.
    const engine::Arrangement all = engine::Column(gap,
        {engine::Space({width, border}), banner, headline, lines[0], question, lines[1],
            engine::Row(3 * gap, {complete, close}), menuHint, engine::Space({width, border})},
        engine::Across::Middle);
    // Placing the column yields its size, on which the dialog's size, the background and the glow
    // depend. The banner also gets its position here, and the icon is placed by it below.
    const Vector2 size = all.PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    for (const Ref<engine::Drawable>& part : {background, glow}) {
        part->SetWidth(size.x);
        part->SetHeight(size.y);
    }
    ConsoleLook::FillFrame(*darkness, size);
    // An icon 64 high stands (80 - 64) / 2 = 8 below the banner's top. Its frame starts 4 further
    // up and left and is 72 high.
    icon->SetPosition(banner->Position() + (bannerSize - icon->Size()) / 2);
    iconFrame->SetPosition(icon->Position() - Vector2{iconRim, iconRim});
    iconFrame->SetWidth(icon->Width() + 2 * iconRim);
    iconFrame->SetHeight(icon->Height() + 2 * iconRim);
}

}
