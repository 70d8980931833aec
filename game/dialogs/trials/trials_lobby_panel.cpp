/*
 * Shows a trials campaign that hasn't started yet and passes the player's decisions on to the
 * handler. A refresh goes through Refreshed, which reports a missing campaign, hands over to
 * OnStart, or calls Show and then Layout. What Show displays is read anew from the handler's
 * active campaign. Clicks in rows, seats and buttons end in handler calls that share the flag
 * isBusy, so a second call is dropped until the first is answered. The answer clears the flag and
 * leads back to Refreshed or out through one of the callbacks.
 */
#include "game/dialogs/trials/trials_lobby_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_details.h"
#include "game/dialogs/trials/trials_hero_select_dialog.h"
#include "game/dialogs/trials/trials_lobby_player_display.h"
#include "game/dialogs/trials/trials_lobby_role_display.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

// Two columns of 444 on a page 988 wide: one from 40 to 484, the other from 504 to 948. Both outer
// margins are thus 40, with 20 between the columns.
constexpr float left = 40, right = 504, columnWidth = 444, top = 145;
constexpr float rolesHeight = 422, rolesEdge = 10, rowGap = 4;
// Five seats take 4 * 28 + 25 = 137, exactly the height of the details box beside them. The seats
// end at 504 + 174 = 678 and the box begins at 948 - 260 = 688, so a wider box or seat soon makes
// them touch.
constexpr float seatWidth = 174, seatHeight = 25, seatStep = 28, detailsWidth = 260, detailsHeight = 137;
// The bonuses box runs from 320 to 468 and the start area begins at 480. Layout ends that area
// level with the frame of the roles, at 145 + 422 = 567, which leaves 87 for a button 72 high.
constexpr float bonusesTop = top + 175, bonusesHeight = 148, startTop = bonusesTop + bonusesHeight + 12;
constexpr Vector2 startSize{260, 72};
// Indexes of the lines in the details box. The order has to match DetailTitles, or values end up
// beside the wrong titles.
enum Line : std::size_t { Leader, Difficulty, Health, Points, JoinCode, AutoStart };

// Part of the title is a name taken from the user's data, which is why ShowDetails sets this title
// again instead of relying on the one from the constructor.
std::string PointsTitle()
{
    return game::Text("trials_campaign_lobby_base"_sym, "Base") + " "
        + UserData::Instance().LegendaryHandler().PointsName();
}

std::vector<std::string> DetailTitles()
{
    return {game::Text("trials_campaign_lobby_party_leader"_sym, "Party Leader"),
        game::Text("trials_campaign_lobby_difficulty"_sym, "Difficulty"),
        game::Text("trials_campaign_lobby_zhavarrs_health"_sym, "Zhavarr's Health"), PointsTitle(),
        game::Text("trials_campaign_lobby_join_code"_sym, "Campaign Join Code"),
        game::Text("trials_campaign_lobby_auto_start"_sym, "Campaign Auto-Start")};
}

std::string YesOrNo(bool yes)
{
    return yes ? game::Text("yes"_sym, "Yes") : game::Text("no"_sym, "No");
}

// Puts the bottom of a heading 4 above the given corner. The height is rounded up to keep whole
// coordinates: a text 18.3 high above y = 145 goes to 145 - 4 - 19 = 122.
void PlaceAbove(engine::Drawable& heading, Vector2 corner)
{
    heading.SetPosition({corner.x, corner.y - 4 - std::ceil(heading.TextHeight())});
}

}

TrialsLobbyPanel::TrialsLobbyPanel()
{
    engine::AddPanel(*this, "Trials_Page", {0, 0, TrialsLook::PageSize.x, TrialsLook::PageSize.y});
    const float backWidth = engine::IsConsole() ? 132 : 96; // with room for the prompt and its ring
    // The button has no text yet, because Show words it differently for the host and for guests.
    backButton = engine::AddButton(*this, "Button_SimpleRed", "", {backWidth, 34}, {14, 14});
    title = engine::AddLabel(
        *this, game::Text("trials_campaign_lobby_assault_front"_sym, "Assault Front"), "Zhavarr36", {.outlined = true});
    subTitle = engine::AddLabel(*this,
        game::Text("trials_campaign_lobby_choose_trial_valdrun_description"_sym,
            "Choose a Trial and assign a Valdrun to ready up"),
        "Verdana14", {.color = TrialsLook::Pale});
    rolesHeading
        = TrialsLook::AddHeading(*this, game::Text("trials_campaign_lobby_choose_trial"_sym, "Choose a Trial"));
    skinHint = engine::AddLabel(*this,
        game::Text("trials_campaign_lobby_skin_unlock_description"_sym,
            "Banish Zhavarr in each Trial to unlock a unique skin!"),
        "Verdana10", {.color = TrialsLook::Butter});
    engine::AddPanel(*this, "Trials_Frame", {left, top, columnWidth, rolesHeight});
    partyHeading = TrialsLook::AddHeading(*this, game::Text("trials_campaign_lobby_party"_sym, "Party"));
    detailsHeading
        = TrialsLook::AddHeading(*this, game::Text("trials_campaign_lobby_campaign_details"_sym, "Campaign Details"));
    detailsFrame
        = engine::AddPanel(*this, "Trials_Box", {right + columnWidth - detailsWidth, top, detailsWidth, detailsHeight});
    details = New<TrialsDetails>(DetailTitles());
    addChild(details);
    bonusesHeading
        = TrialsLook::AddHeading(*this, game::Text("trials_campaign_lobby_party_bonuses"_sym, "Party Bonuses"));
    engine::AddPanel(*this, "Trials_Box", {right, bonusesTop, columnWidth, bonusesHeight});
    // The width leaves 14 free on both sides of the box; Layout insets the text by the same 14, so
    // change both together.
    bonuses = engine::AddLabel(*this, "", "Verdana12", {.width = columnWidth - 28, .color = TrialsLook::Butter});
    startButton = engine::AddButton(*this, "Button_SimpleGreen", "", startSize);
    startButton->SetButtonText(game::Text("trials_campaign_lobby_start_campaign"_sym, "Start Campaign"), "Zhavarr20");
    startText = engine::AddLabel(*this, "", "Verdana14", {.width = 280, .align = "center", .color = TrialsLook::Pale});

    backButton->OnClick = Bind<&TrialsLobbyPanel::AskToLeave>(this);
    startButton->OnClick = Bind<&TrialsLobbyPanel::AskToStart>(this);
    // On a console the button has to be held, so that a stray press doesn't start the campaign.
    startButton->SetHold(engine::IsConsole());
    if (engine::IsConsole())
        backButton->SetConsoleButton(engine::GamepadButton::X, 0, true);
}

std::string TrialsLobbyPanel::Title() const
{
    return game::Text("trials_campaign_lobby_title"_sym, "Campaign Lobby");
}

// --- Display

void TrialsLobbyPanel::Show()
{
    // Without a campaign, or without the player's own seat in it, the display stays as it was.
    // ShowStart relies on this check, as it uses ActivePlayer without testing it.
    TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign || !campaign->ActivePlayer)
        return;
    const bool isHost = campaign->ActivePlayer->IsHostPlayer();
    backButton->SetButtonText(
        isHost ? game::Text("abandon"_sym, "Abandon") : game::Text("leave"_sym, "Leave"), "Zhavarr14");
    const std::vector<TrialsRoleDef*>& all = handler->Roles();
    // Rows are created only when there are too few and are reused by later calls, so their
    // callbacks are bound just once.
    while (roles.size() < all.size()) {
        roles.push_back(New<TrialsLobbyRoleDisplay>());
        roles.back()->OnChoose = Bind<&TrialsLobbyPanel::ChooseHero>(this);
        roles.back()->OnUnchoose = Bind<&TrialsLobbyPanel::GiveRoleBack>(this);
        addChild(roles.back());
    }
    // Row i stands for role i of the handler. Init runs on each call, since another player may
    // have taken or freed the role since.
    for (std::size_t i = 0; i < all.size(); ++i)
        roles[i]->Init(*campaign, *all[i]);
    // The hint speaks of skins to unlock, so it appears only if at least one role has rewards.
    skinHint->SetVisible(std::ranges::any_of(
        all, [this](const TrialsRoleDef* role) { return !handler->GetRoleRewards(*role).empty(); }));
    while (seats.size() < campaign->Players.size()) {
        seats.push_back(New<TrialsLobbyPlayerDisplay>());
        seats.back()->OnKick = Bind<&TrialsLobbyPanel::Kick>(this);
        addChild(seats.back());
    }
    // Seats follow the order of the campaign's players and are filled anew each time, because a
    // seat can change hands.
    for (std::size_t i = 0; i < campaign->Players.size(); ++i)
        seats[i]->Init(*campaign->Players[i]);
    ShowDetails(*campaign);
    ShowBonuses(*campaign);
    ShowStart(*campaign);
}

// Fills the details by the indexes of Line. If the campaign has no difficulty definition, the
// three lines that depend on it are left untouched.
void TrialsLobbyPanel::ShowDetails(const TrialsCampaignDef& campaign)
{
    // A campaign without a host gets an empty name here rather than a null access.
    details->SetPlayer(Leader, campaign.HostPlayer ? campaign.HostPlayer->Name() : std::string());
    details->SetTitle(Points, PointsTitle());
    if (const TrialsDifficultyDef* const difficulty = campaign.DifficultyDef()) {
        details->Set(Difficulty, difficulty->Name, difficulty->GraphicID);
        details->Set(Health, TrialsLook::Amount(difficulty->ZhavarrHealth));
        details->Set(Points, TrialsLook::Amount(difficulty->Points), UserLegendaryHandler::PointsGraphicID);
    }
    details->Set(JoinCode, campaign.JoinCode);
    details->Set(AutoStart, YesOrNo(handler->IsAutoStart));
    // The value is set in any case, but the line is shown only while the revamp setting is on.
    // ShowStart ties its auto-start text to the same setting, so the two don't contradict each
    // other.
    details->SetShown(AutoStart, GameSettings::Instance().TrialsRevampEnabled);
}

void TrialsLobbyPanel::ShowBonuses(const TrialsCampaignDef& campaign)
{
    std::string text; // a line for each seat, so that one sees who still has to choose
    for (const Ref<TrialsPlayerDef>& player : campaign.Players) {
        const EffectDef* const effect = player->GetEffectDef();
        text += (text.empty() ? "" : "\n") + (effect ? effect->GetEffectDescription(nullptr, player) : std::string());
    }
    engine::ChangeText(*bonuses, text);
}

// The host sees the button and a guest the text, never both, which is why Layout can give them the
// same place. The button stays disabled until the campaign says that its current players are
// ready; whether seats are still open is a matter for AskToStart.
void TrialsLobbyPanel::ShowStart(const TrialsCampaignDef& campaign)
{
    const bool isHost = campaign.ActivePlayer->IsHostPlayer(), isReady = campaign.IsCurrentPlayersReady();
    startButton->SetVisible(isHost);
    startButton->SetEnabled(isReady);
    startText->SetVisible(!isHost);
    engine::ChangeText(*startText,
        handler->IsAutoStart && GameSettings::Instance().TrialsRevampEnabled
            ? game::Text("trials_campaign_lobby_auto_start_start_text"_sym,
                  "The campaign will start once all players are ready!")
            : game::Text("trials_campaign_lobby_party_leader_will_start"_sym,
                  "Party Leader will start the campaign once all players are ready!"));
}

// Places everything from the constants above; the width serves only to centre the title. It has to
// run after Show, which creates the rows and sets the texts that are measured here.
void TrialsLobbyPanel::Layout(std::int32_t width, std::int32_t)
{
    engine::Column(2, {title, subTitle}, engine::Across::Middle).PlaceInMiddleOf({0, 24, float(width), 80});
    PlaceAbove(*rolesHeading, {left, top});
    // Aligned to the right edge of the left column: a text 210.4 wide begins at 484 - 211 = 273.
    PlaceAbove(*skinHint, {left + columnWidth - std::ceil(skinHint->TextWidth()), top});
    // The rows share the height within the frame's edges. The last row needs no gap below it, so
    // one gap is added before dividing: five rows give (422 - 20 + 4) / 5 = 81.2, rounded down to
    // a step of 81 and rows 77 high, ending at 4 * 81 + 77 = 401 of 402. The maximum with 1 avoids
    // a division by zero while there are no rows.
    const float step
        = std::floor((rolesHeight - 2 * rolesEdge + rowGap) / float(std::max<std::size_t>(roles.size(), 1)));
    for (std::size_t i = 0; i < roles.size(); ++i) {
        roles[i]->Layout(std::int32_t(columnWidth - 2 * rolesEdge), std::int32_t(step - rowGap));
        roles[i]->SetPosition({left + rolesEdge, top + rolesEdge + step * float(i)});
    }
    PlaceAbove(*partyHeading, {right, top});
    for (std::size_t i = 0; i < seats.size(); ++i) {
        seats[i]->Layout(std::int32_t(seatWidth), std::int32_t(seatHeight));
        seats[i]->SetPosition({right, top + seatStep * float(i)});
    }
    PlaceAbove(*detailsHeading, detailsFrame->Position());
    // Has to come before the next line, which needs the resulting height to centre the lines in
    // their box.
    details->Layout(2);
    details->SetPosition(detailsFrame->Position() + Vector2{12, std::floor((detailsHeight - details->Height()) / 2)});
    PlaceAbove(*bonusesHeading, {right, bonusesTop});
    bonuses->SetPosition({right + 14, bonusesTop + 12});
    // What remains of the right column below the bonuses, down to the lower edge of the roles
    // frame.
    const Rect startArea{right, startTop, columnWidth, top + rolesHeight - startTop};
    engine::Arrangement(startButton).PlaceInMiddleOf(startArea);
    engine::Arrangement(startText).PlaceInMiddleOf(startArea);
}

// Decides by the state of the campaign what becomes of the panel: a message if it is gone, OnStart
// if it runs, and otherwise a new display. Both the handler's answers and outside refreshes can
// come through here.
void TrialsLobbyPanel::Refreshed()
{
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign && isBusy) // the player may be leaving it: the answer will tell
        return;
    // OnNoCampaign is called only from the message box, so the player learns why the lobby closes
    // before it does.
    if (!campaign)
        GameDialogs::Instance().ShowPrettyMessageBox(game::Text("trials_lobby_no_campaign"_sym),
            game::Text("ok"_sym, "Ok"), {}, Bind(this, [this] { OnNoCampaign(); }));
    else if (campaign->Started)
        OnStart();
    else {
        Show();
        // Laid out again at once, since the new texts may have other sizes and rows or seats may
        // have been added.
        Layout(std::int32_t(TrialsLook::PageSize.x), std::int32_t(TrialsLook::PageSize.y));
        // Show may have hidden or disabled the button that the gamepad had selected, so the
        // selection has to be brought up to date last.
        engine::GamepadManager::Instance().RefreshOwner();
    }
}

// --- Choosing

void TrialsLobbyPanel::ChooseHero(TrialsRoleDef& role)
{
    TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign)
        return;
    // Nothing is sent yet: the role is remembered while the dialog is open, and Lend makes the
    // call once a hero is picked.
    GameDialogs::Instance().ShowTrialsHeroSelectDialog(FreeHeroes(*campaign)).OnHeroSelected
        = Bind(this, [this, picked = &role](Hero& hero) {
              // A hero without a slot is lent at once. One with a slot is in the player's fighting
              // party and would leave it, so that needs a second confirmation.
              if (!hero.Slot())
                  return Lend(*picked, hero);
              GameDialogs::Instance().Ask(
                  game::Text("trials_lend_fighting_hero"_sym,
                      "$heroName is fighting for you, and will leave the party until the campaign ends. Go anyway?",
                      {{"$heroName", hero.Def().Name()}}),
                  Bind(this, [this, picked, lent = &hero] { Lend(*picked, *lent); }));
          });
}

// Fetches the campaign again, because it may have ended while the dialogs were open. The selected
// join cost comes from the handler, where the role's row stored it before the hero dialog opened.
void TrialsLobbyPanel::Lend(TrialsRoleDef& role, Hero& hero)
{
    TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    // The campaign is tested first, so that isBusy is set only if a call really follows. Otherwise
    // no answer would ever clear it.
    if (campaign && !std::exchange(isBusy, true))
        handler->PickRoleHero(
            campaign, &role, &hero.Def(), handler->IsJoinCostSelected, Bind<&TrialsLobbyPanel::Answered>(this));
}

// Lists the heroes that can be lent: owned, not used by anyone in this campaign and not marked
// unavailable by the handler. Heroes in a slot are included, as ChooseHero asks about them.
std::vector<Hero*> TrialsLobbyPanel::FreeHeroes(const TrialsCampaignDef& campaign) const
{
    std::vector<Hero*> heroes;
    for (Hero* const hero : UserData::Instance().HeroHandler().Heroes()) {
        // Compares IDs, so a hero that another player has brought is taken for this player too.
        // Players who haven't picked a hero have no definition and are skipped.
        const bool isTaken = std::ranges::any_of(campaign.Players, [&](const TrialsPlayerDef* player) {
            return player->GetHeroDef() && player->GetHeroDef()->ID == hero->Def().ID;
        });
        if (hero->Owned && !isTaken
            && std::ranges::find(handler->UnavailableAssaultHeroes, hero->Def().ID)
                == handler->UnavailableAssaultHeroes.end())
            heroes.push_back(hero);
    }
    return heroes;
}

void TrialsLobbyPanel::GiveRoleBack()
{
    // The same call as for lending, but with nulls for campaign, role, hero and cost, which gives
    // the current choice up.
    if (!std::exchange(isBusy, true))
        handler->PickRoleHero(nullptr, nullptr, nullptr, nullptr, Bind<&TrialsLobbyPanel::Answered>(this));
}

// A refusal also brings the current state, so the panel is refreshed in any case.
void TrialsLobbyPanel::Answered(bool)
{
    // Has to be cleared before Refreshed, which ignores a missing campaign while a call is
    // pending. It is also cleared when the panel is no longer on display, or later clicks would be
    // dropped.
    isBusy = false;
    if (AttachedToRoot())
        Refreshed();
}

// The seat has already asked for confirmation, so the call goes out directly.
void TrialsLobbyPanel::Kick(TrialsPlayerDef& player)
{
    if (!std::exchange(isBusy, true))
        handler->KickPlayer(player, Bind<&TrialsLobbyPanel::Answered>(this));
}

// --- Leaving and starting

void TrialsLobbyPanel::AskToLeave()
{
    // The campaign is looked up only for the wording of the question; Leave looks it up again,
    // since it may change before the player answers.
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    const bool isHost = campaign && campaign->ActivePlayer && campaign->ActivePlayer->IsHostPlayer();
    GameDialogs::Instance().Ask(isHost
            ? game::Text("trials_campaign_lobby_abandon_confirm"_sym, "Are you sure you want to abandon this campaign?")
            : game::Text("trials_campaign_lobby_leave_confirm"_sym, "Are you sure you want to leave this campaign?"),
        Bind<&TrialsLobbyPanel::Leave>(this));
}

// Leaving means kicking oneself, for a guest and for the host alike. The order of the tests
// matters: isBusy is set last, when it is certain that the call will be made.
void TrialsLobbyPanel::Leave()
{
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign || !campaign->ActivePlayer || std::exchange(isBusy, true))
        return;
    handler->KickPlayer(*campaign->ActivePlayer, Bind(this, [this](bool success) {
        // A refusal counts only while there still is a campaign. If it has vanished in the
        // meantime, the player is out anyway and goes back as after a success.
        if (!success && handler->ActiveCampaign())
            return Answered(false);
        isBusy = false;
        if (AttachedToRoot())
            OnBack();
    }));
}

// Starts at once if all are ready, and otherwise asks first. With five seats of which three are
// filled, the question says that 2 more players are awaited and asks whether to start with 3.
void TrialsLobbyPanel::AskToStart()
{
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign)
        return;
    if (campaign->IsAllPlayersReady()) {
        Start();
        return;
    }
    const auto filled = std::int32_t(campaign->FilledPlayers().size());
    const std::int32_t open = std::int32_t(campaign->Players.size()) - filled;
    // One open seat and one filled seat have texts of their own, because the general ones are
    // worded in the plural.
    const std::string waits = open == 1
        ? game::Text("trials_campaign_lobby_still_waiting_players_one"_sym, "Still waiting on one more player to join.")
        : game::Text("trials_campaign_lobby_still_waiting_players"_sym, "Still waiting on $value more players to join.",
              {{"$value", open}});
    const std::string question = filled == 1
        ? game::Text("trials_campaign_lobby_only_players_start_confirm_one"_sym,
              "Do you really want to start with one player only?")
        : game::Text("trials_campaign_lobby_only_players_start_confirm"_sym,
              "Do you really want to start with $value players only?", {{"$value", filled}});
    GameDialogs::Instance().Ask(waits + " " + question, Bind<&TrialsLobbyPanel::Start>(this));
}

// Reached directly or after the question, so campaign and isBusy are tested here and not in
// AskToStart.
void TrialsLobbyPanel::Start()
{
    TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    if (!campaign || std::exchange(isBusy, true))
        return;
    handler->StartCampaign(*campaign, Bind(this, [this](bool success) {
        if (!success)
            return Answered(false);
        isBusy = false;
        // The panel may have been taken off display while the call was on its way; then OnStart
        // isn't called.
        if (AttachedToRoot())
            OnStart();
    }));
}

// --- Gamepad

// Leaving and giving a trial back have buttons of their own.
engine::GamepadElements TrialsLobbyPanel::GetAllGamepadElements() const
{
    // The order is roles, start button, seats. All buttons are collected first and filtered
    // afterwards, so the result depends on what the last Show made visible and enabled.
    std::vector<engine::DrawableButton*> buttons;
    for (const Ref<TrialsLobbyRoleDisplay>& role : roles)
        buttons.push_back(&role->ChooseButton());
    buttons.push_back(startButton);
    for (const Ref<TrialsLobbyPlayerDisplay>& seat : seats)
        buttons.push_back(&seat->KickButton());
    std::erase_if(
        buttons, [](const engine::DrawableButton* button) { return !button->Visible() || !button->Enabled(); });
    return {buttons.begin(), buttons.end()};
}

// Handles the buttons that work without being selected. X is passed on in every mode, since the
// back button needs the release as well as the press to measure the hold.
bool TrialsLobbyPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == engine::GamepadButton::X)
        return backButton->OnGamepadButton(button, mode); // has to be held
    const TrialsCampaignDef* const campaign = handler->ActiveCampaign();
    // The right bumper gives the trial back, but only on the press and only if the player has
    // chosen one. In other cases false reports the button as unused.
    if (button != engine::GamepadButton::RightBump || mode != engine::GamepadButtonMode::Down || !campaign
        || !campaign->ActivePlayer || !campaign->ActivePlayer->Chosen())
        return false;
    GiveRoleBack();
    return true;
}

}
