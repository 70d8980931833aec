/*
 * Builds the whole settings page for consoles in its constructor, section by section, from the row
 * makers of SettingsPanel. GameSettings is asked at that time which sections to add, so a later
 * change of those flags doesn't alter a panel that exists. Many rows are tied straight to a member
 * of UserOptions, others to a pair of functions that read and write a setting. Two of them reach
 * further: leaving gamepad mode saves and quits the game, and a new sorting order redraws the
 * quest log of the running battle.
 */
#include "game/dialogs/settings/console_settings_panel.h"

#include "base/text.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/ui_controller.h"
#include "platform/app/application.h"

namespace game
{

ConsoleSettingsPanel::ConsoleSettingsPanel()
{
    const GameSettings& settings = GameSettings::Instance();
    AddSection(game::Text("CONSOLESETTINGSPANEL_AUDIO_SETTINGS_TEXT"_sym, "AUDIO SETTINGS"));
    AddMuting();
    AddVolumes(game::Text("sound"_sym, "Sound:"), game::Text("MUSIC_TEXT"_sym, "Music:"));
    AddGame();
    if (settings.NewDPS) {
        AddSection(game::Text("CONSOLESETTINGSPANEL_DPS_DISPLAY_TEXT"_sym, "DPS DISPLAY"));
        AddDpsDisplay();
    }
    AddSection(game::Text("CONSOLESETTINGSPANEL_EFFECT_DESCRIPTION_TEXT"_sym, "EFFECT DESCRIPTION"));
    AddEffectDescription();
    // The heading is added within AddQuestSorting, so this one test leaves out the heading
    // together with its choices.
    if (settings.ChallengeTrackingEnabled && QuestLog::ShouldShowQuestLog())
        AddQuestSorting();
    if (settings.LocalizationEnabled) {
        AddSection(game::Text("language_all_caps"_sym, "LANGUAGE"));
        AddLanguages();
    }
    // An empty address means no section at all. The button reads the address again when it is
    // pressed, as its function captures nothing.
    if (!settings.PrivacyURL.empty()) {
        AddSection(game::Text("CONSOLESETTINGSPANEL_PRIVACY_POLICY_TEXT"_sym, "PRIVACY POLICY"));
        AddButton(game::Text("view_privacy_policy"_sym, "View Privacy Policy"),
            [] { Game::Instance().OpenURL(GameSettings::Instance().PrivacyURL); });
    }
    if (settings.ShowTwitchUI) {
        AddSection(game::Text("CONSOLESETTINGSPANEL_TWITCH_DROPS_TEXT"_sym, "TWITCH DROPS"));
        AddTwitch({.Link = game::Text("link_twitch_account"_sym, "Link Twitch Account"),
            .Unlink = game::Text("unlink_twitch_account"_sym, "Unlink Twitch Account"),
            .Stream = game::Text("start_streaming_for_drops"_sym, "Start Streaming for Drops"),
            .Stop = game::Text("stop_streaming_for_drops"_sym, "Stop Streaming for Drops")});
    }
    if (settings.WebGLTransfersEnabled) {
        AddSection(game::Text("CONSOLESETTINGSPANEL_ACCOUNT_TRANSFER_TEXT"_sym, "ACCOUNT TRANSFER"));
        AddButton(game::Text("SETTINGSPANEL_ACCOUNT_TRANSFER_TITLE"_sym, "WebGL Migration"),
            [] { GameDialogs::Instance().ShowAccountTransferDialog(); });
    }
}

// Options are passed as pointers to members of UserOptions, so a plain on/off option needs no
// functions of its own. The gamepad mode belongs to GameSettings and has a side effect, so it gets
// a reader and a handler instead.
void ConsoleSettingsPanel::AddGame()
{
    AddSection(game::Text("CONSOLESETTINGSPANEL_GAME_SETTINGS_TEXT"_sym, "GAME SETTINGS"));
    AddTitle(game::Text("cinematic_speed"_sym, "Cinematic Speed"));
    AddCinematicSpeed();
    AddSwitches({&UserOptions::SkipCinematicsInFreeplay, &UserOptions::EnableBouncyDamageText,
        &UserOptions::EnableDamageTextDistanceMerging, &UserOptions::EnemyInfoAlwaysOn, &UserOptions::DisableBlood,
        &UserOptions::DisableFlashingEffects, &UserOptions::DisableScreenShake});
    // InterfaceSettingsPanel offers this option under the same condition, so a change to one
    // belongs in the other.
    if (GameSettings::Instance().Language() == GameLanguage::English)
        AddSwitches({&UserOptions::ForceScientific});
    AddSwitches({&UserOptions::ForceAutoProgressWhileOffline});
    AddSwitch(game::Text("upgrade_notifications"_sym, "Upgrade Notifications"), &UserOptions::UpgradeNotifications);
    // The row exists only if the mode is on when the panel is built, so its one use is to turn the
    // mode off. The handler doesn't store anything by itself: after a "No" the reader still
    // returns true.
    if (GameSettings::Instance().IsGamepadDesktop)
        AddSwitch(
            game::Text("gamepad_ui_mode"_sym, "Gamepad UI Mode"),
            [] { return GameSettings::Instance().IsGamepadDesktop; },
            Bind<&ConsoleSettingsPanel::AskToLeaveGamepadMode>(this));
}

// Nothing changes until the player answers. "Yes" clears the flag, saves it and closes the game,
// and "No" leaves the mode as it is.
void ConsoleSettingsPanel::AskToLeaveGamepadMode()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("exit_gamepad_ui_mode"_sym,
            "Are you sure you want to exit Gamepad UI Mode? Note your game will automatically close and will need to "
            "be reopened."),
        game::Text("YES_TEXT"_sym, "Yes"), game::Text("NO_TEXT"_sym, "No"),
        [](bool ok) {
            if (!ok)
                return;
            GameSettings::Instance().IsGamepadDesktop = false;
            // Must come before Quit, for until then the new value is held only in memory and the
            // next start wouldn't find it.
            GameSettings::Instance().SaveLocalSettings();
            platform::Application::Quit();
        },
        {.overLayer = true});
}

void ConsoleSettingsPanel::AddQuestSorting()
{
    AddSection(base::ToUpper(game::Text("quest_challenge_tracker_sorting"_sym, "Quest/Challenge Tracker Sorting")));
    // Makes one choice of the group. Each choice compares its own type with the one stored
    // setting, so picking one unpicks the other: with RecentlyChanged stored, the first reader
    // gives false and the second true.
    const auto add = [this](std::string_view title, ChallengeSortType type) {
        AddChoice(title, Bind(this, [type] { return GameSettings::Instance().TrackedChallengeSortType == type; }),
            Bind(this, [type] {
                GameSettings::Instance().TrackedChallengeSortType = type;
                GameSettings::Instance().SaveLocalSettings();
                const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
                // The panel can be used with no battle running, so each step to the log may end in
                // null. The new order is then just saved, and otherwise the log is refreshed at
                // once.
                const UIController* const ui = party && party->Screen() ? party->Screen()->GetUIController() : nullptr;
                if (ui && ui->GetQuestLog())
                    ui->GetQuestLog()->Refresh();
            }));
    };
    add(game::Text("percent_complete"_sym, "Percent Complete"), ChallengeSortType::PercentComplete);
    add(game::Text("recently_updated"_sym, "Recently Updated"), ChallengeSortType::RecentlyChanged);
}

}
