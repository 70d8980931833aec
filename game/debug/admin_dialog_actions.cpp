/*
 * Carries out what the admin dialog's buttons ask for. Tools is the table the constructor builds
 * the grid from; its short actions are written in place and longer ones call the methods below.
 * Some switches live in static members of Hero, Monster and MonsterSpawner or in the settings, so
 * they reach the whole game and outlast the dialog's closing, while others are kept in the dialog
 * itself. Most actions work through the controller that Show fetched.
 */
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/sticker_screen.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/debug/account_reset.h"
#include "game/debug/admin_cache_graphics_display.h"
#include "game/debug/admin_cache_shop_display.h"
#include "game/debug/admin_dialog.h"
#include "game/debug/background_seam_tester.h"
#include "game/debug/debug_utils.h"
#include "game/debug/effect_breakdown.h"
#include "game/debug/effect_description_list.h"
#include "game/debug/loot_debug.h"
#include "game/debug/monster_tester.h"
#include "game/debug/projectile_designer.h"
#include "game/debug/screen_facts.h"
#include "game/debug/test_graphic_box_contents.h"
#include "game/debug/test_screen.h"
#include "game/debug/weather_box_contents.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/notices/debug_dps_display.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

using engine::DrawableButton;

namespace
{

constexpr std::int32_t levelsToAdd = 150;
// For the attack multipliers, the tools use 0 for no attacks and 1 for the normal pace.
constexpr float fastUltimates = 150, fastGame = 30, slowMonsters = 0.1f;

// Sets both multipliers together, so a mode chosen earlier leaves nothing behind in either of
// them.
void SetAttacks(float base, float ultimate)
{
    Hero::AdminBaseAttackCooldownMultiplier = base;
    Hero::AdminUltimateAttackCooldownMultiplier = ultimate;
}

// The label is written on a click and not when the dialog opens, so a switch's label in the table
// has to match its starting state.
void LabelSwitch(DrawableButton& button, std::string_view what, bool on)
{
    button.SetButtonText(base::Concat(what, on ? ": On" : ": Off"), "Zhavarr14");
}

// A template because the modifiers needn't share one type. Any value but 0 counts as on: 1 becomes
// 0 and reads Off, and the next click brings back 1 and On.
template <class T>
void ToggleDamage(T& modifier, DrawableButton& button, std::string_view what)
{
    modifier = modifier == 0 ? 1 : 0;
    LabelSwitch(button, what, modifier != 0);
}

}

std::span<const AdminDialog::Tool> AdminDialog::Tools()
{
    using Self = AdminDialog;
    using Button = DrawableButton;
    // The position in this table is the position in the grid, and the constructor finds a tool's
    // button by the same index. The lambdas capture nothing, which lets them convert to plain
    // function pointers; what they need comes in as the dialog and the clicked button. Being
    // static, the table outlives the span that is returned.
    static constexpr Tool tools[] = {
        {"+150 Hero Levels", [](Self& self, Button&) { self.LevelClicked(); }},
        {"RESET ACCOUNT", [](Self&, Button&) { OfferAccountReset(); }},
        {"Test Resume",
            [](Self& self, Button&) {
                self.Hide();
                // This just raises a flag for the game to act on later, so the click handler can
                // still finish on a living dialog.
                Game::Instance().ClearAndReloadOnNextUpdate = true;
            }},
        {"DPS Breakdown", [](Self& self, Button&) { EffectBreakdown::Show(*self.controller); }},
        {"Prestige",
            [](Self& self, Button&) {
                self.controller->GameInstance().ResetHandler().ShowSoftResetWarningDialog(false);
            }},
        {"Ult-Attacks Only", [](Self&, Button&) { SetAttacks(0, fastUltimates); }},
        {"Fast Ultimates", [](Self&, Button&) { Hero::AdminUltimateAttackCooldownMultiplier = fastUltimates; }},
        {"No Attacks",
            [](Self&, Button&) {
                // The base multiplier alone decides. After Fast Ultimates (1 and 150) a click
                // gives 0 and 0, and the next gives 1 and 1, so this is also the way back to
                // normal ultimates. After Ult-Attacks Only (0 and 150) the first click already
                // restores 1 and 1.
                const float to = Hero::AdminBaseAttackCooldownMultiplier != 0 ? 0 : 1;
                SetAttacks(to, to);
            }},
        {"Bloom Background",
            [](Self& self, Button&) {
                self.bloomed = !self.bloomed;
                self.controller->GameScreen().BloomBackground(self.bloomed);
            }},
        {"Slow Monsters",
            [](Self&, Button&) {
                // Whatever the speed is, if it isn't exactly 1 it goes back to 1; from 1 it drops
                // to a tenth.
                Monster::ADMIN_SPEED_OVERRIDE = Monster::ADMIN_SPEED_OVERRIDE == 1 ? slowMonsters : 1;
            }},
        {"Cache Graphics", [](Self& self, Button&) { AdminCacheGraphicsDisplay::Show(*self.controller); }},
        {"View Backgrounds", [](Self& self, Button&) { BackgroundSeamTester::Show(*self.controller); }},
        {"Test Monsters",
            [](Self& self, Button&) {
                // The dialog stays open when the tester reports that it didn't open.
                if (MonsterTester::Show(*self.controller))
                    self.Hide();
            }},
        {"Toggle UI Alpha", [](Self& self, Button&) { self.ToggleUI(); }},
        {"Stop Event",
            [](Self&, Button&) {
                // With no event running, the click does nothing.
                if (SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent())
                    event->StopActiveEvent();
            }},
        {"Enable Gamepad", [](Self& self, Button&) { self.EnableGamepad(); }},
        {"Super Speed!",
            [](Self&, Button&) { DebugUtils::SetGameSpeed(GameManager::AdminTimeScale == fastGame ? 1 : fastGame); }},
        {"Dmg Heroes: On",
            [](Self&, Button& button) { ToggleDamage(Hero::AdminHeroTakeDamageModifier, button, "Dmg Heroes"); }},
        {"Dmg Monsters: On",
            [](Self&, Button& button) {
                ToggleDamage(Monster::AdminMonsterTakeDamageModifier, button, "Dmg Monsters");
            }},
        {"Dmg Trash: On",
            [](Self&, Button& button) {
                ToggleDamage(Monster::AdminTrashMonsterTakeDamageModifier, button, "Dmg Trash");
            }},
        {"Debug DPS Avg",
            [](Self& self, Button&) {
                DebugDPSDisplay& display = self.controller->DebugDPS();
                display.SetShown(!display.Shown());
            }},
        {"Spawns: On",
            [](Self&, Button& button) {
                // The label is taken from the value after the change, so it shows the new state.
                MonsterSpawner::AdminAllowSpawns = !MonsterSpawner::AdminAllowSpawns;
                LabelSwitch(button, "Spawns", MonsterSpawner::AdminAllowSpawns);
            }},
        {"DropsStream: Off",
            [](Self& self, Button& button) {
                // The state is kept in the dialog and the server is sent the new value, not a
                // request to flip its own.
                self.dropsStreamOn = !self.dropsStreamOn;
                LabelSwitch(button, "DropsStream", self.dropsStreamOn);
                ServerRequests::Instance().ToggleDropsStream(self.dropsStreamOn, {});
            }},
        {"Print Drawables",
            [](Self&, Button&) {
                base::Log::Warning(base::Concat(
                    "ConsoleLog:\n", Game::Instance().Root().ConsoleWriteDrawableTree(), "\n>>>>Done<<<<"));
            }},
        {"BRoll Mode", [](Self& self, Button&) { self.ActiveBRollMode(); }},
        {"Select Language", [](Self&, Button&) { GameDialogs::Instance().ShowSelectLanguageDialog(); }},
        {"Disable Backgrounds",
            [](Self& self, Button&) { self.controller->GameScreen().AreaBackgroundLayer().SetVisible(false); }},
        {"Weather Controller", [](Self& self, Button&) { WeatherBoxContents::Show(*self.controller); }},
        {"Force Tikkor Reset", nullptr}, // the game has no forced reset
        {"Test Graphic",
            [](Self& self, Button&) {
                TestGraphicBoxContents::Show(*self.controller);
                self.Hide();
            }},
        {"Projectile Designer", [](Self& self, Button&) { ProjectileDesigner::Show(*self.controller); }},
        {"Debug Utils",
            [](Self& self, Button&) {
                DebugUtils::Show(*self.controller);
                self.Hide();
            }},
        {"Cache Shop", [](Self&, Button&) { AdminCacheShopDisplay::Show(); }},
        {"Challenge Stat Admin Mod",
            [](Self&, Button&) {
                // A reference, so that the change lands in the settings and not in a copy.
                bool& counts = GameSettings::Instance().ChallengeStatAdminMod;
                counts = !counts;
            }},
        {"Background Graphic Info", [](Self& self, Button&) { self.ToggleBackgroundData(); }},
        {"Toggle Pause",
            [](Self& self, Button&) {
                self.controller->Paused() ? self.controller->Resume() : self.controller->Pause();
            }},
        {"Center Portrait",
            [](Self& self, Button&) {
                // Hidden first, so that a tutorial this dialog paused is resumed before the next
                // dialog opens.
                self.Hide();
                GameDialogs::Instance().ShowCenterPortraitDialog(self.controller);
            }},
        {"Test Screen",
            [](Self& self, Button&) {
                TestScreen::Show(*self.controller);
                self.Hide();
            }},
        {"Screen Facts", [](Self& self, Button&) { self.screenFacts->Toggle(); }},
        {"Encounter Creater",
            [](Self& self, Button&) {
                StickerScreen::Toggle(*self.controller);
                self.Hide();
            }},
        {"Test Dialog", [](Self& self, Button&) { GameDialogs::Instance().ShowTestingDialog(self.controller); }},
        {"Effect Texts", [](Self&, Button&) { ListEffectDescriptions(); }},
    };
    return tools;
}

// --- Progress

void AdminDialog::GoldClicked()
{
    // The amount is the one the slider's handler stored last, which is also the one on the button.
    Campaign().AddGold(goldToAdd, true);
}

void AdminDialog::AreaClicked()
{
    // Counted from the highest open area, not the one being played: with 120 open and the slider
    // at 50, this asks for 170.
    OpenAreas(Campaign().HighestAvailableAreaLevel() + areasToAdd);
}

void AdminDialog::SetAreaClicked()
{
    // Makes the area on the screen the highest open one. Playing area 80 with 120 open, this asks
    // for 80, so it can also go down.
    OpenAreas(Campaign().CurrentAreaID());
}

// Listeners are told by a change to the same area. During a fight the reminder that the adventure is complete waits for
// the next change, hence the second one.
void AdminDialog::OpenAreas(std::int32_t upTo)
{
    // The quest flag and the events below need an area, so without one nothing is changed at all.
    AreaLevel* const area = Campaign().CurrentArea();
    if (!area)
        return;
    Campaign().SetHighestAvailableAreaLevel(upTo);
    area->SetQuest(true); // an open quest would take the new areas back when it is completed
    for (int i = 0; i < 2; ++i)
        Campaign().EventDispatcher().FireAreaChanged(*area, *area, true);
}

void AdminDialog::LevelClicked()
{
    UserData& user = UserData::Instance();
    for (Hero* const hero : user.HeroHandler().Heroes()) {
        // Heroes that aren't owned keep their level and cause no event.
        if (!hero->Owned)
            continue;
        // Added to the present level, so repeated clicks add up: 30 becomes 180, then 330.
        hero->SetLevel(controller->GameInstance(), hero->Level() + levelsToAdd);
        user.EventDispatcher().FireHeroChanged(*hero);
    }
    // Once after the loop, so the display is refreshed with all the new levels instead of once for
    // each hero.
    Campaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void AdminDialog::EnableGamepad()
{
    // With a gamepad already connected there is nothing to enable, and the game is spared a
    // restart.
    if (engine::GamepadManager::Instance().GamepadConnected())
        return;
    Game::Instance().RestartGame(true);
    Hide();
}

// --- Display

void AdminDialog::ToggleUI()
{
    UIController* const ui = controller->GameScreen().GetUIController();
    if (!ui)
        return;
    // The top bar decides for all five parts, which brings them back in step if their alphas
    // differed. Any alpha but 0 counts as shown: 0.5 goes to 0, and the next click gives 1.
    const float alpha = ui->GetTopBar().Alpha() == 0 ? 1 : 0;
    // The list's type is spelled out because the parts are of different classes and have no common
    // type to deduce.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{&ui->GetTopBar(), &ui->GetBottomBar(),
             &ui->GetChatBox(), &ui->GetUltimatesBar(), &ui->GetInventoryButton()})
        part->SetAlpha(alpha);
}

void AdminDialog::ActiveBRollMode()
{
    // Switches the mode on and has no way back here; a second click just clears again what has
    // gathered since.
    GameSettings::Instance().BROLLMODEACTIVE = true;
    UIController* const ui = controller->GameScreen().GetUIController();
    // Off consoles the notices in the top bar are cleared; on a console the listed kinds of menu
    // item are removed. The second branch is also reached without a UI, so it tests ui again and
    // then finds no menu.
    if (ui && !engine::IsConsole())
        ui->GetTopBar().NotificationDisplay().ClearItems(true);
    else if (ConsoleMenuDisplay* const menu = ui ? ui->GetBottomBar().ConsoleMenu() : nullptr)
        for (const ConsoleMenuType type :
            {ConsoleMenuType::Custom, ConsoleMenuType::Sale, ConsoleMenuType::Event, ConsoleMenuType::FlashSale,
                ConsoleMenuType::PackageDeal, ConsoleMenuType::DailyDeal, ConsoleMenuType::Stream})
            menu->RemoveItemType(type);
}

void AdminDialog::ToggleBackgroundData()
{
    // The weak reference is both the shown flag and the record of whose screen is used. If that
    // controller is gone it reads as empty, and the click shows the data on the present one.
    if (backgroundDataOf) {
        backgroundData->RemoveFromParent();
        // Goes through the controller it was registered with, since Show may have fetched another
        // in the meantime. The Bind has to name the same method and object as the one given to
        // Add, or the listener would stay registered.
        backgroundDataOf->ActiveCampaign().EventDispatcher().AreaChanged.Remove(
            Bind<&AdminDialog::RefreshBackgroundData>(this));
        backgroundDataOf = nullptr;
    } else if (Campaign().CurrentArea()) {
        // Built at the first use and then kept, so later clicks just attach and detach the same
        // nodes.
        if (!backgroundData) {
            backgroundData = New<engine::Drawable>();
            backgroundDataPanel = engine::AddPanel(*backgroundData, "BGThin");
            backgroundDataText = engine::AddLabel(*backgroundData, "", "Verdana12");
        }
        // Has to be set before the refresh below, which reads the area through it.
        backgroundDataOf = controller;
        controller->GameScreen().UILayer().addChild(backgroundData);
        Campaign().EventDispatcher().AreaChanged.Add(Bind<&AdminDialog::RefreshBackgroundData>(this));
        // The event tells of later changes, so the area already on the screen needs this first
        // call.
        RefreshBackgroundData();
    }
}

void AdminDialog::RefreshBackgroundData()
{
    const AreaLevel* const area = backgroundDataOf->ActiveCampaign().CurrentArea();
    const BackgroundDef* const shown = area ? area->GetAreaDef().GetBackgroundDef() : nullptr;
    // An area without a background leaves the previous text in place.
    if (!shown)
        return;
    std::string text = base::Concat("Background ", shown->ID, ":\n");
    const std::pair<std::string_view, std::int32_t> layers[]{{"Far", shown->FarGraphicID},
        {"Far Night", shown->FarNightGraphicID}, {"Mid", shown->MidGraphicID}, {"Near", shown->NearGraphicID},
        {"Fore", shown->ForeGraphicID}};
    // Layers with an ID below 1 have no graphic and get no line: with Far 12 and Mid 0, Far is
    // listed and Mid is left out.
    for (const auto& [layer, id] : layers)
        if (id >= 1) {
            const engine::GraphicDef& graphic = *engine::GraphicFactory::Instance().GetGraphicDefByID(id);
            text += base::Concat(layer, ": ", graphic.Folder, graphic.Name(), " (Graphic ", id, ")\n");
        }
    engine::ChangeText(*backgroundDataText, text);
    // Done after the text is changed, as the frame goes around the new text. On a screen 720 high
    // it is placed at y 136.
    engine::Framed(backgroundDataPanel, 10, backgroundDataText)
        .PlaceAt({30, float(engine::EngineSettings::Instance().ScreenHeight) / 5 - 8});
}

void AdminDialog::ShowHeroLoot()
{
    const auto id = base::ParseInteger(heroID->Text());
    // The range is tested before the cast, which would otherwise cut the number down silently:
    // 4294967297 would turn into 1. Empty or non-numeric text gives no ID and ends in the message
    // as well.
    if (id && std::in_range<std::int32_t>(*id)) {
        if (LootDebug::Show(*controller, std::int32_t(*id)))
            Hide();
    } else
        engine::DialogManager::Instance().ShowMessageBox("try a number bud", "ok", "no");
}

}
