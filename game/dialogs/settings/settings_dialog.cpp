/*
 * Shows the settings as a column of category buttons on the left and the chosen page on the right.
 * The constructor makes all the pages, and Choose puts one of them into the dialog and takes out
 * the rest. Show opens on the first category and pauses a running tutorial. Hide resumes that
 * tutorial and saves the account, so changes made on the pages are saved together when the dialog
 * closes.
 */
#include "game/dialogs/settings/settings_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/settings/general_settings_panel.h"
#include "game/dialogs/settings/graphics_settings_panel.h"
#include "game/dialogs/settings/interface_settings_panel.h"
#include "game/dialogs/settings/language_settings_panel.h"
#include "game/dialogs/settings/settings_category_button.h"
#include "game/dialogs/settings/sound_settings_panel.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 750, height = 600;
constexpr float edge = 16, belowTitle = 12;
constexpr float leftWidth = 180, paneGap = 4;
constexpr std::int32_t buttonInset = 4, buttonHeight = 60, buttonGap = 6;

}

SettingsDialog::SettingsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("settings"_sym, "Settings"), {width, height})
{
    const float top = Frame().BottomOfTitleBar() + belowTitle;
    const float paneHeight = float(height) - top - edge - Frame().BorderShadowSize();
    leftPane = engine::AddPanel(*this, "ContainerBox1", {edge, top, leftWidth, paneHeight});
    // The left pane ends at 196, so the right one starts at 200 and is 750 - 16 - 200 = 534 wide.
    const float left = edge + leftWidth + paneGap;
    rightPane = engine::AddPanel(*this, "ContainerBox1", {left, top, float(width) - edge - left, paneHeight});

    AddCategory(game::Text("settings_panel_2_general"_sym, "General"), New<GeneralSettingsPanel>());
    AddCategory(game::Text("settings_panel_2_sound"_sym, "Sound"), New<SoundSettingsPanel>());
    AddCategory(game::Text("settings_panel_2_interface"_sym, "Interface"), New<InterfaceSettingsPanel>());
    AddCategory(game::Text("settings_panel_2_graphics"_sym, "Graphics"), New<GraphicsSettingsPanel>());
    // Added last, so the other categories keep their places whether or not there are languages to
    // choose.
    if (GameSettings::Instance().LocalizationEnabled)
        AddCategory(game::Text("language_text"_sym, "Language"), New<LanguageSettingsPanel>());

    if (engine::IsConsole()) {
        const engine::ConsoleButtonData select(
            engine::GamepadButton::A, "$" + game::Text("SELECT_TEXT"_sym, "Select"), "Zhavarr22");
        SetBottomContextMenu({&select, 1}, true, "ConsoleDialogBanner", false);
        BottomContextMenu()->Layout(width, 12);
        BottomContextMenu()->SetPosition({0, height - 30});
        addChild(BottomContextMenu());
    }
}

// The size of the list before push_back serves as the new entry's index, both for the click and
// for the position. The third button, with index 2, sits 4 + 2 * 66 = 136 below the top of the
// pane.
void SettingsDialog::AddCategory(std::string_view title, Ref<SettingsPanel> page)
{
    const auto button = New<SettingsCategoryButton>(title);
    button->OnClick = Bind(this, [this, index = categories.size()] { Choose(index); });
    addChild(button);
    button->Layout(std::int32_t(leftWidth) - 2 * buttonInset, buttonHeight);
    button->SetPosition(leftPane->Position()
        + Vector2{buttonInset, buttonInset + float(categories.size()) * (buttonHeight + buttonGap)});
    page->SetPosition(rightPane->Position());
    categories.push_back({button, std::move(page)});
}

// The index must be that of an existing category. The page is prepared and laid out each time it
// is chosen, so it can take up values that changed while it was out of the dialog.
void SettingsDialog::Choose(std::size_t index)
{
    for (std::size_t i = 0; i < categories.size(); ++i) {
        categories[i].button->SetSelected(i == index);
        if (i != index)
            categories[i].page->RemoveFromParent();
    }
    SettingsPanel& page = *categories[index].page;
    page.Init();
    page.Layout(std::int32_t(rightPane->Width()));
    addChild(&page);
}

// --- Showing and hiding

void SettingsDialog::Show(OstvarsGameController* controller)
{
    // A second call while the dialog is open would pause the tutorial again and throw the player
    // back to the first page.
    if (Active())
        return;
    if (controller && controller->TutorialActive()) {
        // Kept until Hide, so that the very tutorial that was paused gets resumed. Null means that
        // none was.
        pausedTutorial = controller->GetTutorialController();
        pausedTutorial->PauseForDialog();
    }
    Choose(0);
    ShowDialog();
}

void SettingsDialog::Hide(bool instant)
{
    // Must be read before the base class hides the dialog, as that changes the state. A repeated
    // Hide, or one on a closed dialog, thus neither resumes nor saves again.
    const bool isLeaving = Active() && !IsHiding();
    FramedDialog::Hide(instant);
    if (!isLeaving)
        return;
    if (pausedTutorial)
        pausedTutorial->ResumeAfterDialog();
    pausedTutorial = nullptr;
    // The flag decides how much is saved: the account alone, or the account with its parties.
    if (GameSettings::Instance().UseNewSaveHandler)
        UserData::Instance().SaveAccount({.Source = "settings_hide"});
    else
        UserData::Instance().SaveAccountAndParties({.Source = "SettingsDialog"});
}

}
