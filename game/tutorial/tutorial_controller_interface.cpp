#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/console_tile.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/tutorial_dialog.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_arrow.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_clips.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_highlight.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

using engine::DialogManager;

namespace
{

constexpr std::int32_t nobodysPortrait = 13;
constexpr float lightRadius = 0.8f; // of the target's longer side
constexpr float leastLight = 75;
constexpr float arrowRoom = 30; // that an arrow takes above and below its tip

// Limits for a box below the top bar: it covers neither the heroes' heads nor the tooltips of the buttons on the right.
constexpr float leastX = 448, rightMargin = 172;
constexpr std::int32_t mostWidth = 660;

}

UIController* TutorialController::Hud() const
{
    return controller.GameScreen().GetUIController();
}

void TutorialController::ShowStateUI(UIController& hud)
{
    TutorialStateDef& state = *activeState;
    if (!state.DialogText.empty()) {
        PlaceSpeech(hud);
        dialog->Show(state.PopWizard);
    }
    if (state.BlockerDelay && !state.Blockers.empty())
        blockerTimer.Start(*state.BlockerDelay, Bind<&TutorialController::ActivateBlocker>(this));
    else if (!state.Blockers.empty())
        ActivateBlocker();
    for (const NameAndParams& clip : state.AllowedUI)
        if (clip.Name == "force_hero_drag"_sym)
            controller.GetFormation().SetForcedDrag(clip.Int(0), clip.Int(1));
    if (!state.FormationArrows.empty())
        ShowFormationArrows();
}

void TutorialController::HideStateUI()
{
    if (!std::exchange(shown, false))
        return;
    blockerTimer.Stop();
    controller.GetFormation().ClearForcedDrag();
    if (TutorialBlocker* const blocker = controller.GetTutorialBlocker()) {
        blocker->Events().ContainerMouseClick.Remove(Bind<&TutorialController::BlockerClicked>(this));
        blocker->Deactivate();
    }
    if (dialog->HasParent())
        dialog->Hide();
    if (UIController* const hud = Hud())
        hud->GetTopBar().KeepArrowClearOf({});
    StopPointing();
    formationArrows->Clear();
    formationArrows->RemoveFromParent();
}

void TutorialController::PlaceSpeech(UIController& hud)
{
    const TutorialStateDef& state = *activeState;
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(state.DialogHeroID);
    const std::int32_t portrait = state.PortraitID > 0 ? state.PortraitID
        : hero                                         ? hero->PortraitGraphic
                                                       : nobodysPortrait;
    std::string name = hero ? hero->Name() : "Speaker name";
    if (!state.SpeakerName.empty())
        name = state.SpeakerName;
    const auto placeWith = [&](std::int32_t wantedWidth) {
        dialog->Init(portrait, name, state.DialogText, wantedWidth, state.DialogSizeY);
        const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
        const double width = dialog->CurrentWidth(), height = dialog->CurrentHeight();
        return Rect{float(state.DialogX.GetPosition(screen.x, 5, screen.x - width - 5, width, &hud)),
            float(state.DialogY.GetPosition(screen.y, 10, screen.y - height - 10, height, &hud)), float(width),
            float(height)};
    };
    const TopBar& bar = hud.GetTopBar();
    Rect place = placeWith(state.DialogSizeX);
    if (bar.FreeTop(place) != place.y) { // it has to stand below the bar, where there is more room
        place = placeWith(std::min(std::int32_t(placeWith(0).width), mostWidth));
        const float end = float(engine::EngineSettings::Instance().ScreenWidth) - rightMargin;
        place.x = std::max(place.x, std::min(leastX, end - place.width));
    }
    dialog->SetPosition({place.x, bar.FreeTop(place)});
    hud.GetTopBar().KeepArrowClearOf(dialog->Place());
}

// The top bar has been laid out anew.
void TutorialController::Resized()
{
    if (UIController* const hud = dialog->HasParent() ? Hud() : nullptr)
        PlaceSpeech(*hud);
    ArrowPlaced(); // the highlight covers the screen
}

bool TutorialController::HasDialogOpen() const
{
    return dialog->HasParent() || arrow->Active();
}

// What blocks the screen counts even then.
bool TutorialController::IsSeen() const
{
    return HasDialogOpen() && (dialog->Visible() || (activeState && !activeState->Blockers.empty()));
}

void TutorialController::ShowFormationArrows()
{
    constexpr Color blue = {0, 0, 1, 1};
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    const auto slotAt
        = [&](std::int32_t index) { return std::size_t(index) < slots.size() ? slots[std::size_t(index)] : nullptr; };
    std::vector<ArrowData> arrows;
    for (const auto& [from, to] : activeState->FormationArrows)
        if (slotAt(from) && slotAt(to))
            arrows.push_back({slotAt(from), slotAt(to)});
    controller.GameScreen().CharacterLayer().addChild(formationArrows);
    formationArrows->SetArrows(arrows, blue, {});
}

void TutorialController::ActivateBlocker()
{
    TutorialBlocker* const blocker = controller.GetTutorialBlocker();
    if (!blocker || !activeState)
        return;
    blocker->Events().ContainerMouseClick.Add(Bind<&TutorialController::BlockerClicked>(this));
    blocker->Activate(activeState->Blockers);
}

// --- What comes and goes while the step runs

void TutorialController::UpdateStateUI(UIController& hud)
{
    if (TutorialBlocker* const blocker = controller.GetTutorialBlocker())
        for (const NameAndParams& name : activeState->AllowedUI) // dialogs may have made new nodes
            if (const TutorialClip clip = FindTutorialClip(hud, name); clip.Node && !blocker->LetsThrough(*clip.Node))
                blocker->AddCutoutFromClip(name.Name.Text(), *clip.Node, clip.Part);

    const TutorialClip clip
        = activeState->ArrowTarget ? FindTutorialClip(hud, *activeState->ArrowTarget) : TutorialClip();
    if (pointedAt != clip.Node) {
        StopPointing();
        if (clip.Node)
            PointAt(hud, clip);
    } else if (clip.Node) {
        arrow->SetPart(clip.Part); // a gamepad's card opens and closes
    }
    const bool hasDialogs = !CheckCondition({"no_game_dialogs"_sym}).value_or(true);
    const bool hasBox = activeState->Blockers.empty() && !hasDialogs // dialogs lie above these boxes
        && (hud.FamiliarPopupOpen() || controller.GetFamiliarDisplay().DragLayer().HasParent() // moving familiars
            || hud.JukeboxOpen() || hud.QuestBandOpen() || IsBehindGamepadPrompts()
            || hud.GetTopBar().GetObjectiveProgressBox().ToolTipOpen()
            || hud.GetNotificationManager().WelcomesBack()); // a slow server tells late what happened meanwhile
    const bool visible = pauses == 0 && !hasBox && !(hasDialogs ? IsCoveredByDialog(clip) : controller.Transitioning());
    dialog->SetVisible(visible);
    const Rect text{dialog->X(), dialog->Y() - arrowRoom, float(dialog->CurrentWidth()),
        float(dialog->CurrentHeight()) + 2 * arrowRoom};
    // What lies behind the text, a coin for example, gets no arrow: it would cover the words.
    const bool coversText = text.Contains(arrow->Position()) && clip.Node != &dialog->CloseButton();
    arrow->SetVisible(visible && !coversText);
    highlight->SetVisible(visible);
    // The seconds don't pass while the text is hidden, so a gamepad's B can't close it unread. Nor can it while the
    // player attacks with it.
    if (activeState->ShowCloseButton && visible && !dialog->CloseButtonShown() && !attacking.Active()
        && secondsWaited >= activeState->CloseButtonWaitTimer.value_or(0))
        dialog->ShowCloseButton();
}

// A gamepad's player holds the left trigger, whose prompts lie below the speech, or carries a hero, which B cancels.
bool TutorialController::IsBehindGamepadPrompts() const
{
    const auto* const screen = dynamic_cast<const ConsoleOstvarsGameScreen*>(&controller.GameScreen());
    return screen && (screen->DetailsShown() || screen->CarriedHero());
}

// Whether the player looks at a dialog that the step doesn't speak of, and may use it undisturbed: its target lies
// below that dialog, or is missing meanwhile, or the step points at nothing and speaks of the battle. With blockers,
// the text stays: it says what the player has to do.
bool TutorialController::IsCoveredByDialog(const TutorialClip& clip) const
{
    if (!activeState->Blockers.empty())
        return false;
    if (!activeState->ArrowTarget)
        return true;
    const std::vector<engine::Dialog*> active = DialogManager::Instance().ActiveDialogs();
    const auto holder
        = std::ranges::find_if(active, [&clip](const engine::Dialog* dialog) { return IsIn(clip.Node, *dialog); });
    const engine::Dialog* const top = DialogManager::Instance().GetTopDialog();
    return holder == active.end() || (top && top != *holder);
}

void TutorialController::PointAt(UIController& hud, const TutorialClip& clip)
{
    const TutorialStateDef& state = *activeState;
    pointedAt = clip.Node;
    if (ConsoleCardPanel* const cards = hud.GetBottomBar().CardPanel())
        cards->TopPanel().SetTarget(clip.Node);
    if (state.ArrowHighlight)
        DialogManager::Instance().TutorialLayer()->addChildAt(highlight, 0);
    // A circle round a gamepad's card would cover its neighbours, and round a selected one half of the screen. An
    // offset is that of something on the mouse's card, which a gamepad's doesn't have.
    const bool isTile = dynamic_cast<ConsoleTile*>(clip.Node);
    arrow->Show(state.ArrowDirection, *clip.Node,
        {.Part = clip.Part,
            .Circled = state.TargetIsCircled && !isTile,
            .OnMiddle = state.ArrowTarget->Name == "ground"_sym,
            .OffsetX = isTile ? 0 : state.TargetOffsetX});
    hud.GetChatBox().AddChatAvoidRegion(*arrowRegion);
    DPSBoxMenu& menu = hud.GetTopBar().DPSMenuDisplay().GetDPSBoxMenu();
    menu.SetNoticesVisible(!IsIn(clip.Node, menu));
}

void TutorialController::StopPointing()
{
    pointedAt = nullptr;
    arrow->Hide();
    highlight->RemoveFromParent();
    if (UIController* const hud = Hud()) {
        hud->GetChatBox().RemoveChatAvoidRegion(*arrowRegion);
        hud->GetTopBar().DPSMenuDisplay().GetDPSBoxMenu().SetNoticesVisible(true);
        if (ConsoleCardPanel* const cards = hud->GetBottomBar().CardPanel())
            cards->TopPanel().SetTarget(nullptr);
    }
}

void TutorialController::ArrowPlaced()
{
    const Rect bounds = arrow->CurrentClipBounds();
    if (highlight->HasParent())
        highlight->Layout(bounds.Center(), std::max(leastLight, lightRadius * std::max(bounds.width, bounds.height)));
    arrowRegion->Rectangle = bounds;
    if (UIController* const hud = Hud())
        hud->GetChatBox().CheckAvoidRegions();
}

void TutorialController::PauseForDialog()
{
    if (++pauses == 1)
        if (TutorialBlocker* const blocker = controller.GetTutorialBlocker())
            blocker->SetPaused(true);
}

void TutorialController::ResumeAfterDialog()
{
    if (pauses > 0 && --pauses == 0)
        if (TutorialBlocker* const blocker = controller.GetTutorialBlocker())
            blocker->SetPaused(false);
}

}
