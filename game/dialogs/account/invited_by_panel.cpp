/*
 * Shows who invited the player and what is still to be done for the reward, with a button to claim
 * it. The constructor builds the fixed frame; Init() fills in the texts and the button's state,
 * and must run before a click, which uses the stored referral. Call it again when the progress
 * changes, since the panel doesn't follow changes by itself.
 */
#include "game/dialogs/account/invited_by_panel.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/dialogs/account/recruit_panel.h"
#include "game/game_text.h"
#include "game/user/features/referral.h"

namespace game
{

namespace
{

constexpr Vector2 buttonSize{100, 40};
constexpr float margin = 16;

// An empty condition gives an empty text, so the opening words never stand alone.
std::string RequirementText(const Referral& you, const ReferralRewardDef& programme)
{
    const std::string condition = RecruitPanel::ConditionText(programme, you.CurrentRewardIndex);
    return condition.empty() ? "" : base::Concat("To claim your reward you must ", condition);
}

}

InvitedByPanel::InvitedByPanel(float width)
{
    IsGamepadTraversible = true;
    engine::AddPanel(*this, "ContainerBox4", {0, 0, width, FixedHeight});
    youWereInvitedBy = engine::AddLabel(*this, "", "Zhavarr16", {.at = {margin, 14}});
    toClaimReward = engine::AddLabel(*this, "", "Verdana14", {.at = {margin, 42}});
    // Sits at the right edge, centred in the height: a panel 600 wide puts it at 600 - 100 - 16 =
    // 484.
    claimButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("CLAIM_TEXT"_sym, "Claim"), buttonSize,
        {width - buttonSize.x - margin, (FixedHeight - buttonSize.y) / 2});
    // Reads the referral at the click, so it is the one from the latest Init().
    claimButton->OnClick = Bind(this, [this] { RewardClaim(*you); });
}

void InvitedByPanel::Init(const Ref<Referral>& player, const ReferralRewardDef& programme)
{
    you = player;
    // Progress is measured against the reward that is next in line, not against the whole
    // programme.
    const std::int32_t reward = you->CurrentRewardIndex;
    engine::ChangeText(*youWereInvitedBy,
        base::Concat(game::Text("INVITEDBYPANEL_YOU_WERE_TEXT"_sym, "You were invited by: "), you->WhoInvitedYou));
    engine::ChangeText(*toClaimReward,
        you->IsComplete() ? game::Text("INVITEDBYPANEL_YOU_HAVE_TEXT"_sym, "You have claimed your reward(s)")
                          : RequirementText(*you, programme));
    // Once all is claimed the button goes away and the text says so. Before that it stays visible
    // but disabled until the progress reaches the maximum: 2 of 3 keeps it off, 3 of 3 turns it
    // on.
    claimButton->SetVisible(!you->IsComplete());
    claimButton->SetEnabled(you->GetProgress(reward) >= you->GetMaxProgress(reward));
}

}
