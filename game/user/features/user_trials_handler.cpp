/*
 * Turns the server's trials data into the account's state: campaigns, the player's tokens and
 * names, rewards, the blocked hero, potion stacks and timers. ReadData takes it in one pass whose
 * order matters, since later steps use the definitions and the active campaign that earlier ones
 * have set. Campaign records are updated in place, so what the notices compare against has to be
 * saved first. The getters at the end look things up in this state, the definitions and the
 * account's buffs.
 */
#include "game/user/features/user_trials_handler.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/trials/trials_tooltip.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t blockedPortraitGraphicID = 11036;

const std::vector<Ref<AdventureRewardData>>& RewardsOf(
    const Dictionary<std::int32_t, std::vector<Ref<AdventureRewardData>>>& rewards, std::int32_t id)
{
    // Static, because the function returns a reference: a local list would be gone before the
    // caller reads it. An id without rewards gets this empty one.
    static const std::vector<Ref<AdventureRewardData>> none;
    const auto* const found = rewards.Find(id);
    return found ? *found : none;
}

// A running timer that shall end does so in the next pass, with its callback.
void StartOrEnd(engine::SimpleTimer& timer, std::int32_t seconds, engine::SimpleTimerTick done)
{
    // Zero or less ends the timer. An idle timer stays idle then and calls nothing, and the `done`
    // passed in is dropped: a running timer still has that of its last start.
    if (seconds > 0)
        timer.Start(float(seconds), std::move(done), engine::Repeat::Once, engine::FrameTime::Real);
    else if (timer.Active())
        timer.SetTime(0);
}

}

// --- Reading

void UserTrialsHandler::ReadData(const Json& answer)
{
    // An answer without this section leaves the state, the timers and `before` as they were.
    if (!answer.Has("trials_data"_sym))
        return;
    const Json& section = answer["trials_data"_sym];
    // Saved before ReadCampaigns, which may write into the same record. If campaign 7 hadn't
    // started and now has, `before` still holds 7 and false, and ShowChanges can see the
    // difference. Without a campaign the id is 0.
    before = activeCampaign ? Before{activeCampaign->ID, activeCampaign->Started, activeCampaign->IsAllPlayersReady()}
                            : Before{};
    TakeDefinitions();
    ReadPlayer(section);
    ReadCampaigns(section);
    difficultyRewards = ReadRewards(section, "difficulty_reward_lookup"_sym);
    roleRewards = ReadRewards(section, "role_reward_lookup"_sym);
    ReadTime = engine::Utils::NowTime();
    // From here on the new active campaign is needed, and UpdatePotions also needs the buff ids
    // from TakeDefinitions.
    UpdateAssaultHero();
    UpdatePotions();
    StartTimers(section);
    if (trialsParty) {
        ApplyEffects(*trialsParty);
        TakeDamage();
    }
    ShowChanges();
}

void UserTrialsHandler::TakeDefinitions()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    roles.assign(definitions.TrialsRoleDefines().begin(), definitions.TrialsRoleDefines().end());
    difficulties.assign(definitions.TrialsDifficultyDefines().begin(), definitions.TrialsDifficultyDefines().end());
    // Emptied first, since this runs for each answer with trials data and would otherwise add the
    // same ids again.
    buffIDs.clear();
    for (const Ref<BuffDef>& buff : definitions.BuffDefines())
        if (buff->ForTrials)
            buffIDs.push_back(buff->ID);
}

void UserTrialsHandler::ReadPlayer(const Json& section)
{
    // The old key stays when the answer has none, while the fields below are overwritten at each
    // reading.
    if (section.Has("faq_key"_sym))
        FaqKey = SafeRead::GetSymbol(section, "faq_key"_sym);
    PlayerName = SafeRead::GetString(section, "player_name"_sym);
    SuggestedUsername = SafeRead::GetString(section, "suggested_username"_sym);
    LastSendingStoneRead = SafeRead::Int(section, "last_sending_stone_read"_sym);
    UnavailableAssaultHeroes = SafeRead::ListInt(section, "unavailable_hero_ids"_sym);
    HighestAvailableDifficultyID = SafeRead::Int(section, "highest_available_difficulty"_sym);
    // Cleared so that a kind the server no longer sends counts as none. If the value isn't a
    // dictionary, the inventory stays empty.
    DifficultyTokenInventory.Clear();
    if (const Json::Dictionary* const tokens = section["difficulty_token_inventory"_sym].AsDictionary())
        for (const auto& [kind, count] : *tokens)
            DifficultyTokenInventory[kind.AsSymbol()] = count.To<std::int32_t>(0);
    NormalDifficultyTokenName = SafeRead::GetString(section, "normal_difficulty_token_name"_sym);
    NormalDifficultyTokenGraphicID = SafeRead::Int(section, "normal_difficulty_token_graphic_id"_sym);
    AnyDifficultyTokenName = SafeRead::GetString(section, "any_difficulty_token_name"_sym);
    AnyDifficultyTokenGraphicID = SafeRead::Int(section, "any_difficulty_token_graphic_id"_sym);
    RefreshDataOnDialogOpen = SafeRead::Bool(section, "refresh_on_dialog_open"_sym);
    IsAutoStart = SafeRead::Bool(section, "auto_start"_sym);
    hasPlayedToday = SafeRead::Bool(section, "previously_played_today"_sym);
}

void UserTrialsHandler::ReadCampaigns(const Json& section)
{
    // While records are read, their new health would count as a defeat.
    SetActiveCampaign(nullptr);
    // Only the list of the last answer is emptied. The records in `campaigns` stay, so pointers to
    // them outlive a reading.
    listedCampaigns.clear();
    for (const Json& record : section["campaigns"_sym].Items()) {
        const std::int32_t id = SafeRead::Int(record, "campaign_id"_sym);
        // A reference into the dictionary, so that a new record is stored there. A known id has
        // its existing record filled again.
        Ref<TrialsCampaignDef>& campaign = campaigns[id];
        if (!campaign)
            campaign = New<TrialsCampaignDef>(*this);
        campaign->ReadData(record);
        listedCampaigns.push_back(id);
    }
    // After the loop, because the active or pending campaign may be one whose record was only just
    // made.
    SetActiveCampaign(campaigns.Get(SafeRead::Int(section, "active_campaign_id"_sym)));
    pendingCampaign = campaigns.Get(SafeRead::Int(section, "pending_unclaimed_campaign"_sym));
}

// Moves the subscription along with the pointer, so that a campaign which is no longer active
// can't start the refresh after a defeat. Removing before adding keeps the subscription single
// when the same campaign is set again.
void UserTrialsHandler::SetActiveCampaign(TrialsCampaignDef* to)
{
    if (activeCampaign)
        activeCampaign->OnZhavarrClientDefeated.Remove(Bind<&UserTrialsHandler::ZhavarrClientDefeated>(this));
    activeCampaign = to;
    if (activeCampaign)
        activeCampaign->OnZhavarrClientDefeated.Add(Bind<&UserTrialsHandler::ZhavarrClientDefeated>(this));
}

UserTrialsHandler::Rewards UserTrialsHandler::ReadRewards(const Json& section, Symbol key)
{
    Rewards rewards;
    if (section.Has(key))
        for (const auto& [id, records] : SafeRead::DictIntObj(section, key)) {
            // The entry is made even if the server sends no records for the id; RewardsOf then
            // finds an empty list.
            std::vector<Ref<AdventureRewardData>>& list = rewards[id];
            for (const Json& record : records->Items())
                list.emplace_back(New<AdventureRewardData>())->ReadData(record);
        }
    return rewards;
}

// Runs at each reading, so a hero that still serves is released and blocked again. None serves
// when there is no active campaign, when it is over, or when its player has no hero.
void UserTrialsHandler::UpdateAssaultHero()
{
    // First, because what hears of the hero asks whether it still serves.
    if (Hero* const former = std::exchange(assaultHero, nullptr))
        Block(*former, false);
    const TrialsPlayerDef* const player
        = activeCampaign && !activeCampaign->IsOver() ? activeCampaign->ActivePlayer : nullptr;
    const HeroDef* const hero = player ? player->GetHeroDef() : nullptr;
    assaultHero = hero ? ParentUser().HeroHandler().GetHeroByID(hero->ID) : nullptr;
    if (!assaultHero)
        return;
    // The slot is emptied before the block, so that the formation doesn't keep a hero it can't
    // use.
    if (FormationSlot* const slot = assaultHero->Slot())
        slot->Init(nullptr);
    // assaultHero is already set here, so whoever hears of the block gets the right answer from
    // IsAssaultHero.
    Block(*assaultHero, true);
}

void UserTrialsHandler::Block(Hero& hero, bool blocked)
{
    BlockedSlotInfo look;
    look.GreyscaleBlocked = true;
    look.BlockedPortraitGraphic = blockedPortraitGraphicID;
    // Setting and lifting use the same key, so that both calls concern the same block.
    hero.UpdateBlocked(nullptr, "trials"_sym, blocked, &look, false);
}

// The stacks of the account's potions are replaced by those active in the campaign. Without a
// campaign they keep their last value.
void UserTrialsHandler::UpdatePotions() const
{
    if (activeCampaign)
        for (BuffDef* const buff : UserBuffDefs())
            buff->SetCurrentStacks(activeCampaign->ActivePotions.Get(buff->ID));
}

void UserTrialsHandler::StartTimers(const Json& section)
{
    StartOrEnd(noTrialsTimer, SafeRead::Int(section, "seconds_until_can_join_campaign"_sym),
        Bind<&UserTrialsHandler::NoTrialsTimerEnded>(this));
    noTrialsTimer.OnSecondsChanged = Bind<&UserTrialsHandler::NoTrialsSecondsChanged>(this);
    // This timer needs no callback, since TimeLeftUserDayEnd just reads the time it has left.
    StartOrEnd(userDayEndTimer, SafeRead::Int(section, "user_day_ends_in"_sym), {});

    std::int32_t refreshIn = SafeRead::Int(section, "refresh_seconds"_sym);
    const float dayLeft = activeCampaign ? activeCampaign->TimeLeftToday() : 0;
    // A refresh due after the end of the day is brought forward to it: with 600 seconds to wait
    // and 90.7 left in the day, it comes after 90. At least 1, because 0.4 would be cut to 0,
    // which StartOrEnd takes as an end. A refresh time of 0 from the server stays 0.
    if (dayLeft > 0 && dayLeft <= float(refreshIn))
        refreshIn = std::max(1, std::int32_t(dayLeft));
    StartOrEnd(refreshTimer, refreshIn, Bind<&UserTrialsHandler::RefreshTimeCame>(this));
}

// --- Values

bool UserTrialsHandler::PendingUnclaimedCampaignIsWinner() const
{
    return pendingCampaign && pendingCampaign->ZhavarrDefeated;
}

bool UserTrialsHandler::PendingUnclaimedCampaignAllPlayersCheckedIn() const
{
    // A player for whom Open() holds needn't check in, and an empty list of players counts as all
    // checked in. Without a pending campaign the result is false.
    return pendingCampaign && std::ranges::all_of(pendingCampaign->Players, [](const TrialsPlayerDef* player) {
        return player->CheckedIn || player->Open();
    });
}

std::vector<TrialsCampaignDef*> UserTrialsHandler::ShowCampaigns() const
{
    std::vector<TrialsCampaignDef*> shown;
    // Records of earlier answers are still in `campaigns`, hence the test against the last list.
    // The result has the order of the dictionary, not that of the server's list, and leaves out
    // the pending campaign.
    for (const auto& [id, campaign] : campaigns)
        if (campaign != pendingCampaign && std::ranges::find(listedCampaigns, id) != listedCampaigns.end())
            shown.push_back(campaign);
    return shown;
}

TrialsRoleDef* UserTrialsHandler::GetRoleDefByID(std::int32_t id) const
{
    return OstvarsGameDataSet::Instance().GetTrialsRoleDefByID(id);
}

TrialsDifficultyDef* UserTrialsHandler::GetDifficultyByID(std::int32_t id) const
{
    return OstvarsGameDataSet::Instance().GetTrialsDifficultyDefByID(id);
}

const std::vector<Ref<AdventureRewardData>>& UserTrialsHandler::GetDifficultyRewards(
    const TrialsDifficultyDef& difficulty) const
{
    return RewardsOf(difficultyRewards, difficulty.ID);
}

const std::vector<Ref<AdventureRewardData>>& UserTrialsHandler::GetRoleRewards(const TrialsRoleDef& role) const
{
    return RewardsOf(roleRewards, role.ID);
}

std::vector<BuffDef*> UserTrialsHandler::UserBuffDefs() const
{
    std::vector<BuffDef*> buffs;
    // Ids for which the buff handler gives no buff are left out, so callers needn't test for null.
    for (const std::int32_t id : buffIDs)
        if (BuffDef* const buff = GetUserBuffByID(id))
            buffs.push_back(buff);
    return buffs;
}

BuffDef* UserTrialsHandler::GetUserBuffByID(std::int32_t id) const
{
    return ParentUser().BuffHandler().GetInventoryBuff(id, true);
}

}
