/*
 * Fills a dialog with the outcome of one campaign and lets the player claim its rewards. The
 * constructor makes the parts that stay; Show then stores the campaign and runs the steps that
 * fill them, and rebuilds the rows of players and the reward items. The rewards are placed below
 * the frame of the details, so the details have to be laid out first. Claim hands the campaign to
 * its handler, and the reply in Claimed closes the dialog or allows another try.
 */
#include "game/dialogs/trials/trials_complete_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/trials/trials_complete_role_item.h"
#include "game/dialogs/trials/trials_details.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float width = 1020, height = 675, left = 46, top = 176, bottom = 570;
// The right column begins at 46 + 540 + 30 = 616 and is 1020 - 46 - 616 = 358 wide, which leaves
// the same margin of 46 on both sides.
constexpr float rolesWidth = 540, right = left + rolesWidth + 30, rightWidth = width - left - right;
constexpr float mostRowHeight = 84, rewardsHeight = 130;
constexpr std::int32_t victoryGraphicID = 11140, defeatGraphicID = 11139;
constexpr Vector2 ornamentSize{560, 76}, claimSize{220, 60};
// These values pick the lines of TrialsDetails by position, so they must keep the order of
// DetailTitles.
enum Line : std::size_t { Leader, Difficulty, Health, Points };

std::string PointsTitle()
{
    return game::Text("base"_sym, "Base") + " " + UserData::Instance().LegendaryHandler().PointsName();
}

std::vector<std::string> DetailTitles()
{
    return {game::Text("trials_campaign_lobby_party_leader"_sym, "Party Leader"),
        game::Text("DIFFICULTY_TEXT"_sym, "Difficulty"),
        game::Text("trials_complete_campaign_zhavarrs_health"_sym, "Zhavarr's Health"), PointsTitle()};
}

// The corner is the upper left one of the thing below the heading. The text's height is rounded up
// to keep whole positions: 17.2 high above y = 176 gives 176 - 4 - 18 = 154. The text must be set
// before, as its height is measured here.
void PlaceAbove(engine::Drawable& heading, Vector2 corner)
{
    heading.SetPosition({corner.x, corner.y - 4 - std::ceil(heading.TextHeight())});
}

}

TrialsCompleteDialog::TrialsCompleteDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("trials_complete_campaign_title"_sym, "Campaign Results"), {width, height})
{
    engine::AddPanel(*this, "Trials_Page", {16, 52, TrialsLook::PageSize.x, TrialsLook::PageSize.y});
    ornament = New<engine::Drawable>();
    addChild(ornament);
    ornament->SetPosition({(width - ornamentSize.x) / 2, 66});
    title = engine::AddLabel(*this, "", "Zhavarr36", {.outlined = true});
    subTitle = engine::AddLabel(*this, game::Text("trials_complete_campaign_zhavarr_defeated"_sym, "Zhavarr Defeated!"),
        "Verdana14", {.color = TrialsLook::Butter});
    rolesHeading
        = TrialsLook::AddHeading(*this, game::Text("trials_complete_campaign_party_details"_sym, "Party Details"));
    detailsHeading = TrialsLook::AddHeading(
        *this, game::Text("trials_complete_campaign_campaign_details"_sym, "Campaign Details"));
    detailsFrame = engine::AddPanel(*this, "Trials_Box");
    details = New<TrialsDetails>(DetailTitles());
    addChild(details);
    rewardsHeading = TrialsLook::AddHeading(*this, game::Text("trials_complete_campaign_rewards"_sym, "REWARDS"));
    rewardsFrame = engine::AddPanel(*this, "Trials_Frame");
    claimButton = engine::AddButton(*this, "Button_SimpleGreen", "", claimSize, {(width - claimSize.x) / 2, 582});
    claimButton->SetButtonText(game::Text("trials_previous_campaign_claim_rewards"_sym, "Claim Rewards"), "Zhavarr18");
    claimButton->OnClick = Bind<&TrialsCompleteDialog::Claim>(this);
}

void TrialsCompleteDialog::Show(TrialsCampaignDef& shown, bool force)
{
    // Set first, because the steps below and a later claim all read the campaign from here.
    campaign = &shown;
    Frame().CloseButton().SetVisible(!force);
    claimButton->SetEnabled(true); // off since the last claim
    ShowOutcome();
    ShowRoles();
    ShowDetails();
    ShowRewards();
    ShowDialog();
}

void TrialsCompleteDialog::ShowOutcome()
{
    const bool isWon = campaign->ZhavarrDefeated;
    ornament->LoadFromGraphicID(isWon ? victoryGraphicID : defeatGraphicID);
    engine::ChangeText(*title,
        isWon ? game::Text("trials_complete_campaign_victory"_sym, "VICTORY!")
              : game::Text("trials_completed_campaign_defeat"_sym, "DEFEAT!"));
    subTitle->SetVisible(isWon);
    // Placed only after the text and the visibility are set, since both differ between victory and
    // defeat.
    engine::Column(0, {title, subTitle}, engine::Across::Middle).PlaceInMiddleOf({0, 62, width, 84});
}

// Sorted by damage, the greatest first.
void TrialsCompleteDialog::ShowRoles()
{
    PlaceAbove(*rolesHeading, {left, top});
    // The exchange empties the list at once, while its result keeps the old rows alive until the
    // loop ends. Without the removal, the rows of the last Show would stay in the dialog below the
    // new ones.
    for (const Ref<TrialsCompleteRoleItem>& old : std::exchange(roles, {}))
        removeChild(old);
    std::vector<TrialsPlayerDef*> players = campaign->FilledPlayers();
    // Players with equal damage keep the order in which FilledPlayers gave them.
    std::ranges::stable_sort(players, std::greater(), &TrialsPlayerDef::AllDaysTotalZhavarrDamage);
    // The step follows from the greatest number of players, not from those present, so rows are
    // equally high however many have joined. The room is 570 - 176 = 394: a maximum of 5 would
    // give 78.8, floored to 78, and a maximum of 4 would give 98.5, cut to 84.
    const float step = std::floor(std::min(mostRowHeight, (bottom - top) / float(TrialsCampaignDef::MaxPlayers)));
    float y = top;
    for (const TrialsPlayerDef* const player : players) {
        roles.push_back(New<TrialsCompleteRoleItem>());
        addChild(roles.back());
        roles.back()->Init(*player);
        // The 4 left over from the step are the gap between two rows.
        roles.back()->Layout(std::int32_t(rolesWidth), std::int32_t(step - 4));
        roles.back()->SetPosition({left, y});
        y += step;
    }
}

void TrialsCompleteDialog::ShowDetails()
{
    details->SetPlayer(Leader, campaign->HostPlayer ? campaign->HostPlayer->Name() : std::string());
    // Asked for again at each Show, as the title given in the constructor is only the name at that
    // time.
    details->SetTitle(Points, PointsTitle());
    if (const TrialsDifficultyDef* const difficulty = campaign->DifficultyDef()) {
        details->Set(Difficulty, difficulty->Name, difficulty->GraphicID);
        details->Set(Health, TrialsLook::Amount(difficulty->ZhavarrHealth));
        details->Set(Points, TrialsLook::Amount(difficulty->Points), UserLegendaryHandler::PointsGraphicID);
    }
    // Has to come before Height is read below, since the frame is fitted to the laid out lines: 14
    // above and 14 below them make the 28.
    details->Layout(6);
    PlaceAbove(*detailsHeading, {right, top});
    details->SetPosition({right + 14, top + 14});
    detailsFrame->SetPosition({right, top});
    detailsFrame->SetWidth(rightWidth);
    detailsFrame->SetHeight(details->Height() + 28);
}

void TrialsCompleteDialog::ShowRewards()
{
    // Reads the position and height that ShowDetails has just given to the frame, so a longer list
    // of details pushes the rewards down.
    const Vector2 corner{right, detailsFrame->Y() + detailsFrame->Height() + 46};
    PlaceAbove(*rewardsHeading, corner);
    rewardsFrame->SetPosition(corner);
    rewardsFrame->SetWidth(rightWidth);
    rewardsFrame->SetHeight(rewardsHeight);
    for (const Ref<ObjectiveRewardItem>& old : std::exchange(rewards, {}))
        removeChild(old);
    // Each reward gets an equal part of the width; the minimum of 1 avoids a division by zero for
    // a campaign without rewards.
    const float room = rightWidth / float(std::max<std::size_t>(campaign->Rewards.size(), 1));
    float x = corner.x;
    for (const Ref<AdventureRewardData>& reward : campaign->Rewards) {
        rewards.push_back(New<ObjectiveRewardItem>());
        ObjectiveRewardItem& item = *rewards.back();
        addChild(&item);
        item.Init(*reward, nullptr, {.AmountFont = "Zhavarr12", .IconSize = 56, .TextWidth = room - 8});
        item.Layout();
        // Centres the item in its part of the frame, which needs the size from Layout. With two
        // rewards the room is 179, so an item 100 wide is moved by floor(79 / 2) = 39 and stands
        // at 655, the second at 834.
        item.SetPosition(
            {x + std::floor((room - item.Width()) / 2), corner.y + std::floor((rewardsHeight - item.Height()) / 2)});
        x += room;
    }
}

// --- Claiming

void TrialsCompleteDialog::Claim()
{
    claimButton->SetEnabled(false); // a second click would claim twice
    // The result arrives in Claimed; until then the button stays disabled.
    campaign->Handler->ClaimRewards(*campaign, Bind<&TrialsCompleteDialog::Claimed>(this));
}

// Refused, it stays for another try; the handler has told why.
void TrialsCompleteDialog::Claimed(bool success)
{
    // After a success the button is left disabled, and the next Show enables it again.
    if (success)
        Hide();
    else
        claimButton->SetEnabled(true);
}

}
