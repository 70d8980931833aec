/*
 * Tells how many rewards of a season can be claimed and claims them with one button. Init counts
 * them and sets visibility and wording. ClaimAll queries again, sends the IDs in one request, and
 * Claimed reports a success through OnClaimed. Between request and answer isClaiming blocks both
 * mouse and gamepad. The box doesn't update itself after a claim; it stays as it was until Init is
 * called again.
 */
#include "game/dialogs/seasons/claim_all_unclaimed_rewards_box.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float padding = 14, gap = 12;
constexpr Vector2 buttonSize{140, 42};

std::vector<UserSeasonRewardData*> FindClaimable(std::int32_t seasonID)
{
    // The flags are joined as integers and cast back, so that both go into the query as one value.
    return UserData::Instance().SeasonsHandler().GetRewards(
        seasonID, RewardQueryFlags(int(RewardQueryFlags::NormalTrack) | int(RewardQueryFlags::AvailableForPurchase)));
}

}

ClaimAllUnclaimedRewardsBox::ClaimAllUnclaimedRewardsBox()
    : frame(engine::AddPanel(*this, "BGStandard")),
      text(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      button(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize))
{
    button->OnClick = Bind<&ClaimAllUnclaimedRewardsBox::ClaimAll>(this);
    if (engine::IsConsole())
        button->SetConsoleButton(engine::GamepadButton::X, 24, true);
}

void ClaimAllUnclaimedRewardsBox::Init(std::int32_t season)
{
    seasonID = season;
    const std::size_t count = FindClaimable(seasonID).size();
    SetVisible(count > 0);
    // A count of 3 gives "You currently have 3 unclaimed rewards!" and "Claim All". Zero takes the
    // plural too, but the box is hidden then.
    engine::ChangeText(*text,
        count == 1 ? game::Text("season_unclaimed_reward"_sym, "You currently have an unclaimed reward!")
                   : game::Text("season_unclaimed_rewards"_sym, "You currently have $num unclaimed rewards!",
                         {{"$num", count}}));
    button->SetButtonText(
        count == 1 ? game::Text("claim"_sym, "Claim") : game::Text("claim_all"_sym, "Claim All"), "Zhavarr18");
}

void ClaimAllUnclaimedRewardsBox::ClaimAll()
{
    if (isClaiming || !Visible())
        return;
    std::vector<std::int32_t> ids;
    for (const UserSeasonRewardData* const reward : FindClaimable(seasonID))
        ids.push_back(reward->RewardDef().ID);
    // The rewards may have changed since Init counted them. isClaiming is not yet set here, so
    // leaving doesn't lock the button.
    if (ids.empty())
        return;
    // Set before the request, so that even an answer from within the call is the last to write the
    // flag.
    isClaiming = true;
    UserData::Instance().SeasonsHandler().PurchaseRewards(ids, Bind<&ClaimAllUnclaimedRewardsBox::Claimed>(this));
}

void ClaimAllUnclaimedRewardsBox::Claimed(bool success)
{
    // Cleared after a failure as well, so that the player can try again.
    isClaiming = false;
    if (success)
        OnClaimed();
}

bool ClaimAllUnclaimedRewardsBox::OnGamepadOwnerButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    return Visible() && !isClaiming && button->OnGamepadButton(pressed, mode);
}

void ClaimAllUnclaimedRewardsBox::Layout(float width)
{
    text->SetTextAreaWidth(width - 2 * padding);
    engine::Framed(frame, padding, engine::Column(gap, {text, button}, engine::Across::Middle), {width, 0}).PlaceAt({});
    // The label spans the inner width and centers its own lines, so it starts at the padding. The
    // button is centered by its fixed width: in a box 400 wide it stands at (400 - 140) / 2 = 130.
    text->SetX(padding);
    button->SetX(std::floor((width - buttonSize.x) / 2));
}

float ClaimAllUnclaimedRewardsBox::Height() const
{
    return frame->Height();
}

}
