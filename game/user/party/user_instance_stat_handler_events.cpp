/*
 * Keeps a party's statistics up to date while it plays. Listen subscribes the handlers to the
 * party's battle events and to the account's finds. A handler then changes a member and reports it
 * by name through StatChanged, or passes the matter on through CountForAccount and
 * RaiseForAccount. The member has to change first, because the report is given only the name. Some
 * handlers share state: the marks for a dead hero and for a crowded area are cleared when the area
 * changes, the list of gold gains backs the last minute's sum, and countedByReset keeps a repeated
 * reset from counting twice.
 */
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

// Statistics that events of the party's battle change. Many of these events happen several times in a pass.
namespace game
{

namespace
{

constexpr std::int32_t harvestFeastFreePlay = 27; // adventure
// The fields that depend on this limit carry the 20 in their names, so another value here would
// make those names untrue.
constexpr std::int32_t manyMonsters = 20;
// How long a gain stays in GoldGainedInLastMinute. Only ForgetOldGold applies it.
constexpr std::int32_t secondsOfGold = 60;

}

void UserInstanceStatHandler::Listen()
{
    using H = UserInstanceStatHandler;
    ActiveCampaignEventDispatcher& battle = GameInstance().Events();
    listen(battle.DPSChanged, Bind<&H::DPSChanged>(this));
    listen(battle.ClickDamageChanged, Bind<&H::ClickDamageChanged>(this));
    listen(battle.AreaChanged, Bind<&H::AreaChanged>(this));
    listen(battle.AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(battle.AreaFailed, Bind<&H::AreaFailed>(this));
    listen(battle.MonsterKilled, Bind<&H::MonsterWasKilled>(this));
    listen(battle.HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(battle.MonsterClicked, Bind<&H::MonsterClicked>(this));
    listen(battle.MonsterOnScreen, Bind<&H::MonsterOnScreen>(this));
    listen(battle.GoldChanged, Bind<&H::GoldChanged>(this));
    listen(battle.GoldGained, Bind<&H::GoldWasGained>(this));
    listen(battle.HeroKilled, Bind<&H::HeroKilled>(this));
    // Scrolling again is taken as the sign that the party got on. Recovered itself checks whether
    // a hero had died before.
    listen(battle.BackgroundResumedScrolling, Bind<&H::Recovered>(this));
    listen(battle.HeroBenched, Bind<&H::HeroBenched>(this));
    listen(battle.Stats_HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(battle.HeroDamaged, Bind<&H::HeroDamaged>(this));
    listen(battle.HealApplied, Bind<&H::HealApplied>(this));
    listen(battle.EffectKeyChanged, Bind<&H::EffectKeyChanged>(this));
    listen(battle.AdventureReset, Bind<&H::AdventureReset>(this));
    listen(battle.DistractionClicked, Bind<&H::DistractionClicked>(this));
    UserEventDispatcher& account = ParentUser().EventDispatcher();
    listen(account.RedRubiesFound, Bind<&H::RedRubiesFound>(this));
    listen(account.SilverChestsFound, Bind<&H::SilverChestsFound>(this));
    listen(account.GoldChestsFound, Bind<&H::GoldChestsFound>(this));
}

// --- Values that are shown

Quad UserInstanceStatHandler::PartyDPS(Quad unmeasured) const
{
    const ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    return GameSettings::Instance().NewDPS ? campaign.AveragedDPS().value_or(unmeasured) : campaign.AttackBasedDPS();
}

void UserInstanceStatHandler::DPSChanged(ActiveCampaignData&)
{
    DPS = PartyDPS(0);
    StatChanged("DPS"_sym);
    RaiseForAccount("HighestDPSEver"_sym, DPS);
    // In offline mode only the DPS itself is updated; the share of the females and the bonds are
    // left alone.
    if (GameInstance().InOfflineMode())
        return;
    UpdateHighestPercentDPSFromFemales();
    Account().CheckOrzennaBonds();
}

// The statistic is a fraction, in spite of its name.
void UserInstanceStatHandler::UpdateHighestPercentDPSFromFemales()
{
    const ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    const Quad all = PartyDPS(1);
    // The share counts only from area 100 on and with a full formation. The last test also keeps
    // the division below from dividing by 0.
    if (!campaign.CurrentArea() || campaign.CurrentArea()->Level() < 100 || !campaign.GetIsFormationFull() || all <= 0)
        return;
    // The heroes must be measured in the same way as the whole party, or the fraction would
    // compare two different kinds of DPS.
    const bool isMeasured = GameSettings::Instance().NewDPS;
    Quad ofFemales;
    // Benched heroes add nothing. If two tagged heroes in the formation deal 300 and 200 of a
    // party's 1000, the statistic is offered 0.5. A hero without a measured average adds 0.
    for (const Hero* const hero : GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->Benched() && hero->ParseTagExpression("female"))
            ofFemales += isMeasured ? hero->InstrumentedAverageDPS().value_or(0) : hero->BaseAttackDPS();
    RaiseForAccount("HighestPercentDPSFromFemales"_sym, ofFemales / all);
}

void UserInstanceStatHandler::ClickDamageChanged(ActiveCampaignData& campaign)
{
    ClickDamage = campaign.ClickDamage();
    StatChanged("ClickDamage"_sym);
}

void UserInstanceStatHandler::EffectKeyChanged(ActiveCampaignData& campaign, EffectKey& key)
{
    // This value depends on one key, compared by its exact name. The multiplier below is worked
    // out again for any key that has the statistic in its chain, so one change can update both.
    if (key.Key() == "global_click_damage_dps_percent"_sym) {
        GlobalClickDamageDPSPercent = campaign.CalculateClickDamageFromDPSMod();
        StatChanged("GlobalClickDamageDPSPercent"_sym);
    }
    if (EffectKeyCollection::EffectInChain(key.Key(), "stat_global_dps_multiplier"_sym)) {
        GlobalDPSMultiplier = campaign.CalculateGlobalDPSMultiplier();
        StatChanged("GlobalDPSMultiplier"_sym);
    }
}

// --- Areas

void UserInstanceStatHandler::AreaChanged(ActiveCampaignData& campaign, AreaLevel& from, AreaLevel& to)
{
    // The mark and its count belong together: a mark left standing would count kills in the new
    // area as well.
    TwentyMonstersOnScreenThisArea = false;
    MonstersKilledAfter20MonstersOnScreen = 0;
    heroHasDied = false;
    SkovvalTeamworkHandler::CountAreas(campaign, from, to);
}

void UserInstanceStatHandler::AreaCompleted(ActiveCampaignData& campaign, AreaLevel& area)
{
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    if (!adventure)
        return;
    UserStatHandler& account = Account();
    // A reference into the account's table, so the assignment below writes the better level
    // straight back.
    std::int32_t& highest = account.HighestAreasByAdventure[adventure->ID];
    highest = std::max(highest, area.Level());
    if (adventure->ID == harvestFeastFreePlay)
        RaiseForAccount("BanditsHarvestHighestArea"_sym, area.Level());
    // Only repeatable adventures count by campaign, and only a better area is stored and reported.
    // With a best of 80, completing 75 changes nothing, while 81 does.
    if (adventure->IsRepeatable() && account.HighestFreePlayAreaByCampaign.Get(adventure->CampaignID) < area.Level()) {
        account.HighestFreePlayAreaByCampaign[adventure->CampaignID] = area.Level();
        // The statistic's name looks like a call with the campaign's ID in it, for example
        // GetHighestFreePlayAreaByCampaign(15).
        StatChanged(Symbol(base::Concat("GetHighestFreePlayAreaByCampaign(", adventure->CampaignID, ")")));
    }
    // It is given no area and works from what the account holds, so it comes after the lines that
    // store the new level.
    account.SetHighestAreaCompletedOverAllCampaigns();
    StatChanged("HighestAreaCompletedEver"_sym);
    StatChanged("HighestAreaCompletedOverAllCampaigns"_sym);
}

void UserInstanceStatHandler::AreaFailed(ActiveCampaignData&, AreaLevel& area)
{
    // The party lost the area, so when the background scrolls again this must not count as a
    // recovery.
    heroHasDied = false;
    ++WipesThisReset;
    // A defeat counts as either boss or normal and once more in the total below. The boss defeat
    // with quest progress still open is an extra count, not a third kind.
    CountForAccount(area.IsBossArea() ? "BossDefeats"_sym : "NormalDefeats"_sym);
    if (area.IsBossArea() && area.QuestRemaining() > 0)
        CountForAccount("BossDefeatsOnHighestLevel"_sym);
    CountForAccount("TotalDefeats"_sym);
}

// --- Monsters

void UserInstanceStatHandler::MonsterOnScreen(ActiveCampaignData&, std::int32_t count)
{
    // The mark is only ever set here, never taken back when the number falls. It holds until
    // AreaChanged clears it.
    if (count >= manyMonsters)
        TwentyMonstersOnScreenThisArea = true;
}

void UserInstanceStatHandler::MonsterWasKilled(ActiveCampaignData&, Monster& monster)
{
    // Comes before the offline test, so this count also rises for kills in offline progress.
    if (TwentyMonstersOnScreenThisArea)
        ++MonstersKilledAfter20MonstersOnScreen;
    if (!GameInstance().InOfflineProgress()) // a catch-up counts all its areas by estimate
        MonsterKilled(monster.Def());
}

void UserInstanceStatHandler::MonsterClicked(ActiveCampaignData&)
{
    CountForAccount("Clicks"_sym);
}

void UserInstanceStatHandler::DistractionClicked(ActiveCampaignData&)
{
    ++ThisResetDistractionsClicked;
    StatChanged("ThisResetDistractionsClicked"_sym);
}

// --- Damage

void UserInstanceStatHandler::HeroAttackEnded(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
{
    // An attack without a definition leaves all the damage statistics untouched.
    if (!attack.GetAttackDef())
        return;
    const Quad damage = attack.TotalDamage();
    const std::int32_t id = hero.Def().ID;
    const bool isUltimate = attack.IsUltimate();
    ThisResetDamageDealt += damage;
    StatChanged("ThisResetDamageDealt"_sym);
    // A tie does not replace the record, so the hero who reached it first keeps it. Amount and
    // hero ID change together and must stay a pair.
    if (damage > ThisResetHighestDamageDealt) {
        ThisResetHighestDamageDealt = damage;
        ThisResetHighestDamageDealtHeroID = id;
        StatChanged("ThisResetHighestDamageDealt"_sym);
        StatChanged("ThisResetHighestDamageDealtHeroID"_sym);
    }
    // Ultimates are kept out of this record. After a base attack of 500, an ultimate of 900 raises
    // the overall highest to 900 and leaves this one at 500.
    if (!isUltimate && damage > ThisResetHighestBaseDamageDealt) {
        ThisResetHighestBaseDamageDealt = damage;
        ThisResetHighestBaseDamageDealtHeroID = id;
        StatChanged("ThisResetHighestBaseDamageDealt"_sym);
        StatChanged("ThisResetHighestBaseDamageDealtHeroID"_sym);
    }
    HeroDamage& sum = EnsureDamage(isUltimate ? ultimateDamage : baseDamage, id);
    sum.Amount += damage;
    StatChanged(sum.Stat);
}

// Gives the hero's entry, creating it on first use, and names its statistic once, such as
// Valdrun7BaseDamageThisReset. The suffix is chosen by the address of the table, so callers must
// pass the member baseDamage or ultimateDamage itself; a copy of baseDamage would get the ultimate
// name.
UserInstanceStatHandler::HeroDamage& UserInstanceStatHandler::EnsureDamage(HeroDamages& damages, std::int32_t heroID)
{
    HeroDamage& damage = damages[heroID];
    if (damage.Stat.IsEmpty())
        damage.Stat = Symbol(base::Concat(
            "Valdrun", heroID, &damages == &baseDamage ? "BaseDamageThisReset" : "UltimateDamageThisReset"));
    return damage;
}

void UserInstanceStatHandler::HeroDamaged(ActiveCampaignData&, Hero&, double, double lost)
{
    ThisResetDamageTaken += lost;
    StatChanged("ThisResetDamageTaken"_sym);
}

void UserInstanceStatHandler::HealApplied(ActiveCampaignData&, Hero&, double, double gained)
{
    ThisResetDamageHealed += gained;
    StatChanged("ThisResetDamageHealed"_sym);
}

// --- Gold

void UserInstanceStatHandler::GoldWasGained(ActiveCampaignData&, Quad amount, bool now)
{
    // Negative amounts are no gain and must not lower the total.
    if (amount < 0)
        return;
    GoldGained += amount;
    StatChanged("GoldGained"_sym);
    StatChanged("GoldGainedAcrossAllResets"_sym);
    // Gold that is not gained now belongs in the total but would distort the last minute.
    if (!now)
        return;
    // This sum has to equal the amounts in goldGains, because ForgetOldGold later subtracts them
    // one by one.
    GoldGainedInLastMinute += amount;
    const std::int64_t second = engine::Utils::NowTime();
    // Gains within the same second share one entry, which keeps the list short. Gains of 5 and 7
    // in second 100 become a single entry of 12.
    if (goldGains.empty() || goldGains.back().Second != second)
        goldGains.push_back({second, 0});
    goldGains.back().Amount += amount;
    StatChanged("GoldGainedInLastMinute"_sym);
}

void UserInstanceStatHandler::ForgetOldGold()
{
    // Entries are added at the back in order of time, so the oldest is in front and the loop can
    // stop at the first that is still young enough. A gain from second 100 stays through second
    // 160 and goes at 161.
    while (!goldGains.empty() && goldGains.front().Second + secondsOfGold < engine::Utils::NowTime()) {
        GoldGainedInLastMinute -= goldGains.front().Amount;
        goldGains.pop_front();
        if (goldGains.empty())
            GoldGainedInLastMinute = 0; // without the remains of rounding
        StatChanged("GoldGainedInLastMinute"_sym);
    }
}

void UserInstanceStatHandler::GoldChanged(ActiveCampaignData& campaign)
{
    Gold = campaign.Gold();
    StatChanged("gold"_sym);
    if (Gold > HighestGoldHoarded) {
        HighestGoldHoarded = Gold;
        StatChanged("HighestGoldHoarded"_sym);
        GameInstance().Events().FireHoardedGoldChanged(Gold);
    }
    // Runs on every change, not only at a new best of the party, and passes the party's best
    // rather than its present gold.
    RaiseForAccount("HighestGoldHoardedEver"_sym, HighestGoldHoarded);
}

// --- Heroes

void UserInstanceStatHandler::HeroKilled(ActiveCampaignData&, Hero& hero)
{
    // Set for an escort too, so going on after an escort's death counts as a recovery. In the
    // death counts escorts are kept apart from heroes.
    heroHasDied = true;
    if (hero.IsEscort()) {
        ++EscortDeathsThisReset;
        StatChanged("EscortDeathsThisReset"_sym);
        return;
    }
    CountForAccount("HeroesKilled"_sym);
    ++ThisResetDeaths;
    StatChanged("ThisResetDeaths"_sym);
}

// The party goes on after a death: each time counts until the area changes or is lost.
void UserInstanceStatHandler::Recovered(ActiveCampaignData& campaign)
{
    // Scrolling also resumes when nobody has died. Without a current area there is nothing to tell
    // a boss recovery from a normal one.
    if (!heroHasDied || !campaign.CurrentArea())
        return;
    CountForAccount(
        campaign.CurrentArea()->GetAreaDef().Bosses.empty() ? "RecoveriesNormal"_sym : "RecoveriesBoss"_sym);
    CountForAccount("RecoveriesTotal"_sym);
}

void UserInstanceStatHandler::HeroBenched(ActiveCampaignData&)
{
    CountForAccount("NumHeroesBenched"_sym);
}

void UserInstanceStatHandler::HeroSlotChanged(ActiveCampaignData&)
{
    Account().CheckOrzevaneBothAbilities();
    Account().CountFeatsInFormation();
}

// --- Finds. The account tells them without a party, so all parties count them.

void UserInstanceStatHandler::RedRubiesFound(std::int32_t count)
{
    // Red rubies are counted under the name of gems.
    ThisResetGemsEarned += count;
    StatChanged("ThisResetGemsEarned"_sym);
}

void UserInstanceStatHandler::SilverChestsFound(std::int32_t count)
{
    ThisResetSilverChestsFound += count;
    StatChanged("ThisResetSilverChestsFound"_sym);
}

void UserInstanceStatHandler::GoldChestsFound(std::int32_t count)
{
    ThisResetGoldChestsFound += count;
    StatChanged("ThisResetGoldChestsFound"_sym);
}

// --- Reset. The counts since the last one come back from the server with the party's details.

void UserInstanceStatHandler::AdventureReset(ActiveCampaignData& campaign, ResetInfo& reset)
{
    AdventureDef& adventure = *reset.AdventureBeforeReset;
    QuellaneGameInstance& party = GameInstance();
    // countedByReset holds the names already counted for this reset. Add succeeds only for a new
    // name, so a retry, which keeps the set, counts just what the first attempt did not.
    if (!reset.IsRetry)
        countedByReset.Clear();
    if (adventure.IsRepeatable()) {
        // A free play counts as completed from area 50 on.
        if (campaign.HighestAvailableAreaLevel() > 49 && countedByReset.Add("FreePlaysCompleted"_sym))
            CountForAccount("FreePlaysCompleted"_sym);
        if (party.PatronHandler().HasPatronActive()) {
            if (countedByReset.Add("PatronFreePlaysCompleted"_sym))
                CountForAccount("PatronFreePlaysCompleted"_sym);
            const auto& rewards = adventure.Rewards(&party);
            // Looks at the first reward that counts towards a cap. With 250 remaining, a reward of
            // 300 reaches the cap and raises the statistic; one of 200 does not.
            const auto capped = std::ranges::find_if(rewards, [](const auto& each) { return each->CountsTowardsCap; });
            if (capped != rewards.end() && (*capped)->GetAmount(&party) >= (*capped)->CapRemaining)
                RaiseForAccount("PatronHasCappedFreePlayCurrency"_sym);
        }
    }
    StaticRandomSeed = Account().Resets;
    StatChanged("StaticRandomSeed"_sym);
    // Only the amounts go back to 0. The entries stay, and with them the statistic names that
    // EnsureDamage built.
    for (HeroDamages* const damages : {&baseDamage, &ultimateDamage})
        for (auto& [hero, damage] : *damages)
            damage.Amount = 0;
    // Counts an adventure that is complete locally but not yet recorded as completed. Add stands
    // last so that the name is noted only when the other conditions hold; otherwise a retry could
    // find it already used.
    if (!adventure.IsRepeatable() && !adventure.Completed(party) && adventure.LocalComplete(party)
        && countedByReset.Add("UniqueAdventuresCompleted"_sym))
        Account().GameReset(adventure, party);
}

}
