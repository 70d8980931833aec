/*
 * Builds the page of options for what the interface shows and how. Most of them are only stored,
 * but narrow boxes and console portraits change the battle screen's layout, so their switches also
 * call LayoutBattleScreen to show the result at once.
 */
#include "game/dialogs/settings/interface_settings_panel.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/ui_controller.h"

namespace game
{

InterfaceSettingsPanel::InterfaceSettingsPanel()
{
    const GameSettings& settings = GameSettings::Instance();
    if (settings.NewDPS) {
        AddTitle(game::Text("SETTINGSPANEL_DPS_DISPLAY_TEXT"_sym, "DPS Display"));
        AddDpsDisplay();
    }
    AddTitle(game::Text("SETTINGSPANEL_EFFECT_DESCRIPTION_TEXT"_sym, "Effect Description"));
    AddEffectDescription();
    // Scientific notation is offered only in English, as on the console page.
    if (settings.Language() == GameLanguage::English)
        AddSwitches({&UserOptions::ForceScientific});
    AddSwitches({&UserOptions::UpgradeNotifications});
    AddSwitch(
        game::Text("narrow_bench_boxes"_sym, "Narrow Bench Boxes"),
        [] { return GameSettings::Instance().NarrowHeroBoxes; },
        [](bool on) {
            // Stored before the layout, so that the layout already finds the new value.
            GameSettings::Instance().NarrowHeroBoxes = on;
            LayoutBattleScreen();
        });
    AddSwitch(
        game::Text("console_ui_portraits"_sym, "Console UI Portraits"),
        [] { return GameSettings::Instance().UseConsolePortraits; },
        [](bool on) {
            GameSettings::Instance().UseConsolePortraits = on;
            LayoutBattleScreen();
        });
    AddSwitches({&UserOptions::ScaleActiveFamiliars, &UserOptions::NotifyUnreadChangelog});
    if (settings.IsPhone())
        AddSwitch(
            game::Text("hide_phone_popup"_sym, "Hide phone popup"),
            [] { return GameSettings::Instance().HidePhoneLoadPopup; },
            [](bool on) { GameSettings::Instance().HidePhoneLoadPopup = on; });
}

// Static, because the switches above call it from functions that capture nothing.
void InterfaceSettingsPanel::LayoutBattleScreen()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // The settings can be open with no battle running. There is then nothing to lay out, and the
    // stored setting is all that changes.
    if (!party || !party->Controller())
        return;
    if (UIController* const ui = party->Screen()->GetUIController()) {
        const engine::EngineSettings& screen = engine::EngineSettings::Instance();
        ui->Layout(screen.ScreenWidth, screen.ScreenHeight);
        // A changed portrait style needs new portraits and not just new positions, so they are
        // refreshed after the layout.
        ui->GetBottomBar().GetHeroPanel().RefreshHeroPortraits();
    }
    party->Controller()->ScaleChanged();
}

}
