#include "game/user/party/hero_deed_counter.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using OstvarsObjects::GetThisAs;

// Ids of the definitions. The checks run in every battle, so each begins with a comparison of them.
namespace
{

namespace hero
{
constexpr std::int32_t tivarel = 2, pilvana = 3, orzevane = 4, yolandris = 5, gruvik = 7, marveth = 8, vennik = 9,
                       thulmor = 12, dakkel = 13, dunvi = 14, ulvenna = 16, mavrel = 18, gelvanna = 19, tumbek = 22,
                       ombrel = 23, pazzu = 24, davrienne = 25, kessim = 29, dasku = 31, torskald = 32, oskava = 37,
                       vosmari = 38, wizzik = 43, zwikka = 44, gharvo = 45, shirvain = 55, semparra = 68, vessik = 74,
                       sgtVanter = 82, hollivane = 84, lioma = 86, tumbekSandbox = 109, ombrelSandbox = 132,
                       solvessa = 145;
}

namespace upgrade
{
constexpr std::int32_t roomToWork = 52, equalOpportunity = 55, darkLuck = 139, kiStrike = 411, tempoOfVictory = 743,
                       kenseiAdvantage = 898, storyOfDoom = 1148, hellishRebuke = 1547, enthrallingPerformance = 1656,
                       paidUpFront = 3326, kessavaroDefenders = 4347, hollivaneGlee = 6068, pazzuStun = 13002;
constexpr std::int32_t orzennaBonds[] = {90, 91, 92};
constexpr std::int32_t gharvoBusiness[] = {13041, 13042, 13043};
// Ids of the newer and the older version of each upgrade
constexpr std::pair<std::int32_t, std::int32_t> tulvoFront{11530, 695}, tulvoBack{11531, 696}, tulvoRanged{11532, 697},
    tulvoMelee{11533, 698}, tulvoMagic{11534, 699};
}

namespace attack
{
constexpr std::int32_t flameBreathNew = 26, shieldingFury = 27, daggers = 39, dovixCantrip1 = 51, dovixCantrip2 = 52,
                       dovixCantrip3 = 53, chromaticOrb = 60, vostragBase = 139, flameBreath = 145, calmEmotions = 551;
constexpr std::int32_t longShots[] = {99, 629, 630};
}

constexpr std::int32_t belizzraStacks[] = {234, 235, 236}; // effects

bool IsAnyOf(std::int32_t id, std::span<const std::int32_t> ids)
{
    return std::ranges::count(ids, id) > 0;
}

bool IsUpgrade(IEffectSource* source, std::int32_t id)
{
    const UpgradeDef* const def = GetThisAs<UpgradeDef>(source);
    return def && def->ID == id;
}

bool IsHero(IEffectSource* source, std::int32_t id)
{
    const Hero* const found = GetThisAs<Hero>(source);
    return found && found->Def().ID == id;
}

bool HasKeyOf(EffectKeyCollection& keys, Symbol name, std::int32_t upgradeID, const EffectKeyQueryParams& query)
{
    return std::ranges::any_of(keys.GetEffectsByKey(name, ParentMode::DontIncludeParents, &query).ToList(),
        [&](EffectKey* key) { return IsUpgrade(key->Source(), upgradeID); });
}

}

// --- Life cycle

void HeroDeedCounter::InitActive()
{
    using H = HeroDeedCounter;
    ActiveCampaignEventDispatcher& battle = Party().Events();
    listen(battle.MonsterStunnedChanged, Bind<&H::MonsterStunned>(this));
    listen(battle.MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(battle.DOTKilledMonster, Bind<&H::MonsterKilledByDOT>(this));
    listen(battle.GroundAreaEffectAddedToMonster, Bind<&H::GroundEffectAdded>(this));
    listen(battle.AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(battle.KillingBlowGold, Bind<&H::KillingBlowGold>(this));
    listen(battle.HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(battle.RandomOrbStackCount, Bind<&H::OrbStacked>(this));
    listen(battle.DoritheUltHits, Bind<&H::DoritheTrampled>(this));
    listen(battle.FeswickExtraAttacks, Bind<&H::FeswickAttackedAgain>(this));
    listen(battle.BratheHexedUniqueMonster, Bind<&H::BratheHexed>(this));
    listen(battle.GharvoRapidStrikeTriggered, Bind<&H::GharvoStruckRapidly>(this));
    listen(battle.KiExplosionHits, Bind<&H::KiExploded>(this));
    listen(battle.HeroKilled, Bind<&H::HeroKilled>(this));
    listen(battle.HeroAppearsDeadChanged, Bind<&H::HeroAppearsDead>(this));
    listen(battle.HeroDamaged, Bind<&H::HeroDamaged>(this));
    listen(battle.HealApplied, Bind<&H::HealApplied>(this));
    listen(battle.HeroGaveTemporaryHP, Bind<&H::HeroGaveTemporaryHP>(this));
    listen(battle.AreaChanged, Bind<&H::AreaChanged>(this));
    listen(battle.AreaFailed, Bind<&H::AreaChanged>(this));
    listen(battle.AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(battle.HeroUpgradeAdded, Bind<&H::HeroUpgradeAdded>(this));
    listen(battle.FormationAbilityActivated, Bind<&H::FormationAbilityActivated>(this));
    listen(battle.FormationAbilityStacksMaxed, Bind<&H::StacksMaxed>(this));
    listen(battle.PaidUpFrontUpdated, Bind<&H::CheckWellWorthIt>(this));
    listen(battle.DPSChanged, Bind<&H::CheckLeadership>(this));
    listen(stats.ParentUser().EventDispatcher().HeroAbilityScoreChanged, Bind<&H::AbilityScoreChanged>(this));
    critsInARow = hitsInARow = 0;
    tempoSeconds = pacingSeconds = 0;
    if (!tempo) {
        tempo = New<EffectStackWatcher>(Party().Controller(), upgrade::tempoOfVictory);
        pacing = New<EffectStackWatcher>(Party().Controller(), upgrade::storyOfDoom);
    }
    tempo->Activate(false);
    pacing->Activate(false);
}

void HeroDeedCounter::ResetActive()
{
    listen.Clear();
    if (tempo) {
        tempo->Deactivate();
        pacing->Deactivate();
    }
}

void HeroDeedCounter::Update(float elapsed)
{
    if (!tempo)
        return;
    const auto hold = [this, elapsed](bool holds, float& seconds, Symbol name) {
        const float before = std::exchange(seconds, holds ? seconds + elapsed : 0);
        if (std::floor(seconds) > std::floor(before))
            stats.RaiseForAccount(name, std::int32_t(seconds));
    };
    const std::int64_t tempoStacks = tempo->StackCount(), pacingStacks = pacing->StackCount();
    hold(tempoStacks > 2 && Party().GetActiveCampaignData().GetIsFormationFull(), tempoSeconds,
        "TavimelleTempoMaxSeconds"_sym);
    hold(pacingStacks >= 5 && pacingStacks <= 10, pacingSeconds, "SkorritPacingSeconds"_sym);
}

QuellaneGameInstance& HeroDeedCounter::Party() const
{
    return stats.GameInstance();
}

UserStatHandler& HeroDeedCounter::Account() const
{
    return stats.ParentUser().StatHandler();
}

Hero* HeroDeedCounter::AccountHero(std::int32_t id) const
{
    return stats.ParentUser().HeroHandler().GetHeroByID(id);
}

Hero* HeroDeedCounter::HeroOnSlot(std::int32_t id) const
{
    Hero* const found = AccountHero(id);
    return found && found->Slot() && found->ActiveGameInstanceId == Party().GameInstanceId() ? found : nullptr;
}

bool HeroDeedCounter::IsActive(std::int32_t upgradeID) const
{
    return Party().HeroHandler().GetFirstActiveUpgradeEffect(upgradeID) != nullptr;
}

void HeroDeedCounter::SetFlag(bool UserStatHandler::* flag, Symbol name)
{
    if (!std::exchange(Account().*flag, true))
        stats.StatChanged(name);
}

// --- Monsters

void HeroDeedCounter::MonsterStunned(ActiveCampaignData&, Monster&, IEffectSource* source, MonsterStunState state)
{
    if (state == MonsterStunState::Finished)
        return;
    const HeroAttackInstance* const by = GetThisAs<HeroAttackInstance>(source);
    const std::int32_t heroID = by && by->GetHero() ? by->GetHero()->Def().ID : 0;
    if (heroID == hero::torskald)
        stats.CountForAccount("TorskaldStuns"_sym);
    if (heroID == hero::pazzu || IsUpgrade(source, upgrade::pazzuStun))
        stats.CountForAccount("PazzuStuns"_sym);
    if (state == MonsterStunState::Added && by && by->GetAttackDef() && by->GetAttackDef()->ID == attack::vostragBase)
        stats.CountForAccount("VostragCommandStuns"_sym);
}

void HeroDeedCounter::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    if (IsUpgrade(blow.Source, upgrade::hellishRebuke))
        stats.CountForAccount("KesperahHellishRebukeKills"_sym);
    const std::int32_t attackID = blow.ActiveChainedAttack ? blow.ActiveChainedAttack->ID : 0;
    if (attackID >= attack::dovixCantrip1 && attackID <= attack::dovixCantrip3)
        stats.CountForAccount(attackID == attack::dovixCantrip1 ? "DovixCantrip1Kills"_sym
                : attackID == attack::dovixCantrip2             ? "DovixCantrip2Kills"_sym
                                                                : "DovixCantrip3Kills"_sym);
    if (!blow.Hero)
        return;
    const std::int32_t killer = blow.Hero->Def().ID;
    const EffectStacks* const glee
        = killer == hero::hollivane ? blow.Hero->GetUpgradeEffectStacks(upgrade::hollivaneGlee) : nullptr;
    if (glee && glee->StackCount() > 50)
        stats.CountForAccount("HollivaneKillsWithGlee"_sym);
    if (!monster.Def().Boss)
        return;
    const EffectKeyQueryParams& query = monster.Controller().ControllerQueryParams();
    if (killer != hero::dunvi
        && HasKeyOf(monster.EffectKeys(), "increase_monster_damage"_sym, upgrade::kiStrike, query))
        stats.CountForAccount("BossesKilledWithKiStrikeActive"_sym);
    if (killer == hero::pazzu && !Account().PazzuFinishHim
        && HasKeyOf(blow.Hero->EffectKeys(), "next_attack_reduce_cooldown"_sym, upgrade::kenseiAdvantage, query))
        SetFlag(&UserStatHandler::PazzuFinishHim, "PazzuFinishHim"_sym);
}

void HeroDeedCounter::MonstersKilled(MonsterDef& monster, std::int32_t count)
{
    if (monster.HasTag("oskarrim"_sym) && HeroOnSlot(hero::solvessa))
        Account().AddToStatValue("solvessa_i_hast_thy_nose"_sym, count, &Party());
}

void HeroDeedCounter::MonsterKilledByDOT(ActiveCampaignData&, Monster& monster, IEffectSource* source)
{
    if (monster.Def().Boss && IsHero(source, hero::marveth))
        SetFlag(&UserStatHandler::MarvethBurnBoss, "MarvethBurnBoss"_sym);
}

void HeroDeedCounter::GroundEffectAdded(ActiveCampaignData&, IEffectSource* source, Monster&, Effect* effect)
{
    if (effect && IsHero(source, hero::vessik)
        && effect->Def().BaseEffectKeyParams->OriginalEffectKey == "monster_speed_reduce"_sym)
        stats.CountForAccount("VessikMonstersSlowed"_sym);
}

void HeroDeedCounter::MonsterHit(
    ActiveCampaignData&, Hero& by, Monster&, HeroAttackInstance& with, const DamageResult& result)
{
    if (result.Killed && by.Def().ID == hero::dakkel && with.GetAttackDef()
        && with.GetAttackDef()->ID == attack::daggers)
        stats.CountForAccount("DakkelDaggersForDays"_sym);
}

void HeroDeedCounter::KillingBlowGold(ActiveCampaignData&, Hero& killer, Quad gold, IEffectSource* source)
{
    if (killer.Def().ID == hero::vennik && IsUpgrade(source, upgrade::darkLuck))
        stats.CountForAccount("VennikDarkLuckGold"_sym, gold);
}

// --- Attacks

void HeroDeedCounter::HeroAttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& ended)
{
    if (!ended.GetAttackDef())
        return;
    const std::int32_t heroID = by.Def().ID, attackID = ended.GetAttackDef()->ID;
    if (heroID == hero::thulmor && (attackID == attack::flameBreath || attackID == attack::flameBreathNew)) {
        if (GameSettings::Instance().TankingAndHealingChanges)
            stats.CountForAccount("ThulmorFireBreathUses"_sym);
        else
            stats.RaiseForAccount("ThulmorFireBreathHits"_sym, ended.HitMonsterCount());
    } else if (heroID == hero::zwikka && attackID == attack::calmEmotions)
        stats.CountForAccount("TotalZwikkaUltimateHits"_sym, ended.HitMonsterCount());
    else if ((heroID == hero::davrienne
                 || (GameSettings::Instance().ADMIN() && by.Def().EnglishName() == "Season 4 Davrienne"))
        && IsAnyOf(attackID, attack::longShots)) {
        critsInARow = ended.Legacy_HadAnyCrits || ended.HasAnyCrits() ? critsInARow + 1 : 0;
        stats.RaiseForAccount("DavrienneConsecutiveCrits"_sym, critsInARow);
    }
    if (ended.IsUltimate())
        UltimateEnded(heroID, ended);
    else
        BaseAttackEnded(heroID, ended);
}

void HeroDeedCounter::UltimateEnded(std::int32_t heroID, const HeroAttackInstance& ended)
{
    if (heroID == hero::wizzik)
        stats.CountForAccount("WizzikUltimatesUsed"_sym);
    else if (heroID == hero::mavrel && GameSettings::Instance().Y1Rebalance)
        stats.RaiseForAccount("MavrelWhirlOfSteelKills"_sym, ended.KilledMonsterCount());
    else if (heroID == hero::gruvik)
        stats.RaiseForAccount("GruvikUltimateKills"_sym, ended.KilledMonsterCount());
    else if (heroID == hero::vosmari)
        stats.CountForAccount("TotalVosmariUltimateKills"_sym, ended.KilledMonsterCount());
}

void HeroDeedCounter::BaseAttackEnded(std::int32_t heroID, const HeroAttackInstance& ended)
{
    if (heroID == hero::tumbek || (heroID == hero::tumbekSandbox && engine::EngineSettings::Instance().IsAdmin))
        stats.RaiseForAccount("MostTumbekCrossbowHits"_sym, ended.HitMonsterCount());
    else if (heroID == hero::kessim) {
        hitsInARow = ended.HadAnyMisses ? 0 : hitsInARow + 1;
        stats.RaiseForAccount("RovethConsecutiveHits"_sym, hitsInARow);
    }
}

void HeroDeedCounter::OrbStacked(ActiveCampaignData&, AttackDef& orb, std::int32_t count)
{
    if (orb.ID == attack::chromaticOrb)
        stats.RaiseForAccount("HighestVolsarinOrbStack"_sym, count);
}

void HeroDeedCounter::DoritheTrampled(ActiveCampaignData&, std::int32_t hits)
{
    stats.CountForAccount("DoritheUltTrampled"_sym, hits);
}

void HeroDeedCounter::FeswickAttackedAgain(ActiveCampaignData&, std::int32_t attacks)
{
    stats.RaiseForAccount("FeswickExtraAttacks"_sym, attacks);
}

void HeroDeedCounter::BratheHexed(ActiveCampaignData&)
{
    stats.CountForAccount("BratheHexedMonsters"_sym);
}

void HeroDeedCounter::GharvoStruckRapidly(ActiveCampaignData&)
{
    stats.CountForAccount("GharvoRapidStrikesTriggered"_sym);
}

void HeroDeedCounter::KiExploded(ActiveCampaignData&, std::int32_t hits)
{
    if (GameSettings::Instance().Y1Rebalance)
        stats.RaiseForAccount("DunviKiExplosionHits"_sym, hits);
}

// --- Health

void HeroDeedCounter::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    const auto playsHere = [this](std::int32_t id) {
        const Hero* const ombrel = AccountHero(id);
        return ombrel && Party().HeroHandler().InInstance(*ombrel);
    };
    if (!killed.IsEscort() && (playsHere(hero::ombrel) || playsHere(hero::ombrelSandbox))
        && (IsHauntedBy(stats.UpgradeHaunted) || IsHauntedBy(stats.UpgradeHauntedV2)))
        stats.AddToStatValue("OmbrelHauntedDeaths"_sym, 1);
}

void HeroDeedCounter::HeroAppearsDead(ActiveCampaignData&, Hero& changed)
{
    if (changed.ShouldAppearDead() && IsHauntedBy(stats.UpgradeHaunted))
        stats.AddToStatValue("OmbrelHauntedDeaths"_sym, 1);
}

bool HeroDeedCounter::IsHauntedBy(std::int32_t upgradeID) const
{
    const Effect* const haunted = Party().HeroHandler().GetFirstActiveUpgradeEffect(upgradeID);
    return haunted && haunted->EffectActive() && haunted->Owner() && !haunted->Owner()->Benched();
}

void HeroDeedCounter::HeroDamaged(ActiveCampaignData&, Hero& hurt, double, double lost)
{
    if (hurt.Def().ID == hero::pilvana)
        stats.CountForAccount(
            GameSettings::Instance().TankingAndHealingChanges ? "PilvanaDamageTakenTH"_sym : "PilvanaDamageTaken"_sym,
            lost);
}

void HeroDeedCounter::HealApplied(ActiveCampaignData&, Hero& healer, double, double gained)
{
    const std::int32_t id = healer.Def().ID;
    const bool isNew = GameSettings::Instance().TankingAndHealingChanges;
    if (id == hero::tivarel)
        stats.CountForAccount(isNew ? "TivarelTotalHealingTH"_sym : "TivarelTotalHealing"_sym, gained);
    else if (id == hero::gelvanna && isNew)
        stats.CountForAccount("GelvannaTotalHealing"_sym, gained);
    else if (id == hero::oskava)
        stats.CountForAccount("OskavaTotalHealing"_sym, gained);
}

void HeroDeedCounter::HeroGaveTemporaryHP(ActiveCampaignData&, IEffectSource* source, Hero&, double amount)
{
    const bool isNew = GameSettings::Instance().TankingAndHealingChanges;
    const Hero* const giver = GetThisAs<Hero>(source);
    const std::int32_t id = giver ? giver->Def().ID : 0;
    if (id == hero::yolandris)
        stats.CountForAccount(isNew ? "YolandrisTotalShieldTH"_sym : "YolandrisTotalShield"_sym, amount);
    else if (id == hero::gelvanna && !isNew)
        stats.CountForAccount("GelvannaTotalShield"_sym, amount);
    const AttackDef* const by = GetThisAs<AttackDef>(source);
    if (!by || by->ID != attack::shieldingFury)
        return;
    if (!isNew)
        stats.RaiseForAccount("NuvrelShieldingBiteAmount"_sym, amount);
    else if (giver && amount >= 50 * giver->MaxHealth()) {
        Account().NuvrelShieldingFury = 1;
        stats.StatChanged("NuvrelShieldingFury"_sym); // each time: quests may count them
    }
}

// --- Areas

void HeroDeedCounter::AreaChanged(ActiveCampaignData&)
{
    stats.OmbrelRevived = false;
}

void HeroDeedCounter::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    if (area.Level() > 174)
        CheckUlvennaSpecializations();
    if (std::exchange(stats.OmbrelRevived, false))
        SetFlag(&UserStatHandler::OmbrelSaveTheDay, "OmbrelSaveTheDay"_sym);
    if (Party().IsForgroundInstance())
        AreasCompleted(1);
}

void HeroDeedCounter::CheckUlvennaSpecializations()
{
    const std::pair<std::int32_t, bool UserStatHandler::*> flags[]{{551, &UserStatHandler::Area175UlvennaSpecA},
        {552, &UserStatHandler::Area175UlvennaSpecB}, {553, &UserStatHandler::Area175UlvennaSpecC}};
    if (const Hero* const ulvenna = AccountHero(hero::ulvenna))
        for (const auto& [id, flag] : flags)
            if (ulvenna->PurchasedUpgradeIDs().Contains(id))
                SetFlag(flag, "NumUlvennaSpecsBeatArea175"_sym);
}

void HeroDeedCounter::AreasCompleted(std::int32_t count)
{
    if (!Party().Controller())
        return;
    const Formation& formation = Party().Controller()->GetFormation();
    if (const FormationSlot* const slot = formation.GetSlotByHeroID(hero::semparra)) {
        const EffectStacks* const stacks = slot->GetHero()->IsUpgradePurchased(upgrade::kessavaroDefenders)
            ? slot->GetHero()->GetUpgradeEffectStacks(upgrade::kessavaroDefenders)
            : nullptr;
        if (stacks && stacks->StackCount() > 8)
            stats.CountForAccount("SemparraKessavaroDefenders"_sym, count);
    }
    if (formation.GetSlotByHeroID(hero::lioma) && std::ranges::all_of(formation.Slots(), [](const FormationSlot* slot) {
            return slot->Open() || slot->GetHero()->ParseTagExpression("lawful^good");
        }))
        stats.CountForAccount("LiomaValdrunsOfMorivex"_sym, count);

    const std::array trio{formation.GetSlotByHeroID(hero::sgtVanter), formation.GetSlotByHeroID(hero::tivarel),
        formation.GetSlotByHeroID(hero::vennik)};
    const auto touch = [](const FormationSlot* one, const FormationSlot* other) {
        return one == other || std::ranges::count(one->SlotDef()->Adjacent, other->SlotID()) > 0;
    };
    if (std::ranges::count(trio, nullptr) == 0 && std::ranges::all_of(trio, [&](const FormationSlot* one) {
            return std::ranges::all_of(trio, [&](const FormationSlot* other) { return touch(one, other); });
        }))
        stats.CountForAccount("SgtVanterSollvenhaarStrong"_sym, count);
}

// --- Upgrades and formation

void HeroDeedCounter::HeroUpgradeAdded(ActiveCampaignData&, Hero& to, UpgradeDef& added)
{
    if (to.Def().ID == hero::orzevane && (added.ID == upgrade::roomToWork || added.ID == upgrade::equalOpportunity))
        Account().CheckOrzevaneBothAbilities();
}

void HeroDeedCounter::FormationAbilityActivated(ActiveCampaignData&, Effect& ability)
{
    const UpgradeDef* const from = GetThisAs<UpgradeDef>(ability.Source());
    if (!from)
        return;
    if (IsAnyOf(from->ID, upgrade::orzennaBonds))
        Account().CheckOrzennaBonds();
    else if ((from->ID >= upgrade::tulvoFront.first && from->ID <= upgrade::tulvoMagic.first)
        || (from->ID >= upgrade::tulvoFront.second && from->ID <= upgrade::tulvoMagic.second))
        CheckTulvoSpecializations();
}

void HeroDeedCounter::CheckTulvoSpecializations()
{
    using S = UserStatHandler;
    const auto has = [this](const auto& upgrades) { return IsActive(upgrades.first) || IsActive(upgrades.second); };
    const bool front = has(upgrade::tulvoFront), back = has(upgrade::tulvoBack);
    const std::tuple<bool, bool S::*, bool S::*> kinds[]{
        {has(upgrade::tulvoMelee), &S::TulvoFrontMelee, &S::TulvoBackMelee},
        {has(upgrade::tulvoRanged), &S::TulvoFrontRanged, &S::TulvoBackRanged},
        {has(upgrade::tulvoMagic), &S::TulvoFrontMagic, &S::TulvoBackMagic}};
    UserStatHandler& account = Account();
    for (const auto& [active, withFront, withBack] : kinds) {
        account.*withFront |= active && front;
        account.*withBack |= active && back;
    }
    account.CountTulvoSpecializations(); // tells when there are more
}

void HeroDeedCounter::StacksMaxed(ActiveCampaignData&, EffectStacks& stacks)
{
    if (!IsAnyOf(stacks.GetEffect().Def().ID, belizzraStacks) || Account().BelizzraMaxedStacks)
        return;
    const auto effects = Party().HeroHandler().GetActiveUpgradeEffects(upgrade::enthrallingPerformance);
    if (!effects.empty() && std::ranges::all_of(effects, [](Effect* effect) {
            const EffectStacks* const own = effect->BaseEffectKey().Stacks();
            return !own || !own->MaxStacks() || own->StackCount() >= *own->MaxStacks();
        }))
        SetFlag(&UserStatHandler::BelizzraMaxedStacks, "BelizzraMaxedStacks"_sym);
}

// Specializations strengthen the ability more than twentyfold, and more than five others receive it.
void HeroDeedCounter::CheckWellWorthIt(ActiveCampaignData&)
{
    Effect* const ability
        = Account().WellWorthIt ? nullptr : Party().HeroHandler().GetFirstActiveUpgradeEffect(upgrade::paidUpFront);
    if (!ability || !ability->EffectBonuses())
        return;
    const Ref<EffectBonusHandler> bonus
        = EffectBonusHandler::GetMultiplicativeBonusSet(false, "effect_bonuses_mult"_sym);
    Effect::FillBonusDictionaries(ability->Controller(), ability->Def(), ability->EffectBonuses()->Owner(),
        std::array{bonus.Get()}, [](EffectKey& key) {
            const UpgradeDef* const from = GetThisAs<UpgradeDef>(key.Source());
            return from && from->IsSpecialization();
        });
    if ((bonus->GetBonus() - 1) * 100 <= 2000)
        return;
    const auto receivers
        = std::ranges::count_if(Party().Controller()->GetFormation().Slots(), [ability](const FormationSlot* slot) {
              Hero* const on = slot->GetHero();
              return on && !on->IsEscort() && on->Def().ID != hero::shirvain
                  && on->IncomingFormationAbilities().HasSource(ability);
          });
    if (receivers > 5)
        SetFlag(&UserStatHandler::WellWorthIt, "WellWorthIt"_sym);
}

// Dasku strikes hardest among more than seven who aren't human.
void HeroDeedCounter::CheckLeadership(ActiveCampaignData&)
{
    if (Account().DaskuMulticulturalLeadership || Party().InOfflineMode())
        return;
    const Hero* const dasku = HeroOnSlot(hero::dasku);
    if (!dasku || !dasku->BaseAttack())
        return;
    const auto damage = [](const Hero& of) {
        return of.BaseAttack() ? of.AttackDamage(*of.BaseAttack(), DamageDPSMode::UseFieldedStatus,
                                     TargetsMode::ForSingleTarget, ChainedAttacksMode::IncludeChainedAttacks)
                               : Quad();
    };
    std::int32_t others = 0;
    for (const Hero* const each : Party().HeroHandler().HeroesInInstance())
        others += each->SlotID() >= 0 && !each->HasTag("human"_sym);
    if (others > 7
        && std::ranges::none_of(Party().HeroHandler().HeroesInInstance(), [&, most = damage(*dasku)](const Hero* each) {
               return each != dasku && each->SlotID() >= 0 && damage(*each) > most;
           }))
        SetFlag(&UserStatHandler::DaskuMulticulturalLeadership, "DaskuMulticulturalLeadership"_sym);
}

// How much dexterity Gharvo's ability lends to others, all in all.
void HeroDeedCounter::AbilityScoreChanged(std::int32_t heroID, Symbol score)
{
    constexpr std::int32_t enough = 13;
    if (score != "dex"_sym || Account().GharvoLetsGetDownToBusiness > enough || !HeroOnSlot(heroID))
        return;
    const Hero* const gharvo = HeroOnSlot(hero::gharvo);
    if (!gharvo)
        return;
    const auto* const bought = std::ranges::find_if(
        upgrade::gharvoBusiness, [gharvo](std::int32_t id) { return gharvo->IsUpgradePurchased(id); });
    const EffectKeyHandler* const ability
        = bought != std::end(upgrade::gharvoBusiness) ? gharvo->GetUpgradeEffectKeyHandler(*bought) : nullptr;
    if (!ability)
        return;
    std::int32_t lent = 0;
    for (const FormationSlot* const slot : ability->GetAllCachedSlotTargets())
        if (Hero* const to = slot->GetHero())
            for (const EffectKey* const key :
                to->EffectKeys().GetEffectsForOutput("base_ability_score_mod"_sym, ParentMode::IncludeParents,
                    &Party().Controller()->ControllerIncludeBenchedAndDeadHeroesQueryParams()))
                if (IsUpgrade(key->Source(), *bought))
                    lent += std::max(
                        0, static_cast<std::int32_t>(key->GetBaseAmount()) - to->Def().GetStatFromString("dex"_sym));
    Account().SetStatMax("GharvoLetsGetDownToBusiness"_sym, lent);
}

}
