/*
 * Decides for a party whether an adventure is met, failed, done before, locked or affordable, and
 * which rewards it lists. PatronApplies is the main switch: when it holds, conditions, progress
 * and rewards are those of the active patron and tier, otherwise the plain ones. During play
 * UpdateObjectiveCompleted merges the conditions through ObjectiveConditions, tests them and sets
 * a flag in the party's objective handler, which LocalComplete reads back. Lasting progress comes
 * from the owning CampaignDef instead, so Completed and Locked depend on GetCampaignDef.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/stats/user_stat_handler.h"

// The objectives, costs and rewards of an adventure.
namespace game
{

namespace
{

// Compares kinds and not values: two CompleteArea conditions with different goals count as the
// same kind.
bool HasKind(std::span<const Ref<ObjectiveCondition>> objective, ConditionType type)
{
    return std::ranges::find(objective, type, &ObjectiveCondition::Condition) != objective.end();
}

}

// An active patron changes nothing for an adventure that isn't eligible, so both tests are needed
// before the active patron's id and tier mean anything here.
bool AdventureDef::PatronApplies(QuellaneGameInstance& party) const
{
    return IsPatronEligible() && party.PatronHandler().HasPatronActive();
}

const AdventureDef::Objective& AdventureDef::PatronObjective(std::int32_t patronID, std::int32_t tier) const
{
    // The result is a reference, so a miss needs an empty list that outlives the call.
    static const Objective none;
    const auto* const tiers = patronObjectives.Find(patronID);
    const Objective* const found = tiers ? tiers->Find(tier) : nullptr;
    return found ? *found : none;
}

const AdventureDef::Objective& AdventureDef::PatronObjective(QuellaneGameInstance& party) const
{
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    // Without a patron that applies, the lookup falls to the entry for patron 0 at tier 0, which
    // is empty if there is none.
    return PatronApplies(party) ? PatronObjective(patrons.ActivePatronID(), patrons.ActiveTier())
                                : PatronObjective(0, 0);
}

// The patron's conditions come first and replace the adventure's own of the same kind. If the
// patron asks for CompleteArea 75 and the adventure for CompleteArea 50 and one other kind, the
// result is the 75 and the other kind. The pointers stay owned by the Refs in the two lists.
std::vector<ObjectiveCondition*> AdventureDef::ObjectiveConditions(QuellaneGameInstance& party) const
{
    const Objective& ofPatron = PatronObjective(party);
    std::vector<ObjectiveCondition*> all(ofPatron.begin(), ofPatron.end());
    for (const Ref<ObjectiveCondition>& condition : objective)
        if (!HasKind(ofPatron, condition->Condition))
            all.push_back(condition);
    return all;
}

bool AdventureDef::HasCondition(ConditionType type, QuellaneGameInstance& party) const
{
    // The merge drops a condition only when the patron has one of its kind, so asking both lists
    // gives the same answer without building the merged one.
    return HasKind(PatronObjective(party), type) || HasKind(objective, type);
}

std::int32_t AdventureDef::GetAreaGoal(PatronDef* patron, std::int32_t tier) const
{
    // Takes the patron and tier from the caller and not from a party, so a goal can be asked for a
    // patron that isn't active.
    const Objective& ofPatron
        = patron && IsPatronEligible() ? PatronObjective(patron->ID, tier) : PatronObjective(0, 0);
    // The patron's list is searched first so that its area goal wins, as in ObjectiveConditions.
    for (const Objective* conditions : {&ofPatron, &objective})
        for (const ObjectiveCondition* condition : *conditions)
            if (condition->Condition == ConditionType::CompleteArea)
                return condition->GetValue();
    // −1 tells the caller that neither list has an area goal.
    return -1;
}

// --- How far the party is

void AdventureDef::UpdateObjectiveCompleted(QuellaneGameInstance& party)
{
    UserInstanceObjectiveHandler& objectives = party.ObjectiveHandler();
    // Once the flag is set, the conditions aren't tested again and the event below can't fire a
    // second time for it.
    if (objectives.ObjectiveCompletedLocal())
        return;
    // An empty list passes all_of, so an adventure without conditions counts as met.
    const auto conditions = ObjectiveConditions(party);
    const bool met = std::ranges::all_of(
        conditions, [&party](const ObjectiveCondition* condition) { return condition->ConditionMet(party); });
    // Failing is asked of the same conditions separately, since one that is met doesn't rule out
    // another that has failed.
    if (met && !UserHasFailed(party)) {
        // The flag is set before the event fires, so that listeners who ask LocalComplete already
        // get true.
        objectives.SetObjectiveCompletedLocal(true);
        party.Events().FireAdventureStatusChanged(*this);
    }
    // Runs whether or not the objective was met just now, but not after the early return above.
    UserData::Instance().StatHandler().ObjectiveStatusUpdated();
}

bool AdventureDef::UserHasFailed(QuellaneGameInstance& party) const
{
    return std::ranges::any_of(ObjectiveConditions(party),
        [&party](const ObjectiveCondition* condition) { return condition->HasFailed(party); });
}

// Speaks of the current run, while Completed speaks of the progress stored in the campaign.
bool AdventureDef::LocalComplete(QuellaneGameInstance& party) const
{
    return party.ObjectiveHandler().ObjectiveCompletedLocal();
}

bool AdventureDef::BaseCompleted() const
{
    const CampaignDef* const owner = GetCampaignDef();
    // Either source is enough. Without an owning campaign, ServerPreviouslyCompleted alone
    // decides.
    return ServerPreviouslyCompleted || (owner && owner->IsAdventureCompleted(ID, 0, 0));
}

bool AdventureDef::Completed(QuellaneGameInstance& party) const
{
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    const CampaignDef* const owner = GetCampaignDef();
    if (!PatronApplies(party))
        return BaseCompleted();
    // Progress with a patron is kept by tier, so an adventure done at tier 1 isn't completed at
    // tier 2 by that. ServerPreviouslyCompleted plays no part here.
    return owner && owner->IsAdventureCompleted(ID, patrons.ActivePatronID(), patrons.ActiveTier());
}

bool AdventureDef::Locked(QuellaneGameInstance& party) const
{
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    const CampaignDef* const owner = GetCampaignDef();
    // Without a campaign there are no lists to ask, so the adventure counts as locked.
    if (!owner)
        return true;
    return PatronApplies(party) ? owner->IsAdventureLocked(ID, patrons.ActivePatronID(), patrons.ActiveTier())
                                : owner->IsAdventureLocked(ID, 0, 0);
}

// --- Event tokens

std::optional<std::int32_t> AdventureDef::EventTokens() const
{
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetEvent(EventID);
    // No value means that the event or its token is missing, which differs from having 0 tokens.
    return event && event->EventToken ? std::optional(event->EventToken->UserCount) : std::nullopt;
}

bool AdventureDef::UserSatisfiesCost() const
{
    // A missing event counts as −1 tokens, so even a cost of 0 isn't satisfied by it.
    return !CostsTokens() || EventTokens().value_or(-1) >= EventTokenCost;
}

// Keeps a reserve, so that a party that restarts by itself doesn't use up the tokens of a cheap adventure.
bool AdventureDef::UserSatisfiesCostForAutoRestart(std::int32_t currentArea) const
{
    // At area 50 a cost of 1000 needs 1500 tokens; at area 49 it needs just 1000. A cost of 2500
    // or more gets no reserve at any area.
    const std::int32_t reserve = EventTokenCost < 2500 && currentArea >= 50 ? 500 : 0;
    return !CostsTokens() || EventTokens().value_or(-1) >= EventTokenCost + reserve;
}

// --- Rewards

const AdventureDef::RewardList& AdventureDef::PatronRewards(QuellaneGameInstance& party) const
{
    // PatronApplies isn't tested here; Rewards and RepeatRewards do that before they call.
    static const RewardList none;
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    const auto* const tiers = patronRewards.Find(patrons.ActivePatronID());
    const RewardList* const found = tiers ? tiers->Find(patrons.ActiveTier()) : nullptr;
    return found ? *found : none;
}

const std::vector<Ref<AdventureRewardData>>& AdventureDef::Rewards(QuellaneGameInstance* party) const
{
    // Without a party no patron can be known, so the plain rewards are given.
    return party && PatronApplies(*party) ? PatronRewards(*party) : rewards;
}

const std::vector<Ref<AdventureRewardData>>& AdventureDef::RepeatRewards(QuellaneGameInstance& party) const
{
    // A patron has one list for first and repeated runs; only the plain rewards tell the two
    // apart.
    return PatronApplies(party) ? PatronRewards(party) : repeatRewards;
}

// The account says which ids are worth showing; −1 stands for all.
bool AdventureDef::IsHighValue(const AdventureRewardData& reward) const
{
    // True if the account lists one of the given ids, or −1, under that kind. A kind that the
    // account doesn't list has no high value at all.
    const auto isListed = [](Symbol kind, std::span<const std::int32_t> ids) {
        const auto* const listed = UserData::Instance().HighValueRewardTypes.Find(kind);
        return listed && std::ranges::any_of(*listed, [ids](std::int32_t id) {
            return id == -1 || std::ranges::find(ids, id) != ids.end();
        });
    };
    switch (reward.Type) {
    case RewardType::Chest:
        // A chest reward may name several chests, and one listed id among them is enough.
        return isListed("chest"_sym, reward.ChestIDs);
    case RewardType::Ostvar:
        // The single id is passed as a span of one, so that the same test serves it and the chest
        // lists.
        return isListed("hero"_sym, {&reward.OstvarID, 1});
    case RewardType::Skin:
        return isListed("skin"_sym, {&reward.SkinID, 1});
    case RewardType::Feat:
        return isListed("feat"_sym, {&reward.FeatID, 1});
    case RewardType::TikkorCore:
        return isListed("tikkor_core"_sym, {&reward.TikkorCoreID, 1});
    case RewardType::GameInstance:
        return isListed("instance_id"_sym, {&reward.InstanceUnlockID, 1});
    case RewardType::CorruptedGems:
        // There is no id to compare, so the presence of the key decides.
        return UserData::Instance().HighValueRewardTypes.Contains("corrupted_gems"_sym);
    default:
        return false;
    }
}

std::vector<AdventureRewardData*> AdventureDef::GetHighValueRewards(
    QuellaneGameInstance* party, std::span<const RewardType> only) const
{
    std::vector<AdventureRewardData*> found;
    // An empty filter lets all types through. The pointers belong to the reward list they were
    // taken from.
    for (const Ref<AdventureRewardData>& reward : Rewards(party))
        if ((only.empty() || std::ranges::find(only, reward->Type) != only.end()) && IsHighValue(*reward))
            found.push_back(reward);
    return found;
}

Quad AdventureDef::GetResetCurrencyBonus() const
{
    Quad bonus;
    // Sums the plain rewards, whatever patron is active. No party is passed on, so a reward with a
    // dynamic amount adds 0.
    for (const AdventureRewardData* reward : rewards)
        if (reward->Type == RewardType::ResetCurrency)
            bonus = bonus + reward->GetAmount();
    return bonus;
}

}
