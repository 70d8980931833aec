#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Referral;

// The friend who has invited the player, and the player's reward for it.
class InvitedByPanel : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 80;

    explicit InvitedByPanel(float width);
    void Init(const Ref<Referral>& player, const ReferralRewardDef& programme);
    Callback<void(Referral&)> RewardClaim;

private:
    Ref<engine::Drawable> youWereInvitedBy;
    Ref<engine::Drawable> toClaimReward; // or that all is claimed
    Ref<engine::DrawableButton> claimButton;
    Ref<Referral> you;
};

}
