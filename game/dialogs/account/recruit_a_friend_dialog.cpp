/*
 * Runs the dialog in which a player invites friends by mail and claims the rewards for them. Show
 * stores the programme and fills the recruit panel; Refresh then reads the referrals from the
 * user's handler, splits them into the player's own and those of friends, and lays out the three
 * parts from top to bottom. Invitations and claims go to the handler, whose answers come back to
 * callbacks here. Refresh, Update and Invite read the stored programme unchecked, so Show has to
 * come first.
 */
#include "game/dialogs/account/recruit_a_friend_dialog.h"

#include "engine/ui/scroll/scroll_window.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/marketing_promotion_def.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/dialogs/account/invited_by_panel.h"
#include "game/dialogs/account/recruit_panel.h"
#include "game/dialogs/account/referral_list_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/referral.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_referral_handler.h"

namespace game
{

namespace
{

constexpr float width = 800, height = 550, margin = 18, top = 40, gap = 10;
constexpr float contentWidth = width - 2 * margin;

UserReferralHandler& Handler()
{
    return UserData::Instance().ReferralHandler();
}

}

RecruitAFriendDialog::RecruitAFriendDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("recruit_a_friend"_sym, "Recruit a Friend"), {width, height}),
      recruitPanel(New<RecruitPanel>(contentWidth)),
      invited(New<engine::ScrollWindow<Ref<Referral>, ReferralListItem>>()),
      invitedBy(New<InvitedByPanel>(contentWidth))
{
    SetClickBackgroundToClose(false);
    recruitPanel->SetPosition({margin, top});
    recruitPanel->OnInvite = Bind<&RecruitAFriendDialog::Invite>(this);
    invited->LendFromPool(Bind<&RecruitAFriendDialog::FillRow>(this));
    invitedBy->RewardClaim = Bind<&RecruitAFriendDialog::RewardClaim>(this);
    addChild(recruitPanel);
    addChild(invited);
    addChild(invitedBy);
}

void RecruitAFriendDialog::Show(ReferralRewardDef& of, MarketingPromotionDef* promotion)
{
    programme = &of;
    // Init comes before Refresh, which needs the panel's height and replaces the full number of
    // recruits left that Init writes.
    recruitPanel->Init(of, promotion);
    Refresh();
    ShowDialog();
    // The dialog opens with the referrals known so far and is filled again when the status
    // arrives.
    Handler().GetReferralStatus(Bind<&RecruitAFriendDialog::Refresh>(this));
}

void RecruitAFriendDialog::Hide(bool instant)
{
    recruitPanel->Deactivate();
    FramedDialog::Hide(instant);
}

void RecruitAFriendDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    // The panel's height changes when recruiting ends and its input row goes, so the list below it
    // has to be placed anew.
    const float before = recruitPanel->Height();
    recruitPanel->Update();
    if (recruitPanel->Height() != before)
        Refresh();
    if (programme->GetTimeLeft() < 0)
        Hide();
}

void RecruitAFriendDialog::Refresh()
{
    Ref<Referral> own;
    std::vector<Ref<Referral>> friends;
    // Just the first referral marked as the player's own is used; further ones are skipped and not
    // listed as friends.
    for (const Ref<Referral>& referral : Handler().Referrals())
        if (!referral->IsMe)
            friends.push_back(referral);
        else if (!own)
            own = referral;
    invitedBy->SetVisible(own);
    if (own)
        invitedBy->Init(own, *programme);
    recruitPanel->SetReferralsLeft(programme->MaxReferrals - std::int32_t(friends.size()));

    const float listTop = top + recruitPanel->Height() + gap;
    // With an own referral the list ends at 550 - 18 - 90 = 442 and the panel below it spans 452
    // to 532; without one the list itself reaches down to 532.
    const float bottom = height - margin - (own ? InvitedByPanel::FixedHeight + gap : 0);
    invitedBy->SetPosition({margin, bottom + gap});
    invited->SetPosition({margin, listTop});
    invited->SetItems(friends, std::int32_t(RowWidth()), ReferralListItem::FixedHeight);
    invited->Layout(std::int32_t(contentWidth), std::int32_t(bottom - listTop));
}

float RecruitAFriendDialog::RowWidth() const
{
    return contentWidth - float(invited->ScrollBarWidth()) - gap;
}

void RecruitAFriendDialog::FillRow(ReferralListItem& row, const Ref<Referral>& of)
{
    // Init goes first, because the row's layout measures the texts that it sets.
    row.Init(of, Bind<&RecruitAFriendDialog::RewardClaim>(this));
    row.Layout(RowWidth());
}

// --- Inviting

void RecruitAFriendDialog::Invite(const std::string& email)
{
    const auto tell = [](std::string_view message, std::string_view ok, std::string_view close) {
        GameDialogs::Instance().ShowPrettyMessageBox(message, ok, close, {}, {.overLayer = true});
    };
    // The player's own referral is in the same collection and mustn't count towards the limit.
    const auto invitedFriends
        = std::ranges::count_if(Handler().Referrals(), [](const Ref<Referral>& referral) { return !referral->IsMe; });
    if (invitedFriends >= programme->MaxReferrals)
        return tell(game::Text("RECRUITAFRIENDDIALOG_YOU_HAVE_TEXT"_sym,
                        "You have reached the max amount of people you can recruit."),
            "ok", "close");
    // Enter in the address field gets here without passing the Send button, which is disabled for
    // anything that isn't an address.
    if (!RecruitPanel::IsAddress(email))
        return;
    Handler().SendReferral(programme->ID, email,
        Bind(this,
            [this, tell](bool nobodyAdded) {
                if (nobodyAdded)
                    tell(game::Text("RECRUITAFRIENDDIALOG_COULD_NOT_TEXT"_sym,
                             "Could not invite friend. Their email may have already been used."),
                        "Aww", "Shucks");
                Refresh();
            }),
        "");
}

// --- Rewards

void RecruitAFriendDialog::RewardClaim(Referral& of)
{
    // Sends only if the flag was clear, so a second click before the answer doesn't claim the same
    // reward twice.
    if (!std::exchange(isClaiming, true))
        Handler().ClaimReferralRewards(
            of.Id, of.CurrentRewardIndex, Bind<&RecruitAFriendDialog::OnClaimComplete>(this));
}

void RecruitAFriendDialog::OnClaimComplete(const Json& answer)
{
    // Cleared before the checks, so that an unusable answer doesn't block later claims.
    isClaiming = false;
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!answer.AsDictionary() || !party)
        return;
    const ChestLootList loot
        = UserData::Instance().LootHandler().ProcessChestLoot(party, answer, false, LootSourceType::Promotion);
    if (!loot.empty())
        GameDialogs::Instance().ShowOpenChestDialog(party->Controller(), loot);
    Hide();
}

}
