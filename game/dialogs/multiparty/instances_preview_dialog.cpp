/*
 * Shows the player's parties as cards in a scroll window, with a last card for unlocking another
 * party. Show fills the window at once with the parties that aren't gone plus a null entry, then
 * asks the server for campaign details; CampaignLoaded works out the adventure on offer and has
 * the null card filled again. FillItem turns an entry into a card and ties the card's callbacks to
 * this dialog, which does the switching, the core swaps and the unlocking. offerKnown,
 * unlockCampaign and unlockAdventure carry the offer from the answer to the null card. On consoles
 * a change of selection also rebuilds the button prompts and centres the card concerned.
 */
#include "game/dialogs/multiparty/instances_preview_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/geared_box.h"
#include "game/dialogs/automation/tikkor_core_choice.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/multiparty/instance_preview_item.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

// A card has the gap on both sides, so a step is its width plus 8. The edge of 60 lies between the
// frame and the row of cards.
constexpr std::int32_t gap = 4, cardStep = InstancePreviewItem::ItemWidth + 2 * gap, edge = 60, besideDialog = 150;
constexpr std::int32_t shopHeight = 36; // of the lower edge; on consoles the prompts below the dialog need it
constexpr std::int32_t specialCampaign = 23; // with the adventures that bring parties
constexpr Vector2 shopSize{240, 42}, arrowSize{30, 60};

// Dereferences the active instance without a check, so the dialog needs one for as long as it is
// in use.
QuellaneGameInstance& CurrentParty()
{
    return *Game::Instance().ActiveValdrunsInstance();
}

}

// The size for three cards is only a start, since Show resizes the dialog to what fits. The
// callbacks are bound here once, so a repeated Show doesn't add them again.
InstancesPreviewDialog::InstancesPreviewDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("current_parties"_sym, "Current Parties"),
          {3 * cardStep + 2 * edge, InstancePreviewItem::ItemHeight + 2 * edge}),
      cards(New<engine::ScrollWindow<UserInstanceData*, InstancePreviewItem>>()),
      arrows(New<engine::LeftRightButtons>()),
      shopButton(engine::AddButton(
          *this, "Button_SimpleYellow", game::Text("buy_additional_cores"_sym, "Buy Additional Cores"), shopSize))
{
    SetClickBackgroundToClose(false);
    addChild(cards);
    addChild(arrows);
    Frame().AddExtraTitlebarWidth(100);
    Frame().SetTitlebarLeftFlair("Icon_BottomBar_MultiParty");
    Frame().SetTitlebarRightFlair("Icon_BottomBar_MultiParty");
    cards->SetHorz(true);
    cards->GlidesToSelection = false;
    cards->RemoveScrollBar();
    // Cards come from a pool, so one handed to FillItem may have shown another party before. That
    // is why FillItem sets the callbacks and the content each time.
    cards->LendFromPool(Bind<&InstancesPreviewDialog::FillItem>(this), [](InstancePreviewItem& item) { item.Clear(); });
    cards->ScrollPane().OnScroll.Add(Bind<&InstancesPreviewDialog::Scrolled>(this));
    arrows->SetSize(arrowSize.x, arrowSize.y);
    arrows->OnButtonClicked = Bind<&InstancesPreviewDialog::Turn>(this);
    shopButton->OnClick = Bind<&InstancesPreviewDialog::OpenShop>(this);
    // Consoles have no visible shop button, so Y is the way to the shop there.
    SetButtonAction(engine::GamepadButton::Y, Bind<&InstancesPreviewDialog::OpenShop>(this));
    SetButtonAction(engine::GamepadButton::RightBump, Bind<&InstancesPreviewDialog::RenameSelected>(this));
}

void InstancesPreviewDialog::Show()
{
    std::vector<UserInstanceData*> parties;
    for (const auto& [id, party] : UserData::Instance().UserGameInstances())
        if (!party->IsGone())
            parties.push_back(party);
    // Null stands for the party still to be unlocked. It also keeps the count at 1 or more, which
    // the clamp below needs for its upper bound.
    parties.push_back(nullptr);
    const auto count = std::int32_t(parties.size());
    // Whole cards only, by integer division. With two parties the count is 3: room for four steps
    // still shows 3, room for two shows 2, and a screen too narrow for one step still shows 1.
    const std::int32_t shown
        = std::clamp((engine::EngineSettings::Instance().ScreenWidth - besideDialog) / cardStep, 1, count);
    const float width = float(shown * cardStep + 2 * edge);
    // On consoles the lower edge shrinks from 60 to 24, while the cards stay 60 below the top.
    const float height = float(InstancePreviewItem::ItemHeight + 2 * edge - (engine::IsConsole() ? shopHeight : 0));
    Resize({width, height});
    // The offer of an earlier showing has to go before SetItems, because FillItem reads these
    // fields when it fills the null card.
    offerKnown = false;
    unlockCampaign = nullptr;
    unlockAdventure = nullptr;
    cards->SetPosition({float(edge), float(edge)});
    cards->Layout(shown * cardStep, InstancePreviewItem::ItemHeight);
    cards->SetItems(parties, cardStep, InstancePreviewItem::ItemHeight);
    cards->SetScrollPercent(0, true);
    // The index is counted in the same vector that was given to SetItems, so the two orders agree.
    if (engine::IsConsole()) // the gamepad begins there
        cards->ScrollPane().ScrollToItemIndex(
            std::int32_t(std::ranges::find(parties, CurrentParty().InstanceUserData()) - parties.begin()));
    arrows->SetVisible(shown < count);
    // Leaves 16 free on either side, and the line below centres the arrows vertically.
    arrows->Layout(width - 2 * 16);
    arrows->SetPosition({16, (height - arrowSize.y) / 2});
    // Called by hand so that the arrows are right from the start, without waiting for a scroll
    // event.
    Scrolled();
    shopButton->SetVisible(!UserData::Instance().TikkorHandler().TikkorSaves().empty() && !engine::IsConsole());
    shopButton->SetPosition({(width - shopSize.x) / 2, height - 10 - shopSize.y});
    if (engine::IsConsole()) {
        // Sets up the prompts for an empty selection first; from then on the event keeps them
        // current. The listener added here is taken off in Hide.
        SelectionChanged(this, nullptr, nullptr);
        engine::GamepadManager::Instance().EventDispatcher.OnSelectedElementChanged.Add(
            Bind<&InstancesPreviewDialog::SelectionChanged>(this));
    }
    ShowDialog();
    // Comes after ShowDialog because CampaignLoaded drops an answer that finds the dialog
    // inactive. Until the answer arrives, the last card is shown without an adventure.
    ServerRequests::Instance().GetCampaignDetails(
        CurrentParty().GameInstanceId(), Bind<&InstancesPreviewDialog::CampaignLoaded>(this), specialCampaign);
}

void InstancesPreviewDialog::Hide(bool instant)
{
    // The selection may still change while the dialog slides out, and must not reach the cards or
    // the prompts any more.
    engine::GamepadManager::Instance().EventDispatcher.OnSelectedElementChanged.Remove(
        Bind<&InstancesPreviewDialog::SelectionChanged>(this));
    for (InstancePreviewItem* const item : cards->ShownRows())
        item->EndTyping(); // now, since the account may be read anew while the dialog slides out
    FramedDialog::Hide(instant);
}

// The cards are cleared here and not in Hide, so they stay in view until the dialog has slid out.
void InstancesPreviewDialog::FinishHide()
{
    cards->Clear();
    FramedDialog::FinishHide();
}

// Falls back on the base class only if the current party's card isn't among the shown rows. If the
// card is there but has no gamepad elements, the result is null.
engine::IGamepadElement* InstancesPreviewDialog::GetDefaultGamepadElement() const
{
    for (InstancePreviewItem* const item : cards->ShownRows())
        if (item->ShowsCurrentParty()) {
            const engine::GamepadElements parts = engine::GamepadManager::Instance().GetAllChildrenElements(*item);
            return parts.empty() ? nullptr : parts.front();
        }
    return FramedDialog::GetDefaultGamepadElement();
}

// Compares the element by address with those the manager finds beneath each shown card. An element
// outside the cards, such as one of another dialog, therefore gives null.
InstancePreviewItem* InstancesPreviewDialog::HolderOf(const engine::IGamepadElement* element) const
{
    for (InstancePreviewItem* const item : cards->ShownRows())
        if (const engine::GamepadElements parts = engine::GamepadManager::Instance().GetAllChildrenElements(*item);
            std::ranges::find(parts, element) != parts.end())
            return item;
    return nullptr;
}

// Bound to the right bumper, which does nothing while a core is being chosen, even though the
// choice belongs to a card.
void InstancesPreviewDialog::RenameSelected()
{
    const engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    InstancePreviewItem* const item = HolderOf(selected);
    if (item && !dynamic_cast<const TikkorCoreChoice*>(selected))
        item->Rename();
}

// Brings the whole card of the selected element into the middle, and shows what the gamepad's buttons do with it.
void InstancesPreviewDialog::SelectionChanged(
    engine::IGamepadElementOwner*, engine::IGamepadElement*, engine::IGamepadElement* to)
{
    using engine::ConsoleButtonData;
    using engine::GamepadButton;
    // A dynamic_cast of null gives null, so with nothing selected this is false and the usual
    // prompts are built.
    const bool choosesCore = dynamic_cast<const TikkorCoreChoice*>(to);
    std::vector<ConsoleButtonData> prompts;
    // The cards without the selection are told too, since one of them may just have lost it.
    for (InstancePreviewItem* const item : cards->ShownRows()) {
        item->SelectionChanged(to);
        std::ranges::copy(item->PromptsFor(to), std::back_inserter(prompts));
    }
    const InstancePreviewItem* const holder = HolderOf(to);
    // Cards are found by their party, and null is the value of the unlock card, so that one can be
    // centred as well.
    if (holder)
        cards->CenterItem(holder->Party(), true);
    // The unlock card has a null party, so there is no name to change and no prompt for it.
    if (holder && holder->Party() && !dynamic_cast<const engine::TextField*>(to)) // its name is being typed
        prompts.emplace_back(GamepadButton::RightBump, "$" + game::Text("rename"_sym, "Rename"));
    // Assigns instead of appending: whatever the cards contributed above is dropped, and just A
    // and B remain during the choice.
    if (choosesCore)
        prompts = {ConsoleButtonData(GamepadButton::A, "$" + game::Text("choose_core"_sym, "Choose Core")),
            ConsoleButtonData(GamepadButton::B, "$" + game::Text("back"_sym, "Back"))};
    else if (!dynamic_cast<const GearedBox*>(to)) // these use Y themselves
        prompts.emplace_back(GamepadButton::Y, "$" + game::Text("tikkor_core_shop"_sym, "Tikkor Core Shop"));
    SetBottomContextMenu(prompts, !choosesCore, "ConsoleContextBG", true, game::Text("EXIT_TEXT"_sym, "Exit"));
    LayoutBottomContextMenu();
}

void InstancesPreviewDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    if (IsHiding()) // a change of parties may be reading the account anew
        return;
    for (InstancePreviewItem* const item : cards->ShownRows())
        item->Update(elapsed);
}

// Makes a card for one entry of the list: a party gets its own view, null gets the unlock view. It
// runs again whenever the null entry is removed and added anew, as CampaignLoaded does.
void InstancesPreviewDialog::FillItem(InstancePreviewItem& item, UserInstanceData* const& party)
{
    item.OnSwitchClicked = Bind<&InstancesPreviewDialog::SwitchTo>(this);
    item.OnUnlockClicked = Bind<&InstancesPreviewDialog::ShowUnlockAdventure>(this);
    item.OnCoreSwapped = Bind<&InstancesPreviewDialog::SwapCore>(this);
    // Hide takes a bool, so a lambda fits it to a callback without arguments.
    item.OnGridOpened = Bind(this, [this] { Hide(); });
    if (party)
        return item.Init(*party);
    std::string message;
    // Before the answer offerKnown is false, so the card doesn't claim too early that nothing is
    // available. That message goes before the one about the Patron; if neither case holds, the
    // message stays empty.
    if (offerKnown && !unlockAdventure)
        message = game::Text("no_additional_unlocks_available"_sym,
            "No additional party unlocks available at this time. Please check back later.");
    else if (CurrentParty().PatronHandler().HasPatronActive())
        message = game::Text("new_parties_cannot_be_unlocked"_sym,
            "New parties cannot be unlocked while a Patron is selected. Please remove your Patron and try again.");
    item.InitUnlock(unlockAdventure, message);
}

// Moves by exactly one card step, so that whole cards stay in view after a click.
void InstancesPreviewDialog::Turn(bool right)
{
    cards->ScrollPixelAmount(right ? cardStep : -cardStep, false);
}

// The position runs from 0 to 1. At 0 only the right arrow works, at 1 only the left one, and at
// 0.5 both do.
void InstancesPreviewDialog::Scrolled()
{
    const float at = cards->GetScrollPercent();
    arrows->SetLeftButtonEnabled(at > 0);
    arrows->SetRightButtonEnabled(at < 1);
}

// --- Another party

void InstancesPreviewDialog::CampaignLoaded(const Json& answer)
{
    // The player may have closed the dialog before the answer came. An answer that isn't a
    // dictionary leaves offerKnown false, so the card makes no statement about unlocks.
    if (!Active() || !answer.AsDictionary())
        return;
    // Set before the search and whatever its outcome, since finding nothing is also an answer that
    // FillItem has to tell.
    offerKnown = true;
    const std::int32_t wanted = UserData::Instance().NextInstanceUnlockCampaign;
    const CampaignDef* const def = OstvarsGameDataSet::Instance().GetCampaignDefByID(wanted);
    // Held in a local because found points into it and is read further down.
    const auto records = answer["campaigns"_sym].Items();
    const auto found = std::ranges::find_if(
        records, [&](const Json& record) { return SafeRead::Int(record, "campaign_id"_sym) == wanted; });
    if (def && found != records.end()) {
        // The user's progress is read into a copy, which keeps it out of the shared definition.
        unlockCampaign = def->Copy();
        unlockCampaign->ReadUserData(*found);
        CurrentParty().ObjectiveHandler().KeepLoadedCampaign(*unlockCampaign); // it tells what its adventures require
        // Takes the first adventure that the current party hasn't completed. If it has completed
        // them all, unlockAdventure stays null and the card says that nothing is available.
        for (AdventureDef* const adventure : unlockCampaign->GetAdventuresAtLocation(0, CurrentParty()))
            if (!adventure->Completed(CurrentParty())) {
                unlockAdventure = adventure;
                break;
            }
    }
    // Removing and adding the null entry sends it through FillItem again, now with the offer
    // known, and keeps it at the end of the row.
    cards->RemoveItemByValue(nullptr);
    cards->AddItem(nullptr, cardStep, InstancePreviewItem::ItemHeight);
    cards->Refresh();
    // The selected element may have belonged to the card that was just replaced.
    ShowPrompts();
}

// Its button is there only with an adventure.
void InstancesPreviewDialog::ShowUnlockAdventure()
{
    LocationAdventuresDialog& adventures = GameDialogs::Instance().ShowLocationAdventuresDialog(
        CurrentParty(), nullptr, unlockCampaign->GetAdventuresAtLocation(0, CurrentParty()), true);
    adventures.SelectFirstAvailable();
    // Closing the adventures closes this dialog too, at once and without sliding.
    adventures.OnClose = Bind(this, [this] { Hide(true); });
    // Cleared first, so that a callback from an earlier use can't remain when no campaign map is
    // active.
    adventures.OnNewObjectiveStarted = nullptr;
    if (CampaignMapDialog* const map = engine::DialogManager::Instance().GetActiveDialog<CampaignMapDialog>())
        adventures.OnNewObjectiveStarted = Bind<&CampaignMapDialog::NewObjectiveStarted>(map);
}

// --- Parties and cores

void InstancesPreviewDialog::SwitchTo(UserInstanceData& party)
{
    UserData::Instance().SwitchActiveGameInstance(party);
    Hide();
}

// Refreshes all the shown cards and not just the one that asked, since a core given to one party
// may have come from another.
void InstancesPreviewDialog::SwapCore(std::int32_t partyID, std::int32_t coreID)
{
    UserData::Instance().TikkorHandler().SwapCoreToInstance(partyID, coreID);
    for (InstancePreviewItem* const item : cards->ShownRows())
        item->UpdateContent();
    ShowPrompts(); // A does something else with a core than without one
}

// Passes null for the old element, which SelectionChanged ignores. Since that method also centres
// the card, the row may move here too.
void InstancesPreviewDialog::ShowPrompts()
{
    if (engine::IsConsole())
        SelectionChanged(this, nullptr, engine::GamepadManager::Instance().SelectedElement());
}

// Y leads here even without any core saves, when the desktop button is hidden, so the condition is
// tested again and answered with a message.
void InstancesPreviewDialog::OpenShop()
{
    if (UserData::Instance().TikkorHandler().TikkorSaves().empty())
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("INSTANCESPREVIEWDIALOG_COMPLETE_SPLIT_TEXT"_sym,
                "Complete Split the Party before you purchasing Tikkor Cores."),
            game::Text("OK_TEXT"_sym, "Ok"));
    else
        GameDialogs::Instance().ShowTikkorShopDialog(CurrentParty().Controller());
}

}
