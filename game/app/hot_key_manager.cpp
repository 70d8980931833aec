/*
 * Turns key presses into actions of the battle screen, once per Update. Closing a dialog goes
 * first, then come the gates: Enabled, a controller from Init, and no control in focus. Behind
 * them run either the developer keys or one chain of checks, in which the first group that uses a
 * key keeps the later groups from running. The modifiers that set the level amount are read last,
 * outside that chain. The repeat timer, the press counters with their common time window and the
 * last state of the modifiers carry over from one update to the next.
 */
#include "game/app/hot_key_manager.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_input.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/debug_combat_log.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/click_damage_box.h"
#include "game/hud/bottombar/formation_save_menu.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_display.h"
#include "platform/input/gui.h"

namespace game
{

using platform::Input;
using platform::KeyAt;
using platform::KeyCode;

namespace
{

// A held level key acts at 0 s, again at 0.5 s, and from then on about every 0.1 s.
constexpr float repeatAfter = 0.5f, repeatEvery = 0.1f; // seconds
// Each press opens this window anew, so three presses may take up to about 1.6 s in all.
constexpr float nextPressWithin = 0.8f;
constexpr std::int32_t pressesNeeded = 3;
constexpr std::int32_t functionKeys = 13;

// Works for keys whose code is the lower-case character itself, so callers pass 'd' and not 'D'.
bool Pressed(char key)
{
    return Input::GetKeyDown(static_cast<KeyCode>(key));
}

}

// Also sets Enabled, so keys that were switched off before work again after a new controller is
// set.
void HotKeyManager::Init(OstvarsGameController& to)
{
    controller = &to;
    Enabled = true;
}

void HotKeyManager::Update(float)
{
    // CheckForCloseDialog stands first so that it runs even while Enabled is false or no
    // controller is set.
    if (CheckForCloseDialog() || !Enabled || !controller)
        return;
    if (!platform::Gui::FocusedControl().empty()) // the player writes
        return;
    const bool control = engine::Utils::ControlKeyPressed();
    if (control)
        CountPresses();
    // The time runs down after the counting, and std::max stops it at exactly 0, which the
    // comparison below relies on.
    pressTimeLeft = std::max(pressTimeLeft - engine::EnterFrameManager::Instance().CurrentFrameRealTimeElapsed, 0.f);
    if (pressTimeLeft == 0)
        reportPresses = logPresses = 0;
    // For developers Control replaces the battle keys. The order of the chain is the priority: F1
    // pressed in the same update as a digit keeps the ultimate from being queued.
    if (control && GameSettings::Instance().ADMIN())
        CheckForAdmin();
    else if (KeysAllowed() && !CheckForDialog() && !controller->Paused())
        CheckForLevel() || CheckForUltimate() || CheckForArea() || CheckForFormation() || CheckForFamiliar()
            || CheckForOptions();
    // Runs even when a dialog, the tutorial or a pause bars the other keys, so that the release of
    // a modifier is still noticed.
    CheckForLevelMultiplier();
}

bool HotKeyManager::KeysAllowed() const
{
    const TutorialController* const tutorial = controller->GetTutorialController();
    if (tutorial && tutorial->IsSeen())
        return false;
    const GameRules* const rules = controller->CurrentRules();
    // Without rules or an entry for the current area the keys are allowed. Enabled in the entry
    // speaks of the keys: false bars them.
    const DisableHotkeysInfo* const here
        = rules ? rules->DisableHotkeys->GetChangeAtArea(controller->ActiveCampaign().CurrentAreaID()) : nullptr;
    return !here || here->Enabled;
}

// Some keys must be pressed three times in a row, to prevent mistakes.
void HotKeyManager::CountPresses()
{
    // IsThirdPress comes last because it counts as a side effect; while the report dialog is open,
    // d leaves the counter alone.
    if (Pressed('d') && !engine::DialogManager::Instance().IsOpen("DebugReportDialog"_sym)
        && IsThirdPress(reportPresses))
        GameDialogs::Instance().ShowDebugReportDialog({});
    if (Pressed('l') && IsThirdPress(logPresses))
        ToggleCombatLog();
}

// The caller's counter goes 1, 2, 0, so the third press yields true and the next series starts
// from 0. Both counters share pressTimeLeft, so a press of either key prolongs the time for both.
bool HotKeyManager::IsThirdPress(std::int32_t& presses)
{
    pressTimeLeft = nextPressWithin;
    presses = (presses + 1) % pressesNeeded;
    return presses == 0;
}

void HotKeyManager::ToggleCombatLog()
{
    // Made at the first use and kept. Having a parent is what counts as being shown.
    if (!combatLog)
        combatLog = New<DebugCombatLog>();
    if (combatLog->Parent())
        return combatLog->Hide();
    // Done at each showing, because Init may have set another controller since the last one.
    combatLog->Init(controller->ActiveCampaign());
    combatLog->SetPosition({float(engine::EngineSettings::Instance().ScreenWidth - 450), 230});
    controller->GameScreen().UILayer().addChild(combatLog);
}

// --- Heroes

// F1 to F13 are the seats, the key left of 1 is the click damage.
bool HotKeyManager::CheckForLevel()
{
    if (UserOptions::Instance().DisableFkeyLeveling)
        return false;
    UIController* const ui = controller->GameScreen().GetUIController();
    // A key can only be let go between frames, so it doesn't repeat in the further passes of a slow one.
    const bool mayRepeat
        = !levelupRepeatTimer.Active() && engine::EnterFrameManager::Instance().CurrentFrameRealTimeElapsed > 0;
    bool fresh = false, repeated = false;
    // Has to be called for each key, also without a UI, because it gathers fresh and repeated for
    // the timer and the result. It returns true only with a UI, so the calls below use ui without
    // another check.
    const auto counts = [&](KeyCode key) {
        const bool down = Input::GetKeyDown(key), repeats = mayRepeat && Input::GetKey(key);
        fresh = fresh || down;
        repeated = repeated || repeats;
        return ui && (down || repeats);
    };
    for (std::int32_t seat = 1; seat <= functionKeys; ++seat)
        if (counts(KeyAt(KeyCode::F1, seat - 1)))
            if (HeroBox* const box = ui->GetBottomBar().GetHeroPanel().GetHeroBoxItem(seat))
                box->PressLevelUpButton();
    if (counts(KeyCode::BackQuote))
        ui->GetBottomBar().GetHeroPanel().GetClickDamageBox().PressLevelUpButton();
    // One timer serves all level keys: a fresh press makes every held key wait 0.5 s again.
    if (fresh || repeated)
        levelupRepeatTimer.Start(fresh ? repeatAfter : repeatEvery, {});
    return fresh || repeated;
}

bool HotKeyManager::CheckForUltimate() const
{
    std::vector<Hero*> heroes;
    // Heroes whose ultimate isn't ready or enabled stay in the list, so that readiness doesn't
    // shift the digits of the others.
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        if (Hero* const hero = slot->GetHero(); hero && !hero->IsEscort() && hero->UltimateAttack())
            heroes.push_back(hero);
    // Digits follow the seats, not the slots; heroes with equal seats keep their slot order.
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    const GameRules* const rules = controller->CurrentRules();
    bool any = false;
    for (std::size_t digit = 0; digit < 10; ++digit) {
        if (!Input::GetKeyDown(KeyAt(KeyCode::Alpha0, int(digit)))
            && !Input::GetKeyDown(KeyAt(KeyCode::Keypad0, int(digit))))
            continue;
        // The digit counts as used even if no attack follows, so the later checks are skipped.
        any = true;
        const std::size_t place = (digit + 9) % 10; // 1 is the first, 0 the tenth
        if (place >= heroes.size() || !rules || !rules->AllowUltimates)
            continue;
        Hero& hero = *heroes[place];
        AttackDef& attack = *hero.UltimateAttack();
        if (!hero.UltimateAttackEnabled || !hero.ShouldAllowUlts() || !attack.Ready())
            continue;
        attack.Queue();
        if (UIController* const ui = controller->GameScreen().GetUIController())
            ui->GetUltimatesBar().HeroUltimateAttackChanged(controller->ActiveCampaign(), hero, &attack);
    }
    return any;
}

bool HotKeyManager::CheckForFormation() const
{
    UIController* const ui = controller->GameScreen().GetUIController();
    if (!ui || engine::DialogManager::Instance().GetActiveDialog("LoadFormationRecallMessageBox"_sym))
        return false; // also while the question leaves
    // q, w and e load favourites 1, 2 and 3; if several are pressed at once, the first in this
    // order wins.
    std::int32_t favourite = 0;
    for (const char key : {'q', 'w', 'e'}) {
        ++favourite;
        if (Pressed(key)) {
            ui->GetBottomBar().GetFormationSaveMenu().LoadFormation(favourite);
            return true;
        }
    }
    return false;
}

bool HotKeyManager::CheckForFamiliar() const
{
    FamiliarDisplay& familiars = controller->GetFamiliarDisplay();
    // A held f also keeps CheckForOptions from running.
    const bool held = Input::GetKey(static_cast<KeyCode>('f'));
    if (held)
        familiars.ShowDragLocations(FamiliarPlacementType::Hotkey);
    else
        familiars.HideDragLocations(FamiliarPlacementType::Hotkey);
    return held;
}

// Shift, Control and Alt change how many levels a click buys.
void HotKeyManager::CheckForLevelMultiplier()
{
    const bool shift = engine::Utils::ShiftKeyPressed(), control = engine::Utils::ControlKeyPressed(),
               alt = engine::Utils::AltKeyPressed(), tab = Input::GetKey(KeyCode::Tab);
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    // Tab is left out since it acts only together with Control, whose release is noticed anyway.
    const bool wasDown = std::exchange(levelKeyWasDown, shift || control || alt);
    // Combinations come before single keys, or Shift with Control would give 100 instead of 25. A
    // held modifier fires its event in each call; after the last one is let go, -1 is fired just
    // once.
    if (shift && control)
        events.FireHeroLevelAmount(25);
    else if (alt)
        events.FireLevelToNextUpgradePressed(shift);
    else if (control && tab)
        events.FireLevelToNextUpgradePressed(true);
    else if (control)
        events.FireHeroLevelAmount(100);
    else if (shift)
        events.FireHeroLevelAmount(10);
    else if (wasDown)
        events.FireHeroLevelAmount(-1); // the player's own choice again
}

// --- Areas and options

bool HotKeyManager::CheckForArea() const
{
    const bool left = Input::GetKeyDown(KeyCode::Left), right = Input::GetKeyDown(KeyCode::Right);
    UIController* const ui = controller->GameScreen().GetUIController();
    AreaLevelBar* const bar = ui ? &ui->GetTopBar().GetObjectiveProgressBox().GetAreaLevelBar() : nullptr;
    // Equal means neither arrow or both at once, which cancel each other; only then is g looked
    // at.
    if (left == right) {
        if (!Pressed('g'))
            return false;
        if (bar)
            bar->ToggleAutoProgress();
        return true;
    }
    if (engine::Utils::AltKeyPressed()) {
        if (bar)
            left ? bar->LeftClicked() : bar->RightClicked();
        return true;
    }
    Area& area = controller->GetArea();
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    // In the states after WaitingForBossDefeated the arrow is used up without a change of area.
    if (area.BossChestState() > BossChestStates::WaitingForBossDefeated)
        return true;
    // From area 1 there is no way back. Auto progress is switched off both in the options and on
    // the bar, so that they agree.
    if (left && campaign.CurrentAreaID() >= 2) {
        area.GotoPrevArea(true);
        UserOptions::Instance().SetAutoProgress(controller->GameInstance(), false);
        if (bar)
            bar->SetAutoProgress(false);
    } else if (right && campaign.CurrentAreaID() < campaign.HighestAvailableAreaLevel()) {
        // The tutorial hears of the wish even if GotoNextArea then returns false; the arrow is
        // hidden only on success.
        controller->GetTutorialEvents().FireNextAreaArrowClicked();
        if (area.GotoNextArea(true) && ui)
            ui->GetTopBar().HideNextAreaArrow();
    }
    return true;
}

bool HotKeyManager::CheckForOptions() const
{
    if (engine::DialogManager::Instance().GetTopDialog())
        return false;
    UserOptions& options = UserOptions::Instance();
    if (Pressed('y'))
        options.ForceScientific = !options.ForceScientific;
    else if (Pressed('u')) {
        options.Muted = !options.Muted;
        // Has to follow the change of Muted to work from the new value.
        options.SetVolumes();
    } else if (Pressed('d'))
        options.EnemyInfoAlwaysOn = !options.EnemyInfoAlwaysOn;
    else
        return false;
    return true;
}

}
