/*
 * Lets a gamepad play the battle screen: browse hero cards, carry heroes between slots, level up,
 * attack, change areas and open dialogs. The mode decides what the stick does: Card and CardTop
 * work on the bottom bar, while Formation makes the slots selectable. Buttons go to the quicktimes
 * and the bottom bar before Pressed and Released see them. A carry begins in PickUp and ends in
 * StopDragHero; between them carriedFrom is the slot he came from and carriedOver the one below
 * him. InitConsoleScreen connects the events, GameStarted builds the places for a formation, and
 * Update follows changes that come without an event.
 */
#include "game/console/console_ostvars_game_screen.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_area_change.h"
#include "game/console/console_card.h"
#include "game/console/console_card_display.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_dps_prompt.h"
#include "game/console/distraction_quicktime_handler.h"
#include "game/console/gamepad_formation_slot.h"
#include "game/console/levelup_changer.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

using engine::GamepadAxis;
using engine::GamepadAxisMode;
using engine::GamepadButton;
using engine::GamepadButtonMode;
using engine::GamepadManager;

namespace
{

// The first is the least time between attacks while B is held, the second how far a carried hero
// floats above his slot.
constexpr float timeBetweenClicks = 0.25f, carriedAbove = 20;

}

ConsoleOstvarsGameScreen::ConsoleOstvarsGameScreen(
    engine::GameBase& game, QuellaneGameInstance& party, engine::ScreenController& screens)
    : OstvarsGameScreen(game, party, screens),
      areaChange(New<ConsoleAreaChange>(party)),
      quicktimes(New<DistractionQuicktimeHandler>()),
      levelupChanger(New<LevelupChanger>(*this))
{
}

// Call it once: a second call would add the handlers again and spawn two quicktimes for one
// distraction.
void ConsoleOstvarsGameScreen::InitConsoleScreen()
{
    GamepadManager& gamepads = GamepadManager::Instance();
    gamepads.EventDispatcher.ChangeFocus.Add(Bind<&ConsoleOstvarsGameScreen::FocusChanged>(this));
    // A plain function without a screen, so StartPressed has to look up the active party itself.
    gamepads.StartButtonDefaultBehaviour = &ConsoleOstvarsGameScreen::StartPressed;
    ActiveCampaignEventDispatcher& events = GameInstance().Events();
    events.GameStarted.Add(Bind<&ConsoleOstvarsGameScreen::GameStarted>(this));
    events.DistractionSpawned.Add(Bind<&ConsoleOstvarsGameScreen::DistractionSpawned>(this));
    events.DistractionRemoved.Add(Bind<&ConsoleOstvarsGameScreen::DistractionRemoved>(this));
    UserData::Instance().EventDispatcher().SeatChanged.Add(Bind<&ConsoleOstvarsGameScreen::SeatChanged>(this));
}

// Dereferences the UI controller, so make sure there is one, or that the party is active, before
// using Bar() or Panel().
BottomBar& ConsoleOstvarsGameScreen::Bar() const
{
    return GetUIController()->GetBottomBar();
}

ConsoleCardPanel& ConsoleOstvarsGameScreen::Panel() const
{
    return *Bar().CardPanel();
}

void ConsoleOstvarsGameScreen::GameStarted()
{
    StopDragHero(); // of the last adventure
    areaChange->Cancel();
    // The old places refer to slots of the former formation, so they go even if this party isn't
    // active and gets no new ones.
    for (const Ref<GamepadFormationSlot>& place : std::exchange(places, {})) {
        place->SetLit(false);
        place->RemoveFromParent();
    }
    if (!GameInstance().IsActiveInstance())
        return;
    for (FormationSlot* const slot : GameInstance().Controller()->GetFormation().Slots()) {
        places.push_back(New<GamepadFormationSlot>(*this, *slot));
        CharacterLayer().addChild(places.back());
    }
    // Comes before SwitchMode, which refreshes the gamepad's owner.
    GamepadManager::Instance().PushOwner(*this);
    SwitchMode(ScreenMode::Card);
    GameInstance().Controller()->GetFormation().ShowDPS(false);
}

void ConsoleOstvarsGameScreen::Update(float elapsed)
{
    OstvarsGameScreen::Update(elapsed);
    areaChange->Update(elapsed);
    if (carriedFrom && !carriedFrom->IsDragging()) // he is attacked, dead, or replaced by another
        StopDragHero();
    ShowIfPlaceTakesHim();
    const bool changes = GameInstance().Controller()->Transitioning();
    // The exchange stores the new state and compares the old one, so the slots are followed once
    // when a transition begins and once when it ends. The calls below read the stored state.
    if (std::exchange(areaChanges, changes) != changes && GameInstance().IsActiveInstance())
        FollowSlots();
    ShowMenuNotices();
    ShowWhoHasGamepad();
    if (mode == ScreenMode::Card && GetUIController() && SlotOfCard() != litSlot) // a loaded formation has moved him
        LightHeroOfCard();
}

// The banner of a new area takes the gamepad, too. While a hero is carried, no button does anything between two areas.
void ConsoleOstvarsGameScreen::ShowWhoHasGamepad()
{
    const bool has = GamepadManager::Instance().UsedOwner() == this && !(mode == ScreenMode::Formation && areaChanges);
    // Without a UI controller the exchange isn't reached, so the change is still noticed once
    // there is one.
    if (!GetUIController() || std::exchange(hasGamepad, has) == has)
        return;
    quicktimes->SetVisible(has);
    Panel().SetHasGamepad(has);
    // While the details are shown the button stays hidden; ShowDetails brings it back when they
    // close.
    if (has && !detailsShown)
        GetUIController()->ShowQuestLogConsoleToggleButton();
    else
        GetUIController()->HideQuestLogConsoleToggleButton();
}

bool ConsoleOstvarsGameScreen::Hears(GamepadButton button) const
{
    const TutorialController* const tutorial = GameInstance().Controller()->GetTutorialController();
    // Uses the state from the last Update; without a tutorial no button is barred.
    return hasGamepad && (!tutorial || tutorial->IsGamepadButtonAllowed(button));
}

void ConsoleOstvarsGameScreen::StartPressed()
{
    OstvarsGameController* const controller = Game::Instance().ActiveValdrunsInstance()->Controller();
    const auto& dialogs = engine::DialogManager::Instance();
    // Does nothing while either menu is open, the party has no controller, or the game is paused.
    if (!dialogs.IsOpen("ConsoleMainMenuDialog"_sym) && !dialogs.IsOpen("ConsoleModalMenuDialog"_sym) && controller
        && !controller->Paused())
        GameDialogs::Instance().ShowMainMenuDialog(controller);
}

// --- Selection

void ConsoleOstvarsGameScreen::SwitchMode(ScreenMode to)
{
    // Set before RefreshOwner(), because GetAllGamepadElements() offers places in Formation mode
    // alone.
    mode = to;
    for (const Ref<GamepadFormationSlot>& place : places)
        place->SetLit(false);
    FollowSlots();
    GamepadManager::Instance().RefreshOwner();
    // A party in the background has its mode reset, but leaves the bottom bar as it is.
    if (!GameInstance().IsActiveInstance())
        return;
    Bar().ModeChanged(mode);
    LightHeroOfCard();
}

// An area may have moved the slots, also while a hero is carried.
void ConsoleOstvarsGameScreen::FollowSlots()
{
    for (const Ref<GamepadFormationSlot>& place : places)
        place->FollowSlot();
    // The carried hero's clip lies in another layer and doesn't move with the slot, so it is
    // placed again.
    if (carriedOver)
        CarryOver(*carriedOver);
}

// Hides the notices while something else is in their place: the prompts of the details, or a hero's summary. They would
// also lie above the dark box between two areas.
void ConsoleOstvarsGameScreen::ShowMenuNotices()
{
    if (const UIController* const ui = GetUIController())
        Panel().TopPanel().MenuDisplay().ShowNotifications(
            !detailsShown && !areaChanges && !ui->ConsoleHeroSummaryShown());
}

void ConsoleOstvarsGameScreen::SelectHero(Hero* hero)
{
    if (!GetUIController() || hero->IsEscort()) // the party isn't on the screen; escorts have no card
        return;
    // The card changes first, since the light follows the selected card.
    Bar().HeroSelected(hero);
    LightHeroOfCard();
}

const FormationSlot* ConsoleOstvarsGameScreen::SlotOfCard() const
{
    const Hero* const hero = Panel().SelectedHero();
    // Without the test for a hero, a missing selection would match the first empty slot, as both
    // are null. A hero on the bench gives null.
    for (const Ref<GamepadFormationSlot>& place : places)
        if (hero && place->Slot().GetHero() == hero)
            return &place->Slot();
    return nullptr;
}

void ConsoleOstvarsGameScreen::LightHeroOfCard()
{
    // In this mode the lights mark where the carried hero may go, and the card must not change
    // them.
    if (mode == ScreenMode::Formation)
        return;
    // CardTop gives null, which matches no place, so all lights go out.
    litSlot = mode == ScreenMode::Card ? SlotOfCard() : nullptr;
    for (const Ref<GamepadFormationSlot>& place : places)
        place->SetLit(&place->Slot() == litSlot);
}

engine::GamepadElements ConsoleOstvarsGameScreen::GetAllGamepadElements() const
{
    engine::GamepadElements elements;
    if (mode == ScreenMode::Formation)
        for (const Ref<GamepadFormationSlot>& place : places)
            if (const Hero* const hero = place->Slot().GetHero(); !hero || !hero->IsEscort())
                elements.push_back(place);
    return elements;
}

engine::IGamepadElement* ConsoleOstvarsGameScreen::GetDefaultGamepadElement() const
{
    const engine::GamepadElements elements = GetAllGamepadElements();
    const auto lowest = std::ranges::max_element(elements, {}, [](const engine::IGamepadElement* element) {
        const auto& place = static_cast<const GamepadFormationSlot&>(*element);
        // Open slots win over closed ones, then the greater Y, which is lower on the screen: of
        // open ones at 300 and 500 and a closed one at 700, the one at 500 is chosen.
        return std::pair(place.Slot().Open(), place.Y());
    });
    // Outside Formation mode the list is empty and there is no default.
    return lowest == elements.end() ? nullptr : *lowest;
}

engine::GamepadPriority ConsoleOstvarsGameScreen::GetGamepadPriority() const
{
    return engine::GamepadPriority::Default;
}

// Null for the temporary slot of a hero from the bench, which has no place on the battlefield.
GamepadFormationSlot* ConsoleOstvarsGameScreen::PlaceOf(const FormationSlot* slot) const
{
    for (const Ref<GamepadFormationSlot>& place : places)
        if (&place->Slot() == slot)
            return place;
    return nullptr;
}

void ConsoleOstvarsGameScreen::MoveSelection(Vector2 direction)
{
    const engine::AxisDirection way = engine::GamepadUtils::GetDirectionFromVector(direction);
    // Left gives -1, right 1, and up or down 0, which the sideways branches below ignore.
    const std::int32_t aside = way == engine::AxisDirection::Left ? -1 : way == engine::AxisDirection::Right ? 1 : 0;
    if (way == engine::AxisDirection::Up) {
        // Up leads from the cards to the row above them; pressed again there, it selects the
        // target once more.
        if (mode == ScreenMode::Card)
            SwitchMode(ScreenMode::CardTop);
        Panel().TopPanel().SelectTarget();
    } else if (way == engine::AxisDirection::Down && mode == ScreenMode::CardTop)
        SwitchMode(ScreenMode::Card);
    else if (aside != 0 && mode == ScreenMode::CardTop)
        Panel().TopPanel().ShiftItem(aside);
    else if (aside != 0)
        if (ConsoleCard* const next = Panel().CardDisplay().ShiftCard(aside)) {
            Bar().SwitchCards(*next);
            LightHeroOfCard();
        }
}

// --- Input

bool ConsoleOstvarsGameScreen::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode buttonMode)
{
    if (!GameInstance().IsActiveInstance() || !GetUIController())
        return false;
    // The trigger's state is passed on before anyone can consume the button, so a release can't
    // get lost and leave it held.
    if (button == GamepadButton::RightTrigger)
        areaChange->SetTrigger(buttonMode != GamepadButtonMode::Up);
    else if (button == GamepadButton::LeftTrigger && buttonMode == GamepadButtonMode::Up)
        Released(button); // also while the right one is held
    // A quicktime comes before all other uses of a button. The right trigger has done its work
    // above and goes no further.
    if (quicktimes->OnGamepadButton(button, buttonMode) || button == GamepadButton::RightTrigger)
        return true;
    if (Bar().OnGamepadButton(button, buttonMode))
        return true;
    if (buttonMode == GamepadButtonMode::Down)
        return Pressed(button);
    // A left trigger released above comes here again, but the details are closed by then and
    // nothing happens.
    if (buttonMode == GamepadButtonMode::Up)
        Released(button);
    else if (button == GamepadButton::LeftTrigger && !detailsShown) // a new area's quest had the gamepad meanwhile
        ShowDetails(true);
    else if (button == GamepadButton::B && !attackTimer.Active())
        ClickAttackCollect();
    return false;
}

bool ConsoleOstvarsGameScreen::Pressed(GamepadButton button)
{
    OstvarsGameController* const controller = GameInstance().Controller();
    // A held button can arrive as Down again. Actions that should happen once per press test this.
    const bool repeated = GamepadManager::Instance().IsRepeatedButtonHold();
    switch (button) {
    case GamepadButton::A:
        // A repeated A must not pick up a hero, or holding the button would start a new carry.
        if (Hero* const hero = Panel().SelectedHero(); hero && mode == ScreenMode::Card && !repeated)
            return PickUp(*hero);
        return false;
    case GamepadButton::B:
        // While a hero waits on his card, B puts him back and doesn't attack.
        if (WaitsOnCard())
            StopDragHero();
        else if (!repeated)
            ClickAttackCollect();
        return !repeated;
    case GamepadButton::X:
        if (mode == ScreenMode::CardTop)
            return false;
        // Keeps X coming while it is held, so one long press buys several levels.
        engine::GamepadManager::Instance().RepeatWhileHeld();
        LevelUp();
        return true;
    case GamepadButton::LeftBump:
    case GamepadButton::RightBump:
        levelupChanger->ChangeLevelAmount(button == GamepadButton::LeftBump ? -1 : 1);
        if (detailsShown)
            levelupChanger->Hide(); // a prompt lies there, and the hints tell the amount, too
        return true;
    case GamepadButton::LeftTrigger:
        if (!detailsShown)
            ShowDetails(true);
        // Consumed even if the details are open already.
        return true;
    case GamepadButton::L3:
        if (repeated)
            return true;
        if (!detailsShown)
            GetUIController()->ToggleQuestLog(false);
        else {
            // The details close first, so their prompts don't stay behind the dialog.
            ShowDetails(false);
            StopDragHero(); // the dialog may load another formation
            GameDialogs::Instance().ShowConsoleFormationDialog(controller);
        }
        return true;
    case GamepadButton::R3:
        // With the details closed, R3 acts on its release instead, where it toggles auto progress.
        if (!detailsShown || repeated)
            return false;
        controller->GetFormation().ToggleDPSMode();
        // The cast gives null if no such prompt is there, and then there is nothing to update.
        if (auto* const prompt = dynamic_cast<ConsoleDPSPrompt*>(GetUIController()->ConsoleDPSPrompt()))
            prompt->UpdateMode();
        return true;
    case GamepadButton::Select:
        if (!repeated)
            GameDialogs::Instance().ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Adventure);
        return true;
    default:
        return false;
    }
}

void ConsoleOstvarsGameScreen::Released(GamepadButton button)
{
    // The two buttons split by the same flag: the trigger needs open details, R3 closed ones.
    if (button == GamepadButton::LeftTrigger && detailsShown)
        ShowDetails(false);
    else if (button == GamepadButton::R3 && !detailsShown)
        ToggleAutoProgress();
}

bool ConsoleOstvarsGameScreen::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode axisMode, Vector2 stick)
{
    if (!GameInstance().IsActiveInstance() || !GetUIController())
        return false;
    // A hero waiting on his card takes over both sticks: the left one brings him to the formation,
    // the right one does nothing.
    if (WaitsOnCard()) {
        if (axis == GamepadAxis::LeftStick)
            CarryToFormation();
        return true;
    }
    if (axis == GamepadAxis::LeftStick) {
        // In Formation mode the stick is left unhandled here, as MoveSelection serves the cards.
        // On the cards one impulse moves one step.
        if (mode == ScreenMode::Formation || axisMode != GamepadAxisMode::Impulse)
            return false;
        MoveSelection(stick);
        return true;
    }
    if (axis != GamepadAxis::RightStick)
        return false;
    if (axisMode == GamepadAxisMode::Release)
        areaChange->Release();
    else if (axisMode == GamepadAxisMode::Sustain && std::abs(stick.x) > std::abs(stick.y))
        areaChange->Hold(stick.x);
    else if (axisMode == GamepadAxisMode::Sustain) {
        // Turning the stick from sideways to upright ends the area change before the log scrolls.
        areaChange->Release();
        if (QuestLog* const log = GetUIController()->GetQuestLog())
            log->ScrollByGamepad(stick);
    }
    return false;
}

void ConsoleOstvarsGameScreen::FocusChanged()
{
    // After a change of focus the releases may go elsewhere, so whatever was held is let go here.
    quicktimes->Clear();
    areaChange->LoseStick();
    areaChange->SetTrigger(false);
    if (detailsShown)
        ShowDetails(false);
}

// Another hero may get the carried one's seat in the menu. Only who has a seat may fight.
void ConsoleOstvarsGameScreen::SeatChanged()
{
    const Hero* const hero = CarriedHero();
    // A carried slot can have lost its hero, which also ends the carry; the test comes before his
    // seat is looked up.
    if (carriedFrom && (!hero || GameInstance().HeroHandler().GetHeroInSeat(hero->Def().SeatID) != hero))
        StopDragHero();
}

void ConsoleOstvarsGameScreen::DistractionSpawned(ActiveCampaignData&, Distraction& distraction)
{
    quicktimes->GenerateQuicktime(distraction);
}

void ConsoleOstvarsGameScreen::DistractionRemoved(ActiveCampaignData&, Distraction& distraction)
{
    quicktimes->RemoveQuicktime(distraction);
}

// --- Buttons

// A hero who has just been recruited may stand in the formation already.
void ConsoleOstvarsGameScreen::LevelUp()
{
    const Hero* const hero = Panel().SelectedHero();
    // The level is read before buying, because level 0 means not yet recruited. It is true only
    // with a hero, so the later test needs no null check.
    const bool wasNew = hero && hero->Level() == 0;
    Panel().CardDisplay().LevelUp();
    if (wasNew && hero->Level() > 0)
        LightHeroOfCard();
}

void ConsoleOstvarsGameScreen::ClickAttackCollect()
{
    OstvarsGameController& controller = *GameInstance().Controller();
    if (Monster* const front = controller.GetArea().GetFrontMonster(
            {.DestructibleOnly = true, .IncludePushBackMonsters = true, .ForDamage = true, .ClickableOnly = true}))
        controller.GetArea().MonsterClicked(*front, false);
    // Started even when there is no monster to click, so a held B collects drops at the same pace.
    attackTimer.Start(timeBetweenClicks, {});
    controller.GetGooberManager().ActivateAllActiveGoobers();
}

void ConsoleOstvarsGameScreen::ToggleAutoProgress()
{
    // Ends a running area change first; the new setting may start one again.
    areaChange->Cancel();
    FamiliarSetAutoProgress(!UserOptions::Instance().ShouldAutoProgress(&GameInstance()));
}

// A party whose area is done goes on, as if the stick were held.
bool ConsoleOstvarsGameScreen::FamiliarSetAutoProgress(bool on)
{
    // False tells the caller that nothing was changed, as while the details are open.
    if (detailsShown)
        return false;
    UserOptions& options = UserOptions::Instance();
    options.AutoProgressManualToggle(GameInstance(), on);
    // Asks the options again instead of relying on the argument, and goes on only if they now say
    // so.
    if (options.ShouldAutoProgress(&GameInstance()))
        areaChange->GoOn();
    return true;
}

void ConsoleOstvarsGameScreen::ShowDetails(bool show)
{
    // Whatever one branch shows the other hides, so a new prompt needs a line in both.
    detailsShown = show;
    OstvarsGameController& controller = *GameInstance().Controller();
    UIController& ui = *GetUIController();
    controller.GetFormation().ShowDPS(show);
    if (show) {
        levelupChanger->Hide(); // the prompt lies there
        ui.ShowConsoleInventory();
        ui.ShowConsoleFormationPrompt();
        ui.ShowConsoleDPSPrompt();
        ui.HideQuestLogConsoleToggleButton();
        controller.GetArea().ShowMonsterTags();
        controller.GetArea().ShowHelperBuffToolTip();
    } else {
        ui.HideConsoleInventory();
        ui.HideConsoleFormationPrompt();
        ui.HideConsoleDPSPrompt();
        // Another owner may have the gamepad by now; then ShowWhoHasGamepad brings the button back
        // later.
        if (hasGamepad)
            ui.ShowQuestLogConsoleToggleButton();
        controller.GetArea().HideMonsterTags();
        controller.GetArea().HideHelperBuffTooltip();
    }
}

// --- A hero on his way

Hero* ConsoleOstvarsGameScreen::CarriedHero() const
{
    // Null can also mean that the slot being carried has lost its hero, so it isn't the same as
    // carriedFrom being null.
    return carriedFrom ? carriedFrom->GetHero() : nullptr;
}

bool ConsoleOstvarsGameScreen::CanPickUp(const Hero& hero) const
{
    // One hero at a time, not during or on the way to an area change, and no hero who is still
    // unrecruited.
    if (CarriedHero() || GameInstance().Controller()->Transitioning() || areaChange->Direction() != AreaStep::None
        || hero.Level() == 0 || !GameInstance().HeroHandler().AvailableOrInInstance(hero))
        return false;
    const FormationSlot* const slot = hero.Slot();
    // A hero in the formation depends on his slot, one on the bench on whether he may be placed at
    // all.
    return slot ? slot->Dragable() : GameInstance().HeroHandler().HeroCanPutInSlot(&hero);
}

bool ConsoleOstvarsGameScreen::PickUp(Hero& hero)
{
    if (!CanPickUp(hero))
        return false;
    Formation& formation = GameInstance().Controller()->GetFormation();
    FormationSlot* const slot = hero.Slot();
    // A hero on the bench has no slot, so he gets a temporary one with ID and column -1. It
    // borrows the drag callbacks of the first real slot, so the formation needs at least one, and
    // the rest of the carry can treat both cases alike.
    if (!slot) {
        fromBenchDef = New<FormationSlotDef>();
        fromBenchDef->ID = fromBenchDef->Column = -1;
        fromBench = New<FormationSlot>(formation, false);
        fromBench->InitFormation(*fromBenchDef);
        fromBench->SetBasePosition({0, 1080}); // below the battlefield
        fromBench->OnDragging = formation.Slots().front()->OnDragging;
        fromBench->OnDragged = formation.Slots().front()->OnDragged;
        fromBench->Init(&hero);
    }
    carriedFrom = slot ? slot : fromBench.Get();
    carriedFrom->ConsoleDragInitiated();
    UILayer().addChild(&carriedFrom->DragClip());
    // A hero from the formation goes straight to Formation mode, since his place can be selected
    // only there. One from the bench waits on his card for the left stick.
    if (slot) {
        CarryToFormation();
        GamepadManager::Instance().SelectElement(PlaceOf(slot));
    } else {
        ConsoleCard& card = Panel().CardDisplay().SelectedCard();
        const Rect place = card.LocalRectToGlobal(card.OpenPart());
        // Half a height in from the left, on the lower edge: with x 100 and height 80 he stands at
        // 140.
        carriedFrom->DragClip().SetPosition({place.x + place.height / 2, place.Bottom()});
        Bar().ModeChanged(mode); // other hints
    }
    return true;
}

bool ConsoleOstvarsGameScreen::WaitsOnCard() const
{
    // True for heroes from the bench alone, because others change the mode as soon as they are
    // picked up.
    return CarriedHero() && mode == ScreenMode::Card;
}

void ConsoleOstvarsGameScreen::CarryToFormation()
{
    SwitchMode(ScreenMode::Formation);
    // Read after the switch, which has refreshed the selection. If nothing is selected, he stays
    // where he is until a place is.
    if (const auto* const place = dynamic_cast<GamepadFormationSlot*>(GamepadManager::Instance().SelectedElement()))
        CarryOver(place->Slot());
    GameInstance().Events().FireConsoleDragHeroChanged(carriedFrom);
}

void ConsoleOstvarsGameScreen::CarryOver(FormationSlot& slot)
{
    // Lets a change of selection pass when nobody is carried.
    if (!carriedFrom)
        return;
    carriedOver = &slot;
    // Y grows downwards, so subtracting 20 lifts him above the slot.
    carriedFrom->DragClip().SetPosition(slot.GetTargetLocationGlobal() - Vector2{0, carriedAbove});
    ShowIfPlaceTakesHim();
}

// Enemies come and go meanwhile. Where he can't be put down he has a cross, and no arrows, since he helps nobody there.
void ConsoleOstvarsGameScreen::ShowIfPlaceTakesHim()
{
    // Also null while he waits on his card and isn't over a slot yet.
    GamepadFormationSlot* const place = CarriedHero() ? PlaceOf(carriedOver) : nullptr;
    if (!place)
        return;
    const bool takes = Takes(*carriedOver);
    place->SetTakes(takes);
    carriedFrom->ShowDragBlocked(!takes);
    carriedFrom->SetDraggingOverSlot(takes ? carriedOver.Get() : nullptr);
}

// His own place does in any case.
bool ConsoleOstvarsGameScreen::Takes(const FormationSlot& slot) const
{
    // Needs a carried hero: for slots other than his own, GetHero() is dereferenced.
    return &slot == carriedFrom
        || (!slot.Locked()
            && GameInstance().Controller()->GetFormation().IsEndDragAllowed(slot, *carriedFrom->GetHero()));
}

bool ConsoleOstvarsGameScreen::OnSlotButton(FormationSlot& slot, GamepadButton button, GamepadButtonMode buttonMode)
{
    if (button == GamepadButton::LeftTrigger || button == GamepadButton::RightTrigger)
        return false; // the screen must hear of each release, also between two areas
    const bool isForMoth = quicktimes->OnGamepadButton(button, buttonMode);
    // Between two areas the buttons are consumed, so nobody is put down while the slots move.
    if (isForMoth || GameInstance().Controller()->Transitioning())
        return true;
    Hero* const carried = CarriedHero();
    // The press of A that picked him up may still be held; its repeats must not put him down at
    // once.
    if (buttonMode != GamepadButtonMode::Down || !carried || GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    if (button == GamepadButton::A)
        return PutDown(slot);
    // Y sends a hero from the formation to the bench. One who came from there just goes back, as
    // with B. This comes before StopDragHero, which clears carriedFrom.
    if (button == GamepadButton::Y && carriedFrom != fromBench.Get())
        Bench(*carriedFrom);
    if (button == GamepadButton::Y || button == GamepadButton::B)
        StopDragHero();
    return button == GamepadButton::Y || button == GamepadButton::B;
}

bool ConsoleOstvarsGameScreen::CanPutDown() const
{
    // Takes() comes last because it relies on the two tests before it.
    return CarriedHero() && carriedOver && Takes(*carriedOver);
}

// True in any case: where he may not stand he stays in hand.
bool ConsoleOstvarsGameScreen::PutDown(FormationSlot& slot)
{
    if (!Takes(slot))
        return true;
    // A hero from the bench has no real slot to swap with, so whoever stands here goes to the
    // bench first. Two heroes of the formation change places.
    if (carriedFrom == fromBench.Get() && slot.HasHero())
        Bench(slot);
    slot.SwapIn(*carriedFrom);
    // Must follow the swap, which still needs the slot he came from.
    StopDragHero();
    return true;
}

// As if its hero were dropped on the bottom bar.
void ConsoleOstvarsGameScreen::Bench(FormationSlot& slot)
{
    slot.OnDragged(slot, {20, float(engine::EngineSettings::Instance().ScreenHeight)}, true);
}

void ConsoleOstvarsGameScreen::StopDragHero()
{
    if (!carriedFrom)
        return;
    // The carry is forgotten before anything else is told, so a nested call returns at once, and
    // SwitchMode below finds no hero to place again.
    FormationSlot& from = *std::exchange(carriedFrom, nullptr);
    carriedOver = nullptr;
    from.DragClip().RemoveFromParent();
    from.ConsoleStopDragging();
    if (std::exchange(fromBench, nullptr))
        from.Init(nullptr);
    // Null tells listeners that the carry is over, whether he was put down, benched or returned.
    GameInstance().Events().FireConsoleDragHeroChanged(nullptr);
    SwitchMode(ScreenMode::Card);
}

}
