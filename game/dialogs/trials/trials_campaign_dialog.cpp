/*
 * Shows the running trials campaign on the whole screen. Show starts the opening, and Open may be
 * entered several times, as the answers to its requests call it again until the data is there.
 * ShowCampaign fills and lays out the panel, both on opening and when Refreshed brings news.
 * Starting leads from the panel to the adventure dialog, and once an objective has started both
 * dialogs close. If the campaign is gone on a refresh, the player gets a message first, and
 * closing follows from his answer. Gamepad input goes to the panel before the dialog.
 */
#include "game/dialogs/trials/trials_campaign_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_campaign_panel.h"
#include "game/dialogs/trials/trials_messages.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr float side = 12, top = 64, rim = 6;
constexpr Vector2 closeSize{48, 48}, faqSize{162, 38};

}

TrialsCampaignDialog::TrialsCampaignDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGThick")),
      title(
          engine::AddLabel(*this, game::Text("trials_campaign_title"_sym, "Trials"), "Zhavarr36", {.outlined = true})),
      frame(engine::AddPanel(*this, "Trials_Frame")),
      panel(New<TrialsCampaignPanel>()),
      faqButton(
          engine::AddButton(*this, "Button_SimpleBlue", game::Text("how_to_play_faq"_sym, "How to Play/FAQ"), faqSize)),
      closeButton(engine::AddButton(*this, "CornerCloseButton", "", closeSize))
{
    for (Ref<engine::Drawable>& torch : torches)
        torch = engine::AddIcon(*this, "Icon_TrialsofZhavarr", {48, 48});
    addChild(panel);
    // The panel just reports the click; which adventure belongs to it is found here.
    panel->OnStartClicked = Bind<&TrialsCampaignDialog::ShowAdventure>(this);
    faqButton->OnClick = Bind<&TrialsCampaignDialog::ShowFAQ>(this);
    closeButton->SetName("close the trials");
    closeButton->OnClick = Bind<&TrialsCampaignDialog::Close>(this);
    if (engine::IsConsole()) {
        faqButton->SetConsoleButton(engine::GamepadButton::Y);
        closeButton->SetConsoleButton(engine::GamepadButton::B, 0, false, false);
        closeButton->SetButtonText(game::Text("close"_sym, "Close"), "Zhavarr20");
        // The labelled button is wider than the plain one. Layout reads its actual width, so the
        // FAQ button moves along with it.
        closeButton->SetDimensions(110, std::int32_t(closeSize.y));
    }
    SetButtonAction(engine::GamepadButton::Y, Bind<&TrialsCampaignDialog::ShowFAQ>(this));
}

// --- Opening

void TrialsCampaignDialog::Show(UserTrialsHandler& trials)
{
    // Must be set before anything else runs, as the other methods use the handler unchecked.
    // Clearing the flags allows this opening one refresh and one request for adventures.
    handler = &trials;
    hasRefreshed = hasAskedForAdventures = false;
    Open();
}

// Goes on with each answer. Adventures are known once their campaign has been asked for, and that answer may want the
// data to be refreshed, too.
void TrialsCampaignDialog::Open()
{
    // The exchange returns the old value, so the first pass asks and the next one goes on even if
    // the handler still wants a refresh; without it the answers could go round for ever. If no
    // refresh is wanted the flag stays false, so that one wanted later, by the campaign details,
    // is still made.
    if (handler->RefreshDataOnDialogOpen && !std::exchange(hasRefreshed, true)) {
        handler->RefreshData(Bind<&TrialsCampaignDialog::Open>(this), false);
        return;
    }
    // An answer may arrive when the dialog is already open, and then there is nothing left to do.
    if (Active())
        return;
    if (!handler->ActiveCampaign()) { // the campaign has ended meanwhile
        GameDialogs::Instance().ShowTrialsDialog();
        return;
    }
    // Asked for once. If the adventure is still unknown afterwards the dialog opens anyway, and
    // ShowAdventure then does nothing.
    if (!FindAdventure() && !std::exchange(hasAskedForAdventures, true)) {
        Game::Instance().ActiveValdrunsInstance()->ObjectiveHandler().GetCampaignDetails(
            Bind<&TrialsCampaignDialog::Open>(this), UserTrialsHandler::CampaignID, true, true);
        return;
    }
    // The page is filled and laid out before it becomes visible. The result can be ignored, as the
    // campaign was checked above.
    ShowCampaign();
    ShowDialog();
}

// Returns false without a campaign and leaves the page as it was, so the old contents stay visible
// behind the message that Refreshed may show.
bool TrialsCampaignDialog::ShowCampaign()
{
    TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign)
        return false;
    panel->Init(*campaign);
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    Layout(screen.ScreenWidth, screen.ScreenHeight);
    return true;
}

void TrialsCampaignDialog::Hide(bool instant)
{
    // Whoever still needs the callback has to copy it before hiding, as CampaignEnded does.
    OnRefreshClose = {};
    saysItEnded = false;
    panel->Messages().Close(true);
    // The reference is weak, so the adventure dialog may be gone by now.
    if (adventureDialog)
        adventureDialog->Hide(instant);
    Dialog::Hide(instant);
}

// Until now an answer may have filled the page anew.
void TrialsCampaignDialog::FinishHide()
{
    Dialog::FinishHide();
    panel->Clear();
}

void TrialsCampaignDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Just the places change here; the panel keeps its contents.
    Layout(width, height);
    Dialog::ResolutionChanged(width, height);
}

void TrialsCampaignDialog::Layout(std::int32_t width, std::int32_t height)
{
    DialogWidth = width;
    DialogHeight = height;
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    // The title stands between the two torches, centred in the strip above the frame.
    engine::Row(8, {torches[0], title, torches[1]}).PlaceInMiddleOf({0, 0, float(width), top});
    const Vector2 fromCorner = engine::IsConsole() ? Vector2{28, 14} : Vector2{4, 4};
    closeButton->SetPosition({float(width) - closeButton->Width() - fromCorner.x, fromCorner.y});
    // Measured from the close button, which therefore has to be placed first. With a width of 1280
    // and a close button 48 wide, that one is at 1228 and this one at 1228 - 162 - 8 = 1058.
    faqButton->SetPosition({closeButton->X() - faqSize.x - 8, 12});
    // At 1280 by 720 the frame is 1256 by 644 at (12, 64). The panel lies inside its rim, 1244 by
    // 632 at (18, 70).
    const Rect area{side, top, float(width) - 2 * side, float(height) - top - side};
    frame->SetPosition(area.Position());
    frame->SetWidth(area.width);
    frame->SetHeight(area.height);
    panel->SetPosition({area.x + rim, area.y + rim});
    panel->Layout(std::int32_t(area.width - 2 * rim), std::int32_t(area.height - 2 * rim));
}

// --- The adventure of the player's trial

AdventureDef* TrialsCampaignDialog::FindAdventure() const
{
    // Null if there is no campaign, the player has no trial or role in it, or the adventure isn't
    // loaded yet. Open takes null as the reason to ask for the campaign's details.
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    const TrialsRoleDef* const role = campaign && campaign->ActivePlayer ? campaign->ActivePlayer->RoleDef : nullptr;
    return role ? OstvarsGameDataSet::Instance().GetAdventureDefByID(role->AdventureID) : nullptr;
}

void TrialsCampaignDialog::ShowAdventure()
{
    AdventureDef* const adventure = FindAdventure();
    if (!adventure)
        return;
    // The dialog is remembered so that Hide can close it together with this one.
    adventureDialog = &GameDialogs::Instance().ShowLocationAdventuresDialog(
        *Game::Instance().ActiveValdrunsInstance(), nullptr, {adventure}, false);
    adventureDialog->OnNewObjectiveStarted = Bind<&TrialsCampaignDialog::AdventureStarted>(this);
}

void TrialsCampaignDialog::AdventureStarted()
{
    // The map is told if it is open. Hide then closes the adventure dialog, too.
    if (CampaignMapDialog* const map = engine::DialogManager::Instance().GetActiveDialog<CampaignMapDialog>())
        map->NewObjectiveStarted();
    Hide();
}

// --- News

// A campaign that the party still plays stays on the screen; the reset tells how it went.
void TrialsCampaignDialog::Refreshed()
{
    // ShowCampaign is more than a test: if there is a campaign it fills the page with the new
    // data, and that is all. While hiding it isn't called, so a closing page isn't filled again.
    if (IsHiding() || ShowCampaign())
        return;
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const AdventureDef* const adventure = party ? party->GetActiveCampaignData().CurrentObjective() : nullptr;
    // The message comes if there is no party, if the party is on the world map, or if it is
    // running an adventure that isn't a trial. While it runs a trial, or its objective is unknown,
    // nothing is said.
    const bool playsOther = party && party->State() == InstanceState::Running && adventure && !adventure->IsTrials();
    if (party && party->State() != InstanceState::WorldMap && !playsOther)
        return;
    // Further refreshes can arrive while the message is open; the flag keeps them from adding
    // another. Hide clears it.
    if (std::exchange(saysItEnded, true))
        return;
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text("trials_campaign_campaign_ended_will_close"_sym,
                                                     "The campaign has ended, this screen will now close"),
        game::Text("ok"_sym, "Ok"), {}, Bind<&TrialsCampaignDialog::CampaignEnded>(this));
}

void TrialsCampaignDialog::CampaignEnded()
{
    // Hide empties OnRefreshClose, so it is copied first and called once the dialog is on its way
    // out.
    const Callback<void()> closed = OnRefreshClose;
    Hide();
    closed();
}

void TrialsCampaignDialog::ShowFAQ()
{
    // The text is looked up by a key from the handler, so the handler decides which FAQ is shown.
    GameDialogs::Instance().ShowFAQDialog(
        game::Text("how_to_play_faq"_sym, "How to Play/FAQ"), game::Text(handler->FaqKey));
}

// --- Gamepad

engine::GamepadElements TrialsCampaignDialog::GetAllGamepadElements() const
{
    return panel->GetAllGamepadElements();
}

engine::IGamepadElement* TrialsCampaignDialog::GetDefaultGamepadElement() const
{
    // The dialog's own default is used while the panel has nothing to select.
    engine::IGamepadElement* const ofPanel = panel->GetDefaultGamepadElement();
    return ofPanel ? ofPanel : Dialog::GetDefaultGamepadElement();
}

bool TrialsCampaignDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The dialog sees a button just when the panel hasn't handled it.
    return panel->OnGamepadOwnerButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

bool TrialsCampaignDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Unlike with buttons, the base class isn't asked when the panel doesn't use the stick.
    return panel->OnGamepadOwnerAxis(axis, mode, stick);
}

}
