/*
 * Tracks the running referral programmes and the player's referrals, and keeps a notice for one
 * programme on screen. Account data and the answers to status and send requests all pass through
 * ReadActiveReferrals(), which adds programmes but replaces the referrals. Update() drops
 * programmes whose time is over, along with their notice. A notice comes up when a party is
 * activated or when a marketing promotion names a programme, and it leads to the referral dialog.
 */
#include "game/user/features/user_referral_handler.h"

#include "base/log.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/marketing_promotion_def.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/features/referral.h"
#include "game/user/features/user_marketing_promo_handler.h"

namespace game
{

// --- Programmes and friends

ReferralRewardDef* UserReferralHandler::FindProgramme(std::int32_t id) const
{
    const auto found
        = std::ranges::find(programmes, id, [](const Ref<ReferralRewardDef>& programme) { return programme->ID; });
    // The pointer is borrowed from the list: once Update() drops the programme, it lives on only
    // through other references.
    return found == programmes.end() ? nullptr : found->Get();
}

void UserReferralHandler::ReadData(const Json& details)
{
    if (details.Has("active_referrals"_sym))
        ReadActiveReferrals(details["active_referrals"_sym]);
}

bool UserReferralHandler::ReadActiveReferrals(const Json& data)
{
    for (const Json& record : data["defines"_sym].Items()) {
        const auto programme = New<ReferralRewardDef>();
        programme->ReadData(record);
        // A known programme keeps its object and its old contents; the new record is thrown away.
        if (!FindProgramme(programme->ID))
            programmes.push_back(programme);
    }
    // Without this key the referrals stay untouched, which counts as nobody added.
    if (!data.Has("referral_data"_sym))
        return true;
    const std::size_t before = referrals.size();
    referrals.clear();
    for (const Json& record : data["referral_data"_sym].Items()) {
        referrals.push_back(New<Referral>());
        referrals.back()->ReadData(record);
    }
    // Judged by the size alone: three referrals before and three after give true, three before and
    // four after give false.
    return referrals.size() == before;
}

void UserReferralHandler::Update(float, bool)
{
    std::erase_if(programmes, [this](const Ref<ReferralRewardDef>& programme) {
        // A programme with exactly 0 left still runs; it goes once the value is negative.
        const bool over = programme->GetTimeLeft() < 0;
        if (over)
            HideNotice(programme->ID);
        return over;
    });
}

void UserReferralHandler::GetReferralStatus(Callback<void(const std::vector<Ref<Referral>>&)> done)
{
    ServerRequests::Instance().GetReferralStatus(Bind(this, [this, done](const Json& answer) {
        // The status answer carries under "referrals" the same structure that the account has
        // under "active_referrals".
        ReadActiveReferrals(answer["referrals"_sym]);
        // Called whatever the answer held, with the list as it now stands.
        done(referrals);
    }));
}

void UserReferralHandler::SendReferral(
    std::int32_t rewardID, std::string_view email, Callback<void(bool nobodyAdded)> done, std::string_view name)
{
    ServerRequests::Instance().SendReferral(rewardID, email, name, Bind(this, [this, done](const Json& answer) {
        const bool nobodyAdded = ReadActiveReferrals(answer["active_referrals"_sym]);
        done(nobodyAdded && !answer.IsNothing()); // without an answer the player has seen why
    }));
}

void UserReferralHandler::ClaimReferralRewards(
    std::int32_t referralID, std::int32_t rewardIndex, engine::RequestResponse done)
{
    // Nothing changes here on a claim; the answer goes straight to the caller's handler.
    ServerRequests::Instance().ClaimReferralRewards(referralID, rewardIndex, std::move(done));
}

// --- The notice

void UserReferralHandler::InstanceActivated(QuellaneGameInstance& party)
{
    // Having a referral is a condition here, so a player without one sees the notice only through
    // ShowNotificationForPromo(). The oldest programme in the list is taken.
    if (!referrals.empty() && !programmes.empty() && party.FullUI())
        ShowNotice(*programmes.front());
}

void UserReferralHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    notices.PartyLeaves(party);
}

void UserReferralHandler::ShowNotice(ReferralRewardDef& programme)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // A notice on screen is not replaced, even by one for another programme.
    if (notices.AnyOnScreen() || !party || !party->FullUI() || !programme.Notification)
        return;
    notices.Clear();
    // The callback holds its own reference, as Update() may drop the programme from the list while
    // the notice can still be used.
    const Ref<ReferralRewardDef> kept = &programme;
    notices.Show(*party, *programme.Notification, kept, Bind(this, [this, kept] { ShowReferralDialog(*kept); }));
    shownProgramme = programme.ID;
}

void UserReferralHandler::HideNotice(std::int32_t programmeID)
{
    // Another programme's notice must stay, hence the comparison. The ID isn't reset after
    // clearing, so a second call merely clears an empty set again.
    if (shownProgramme == programmeID)
        notices.Clear();
}

void UserReferralHandler::ShowReferralDialog(ReferralRewardDef& programme)
{
    // The dialog gets the first current promotion that names any referral, not necessarily this
    // programme's, or null if there is none.
    const auto& promotions = ParentUser().MarketingPromoHandler().CurrentMarketingPromotions();
    const auto named = std::ranges::find_if(
        promotions, [](const Ref<MarketingPromotionDef>& promotion) { return promotion->ReferralId.has_value(); });
    GameDialogs::Instance().ShowReferralsDialog(programme, named == promotions.end() ? nullptr : named->Get());
}

// The programme may have begun after the account was read.
void UserReferralHandler::ShowNotificationForPromo(MarketingPromotionDef& promotion)
{
    if (!promotion.ReferralId)
        return;
    const std::int32_t id = *promotion.ReferralId;
    if (ReferralRewardDef* const programme = FindProgramme(id)) {
        ShowNotice(*programme);
        return;
    }
    // The ID is captured rather than the promotion, which may be gone by the time the answer
    // arrives. This lookup is the last try: no further request follows if the programme is still
    // unknown.
    GetReferralStatus(Bind(this, [this, id] {
        if (ReferralRewardDef* const programme = FindProgramme(id))
            ShowNotice(*programme);
        else
            base::Log::Error("Can't find referral reward associated with marketing promotion");
    }));
}

// The notice stays if the player has invited friends: it leads to the rewards for them.
void UserReferralHandler::HideNotificationForPromo(MarketingPromotionDef& promotion)
{
    if (promotion.ReferralId && referrals.empty())
        HideNotice(*promotion.ReferralId);
}

}
