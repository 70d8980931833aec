/*
 * Keeps one party's statistics and passes changes on to the account. A name is looked up among the
 * server's statistics first, then the party's own fields, then the account, and reading and
 * writing use that same order. Changes made by name end in a notification to party and account.
 * Live play and offline catch-up both record kills through the same counting method, so totals,
 * tags and hero deeds grow alike. Starting the party sets up listeners, the deed counter and a
 * timer for the gold rate; resetting it undoes these.
 */
#include "game/user/party/user_instance_stat_handler.h"

#include "base/random.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/hero_deed_counter.h"
#include "game/user/party/party_stat_field.h"
#include "game/user/stats/offline_kills.h"
#include "game/user/stats/user_stat_field.h"

namespace game
{

namespace
{

constexpr float secondsBetweenL120Updates = 30;
// A double, because it is compared with the measured seconds and divides them as a fraction.
constexpr double goldWindow = 120; // seconds

}

UserInstanceStatHandler::UserInstanceStatHandler(UserData& user, QuellaneGameInstance& party)
    : UserInstanceDataHandler(user, party),
      deeds(New<HeroDeedCounter>(*this))
{
}

UserStatHandler& UserInstanceStatHandler::Account() const
{
    return ParentUser().StatHandler();
}

// --- By name

void UserInstanceStatHandler::StatChanged(Symbol name, Quad amount)
{
    // The party's event carries only the name, while the account also gets the amount.
    GameInstance().Events().FireStatChanged(name);
    Account().StatChanged(name, amount);
}

Quad UserInstanceStatHandler::GetStatValue(Symbol name) const
{
    return serverStats.Get(name);
}

// The order must match that of SetStatValue. Otherwise AddToStatValue would read a number from one
// place and write the sum to another.
Quad UserInstanceStatHandler::FindValue(Symbol name) const
{
    if (const Quad* const value = serverStats.Find(name))
        return *value;
    const PartyStatField* const field = PartyStatField::Find(name);
    return field ? field->Get(*this) : Account().GetStatValue(name);
}

bool UserInstanceStatHandler::SetStatValue(Symbol name, Quad value)
{
    if (name.Text().ends_with(')'))
        return false; // a function
    const PartyStatField* const field = PartyStatField::Find(name);
    // A statistic of the server wins over a party field of the same name.
    if (Quad* const stat = serverStats.Find(name))
        *stat = value;
    else if (field)
        field->Set(*this, value);
    else {
        // Returns before StatChanged below, so this class announces nothing itself for a value
        // that belongs to the account.
        Account().SetStatValue(name, value);
        return false;
    }
    StatChanged(name);
    return true;
}

void UserInstanceStatHandler::IncrementStatValue(Symbol name)
{
    AddToStatValue(name, 1);
}

void UserInstanceStatHandler::AddToStatValue(Symbol name, Quad amount)
{
    SetStatValue(name, FindValue(name) + amount);
}

bool UserInstanceStatHandler::SetStatMax(Symbol name, Quad amount)
{
    // An equal amount changes nothing and sends no notification.
    const bool isGreater = amount > FindValue(name);
    if (isGreater)
        SetStatValue(name, amount);
    return isGreater;
}

void UserInstanceStatHandler::CountForAccount(Symbol name, Quad amount)
{
    if (!GameInstance().IsForgroundInstance()) // its progress may get lost, and is played again
        return StacksDataBinderHandler::AddToAccountStat(GameInstance(), name, amount, amount);
    // The name must be that of an account field, since the result of Find is used without a check.
    // The same goes for RaiseForAccount.
    const UserStatField& field = *UserStatField::Find(name);
    field.Set(Account(), field.Get(Account()) + amount);
    StatChanged(name, amount);
}

void UserInstanceStatHandler::RaiseForAccount(Symbol name, Quad to)
{
    const UserStatField& field = *UserStatField::Find(name);
    if (to > field.Get(Account())) {
        field.Set(Account(), to);
        StatChanged(name);
    }
}

std::int64_t UserInstanceStatHandler::GetFieldValue(Symbol name) const
{
    // Party fields come first, and other names go to the base class. The result is a whole number,
    // so use FindValue where the full Quad matters.
    const PartyStatField* const field = PartyStatField::Find(name);
    return field ? static_cast<std::int64_t>(field->Get(*this)) : UserDataHandler::GetFieldValue(name);
}

void UserInstanceStatHandler::SetFieldValue(Symbol name, std::int64_t value)
{
    if (const PartyStatField* const field = PartyStatField::Find(name))
        field->Set(*this, value);
    else
        UserDataHandler::SetFieldValue(name, value);
}

// --- Life cycle

void UserInstanceStatHandler::InitActive()
{
    // Pairs with listen.Clear() in ResetActive, which drops the subscriptions before the party is
    // started again.
    Listen();
    deeds->InitActive();
    Account().SetHighestAreaCompletedOverAllCampaigns();
    if (GameSettings::Instance().BetterOfflineGold)
        l120GoldTimer.Start(
            secondsBetweenL120Updates, Bind<&UserInstanceStatHandler::UpdateL120Gold>(this), engine::Repeat::Loop);
    if (const AdventureDef* const adventure = GameInstance().GetActiveCampaignData().GetAdventureDef())
        LastChosenAdventureID = adventure->ID;
}

void UserInstanceStatHandler::ResetActive()
{
    // Ends the subscriptions first, so that no battle event can count into the values cleared
    // below.
    listen.Clear();
    deeds->ResetActive();
    l120GoldTimer.Stop();
    goldGains.clear();
    GoldGainedInLastMinute = 0;
    heroHasDied = false;
    ThisResetLoaded = false;
}

void UserInstanceStatHandler::ResetData(bool)
{
    ThisResetLoaded = false;
}

void UserInstanceStatHandler::Update(float elapsed, bool)
{
    playTime += elapsed;
    if (playTime >= 1) {
        // Only whole seconds are counted and the rest is kept for later frames. With playTime at
        // 1.2, one second is added and 0.2 stays; a long frame that brings it to 3.7 adds 3 at
        // once, with a single notification.
        const double seconds = std::floor(playTime);
        playTime -= seconds;
        SecondsSinceReset += static_cast<std::int32_t>(seconds);
        StatChanged("SecondsSinceReset"_sym);
    }
    ForgetOldGold();
    deeds->Update(elapsed);
}

// --- Damage since the last reset

Quad UserInstanceStatHandler::GetValdrunBaseDamageThisReset(std::int32_t heroID) const
{
    return baseDamage.Get(heroID).Amount;
}

Quad UserInstanceStatHandler::GetValdrunUltimateDamageThisReset(std::int32_t heroID) const
{
    return ultimateDamage.Get(heroID).Amount;
}

Quad UserInstanceStatHandler::GetValdrunTotalDamageThisReset(std::int32_t heroID) const
{
    return GetValdrunBaseDamageThisReset(heroID) + GetValdrunUltimateDamageThisReset(heroID);
}

std::int32_t UserInstanceStatHandler::GetHighestBaseDamageValdrunThisReset() const
{
    std::int32_t best = 0;
    Quad most;
    // Entries with an id of 0 or less are passed over. On a tie the hero met first stays.
    for (const auto& [hero, damage] : baseDamage)
        if (hero > 0 && damage.Amount > most) {
            best = hero;
            most = damage.Amount;
        }
    return best;
}

std::int32_t UserInstanceStatHandler::GetHighestTotalDamageValdrunThisReset() const
{
    std::int32_t best = 0;
    Quad most;
    // Goes through the heroes instead of one damage table, since a hero's damage may be in either
    // table and the two must be summed before comparing.
    for (const Hero* const hero : ParentUser().HeroHandler().Heroes())
        if (const Quad damage = GetValdrunTotalDamageThisReset(hero->Def().ID); damage > most) {
            best = hero->Def().ID;
            most = damage;
        }
    return best;
}

// --- Kills, also those of a catch-up

void UserInstanceStatHandler::MonsterKilled(MonsterDef& monster, std::int32_t count)
{
    // Bosses and other monsters are counted apart, so a boss adds nothing to the monster kills or
    // to the tag counts. The deed counter hears of both.
    CountForAccount(monster.Boss ? "BossKills"_sym : "MonsterKills"_sym, count);
    if (monster.Boss) {
        ThisResetBossKills += count;
        StatChanged("ThisResetBossKills"_sym);
    } else {
        ThisResetMonsterKills += count;
        StatChanged("ThisResetMonsterKills"_sym);
        for (const Symbol tag : monster.Tags())
            ThisResetMonsterKillsTag[tag] += count;
    }
    deeds->MonstersKilled(monster, count);
}

void UserInstanceStatHandler::CountMonsters(AreaLevel& area, std::int32_t monsterID, std::int32_t count)
{
    // A count of 0 or less ends here before any definition is created, so callers may pass the
    // result of a division unchecked.
    if (MonsterDef* const monster = count > 0 ? area.CreateOrGetCachedMonsterDef(monsterID) : nullptr)
        MonsterKilled(*monster, count);
}

namespace
{

struct OfflineWave {
    std::span<const std::int32_t> MonsterIDs; // empty: none comes there
    std::int32_t Monsters = 0; // of one wave on average
};

OfflineWave WaveAt(const ActiveCampaignData& campaign, std::int32_t area)
{
    const GameRules* const rules = campaign.CurrentRules();
    const RandomMonsterWaveInfo* const change = rules ? rules->RandomMonsterWaves->GetChangeAtArea(area) : nullptr;
    if (!change || change->Waves.empty())
        return {};
    // Only the first wave of the change is used for the estimate.
    const PotentialWave& wave = change->Waves.front();
    const float mean = float(wave.NumRange.first + wave.NumRange.second) * 0.5f;
    // Rounded down: a chance of 0.5 and a range of 3 to 6 give 0.5 * 4.5 = 2.25, so 2 monsters. A
    // small chance can give 0 even though there are ids. The ids are only a view of the wave's
    // list and mustn't outlive it.
    return {wave.MonsterIDs, static_cast<std::int32_t>(std::floor(change->Chance * mean))};
}

std::int32_t AnyOf(std::span<const std::int32_t> ids)
{
    // The list must not be empty; both callers check that before they draw.
    return ids[std::size_t(base::SharedRandom().Next(0, std::int32_t(ids.size())))];
}

}

void UserInstanceStatHandler::DoOfflineStatCatchup(std::int32_t firstArea, std::int32_t lastArea)
{
    constexpr std::int32_t wavesPerArea = 6;
    HighestAreaCompletedEverThisCampaign = lastArea;
    ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    // Both ends are included.
    for (std::int32_t level = firstArea; level <= lastArea && campaign.GetAdventureDef(); ++level) {
        const Ref<AreaLevel> area = campaign.GetAdventureDef()->GetAreaByLevel(campaign, level);
        if (!area)
            continue;
        for (const auto& [id, count] : EstimateKills(area->GetAreaDef()))
            CountMonsters(*area, id, count);
        const OfflineWave wave = WaveAt(campaign, level);
        // Each kill draws its own monster. With 2 monsters a wave, 6 waves make 12 draws for the
        // area.
        for (std::int32_t kill = 0; !wave.MonsterIDs.empty() && kill < wavesPerArea * wave.Monsters; ++kill)
            CountMonsters(*area, AnyOf(wave.MonsterIDs), 1);
    }
    // Areas 5 to 8 count as 4. An empty range must not reach the deed counter, as it would give 0
    // or a negative number.
    if (firstArea <= lastArea)
        deeds->AreasCompleted(lastArea - firstArea + 1);
}

void UserInstanceStatHandler::DoOfflineStatCatchupBySeconds(std::int32_t level, std::int32_t seconds, BossFights fights)
{
    constexpr std::int64_t secondsPerWave = 10;
    ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    const Ref<AreaLevel> area
        = campaign.GetAdventureDef() ? campaign.GetAdventureDef()->GetAreaByLevel(campaign, level) : nullptr;
    if (!area)
        return;
    for (const auto& [id, count] : EstimateKills(area->GetAreaDef(), seconds)) {
        const MonsterDef* const monster = area->CreateOrGetCachedMonsterDef(id);
        // The definition is fetched here already because only it tells whether the monster is a
        // boss. Bosses are left out when the fights were lost, while other monsters still count.
        if (monster && (!monster->Boss || fights == BossFights::Won))
            CountMonsters(*area, id, count);
    }
    const OfflineWave wave = WaveAt(campaign, level);
    if (wave.MonsterIDs.empty())
        return;
    // Multiplied in 64 bits, since a long absence times the monsters could overflow 32. 95 seconds
    // with 3 monsters a wave give 285 / 10 = 28 kills.
    const auto kills = static_cast<std::int32_t>(std::int64_t(seconds) * wave.Monsters / secondsPerWave);
    const auto kinds = static_cast<std::int32_t>(wave.MonsterIDs.size());
    // Shared out evenly instead of drawn one by one, so the number of calls depends on the kinds
    // and not on the time away. 28 kills of 3 kinds are 9 each, and the 1 left over is drawn at
    // random below.
    for (const std::int32_t id : wave.MonsterIDs)
        CountMonsters(*area, id, kills / kinds);
    for (std::int32_t rest = kills % kinds; rest > 0; --rest)
        CountMonsters(*area, AnyOf(wave.MonsterIDs), 1);
}

// --- Measured rates

// Gold of the last 120 seconds. Seconds that weren't measured yet are taken from the save, or estimated.
Quad UserInstanceStatHandler::MeasureL120Gold() const
{
    double measured = 0;
    // The call also fills in measured, the seconds that its gold really covers.
    Quad gold = GameInstance().GetActiveCampaignData().GetInstrumentationHandler().GetGoldGainedInWindow(
        goldWindow, measured);
    if (measured < goldWindow) {
        // -1 means that no rate was loaded. Otherwise the loaded gold fills the missing share:
        // after 30 measured seconds, 90 / 120 = 0.75 of it is added.
        if (initialL120Gold != -1)
            gold += initialL120Gold * ((goldWindow - measured) / goldWindow);
        else
            gold = gold * (goldWindow / std::max(10.0, measured));
    }
    return gold.IsFinite() ? gold : 0;
}

void UserInstanceStatHandler::UpdateL120Gold()
{
    InstrumentedL120SecondsGold = MeasureL120Gold();
}

void UserInstanceStatHandler::ClearInstrumentedStats()
{
    InstrumentedGoldMultiplier = 0;
    InstrumentedL120SecondsGold = 0;
    InstrumentedHeroDamageMultipliers.Clear();
    InstrumentedHeroNumHits.Clear();
    InstrumentedHeroDPSMult.Clear();
    // Gives each defined hero an entry again after the clearing. The DPS multiplier starts at 1,
    // which leaves a product unchanged, and the measured values start at 0.
    for (const Ref<HeroDef>& hero : OstvarsGameDataSet::Instance().HeroDefines()) {
        InstrumentedHeroDamageMultipliers.Add(hero->ID, 0);
        InstrumentedHeroNumHits.Add(hero->ID, 0);
        InstrumentedHeroDPSMult.Add(hero->ID, 1);
    }
}

}
