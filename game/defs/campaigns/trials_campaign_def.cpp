/*
 * Keeps a client-side estimate of a trials campaign going between server records. ReadData takes
 * in a record, refreshes seats and messages in place, sets both timers and lets SumUp rebuild the
 * totals from the seats. After that, ticks of the week timer reach AddDamage, which adds
 * TotalCurrentDPS to the damage until the next record replaces the estimate. Difficulties, roles
 * and buffs are looked up by ID through Handler, a plain pointer that must stay valid as long as
 * the campaign is used.
 */
#include "game/defs/campaigns/trials_campaign_def.h"

#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/campaigns/trials_sending_stone_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

// The one key that both picks the effects that count towards the party multiplier and finds the
// cap for it, so the two can't drift apart.
Symbol DamageKey()
{
    return "assault_party_dps_mult"_sym;
}

// The percentage that an effect adds to the party's damage; none if it does something else.
std::optional<Quad> DamageBonusOf(const EffectDef* effect)
{
    if (!effect || effect->BaseEffectKeyParams->OriginalEffectKey != DamageKey())
        return {};
    return SafeRead::Quad(effect->DescriptionData, "amount"_sym);
}

// A timer that runs without need for it stops in its next pass.
void SetTimeLeft(engine::SimpleTimer& timer, std::int32_t seconds)
{
    if (seconds > 0)
        timer.Start(float(seconds), {}, engine::Repeat::Once, engine::FrameTime::Real);
    else if (timer.Active())
        timer.SetTime(0);
}

}

TrialsCampaignDef::TrialsCampaignDef(UserTrialsHandler& handler) : Handler(&handler)
{
    todayTimer.OnSecondsChanged = Bind(this, [this](std::int32_t seconds) { OnTodayTimerUpdated(seconds); });
    weekTimer.OnSecondsChanged = Bind(this, [this](std::int32_t seconds) { OnWeekTimerUpdated(seconds); });
    OnWeekTimerUpdated.Add(Bind<&TrialsCampaignDef::AddDamage>(this)); // first, so that others find the new total
}

void TrialsCampaignDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "campaign_id"_sym);
    DaySeconds = SafeRead::Int(record, "day_seconds"_sym, 86400);
    DifficultyID = SafeRead::Int(record, "difficulty_id"_sym);
    Private = SafeRead::Bool(record, "private"_sym);
    JoinCode = SafeRead::GetString(record, "join_key"_sym);
    Started = SafeRead::Bool(record, "started"_sym);
    CurrentDay = SafeRead::Int(record, "current_day"_sym);
    ServerTotalDamageDone = SafeRead::Quad(record, "total_damage_done"_sym);
    PointsBase = SafeRead::Int(record, "base_points"_sym);
    PointsVictoryMultiplier = SafeRead::Double(record, "victory_bonus"_sym);
    PointsServerHeroMultiplier = SafeRead::Double(record, "hero_bonus"_sym);
    PointsMax = SafeRead::Int(record, "max_points"_sym);
    ZhavarrDefeated = SafeRead::Bool(record, "zhavarr_defeated"_sym);
    RewardsLocked = SafeRead::Bool(record, "rewards_locked"_sym);
    if (record.Has("rewards"_sym)) // once the campaign is lost, they are others
        Rewards.clear();
    for (const Json* reward : SafeRead::ListDictStrObj(record, "rewards"_sym)) {
        Rewards.push_back(New<AdventureRewardData>());
        Rewards.back()->ReadData(*reward);
    }
    // Seats must be read before the player indexes below are resolved, because PlayerAt only finds
    // seats that already exist.
    ReadPlayers(record);
    ReadSendingStones(record);
    // Cleared even when the record has no potions, so a missing field means none are active;
    // rewards, by contrast, stay until a record brings the field.
    ActivePotions.Clear();
    if (record.Has("active_potions"_sym))
        ActivePotions = SafeRead::DictIntInt(record, "active_potions"_sym);
    GameRulesStrings = SafeRead::ListString(record, "active_game_rules"_sym);
    ResetGoalBonus = SafeRead::Int(record, "reset_goal_bonus"_sym);
    ResetGoalRequirement = SafeRead::Int(record, "reset_goal_requirement"_sym);
    ResetGoalActive = SafeRead::Bool(record, "reset_goal_active"_sym);
    WeekResetGoalBonuses = SafeRead::ListInt(record, "dps_bonus_by_day"_sym);
    WeekResetGoalBonusesEarned = SafeRead::ListBool(record, "dps_bonuses_earned"_sym);
    // The pointer has to be set before UpdateActivePlayer, which returns at once for a seat that
    // isn't the active one. Seats and potions are already read here because the damage multiplier
    // is built from both.
    ActivePlayer = PlayerAt(SafeRead::Int(record, "active_player_index"_sym));
    if (ActivePlayer)
        ActivePlayer->UpdateActivePlayer();
    HostPlayer = PlayerAt(SafeRead::Int(record, "host_index"_sym));
    // Timers are set before SumUp, which needs the time left today for the bonus damage.
    SetTimeLeft(todayTimer, SafeRead::Int(record, "day_ends_in"_sym));
    SetTimeLeft(weekTimer, SafeRead::Int(record, "ends_in"_sym));
    SumUp();
}

// Seats that aren't sent again stay as they are.
void TrialsCampaignDef::ReadPlayers(const Json& record)
{
    std::size_t seat = 0;
    for (const Json* player : SafeRead::ListDictStrObj(record, "players"_sym)) {
        // A seat is created only when the list is longer than before. Existing objects are reused,
        // so pointers to them stay valid across records.
        if (seat == Players.size())
            Players.push_back(New<TrialsPlayerDef>(*this));
        Players[seat++]->ReadData(*player);
    }
}

void TrialsCampaignDef::ReadSendingStones(const Json& record)
{
    std::size_t index = 0;
    for (const Json* message : SafeRead::ListDictStrObj(record, "sending_stone_messages"_sym)) {
        if (index == sendingStones.size()) {
            sendingStones.push_back(New<TrialsSendingStoneDef>());
            sendingStones.back()->Campaign = this;
            sendingStones.back()->ID = static_cast<std::int32_t>(index);
        }
        sendingStones[index++]->ReadData(*message);
    }
    NewSendingStones.clear();
    OldSendingStones.clear();
    // Walks backwards to put the highest ID first. With six messages (IDs 0 to 5) and
    // LastSendingStoneRead at 3, the new list is 5, 4 and the old one 3, 2, 1, 0.
    for (std::size_t i = sendingStones.size(); i-- > 0;) {
        TrialsSendingStoneDef* const stone = sendingStones[i];
        (stone->ID > Handler->LastSendingStoneRead ? NewSendingStones : OldSendingStones).push_back(stone);
    }
}

void TrialsCampaignDef::SumUp()
{
    // Starts again from zero, which drops what AddDamage has added since the last record; the
    // seats' own totals already reach up to this one.
    TotalZhavarrDamage = TotalBonusZhavarrDamage = 0;
    serverTotalDPS = 0;
    for (const TrialsPlayerDef* player : Players) {
        TotalZhavarrDamage = TotalZhavarrDamage + player->AllDaysTotalZhavarrDamage;
        TotalBonusZhavarrDamage = TotalBonusZhavarrDamage + player->GetTodayBonusZhavarrDamage(todayTimer.TimeLeft());
        serverTotalDPS += player->ServerDPS;
    }
}

TrialsPlayerDef* TrialsCampaignDef::PlayerAt(std::int32_t seat) const
{
    // An index outside the list, negative ones included, gives null, so callers must be ready for
    // no player.
    return seat >= 0 && static_cast<std::size_t>(seat) < Players.size() ? Players[seat].Get() : nullptr;
}

std::string TrialsCampaignDef::CampaignName() const
{
    const auto text = Text("trials_campaign_name"_sym, "$value's Campaign");
    return engine::Utils::Replace(text, "$value", HostPlayer ? HostPlayer->Name() : std::string());
}

TrialsDifficultyDef* TrialsCampaignDef::DifficultyDef() const
{
    return Handler->GetDifficultyByID(DifficultyID);
}

std::vector<TrialsPlayerDef*> TrialsCampaignDef::FilledPlayers() const
{
    std::vector<TrialsPlayerDef*> filled(Players.begin(), Players.end());
    std::erase_if(filled, [](const TrialsPlayerDef* player) { return player->Open(); });
    return filled;
}

std::vector<TrialsRoleDef*> TrialsCampaignDef::GetOpenRoles() const
{
    std::vector<TrialsRoleDef*> open = Handler->Roles();
    // Filters a vector of its own and leaves the order of the remaining roles unchanged.
    std::erase_if(open, [this](TrialsRoleDef* role) { return GetRolePlayer(*role); });
    return open;
}

TrialsPlayerDef* TrialsCampaignDef::GetRolePlayer(TrialsRoleDef& role) const
{
    // Compares addresses, not IDs; the first seat with this very role object wins.
    const auto found = std::ranges::find(Players, &role, [](const TrialsPlayerDef* player) { return player->RoleDef; });
    return found == Players.end() ? nullptr : found->Get();
}

bool TrialsCampaignDef::IsCurrentPlayersReady() const
{
    // Open seats are passed over, so a party with empty seats can be ready as soon as those who
    // joined have a role and a hero.
    return std::ranges::all_of(
        Players, [](const TrialsPlayerDef* player) { return player->Open() || player->Chosen(); });
}

bool TrialsCampaignDef::IsAllPlayersReady() const
{
    // Stricter than IsCurrentPlayersReady: an open seat gets no exemption here and must have a
    // role and a hero too.
    return std::ranges::all_of(Players, [](const TrialsPlayerDef* player) { return player->Chosen(); });
}

bool TrialsCampaignDef::IsOver() const
{
    // Before the start an idle week timer doesn't count as the end. A defeat counts only once the
    // server reports it; OnZhavarrClientDefeated alone changes nothing here.
    return Started && (ZhavarrDefeated || !weekTimer.Active());
}

Quad TrialsCampaignDef::ZhavarrCurrentHealth() const
{
    const TrialsDifficultyDef* const difficulty = DifficultyDef();
    // Never below zero: 1000 health and 1200 damage give 0. An unknown difficulty also gives 0.
    return difficulty ? std::max(Quad(0), Quad(difficulty->ZhavarrHealth) - TotalZhavarrDamage) : Quad(0);
}

// For this user what his party does now counts, not what the server knows of it.
std::int32_t TrialsCampaignDef::TotalCurrentDPS() const
{
    // Swaps the active player's server share for his DPS(). With a server total of 50, his
    // ServerDPS 10 and ActiveDPS 14, the result is 54; with ActiveDPS 7, DPS() stays 10 and the
    // total stays 50.
    return ActivePlayer ? serverTotalDPS + ActivePlayer->DPS() - ActivePlayer->ServerDPS : serverTotalDPS;
}

void TrialsCampaignDef::AddDamage(std::int32_t secondsLeft)
{
    const std::int32_t damage = TotalCurrentDPS();
    // The same secondsLeft may be reported more than once; comparing it with the last one counted
    // keeps that second from being added twice.
    if (damage < 1 || secondsLeft == lastSecondsUpdated)
        return;
    lastSecondsUpdated = secondsLeft;
    // Taken before the damage is added, so that the defeat is reported only on the step from above
    // zero to zero. With 100 health, 95 damage done and 10 DPS, this tick brings 105 and raises
    // the event, after OnTotalDamageUpdated; the next tick finds no health left and doesn't.
    const bool lived = ZhavarrCurrentHealth() > 0;
    TotalZhavarrDamage = TotalZhavarrDamage + damage;
    OnTotalDamageUpdated();
    if (lived && ZhavarrCurrentHealth() <= 0)
        OnZhavarrClientDefeated();
}

double TrialsCampaignDef::GetAssaultPartyDPSMult() const
{
    double multiplier = 1;
    // Bonuses are percentages that multiply each other. A hero's 50 with a GetMultBonus of 2 gives
    // 50 * 2 / 100 + 1 = 2; a further bonus of 50 percent makes it 2 * 1.5 = 3. Players and
    // potions without a damage bonus leave the product alone.
    for (const TrialsPlayerDef* player : FilledPlayers())
        if (const auto bonus = DamageBonusOf(player->GetEffectDef()))
            multiplier *= double(*bonus) * player->GetMultBonus() / 100 + 1;
    for (const auto& [buffID, count] : ActivePotions) {
        const BuffDef* const potion = Handler->GetUserBuffByID(buffID);
        if (const auto bonus = DamageBonusOf(potion ? potion->GetEffectDef() : nullptr))
            multiplier *= double(EffectKeyCollection::MultAmount(*bonus, count)) / 100 + 1;
    }
    const double* const cap = EffectKeyCollection::EffectKeyBonusCaps().Find(DamageKey());
    return cap ? std::min(multiplier, *cap) : multiplier;
}

bool TrialsCampaignDef::AssaultPartyDPSMultAtCap() const
{
    const double* const cap = EffectKeyCollection::EffectKeyBonusCaps().Find(DamageKey());
    // Exact comparison of doubles works here because std::min returns the cap's own value once the
    // product reaches it. Without a cap the answer is false.
    return cap && GetAssaultPartyDPSMult() == *cap;
}

}
