/*
 * Ties a panel for invitations, a list of invited friends and a panel for the player's own inviter
 * to one referral programme, which Show sets and the other methods read.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class InvitedByPanel;
class RecruitPanel;
class Referral;
class ReferralListItem;

// Invites friends by mail, and gives the rewards for them.
class RecruitAFriendDialog : public FramedDialog
{
public:
    explicit RecruitAFriendDialog(engine::Drawable* parentClip);
    void Show(ReferralRewardDef& programme, MarketingPromotionDef* promotion);
    void Hide(bool instant = false) override;
    void Update(float elapsed) override;

private:
    // Has to run again whenever the referrals or the height of the recruit panel change.
    void Refresh();
    float RowWidth() const;
    void FillRow(ReferralListItem& row, const Ref<Referral>& of);
    void Invite(const std::string& email);
    void RewardClaim(Referral& of);
    void OnClaimComplete(const Json& answer);

    Ref<RecruitPanel> recruitPanel;
    Ref<engine::ScrollWindow<Ref<Referral>, ReferralListItem>> invited;
    Ref<InvitedByPanel> invitedBy;
    // Null until the first Show.
    Ref<ReferralRewardDef> programme;
    bool isClaiming = false; // the server hasn't answered yet
};

}
