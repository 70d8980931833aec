/*
 * Estimates what a party did while no battle ran, and feeds it to the challenges much as if it had
 * happened. A catch-up either completes a range of areas or stays in one, and turns each area into
 * kills by monster id. Kills lead to broken or unbroken armor and some season abilities; seconds
 * and attack cooldowns lead to crits, ultimates and the other abilities. The amounts go through
 * the methods for real events, through ChangeStat or out as events of the account. Random draws
 * make two runs differ, and nothing here remembers a stretch already counted, so each must be
 * passed in once.
 */
#include "engine/core/util/utils_random.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/challenge_set_stats.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/offline_kills.h"

namespace game
{

// Estimates, where the events of a battle are missing. Whole numbers are cut, not rounded, unless it says so.
namespace
{

// Sets with estimates of their own
constexpr std::int32_t stunSet = 13;
constexpr std::int32_t specterSet = 18;
constexpr std::int32_t questSet = 20;

// Independent of the party's own SecondsPerArea, which crits and ultimates use. A value above 60
// would also let the last estimate of CountQuestSeason run for every completed area.
constexpr float secondsPerArea = 60; // for the abilities of heroes

Formation& FormationOf(const QuellaneGameInstance& party)
{
    return party.Controller()->GetFormation();
}

Ref<AreaLevel> FindArea(const QuellaneGameInstance& party, std::int32_t level)
{
    ActiveCampaignData& campaign = party.GetActiveCampaignData();
    const AdventureDef* const adventure = campaign.CurrentObjective();
    // Null without a current objective; both catch-ups then leave out what depends on the area.
    return adventure ? adventure->GetAreaByLevel(campaign, level) : nullptr;
}

std::int32_t CountFamiliars(const QuellaneGameInstance& party, AssignmentType assignment)
{
    std::int32_t count = 0;
    // AssignmentSlots is keyed by party, so a familiar with the right assignment in another party
    // doesn't count.
    for (const auto& [id, familiar] : UserData::Instance().FamiliarHandler().FamiliarsByID())
        count += familiar->Assignment == assignment && familiar->AssignmentSlots.Contains(party.GameInstanceId());
    return count;
}

// The hero's slot, for administrators also that of his twin of the sandbox.
FormationSlot* FindSlot(const QuellaneGameInstance& party, std::int32_t heroID, std::int32_t sandboxHeroID)
{
    // The twin is looked up only if the hero himself is missing, so he wins when both stand in the
    // formation.
    FormationSlot* const slot = FormationOf(party).GetSlotByHeroID(heroID);
    return slot || !GameSettings::Instance().ADMIN() ? slot : FormationOf(party).GetSlotByHeroID(sandboxHeroID);
}

bool IsVizerered(const QuellaneGameInstance& party, FormationSlot* slot)
{
    const FormationSlot* const gorrick = FindSlot(party, 50, 111);
    const EffectKeyHandler* const ability
        = gorrick ? gorrick->GetHero()->GetUpgradeEffectKeyHandler(11494, 1) : nullptr;
    // The ability's cached targets are formation slots, so the slot is compared and not the hero.
    // False without the ability or the slot.
    return ability && slot && std::ranges::any_of(ability->GetAllCachedTargets(), [slot](IEffectOwner* target) {
        return OstvarsObjects::GetThisAs<FormationSlot>(target) == slot;
    });
}

// How often the attack is made in so many seconds.
float Attacks(const AttackDef* attack, float seconds)
{
    // Stays a fraction, so that callers can scale it before they cut: 100 seconds with a cooldown
    // of 8 give 12.5. Zero without an attack, and also without a cooldown, which would divide by
    // zero.
    return attack && attack->CooldownTime() > 0 ? seconds / attack->CooldownTime() : 0;
}

Hero* FindHero(std::int32_t id)
{
    // Searches the whole account, not the formation. Whether the hero takes part must be tested
    // apart, for example by IsUpgradeActive.
    return UserData::Instance().HeroHandler().GetHeroByID(id);
}

std::int32_t Part(float share, std::int32_t of)
{
    // Cut at each call, and the callers call it for each monster id: 0.15 of 30 kills is 4, but of
    // 6 kills it is nothing, however many such ids there are.
    return static_cast<std::int32_t>(share * static_cast<float>(of));
}

}

// --- Areas

void ChallengeSetStats::DoOfflineStatCatchup(QuellaneGameInstance& party, std::int32_t firstArea, std::int32_t lastArea)
{
    // Both ends count: areas 10 to 12 are 3.
    const std::int32_t areas = lastArea - firstArea + 1;
    // Takes the whole range, also areas that the loop skips because they have no definition. It
    // comes before the estimates, so its filters see only what changed before them.
    AreasCompleted(party.GetActiveCampaignData(), areas);
    std::int32_t armored = 0;
    for (std::int32_t level = firstArea; level <= lastArea; ++level) {
        const Ref<AreaLevel> area = FindArea(party, level);
        if (!area)
            continue;
        const AreaDef& definition = area->GetAreaDef();
        const OfflineKills kills = EstimateKills(definition);
        armored += CountKills(party, *area, kills);
        CountDistractions(party, definition, engine::Utils::GetRandom(1, 7));
        CountAbilities(party, *area, kills, secondsPerArea);
    }
    CountUnbrokenArmor(party, armored);
    // Crits and ultimates are estimated once for the whole range. Doing it per area would cut the
    // fractions each time and lose long cooldowns altogether.
    const std::int32_t seconds = areas * party.OfflineHandler()->SecondsPerArea();
    CountCrits(party, seconds, areas);
    CountUltimates(party, seconds);
}

void ChallengeSetStats::DoOfflineStatCatchupBySeconds(
    QuellaneGameInstance& party, std::int32_t level, std::int32_t seconds, BossFights fights)
{
    const Ref<AreaLevel> area = FindArea(party, level);
    if (!area)
        return;
    const AreaDef& definition = area->GetAreaDef();
    OfflineKills kills = EstimateKills(definition, seconds);
    // Kills of a lost boss are set to zero instead of being removed, as the loop runs over the
    // same entries. CountKills skips them, and a share of zero adds nothing to the abilities.
    if (fights == BossFights::Lost)
        for (auto& [id, count] : kills)
            if (const MonsterDef* const monster = area->CreateOrGetCachedMonsterDef(id); monster && monster->Boss)
                count = 0;
    CountUnbrokenArmor(party, CountKills(party, *area, kills));
    // One draw is multiplied by the full minutes: 150 seconds with a draw of 3 give 6 clicks, and
    // less than a minute gives none.
    CountDistractions(party, definition, engine::Utils::GetRandom(1, 4) * (seconds / 60));
    CountAbilities(party, *area, kills, static_cast<float>(seconds));
    CountUltimates(party, seconds);
    // No area is completed by a stay; the 1 only sets the limit for the vizerered crits, which is
    // then 100.
    CountCrits(party, seconds, 1);
}

// Counts the kills, and returns how many of the monsters had armor.
std::int32_t ChallengeSetStats::CountKills(QuellaneGameInstance& party, AreaLevel& area, const OfflineKills& kills)
{
    std::int32_t armored = 0;
    for (const auto& [id, count] : kills) {
        MonsterDef* const monster = area.CreateOrGetCachedMonsterDef(id);
        if (!monster || count <= 0)
            continue;
        // One random hero gets all kills of a monster id, so a filter for a hero counts either all
        // of them or none.
        MonsterDefKilled(party.GetActiveCampaignData(), *monster, count, FormationOf(party).GetRandomHeroInSlot(false));
        if (monster->DefaultHealthRange().HealthType == MonsterHealthType::ArmorBased)
            armored += count;
    }
    return armored;
}

void ChallengeSetStats::CountDistractions(QuellaneGameInstance& party, const AreaDef& area, std::int32_t clicks)
{
    const BackgroundDef* const background = area.GetBackgroundDef();
    // It takes at least six clicking familiars in this party.
    if (!background || background->Distractions.empty() || CountFamiliars(party, AssignmentType::Clicks) <= 5)
        return;
    const auto& places = background->Distractions;
    for (; clicks > 0; --clicks) {
        const auto index = engine::Utils::GetRandom(0, static_cast<std::int32_t>(places.size()));
        DistractionClicked(party.GetActiveCampaignData(),
            OstvarsGameDataSet::Instance().GetDistractionDefByID(
                places[static_cast<std::size_t>(index)].Distraction_ID));
    }
}

// --- Attacks

void ChallengeSetStats::CountUnbrokenArmor(QuellaneGameInstance& party, std::int32_t count)
{
    const FormationSlot* const slot = FormationOf(party).GetSlotByHeroID(32);
    // Crits count under the same statistic. The type of the parameter decides which filter test is
    // used, and so keeps the two apart.
    if (count > 0 && slot && slot->GetHero()->IsUpgradePurchased(11506))
        UpdateTrackedStat(&party, "MonstersDamaged"_sym, count, OfflineFailedToBreakArmorParm{*slot->GetHero()});
}

void ChallengeSetStats::CountStuns(QuellaneGameInstance& party, IEffectSource* source, Quad count)
{
    UpdateTrackedStat(&party, "MonstersStunned"_sym, count, MonsterStunnedParm{party.Controller(), nullptr, source});
}

void ChallengeSetStats::CountCrits(QuellaneGameInstance& party, std::int32_t seconds, std::int32_t areas)
{
    std::int32_t vizerered = 0;
    for (Hero* hero : FormationOf(party).GetNonEscortHeroes()) {
        AttackDef* const attack = hero->BaseAttack();
        if (!attack || attack->Target == AttackTarget::NONE)
            continue;
        // Half of the targets are taken as hit, but at least one per attack: 600 seconds, a
        // cooldown of 5 and 3 targets give 120 * 1.5 = 180 hits. With a crit chance of 25 percent
        // that makes 45 crits.
        const float hits = Attacks(attack, static_cast<float>(seconds))
            * std::max(static_cast<float>(attack->NumTargetsBase) * 0.5f, 1.0f);
        const Quad crits = Quad::Round(Quad(hits) * Quad::Min(hero->CritChancePercent() / 100, 1));
        UpdateTrackedStat(&party, "MonstersDamaged"_sym, crits, OfflineCritParm{*hero, *attack});
        // In this set each estimated crit of these heroes is a stun too.
        if (set.Def().ID == stunSet && (hero->Def().ID == 32 || hero->Def().ID == 110))
            CountStuns(party, hero, crits);
        if (IsVizerered(party, hero->Slot()))
            vizerered += static_cast<std::int32_t>(crits);
    }
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    const FormationSlot* const davrienne = FindSlot(party, 25, 109);
    if (davrienne && davrienne->GetHero()->IsUpgradePurchased(11309)) {
        const Quad chance = Quad::Clamp01(davrienne->GetHero()->CritChancePercent() / 100);
        // Full tens of seconds come first, then the chance: 125 seconds at 50 percent give 12 *
        // 0.5 = 6. This goes out as an event of the account, to which SimpleStatFired listens, and
        // not straight to this set.
        account.FireSimpleEvent(party, "DavrienneGrievousWounds"_sym, Quad::Floor(seconds / 10 * chance));
    }
    // Limited by the number of areas: at most 100 for one area, 200 for three.
    if (vizerered >= 1)
        account.FireSimpleEvent(party, "GorrickVizerered"_sym, std::min(vizerered, 50 * areas + 50));
}

// Familiars use ultimates: some that of one hero, the others together those of all other heroes.
void ChallengeSetStats::CountUltimates(QuellaneGameInstance& party, std::int32_t seconds)
{
    Dictionary<std::int32_t, std::int32_t> uses; // by hero id
    // The most uses that the cooldown allows, zero without an ultimate.
    const auto most = [seconds](const Hero& hero) {
        return static_cast<std::int32_t>(Attacks(hero.UltimateAttack(), static_cast<float>(seconds)));
    };
    for (const auto& [id, familiar] : UserData::Instance().FamiliarHandler().FamiliarsByID()) {
        // For this assignment the slot stored under the party is the seat of the hero whose
        // ultimate the familiar uses.
        const std::int32_t* const seat = familiar->Assignment == AssignmentType::UltimateSpecific
            ? familiar->AssignmentSlots.Find(party.GameInstanceId())
            : nullptr;
        const Hero* const hero = seat ? party.HeroHandler().GetHeroInSeat(*seat) : nullptr;
        if (hero && !hero->Benched() && hero->UltimateAttack())
            uses[hero->Def().ID] += most(*hero);
    }
    std::vector<Hero*> others = FormationOf(party).GetNonEscortHeroes();
    // Each entry in uses is a hero with a familiar of his own, even if it came to zero uses. With
    // 10 heroes and 2 entries, 8 share the other familiars.
    const auto free = static_cast<std::int32_t>(others.size()) - static_cast<std::int32_t>(uses.Count());
    // Without the test of free the division could be by zero. Each step is cut: 1800 seconds, 4
    // familiars and 8 free heroes give 10 * 4 / 8 = 5 uses each.
    if (const std::int32_t familiars = CountFamiliars(party, AssignmentType::Ultimates); familiars > 0 && free > 0)
        for (const Hero* hero : others)
            uses.Add(hero->Def().ID, seconds / 180 * familiars / free);

    for (const auto& [id, count] : uses)
        if (Hero* const hero = FindHero(id); hero && hero->UltimateAttack()) {
            // Several familiars on one hero can't beat his cooldown: at 300 seconds, two of them
            // add up to 12 uses in 1800 seconds, and 6 count.
            const std::int32_t used = std::min(count, most(*hero));
            // Start and end are separate statistics, so both have to be reported for one use.
            HeroAttackStarted(party.GetActiveCampaignData(), *hero, nullptr, *hero->UltimateAttack(), used);
            HeroAttackEnded(party.GetActiveCampaignData(), *hero, nullptr, *hero->UltimateAttack(), used);
        }

    if (set.Def().ID != specterSet)
        return;
    std::int32_t blasts = uses.Get(24);
    if (blasts == 0 && GameSettings::Instance().ADMIN())
        blasts = uses.Get(110);
    if (blasts <= 0)
        return;
    ChangeStat(&party, "PazzuKiBlastGainedKiPoints"_sym, blasts);
    // Here the upgrade is the source of the stuns, while CountCrits names the hero; filters on the
    // source see the difference.
    if (IsTracked("MonstersStunned"_sym) && IsUpgradeActive(party, 24, 110, 13002))
        CountStuns(party, OstvarsGameDataSet::Instance().GetUpgradeDefByID(13002), blasts);
}

// --- Abilities that the quests of a season count

void ChallengeSetStats::CountAbilities(
    QuellaneGameInstance& party, AreaLevel& area, const OfflineKills& kills, float seconds)
{
    if (set.Def().ID == specterSet)
        CountSpecterSeason(party, kills, seconds);
    else if (set.Def().ID == questSet)
        CountQuestSeason(party, area, kills, seconds);
}

void ChallengeSetStats::CountSpecterSeason(QuellaneGameInstance& party, const OfflineKills& kills, float seconds)
{
    const bool hasSpecters = IsSimpleTracked("BratheSpecterSpawned"_sym) && IsUpgradeActive(party, 36, 111, 13241);
    const bool hasSpores
        = IsSimpleTracked("OmbriscaEnemyInfestedWithSpore"_sym) && IsUpgradeActive(party, 57, 108, 13250);
    std::int32_t specters = 0, spores = 0;
    for (const auto& [id, count] : kills) {
        // Drawn anew, so this need not be the hero whom CountKills gave the same kills. If Brathe
        // is drawn, each kill makes a specter, otherwise 15 percent do.
        const Hero* const killer = FormationOf(party).GetRandomHeroInSlot(false);
        const bool isBrathe = killer && (killer->Def().ID == 36 || killer->Def().ID == 111);
        if (hasSpecters)
            specters += Part(isBrathe ? 1 : 0.15f, count);
        if (hasSpores)
            spores += Part(0.15f, count);
    }
    if (specters > 0)
        ChangeStat(&party, "BratheSpecterSpawned"_sym, specters);
    if (spores > 0)
        ChangeStat(&party, "OmbriscaEnemyInfestedWithSpore"_sym, spores);
    // Every second base attack is taken to give a shield: 120 attacks make 60.
    if (IsSimpleTracked("GharvoFightingSpiritShieldGained"_sym) && IsUpgradeActive(party, 45, 112, 13036)) {
        const Hero* const own = FindHero(45);
        const Hero* const gharvo = own || !GameSettings::Instance().ADMIN() ? own : FindHero(112);
        if (gharvo)
            ChangeStat(&party, "GharvoFightingSpiritShieldGained"_sym,
                std::floor(Attacks(gharvo->BaseAttack(), seconds) * 0.5f));
    }
}

void ChallengeSetStats::CountQuestSeason(
    QuellaneGameInstance& party, AreaLevel& area, const OfflineKills& kills, float seconds)
{
    const bool hasRewards = IsTracked("QuestRewardChanged"_sym) && IsUpgradeActive(party, 115, 115, 9605);
    // Any one of the three upgrades is enough, and having more of them doesn't raise the share.
    const bool hasReflections = IsSimpleTracked("KivessaReflectedAttack"_sym)
        && std::ranges::any_of(std::initializer_list<std::int32_t>{13750, 13754, 13757},
            [&party](std::int32_t upgradeID) { return IsUpgradeActive(party, 81, 131, upgradeID); });
    const auto defenders = static_cast<float>(std::ranges::count_if(
        FormationOf(party).GetNonEscortHeroes(), [](const Hero* hero) { return hero->HasTag("rivalskessavaro"_sym); }));
    std::int32_t rewards = 0, reflected = 0;
    for (const auto& [id, count] : kills) {
        // Each tagged hero in the formation adds 4 percent: with 3 of them, 110 kills give 13
        // rewards. Without any there are none.
        if (hasRewards)
            rewards += Part(defenders * 0.05f * 0.8f, count);
        // The definition is looked up only if reflections count at all. A quarter of the kills of
        // ranged monsters is taken.
        if (const MonsterDef* const monster = hasReflections ? area.CreateOrGetCachedMonsterDef(id) : nullptr;
            monster && monster->HasTag("ranged"_sym))
            reflected += Part(0.25f, count);
    }
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (rewards > 0)
        QuestRewardsChanged(party, definitions.GetUpgradeDefByID(9605), rewards);
    if (reflected > 0)
        ChangeStat(&party, "KivessaReflectedAttack"_sym, reflected);

    // Comes from the account, so attacks may be above zero while the hero isn't in the formation.
    // Both uses below therefore ask IsUpgradeActive first.
    const Hero* const dulver = FindHero(114);
    const float attacks = dulver ? Attacks(dulver->BaseAttack(), seconds) : 0;
    if (IsSimpleTracked("DulverPotentPoisonApplied"_sym) && IsUpgradeActive(party, 114, 114, 9356))
        ChangeStat(&party, "DulverPotentPoisonApplied"_sym, std::floor(attacks * 0.25f));
    // What follows counts effect stacks only. An estimate for another statistic has to stand above
    // this line.
    if (!IsTracked("EffectStacks"_sym))
        return;
    if (IsUpgradeActive(party, 114, 114, 9352))
        EffectStacksChanged(party, definitions.GetUpgradeDefByID(9352), std::floor(attacks));
    // Never true for completed areas, which pass exactly 60 seconds, so only a longer stay counts.
    // It gives two stacks in three seconds, 60 after 90 seconds, and reaches the limit of 100 at
    // 150.
    if (seconds > 60 && IsUpgradeActive(party, 81, 131, 13745))
        EffectStacksChanged(
            party, definitions.GetUpgradeDefByID(13745), std::min(std::floor(seconds * 0.6666667f), 100.0f));
}

}
