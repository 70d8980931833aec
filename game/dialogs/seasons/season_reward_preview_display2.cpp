/*
 * Shows a chosen reward with its card, description and a way to get it, or an introduction to the
 * season's rewards when none is chosen. The reward pointer decides between the two, in ShowState
 * for the buttons and in Layout for the texts, so it is set before either runs. Claiming is
 * asynchronous: Claim marks it as running and starts the purchase, and Claimed ends it and
 * refreshes whatever is shown by then.
 */
#include "game/dialogs/seasons/season_reward_preview_display2.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_reward_description.h"
#include "game/dialogs/seasons/season_reward_preview_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float edge = 16, boxWidth = 310;
constexpr Vector2 claimSize{184, 58}, boostSize{110, 30};

UserSeasonsHandler& Seasons()
{
    return UserData::Instance().SeasonsHandler();
}

}

SeasonRewardPreviewDisplay2::SeasonRewardPreviewDisplay2()
    : ground(engine::AddPanel(*this, "BGStandard")),
      box(New<SeasonRewardPreviewBox>())
{
    addChild(box);
    title = engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .outlined = true});
    description = engine::AddLabel(*this, "", "Verdana16", {.align = "center", .color = SeasonColors::Pale});
    claimButton = engine::AddButton(*this, "Button_SimpleGreen", "", claimSize);
    claimButton->SetButtonText(game::Text("claim"_sym, "Claim"), "Zhavarr26");
    claimButton->SetName("claim this reward");
    claimButton->OnClick = Bind<&SeasonRewardPreviewDisplay2::Claim>(this);
    claimedText = engine::AddLabel(*this, game::Text("reward_claimed"_sym, "Reward claimed!"), "Zhavarr26",
        {.align = "center", .outlined = true, .color = SeasonColors::Done});
    boostText = engine::AddLabel(*this,
        game::Text("boost_available_message"_sym,
            "To increase your level and claim this item early, a boost is available for purchase"),
        "Verdana14", {.align = "center"});
    boostButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("view_boost"_sym, "View Boost"), boostSize);
    boostButton->OnClick = Bind<&SeasonRewardPreviewDisplay2::ViewBoost>(this);
    if (engine::IsConsole()) {
        claimButton->SetConsoleButton(engine::GamepadButton::A, 28, true);
        boostButton->SetConsoleButton(engine::GamepadButton::A, 24);
    }
}

// --- Display

void SeasonRewardPreviewDisplay2::Init(const SeasonRewardDef& shown, bool isOpenOnCampaignMap)
{
    // Has to be compared before the new reward is stored. Showing the same one again leaves a hold
    // in progress alone.
    if (reward != &shown)
        claimButton->ResetHold(); // it was meant for the other one
    reward = &shown;
    box->Init(
        reward, {.ShowRequirements = true, .ShowPreviewCoreButton = true, .IsOpenOnCampaignMap = isOpenOnCampaignMap});
    title->SetText(shown.Name, "Zhavarr26", "center");
    engine::ChangeText(*description, DescribeSeasonReward(shown));
    description->SetVisible(true);
    ShowState();
    // New texts need new places. Without a width yet, this is left to the owner's first call of
    // Layout.
    if (size.x > 0)
        Layout(size.x, size.y);
}

// Hides everything, then shows one of three: the claimed text, the boost offer or the claim
// button. With no reward or no user data for it, all stay hidden.
void SeasonRewardPreviewDisplay2::ShowState()
{
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{claimButton, claimedText, boostText, boostButton})
        part->SetVisible(false);
    const UserSeasonRewardData* const data = reward ? Seasons().GetUserSeasonRewardData(reward->ID) : nullptr;
    if (!data)
        return;
    // A repeatable reward that is owned goes on to the other cases, since it may be claimed again.
    if (data->IsOwned() && !reward->IsRepeatable) {
        claimedText->SetVisible(true);
    } else if (WouldBoostOpen(*data)) {
        boostText->SetVisible(true);
        boostButton->SetVisible(true);
    } else {
        claimButton->SetVisible(true);
        // The button stays visible but disabled while a claim runs, while the reward can't be
        // bought, and for the season that is only previewed.
        claimButton->SetEnabled(
            !isClaiming && data->IsAvailableForPurchase() && reward->SeasonID != Seasons().PreviewSeasonID);
    }
}

// Only its level is missing, and the boost brings that.
bool SeasonRewardPreviewDisplay2::WouldBoostOpen(const UserSeasonRewardData& data) const
{
    // Levels are compared as fractions. At level 4 with progress 0.5, a boost of 600 against a
    // goal of 1000 gives 4 + 0.5 + 0.6 = 5.1, enough for required level 5 but not for 6.
    const UserSeasonsHandler& seasons = Seasons();
    const std::int32_t season = reward->SeasonID, goal = seasons.GetSeasonLevelUpGoal(season);
    const auto reasons = data.LockedReasons();
    // A second reason would remain after the boost, so there must be exactly one. Checking the
    // count first also keeps front() off an empty list, and checking the goal keeps zero out of
    // the division below.
    if (season == seasons.PreviewSeasonID || goal <= 0 || reasons.size() != 1
        || reasons.front().first != "season_reward_locked_not_req_lvl"
        || !OstvarsGameDataSet::Instance().GetPremiumItemDefByID(seasons.SeasonRewardsTierPremiumItemID))
        return false;
    return float(seasons.GetSeasonLevel(season)) + seasons.GetSeasonLevelProgress(season)
        + float(seasons.BoostXPIncrease) / float(goal)
        >= float(reward->RequiredLevel);
}

void SeasonRewardPreviewDisplay2::ShowIntroduction(std::int32_t seasonID, bool isBonusTrack)
{
    // Must be null before ShowState, which then hides all buttons, and before Layout, which then
    // gives the title the whole height.
    reward = nullptr;
    ShowState();
    box->Init(nullptr);
    description->SetVisible(false);
    const bool hasPass = Seasons().HasSeasonPass(seasonID);
    std::string text = isBonusTrack
        ? game::Text(hasPass ? "season_bonus_rewards_blurb_pass"_sym : "season_bonus_rewards_blurb"_sym)
        : game::Text(hasPass ? "season_rewards_blurb_pass"_sym : "season_rewards_blurb"_sym);
    if (!hasPass)
        text += "\n\n"
            + game::Text("purchase_season_pass_for_more_rewards"_sym,
                "Purchase the Season Pass to earn an additional reward at each level!");
    text += "\n\n"
        + game::Text("season_rewards_season_end_warning"_sym,
            "All earned unclaimed rewards will be automatically claimed at the end of the season.");
    const auto bonus = OstvarsGameDataSet::Instance().GetSeasonRewardDefsBySeasonIDAndTierID(
        seasonID, SeasonRewardTierDef::FirstBonusRewardTrackTierID);
    // The mark takes the lowest level of the bonus track: 30 for rewards at 32, 30 and 35. The
    // search result may only be dereferenced if the track has rewards.
    if (!bonus.empty()) {
        const engine::TextMark level(
            "$level", (*std::ranges::min_element(bonus, {}, &SeasonRewardDef::RequiredLevel))->RequiredLevel);
        text = engine::FillMarks(text, {&level, 1});
    }
    title->SetText(text, "Zhavarr18", "center");
    if (size.x > 0)
        Layout(size.x, size.y);
}

void SeasonRewardPreviewDisplay2::Clear()
{
    reward = nullptr;
    box->Clear();
}

// --- Claiming

void SeasonRewardPreviewDisplay2::Claim()
{
    // Ignores a second press while the first purchase is unanswered, and a press after Clear has
    // dropped the reward.
    if (isClaiming || !reward)
        return;
    // Set before ShowState so that the button is disabled, and before the purchase so that an
    // immediate answer could still reset it.
    isClaiming = true;
    ShowState();
    Seasons().PurchaseReward(reward->ID, Bind<&SeasonRewardPreviewDisplay2::Claimed>(this));
}

// By now another reward may be shown, or none.
void SeasonRewardPreviewDisplay2::Claimed(bool success)
{
    // Reset on failure too, and before ShowState, which would otherwise keep the button disabled.
    isClaiming = false;
    ShowState();
    if (success)
        OnClaimed();
}

void SeasonRewardPreviewDisplay2::ViewBoost()
{
    GameDialogs::Instance().ShowUnlockSeasonTierEarlyMessageBox(reward->SeasonID);
}

// --- Layout

void SeasonRewardPreviewDisplay2::Layout(float width, float height)
{
    size = {width, height};
    ground->SetWidth(width);
    ground->SetHeight(height);
    box->SetPosition({width - edge - boxWidth, edge});
    box->Layout(boxWidth, height - 2 * edge);

    // For a width of 900 the room is 900 - 310 - 64 = 526. The texts start at 24 and end at 550,
    // and the box starts at 574, so there is 24 on both sides of them.
    const float room = width - boxWidth - 4 * edge;
    for (engine::Drawable* const text : {title.Get(), description.Get(), claimedText.Get(), boostText.Get()})
        text->SetTextAreaWidth(room);
    // The introduction is one long text in the title, so it is shrunk to fit and centred alone.
    if (!reward) {
        title->ScaleTextToFit(room, height - 2 * edge, engine::Utils::GetFontList("Zhavarr18"));
        engine::Column(0, {title}).PlaceInMiddleOf({edge * 1.5f, 0, room, height});
        return;
    }
    const float buttonTop = height - edge - claimSize.y;
    // Title, gap and description just fill the area above the buttons: with a height of 400,
    // buttonTop is 326, and a title 30 tall leaves the description 248, so 30 + 16 + 248 = 294,
    // the height of the area below.
    description->ScaleTextToFit(
        room, buttonTop - 3 * edge - title->TextHeight(), engine::Utils::GetFontList("Verdana16"));
    engine::Column(edge, {title, description}, engine::Across::Middle)
        .PlaceInMiddleOf({edge * 1.5f, edge, room, buttonTop - 2 * edge});
    engine::Column(edge / 2, {claimButton, claimedText, boostText, boostButton}, engine::Across::Middle)
        .PlaceInMiddleOf({edge * 1.5f, buttonTop - edge / 2, room, claimSize.y});
}

bool SeasonRewardPreviewDisplay2::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Both buttons may use A, but ShowState never shows them together. What neither takes, such as
    // A while claiming is disabled, goes on to the card and its buttons.
    for (engine::DrawableButton* const each : {claimButton.Get(), boostButton.Get()})
        if (each->Visible() && each->Enabled() && each->OnGamepadButton(button, mode))
            return true;
    return box->OnGamepadButton(button, mode);
}

}
