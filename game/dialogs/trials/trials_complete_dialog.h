/*
 * Declares a dialog that is made once and filled anew by each Show. The private Show steps work on
 * the stored campaign and are run in their declared order by Show, while Claim and Claimed are the
 * two halves of a request to the campaign's handler.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class ObjectiveRewardItem;
class TrialsCompleteRoleItem;
class TrialsDetails;

// The result of a campaign, and its rewards.
class TrialsCompleteDialog : public FramedDialog
{
public:
    explicit TrialsCompleteDialog(engine::Drawable* parentClip);
    void Show(TrialsCampaignDef& shown, bool force); // forced: without the cross in the corner

private:
    void ShowOutcome();
    void ShowRoles();
    void ShowDetails();
    void ShowRewards();
    void Claim();
    void Claimed(bool success);

    Ref<engine::Drawable> ornament;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> subTitle;
    Ref<engine::Drawable> rolesHeading;
    std::vector<Ref<TrialsCompleteRoleItem>> roles;
    Ref<engine::Drawable> detailsHeading;
    Ref<engine::Drawable> detailsFrame;
    Ref<TrialsDetails> details;
    Ref<engine::Drawable> rewardsHeading;
    Ref<engine::Drawable> rewardsFrame;
    std::vector<Ref<ObjectiveRewardItem>> rewards;
    Ref<engine::DrawableButton> claimButton;
    // Null until the first Show, so nothing that reads it may run earlier.
    Ref<TrialsCampaignDef> campaign;
};

}
