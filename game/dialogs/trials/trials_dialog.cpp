/*
 * Leads the player from the start page through creating or joining a campaign to its lobby, and
 * hands over to the campaign dialog once the campaign has started. The pages report back through
 * callbacks bound in the constructor. Show stores the handler that the rest depends on, so it must
 * come first. ShowPage may wait for new data before it calls ShowPageNow, which makes the final
 * choice of page from the handler's current campaign.
 */
#include "game/dialogs/trials/trials_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/cost.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/panel_holder.h"
#include "game/dialogs/trials/trials_campaign_dialog.h"
#include "game/dialogs/trials/trials_create_dialog.h"
#include "game/dialogs/trials/trials_join_panel.h"
#include "game/dialogs/trials/trials_lobby_panel.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_start_panel.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr Vector2 pagePlace{16, 46}, faqSize{150, 30};
// The page has a margin of 16 on the left and right, 46 above it for the title bar and 12 below.
constexpr Vector2 size = TrialsLook::PageSize + Vector2{2 * pagePlace.x, pagePlace.y + 12};
constexpr std::int32_t torches = 100; // beside the title

}

TrialsDialog::TrialsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", size),
      pages(New<PanelHolder>()),
      start(New<TrialsStartPanel>()),
      join(New<TrialsJoinPanel>()),
      lobby(New<TrialsLobbyPanel>()),
      faqButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("how_to_play_faq"_sym, "How to Play/FAQ"),
          faqSize, {Frame().CloseButtonLeft() - faqSize.x - 8, 9}))
{
    Frame().AddExtraTitlebarWidth(torches);
    Frame().SetTitlebarLeftFlair("Icon_TrialsofZhavarr");
    Frame().SetTitlebarRightFlair("Icon_TrialsofZhavarr");
    addChild(pages);
    pages->SetPosition(pagePlace);
    pages->Layout(std::int32_t(TrialsLook::PageSize.x), std::int32_t(TrialsLook::PageSize.y));
    start->OnNew = Bind<&TrialsDialog::AskHowToCreate>(this);
    start->OnJoin = Bind<&TrialsDialog::ShowJoin>(this);
    join->OnBack = Bind<&TrialsDialog::ShowStart>(this);
    join->OnJoin = Bind<&TrialsDialog::Join>(this);
    lobby->OnBack = Bind<&TrialsDialog::LeaveLobby>(this);
    lobby->OnNoCampaign = Bind<&TrialsDialog::ShowStart>(this);
    lobby->OnStart = Bind<&TrialsDialog::CampaignStarted>(this);
    faqButton->OnClick = Bind<&TrialsDialog::ShowFAQ>(this);
    if (engine::IsConsole())
        faqButton->SetConsoleButton(engine::GamepadButton::Y);
    SetButtonAction(engine::GamepadButton::Y, Bind<&TrialsDialog::ShowFAQ>(this));
}

void TrialsDialog::Show(UserTrialsHandler& trials)
{
    handler = &trials;
    Frame().SetTitle(start->Title());
    Resize(size);
    ShowDialog();
    if (handler->ActiveCampaign())
        ShowLobby();
    else
        ShowStart();
}

void TrialsDialog::Hide(bool instant)
{
    // Forgetting the awaited page keeps data that arrive later from opening it in a dialog that is
    // closing.
    awaited = nullptr;
    if (createDialog)
        createDialog->Hide();
    FramedDialog::Hide(instant);
}

void TrialsDialog::FinishHide()
{
    FramedDialog::FinishHide();
    // The pages close here and not in Hide, so the last one stays in place until the hiding is
    // over.
    pages->Close();
}

void TrialsDialog::Refreshed()
{
    // A lobby on view handles new data itself, even if its campaign is gone. From another page an
    // active campaign leads to the lobby, and without one only the join page is told.
    if (pages->Shown() == lobby)
        lobby->Refreshed();
    else if (handler->ActiveCampaign())
        ShowLobby();
    else if (pages->Shown() == join)
        join->Refreshed();
}

// --- Pages

void TrialsDialog::ShowPage(TrialsDialogPanel& page)
{
    awaited = &page;
    constexpr std::uint32_t fresh = 3; // seconds: a campaign that has just begun is the one that friends look for
    // Only the join page insists on fresh data. If they were read at second 100, they still serve
    // at 103 but are read again at 104.
    const bool mustBeNew = &page == join && engine::Utils::NowTime() > handler->ReadTime + fresh;
    if (!handler->RefreshDataOnDialogOpen && !mustBeNew) {
        ShowPageNow(page);
        return;
    }
    handler->RefreshData(Bind(this,
                             [this, &page] { // a part of this dialog
                                 // The player may have moved on while the data were being read.
                                 // Going back to the start page clears awaited, and asking for
                                 // another page replaces it, so the late answer then changes
                                 // nothing.
                                 if (awaited == &page)
                                     ShowPageNow(page);
                             }),
        mustBeNew);
}

void TrialsDialog::ShowPageNow(TrialsDialogPanel& page)
{
    awaited = nullptr;
    // The campaign may have been closed or have begun without this player.
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    // This cannot loop, since ShowStart passes the start page and so fails this test.
    if (&page == lobby && !campaign)
        return ShowStart();
    // A lobby is for campaigns that still wait, so one that has started by now goes straight to
    // its own dialog.
    if (&page == lobby && campaign->Started)
        return CampaignStarted();
    page.Init(*handler);
    Frame().SetTitle(page.Title());
    Resize(size);
    pages->Show(page);
    // The gamepad's elements come from the page on view, so its owner is refreshed after the page
    // has changed.
    engine::GamepadManager::Instance().RefreshOwner();
}

void TrialsDialog::ShowStart()
{
    ShowPageNow(*start);
}

void TrialsDialog::ShowJoin()
{
    ShowPage(*join);
}

void TrialsDialog::ShowLobby()
{
    ShowPage(*lobby);
}

void TrialsDialog::LeaveLobby()
{
    // Successful requests alone set this flag: Join turns it on and Create turns it off.
    if (cameFromJoin)
        ShowJoin();
    else
        ShowStart();
}

// --- Getting into a campaign

void TrialsDialog::AskHowToCreate()
{
    createDialog = &GameDialogs::Instance().ShowTrialsCreateDialog(*handler);
    createDialog->OnStart = Bind<&TrialsDialog::Create>(this);
}

void TrialsDialog::Create(TrialsCampaignDef& campaign, Cost* cost, bool autoStart)
{
    // One flag guards both Create and Join, so a second request is dropped while either is
    // running.
    if (std::exchange(isBusy, true))
        return;
    handler->CreateCampaign(campaign, cost, autoStart, Bind(this, [this](bool success) {
        // Cleared before the checks below, so that the player can try again after a failure or
        // after reopening the dialog.
        isBusy = false;
        // The answer may come after the dialog was closed, and must not open a page then.
        if (!success || !Active() || IsHiding())
            return;
        cameFromJoin = false;
        ShowLobby();
    }));
}

void TrialsDialog::Join(std::string_view code)
{
    if (std::exchange(isBusy, true))
        return;
    handler->JoinCampaign(code, Bind(this, [this](bool success) {
        isBusy = false;
        if (!success || !Active() || IsHiding())
            return;
        cameFromJoin = true;
        ShowLobby();
    }));
}

void TrialsDialog::CampaignStarted()
{
    Hide();
    GameDialogs::Instance().ShowTrialsCampaignDialog(*handler);
}

void TrialsDialog::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(
        game::Text("how_to_play_faq"_sym, "How to Play/FAQ"), game::Text(handler->FaqKey));
}

// --- Gamepad

engine::GamepadElements TrialsDialog::GetAllGamepadElements() const
{
    return pages->GetAllGamepadElements();
}

engine::IGamepadElement* TrialsDialog::GetDefaultGamepadElement() const
{
    engine::IGamepadElement* const ofPage = pages->GetDefaultGamepadElement();
    return ofPage ? ofPage : FramedDialog::GetDefaultGamepadElement();
}

bool TrialsDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The page gets the button first, and the dialog sees it only if the page did not use it.
    return pages->OnGamepadOwnerButton(button, mode) || FramedDialog::OnGamepadOwnerButton(button, mode);
}

bool TrialsDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return pages->OnGamepadOwnerAxis(axis, mode, stick);
}

}
