/*
 * Turns the server's record of one campaign into progress counts, a lock state and a list of
 * remarkable rewards, and lends the campaign's page to the stat panel. ReadData drives it all: it
 * stores the record and the two id sets first, since the lock is read from the record and the
 * rewards ask the completed set. PopulateStatPanel creates the page on first use, and
 * InitStatPanel and LayoutStatPanel use it unchecked, so they must come after it. The pages of
 * single adventures are created on demand and kept by adventure id.
 */
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/account_requirement_names.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/condition_util.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_campaign_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/journal_summary_handler.h"
#include "game/dialogs/collections/summaries/monster_campaign_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Ids for which the game data has no definition are skipped, so they count neither as variants nor
// as a failure.
std::int32_t CountVariants(const Set<std::int32_t>& adventures)
{
    std::int32_t count = 0;
    for (const std::int32_t id : adventures)
        if (const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id))
            count += adventure->IsVariant();
    return count;
}

// Collects the list under the key into a set, so an id that the record repeats counts once.
Set<std::int32_t> ReadIDs(const Json& record, Symbol key)
{
    Set<std::int32_t> ids;
    for (const std::int32_t id : SafeRead::ListInt(record, key))
        ids.Add(id);
    return ids;
}

}

CampaignSummaryHandler::CampaignSummaryHandler(CampaignDef& campaign) : campaign(campaign)
{
    SetDisabled(true); // until its record is read
}

bool CampaignSummaryHandler::IsAdventureComplete(std::int32_t adventureID) const
{
    return completed.Contains(adventureID);
}

bool CampaignSummaryHandler::IsAdventureAvailable(std::int32_t adventureID) const
{
    return adventures.Contains(adventureID);
}

Symbol CampaignSummaryHandler::ReferenceName() const
{
    return Symbol(base::Concat(campaign.ID));
}

std::string CampaignSummaryHandler::PanelName() const
{
    return Text("collections_campaign_panel_name"_sym, "$campaignName Completion", {{"$campaignName", campaign.Name}});
}

std::string CampaignSummaryHandler::ShortName() const
{
    return campaign.Name;
}

SummaryBoxLook CampaignSummaryHandler::BoxLook() const
{
    // A campaign whose own icon id is 0 or negative gets graphic 21796 instead; the title has no
    // such substitute.
    return {.IconGraphicID = campaign.CollectionIconGraphicID > 0 ? campaign.CollectionIconGraphicID : 21796,
        .TitleGraphicID = campaign.CollectionNameGraphicID,
        .HasChains = true};
}

// --- Its record

void CampaignSummaryHandler::ReadData(const Json& own)
{
    Clear();
    record = own;
    adventures = ReadIDs(own, "a"_sym);
    completed = ReadIDs(own, "c"_sym);
    ReadLock();
    // Both numbers are the sizes of the sets just read: "a" with 1, 2, 3 and "c" with 2 give 1 of
    // 3. The variant count below goes through the same two sets.
    const auto done = std::int32_t(completed.Count()), all = std::int32_t(adventures.Count());
    AddProgressStat("adventure_progress"_sym, {}, done, all, false);
    AddProgressStat("variant_progress"_sym, {}, CountVariants(completed), CountVariants(adventures), false);
    ReadRewards();
}

void CampaignSummaryHandler::ReadLock()
{
    // Any positive "l" locks the campaign, 0 or less opens it.
    SetDisabled(SafeRead::Int(record, "l"_sym) > 0);
    // Emptied before the early return, so that a campaign opened by a later record doesn't keep
    // the text of its old lock.
    LockedDescription.clear();
    if (!Disabled())
        return;
    // Only the first requirement becomes the text, even if several are listed. Without any, the
    // campaign is locked with an empty description.
    const auto needed = ConditionUtil::GetRequirementList(campaign.Requirements, {}, AccountRequirementNames({}));
    if (!needed.IsEmpty())
        LockedDescription = needed.begin()->key;
}

std::vector<AdventureRewardData*> CampaignSummaryHandler::SpecialRewardsOf(const AdventureDef& adventure)
{
    constexpr std::array kinds{
        RewardType::Ostvar, RewardType::Skin, RewardType::Feat, RewardType::TikkorCore, RewardType::GameInstance};
    return adventure.GetHighValueRewards(nullptr, kinds);
}

// The list holds rewards, but the stat counts adventures: one completed adventure with three
// special rewards adds three entries, yet only 1 to both claimed and total. Adventures without
// special rewards add to neither.
void CampaignSummaryHandler::ReadRewards()
{
    rewards.clear();
    std::int32_t claimed = 0, total = 0; // adventures
    for (const Ref<AdventureDef>& adventure : campaign.Adventures()) {
        const std::vector<AdventureRewardData*> special = SpecialRewardsOf(*adventure);
        // Stored with each reward as it is now, so the flag changes only when the next record is
        // read.
        const bool isClaimed = IsAdventureComplete(adventure->ID);
        total += !special.empty();
        claimed += !special.empty() && isClaimed;
        for (AdventureRewardData* const reward : special)
            rewards.push_back({reward, isClaimed});
    }
    AddProgressStat("claimed_rewards"_sym, {}, claimed, total, false);
}

CompletionSummaryData CampaignSummaryHandler::Progress(Symbol stat) const
{
    // The lookup may find nothing. Callers get a value rather than a pointer, so they needn't
    // check for null.
    const CompletionSummaryData* const found = GetProgressStat(stat, true);
    return found ? *found : CompletionSummaryData();
}

// --- Pages

DataSummaryHandler& CampaignSummaryHandler::JournalOf(AdventureDef& adventure)
{
    // A reference into the dictionary, so the page assigned below is stored there and the next
    // call for this adventure returns the same one.
    Ref<DataSummaryHandler>& journal = journals[adventure.ID];
    if (!journal)
        journal = New<JournalSummaryHandler>(adventure);
    return *journal;
}

DataSummaryHandler& CampaignSummaryHandler::MonstersOf(AdventureDef& adventure)
{
    // Kept apart from the journals, because one adventure id can have a page of each kind.
    Ref<DataSummaryHandler>& known = monsters[adventure.ID];
    if (!known)
        known = New<MonsterCampaignSummaryHandler>(adventure);
    return *known;
}

void CampaignSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionCampaignPanel>(*this);
    // Bound at each opening, not just at creation: the page outlives an opening, and its boxes
    // must report to the panel that shows it now.
    page->OnOpen = Bind<&StatPanel::BoxClicked>(&panel);
    panel.addChild(page);
}

void CampaignSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress();
}

void CampaignSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
