/*
 * Keeps the account's statistics in step with play. Setup binds many of the methods to events of
 * the account and one to an option; others, such as RunPatronChecks and GameReset, are called
 * directly. A method adds to a counter, raises a flag or counts afresh from the heroes, parties
 * and patrons as they stand. Hero changes take two steps: the events only mark that something
 * changed, and CountChangedHeroes does the costly counting later.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/campaign_stats.h"
#include "game/user/stats/user_stat_handler.h"

// Statistics that the account's events change.
namespace game
{

namespace
{

constexpr std::int32_t heroSelvadi = 11;
constexpr std::int32_t roomToWork = 52, equalOpportunity = 55; // abilities
constexpr std::int32_t bondHuman = 90, bondElf = 91, bondExotic = 92;

// Builds the name of a statistic that exists once per id, such as "HighestValdrunLevel(11)".
// Listeners have to use exactly this form.
Symbol NameFor(std::string_view function, std::int32_t id)
{
    return Symbol(base::Concat(function, "(", id, ")"));
}

// Looks only in the party that is active now; without one the result is null, so callers have to
// test it.
Effect* ActiveUpgradeEffect(std::int32_t upgradeID)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->HeroHandler().GetFirstActiveUpgradeEffect(upgradeID) : nullptr;
}

}

void UserStatHandler::Setup()
{
    using H = UserStatHandler;
    UserEventDispatcher& account = ParentUser().EventDispatcher();
    account.FamiliarAssignmentChanged.Add(Bind<&H::FamiliarAssignmentChanged>(this));
    account.AchievementUnlocked.Add(Bind<&H::AchievementUnlocked>(this));
    // Called once by hand, so that the number is right before the first event comes.
    AchievementUnlocked();
    account.LootRarityGained.Add(Bind<&H::LootRarityGained>(this));
    account.HeroLootGained.Add(Bind<&H::HeroLootGained>(this));
    account.HeroClaimed.Add(Bind<&H::HeroClaimed>(this));
    account.HeroChanged.Add(Bind<&H::HeroChanged>(this));
    account.HeroLeveled.Add(Bind<&H::HeroLeveled>(this));
    account.HeroPurchased.Add(Bind<&H::HeroUnlocked>(this));
    account.HeroInstanceChanged.Add(Bind<&H::SeatsChanged>(this));
    account.SeatChanged.Add(Bind<&H::SeatsChanged>(this));
    account.GenericChestOpened.Add(Bind<&H::GenericChestOpened>(this));
    account.BuffInventoryUpdated.Add(Bind<&H::BuffInventoryUpdated>(this));
    account.BuffActivated.Add(Bind<&H::BuffActivated>(this));
    // A longer cooldown runs the same method as an activation, so it counts as another use of the
    // buff.
    account.BuffCooldownIncreased.Add(Bind<&H::BuffActivated>(this));
    account.CreditsSeen.Add(Bind<&H::CreditsWereSeen>(this));
    account.LootEquipped.Add(Bind<&H::LootEquipped>(this));
    account.LootEnchantValueReached.Add(Bind<&H::LootEnchantValueReached>(this));
    account.LootBlacksmithLeveled.Add(Bind<&H::LootBlacksmithLeveled>(this));
    account.ShinyLootShown.Add(Bind<&H::ShinyLootShown>(this));
    UserOptions::Instance().OnAutoProgressChanged.Add(Bind<&H::AutoProgressChanged>(this));
    account.HeroFeatSlotUnlocked.Add(Bind<&H::CountUnlockedFeatSlots>(this));
    account.HeroFeatAssigned.Add(Bind<&H::HeroFeatStateChanged>(this));
    account.HeroFeatUnassigned.Add(Bind<&H::HeroFeatStateChanged>(this));
    account.HeroFeatPurchasedWithGems.Add(Bind<&H::HeroFeatPurchasedWithGems>(this));
    account.HeroFeatFoundInChest.Add(Bind<&H::HeroFeatFoundInChest>(this));
    account.PatronChanged.Add(Bind<&H::CheckPatronsUnlocked>(this));
    account.PatronPerkChanged.Add(Bind<&H::CheckPatronLevelsUnlocked>(this));
    account.PatronShopItemPurchased.Add(Bind<&H::PatronShopItemPurchased>(this));
    account.HeroUnbenched.Add(Bind<&H::CountActiveValdruns>(this));
    account.TikkorTaskEnabledChanged.Add(Bind<&H::TikkorTaskChanged>(this));
}

void UserStatHandler::InitActive()
{
    CountHeroLevels();
    CountUnlockedHeroes();
    CountUnlockedUpgrades();
    SetHighestAreaCompletedOverAllCampaigns();
}

// One more active party can raise the number of heroes who are out at the same time.
void UserStatHandler::InstanceActivated(QuellaneGameInstance&)
{
    CountActiveValdruns();
}

// --- Heroes

void UserStatHandler::HeroClaimed(Hero& hero)
{
    StatChanged(NameFor("CheckValdrunOwned", hero.Def().ID));
    StatChanged("EventValdrunsUnlocked"_sym);
}

void UserStatHandler::HeroChanged(Hero& hero)
{
    // Only marked here: a hero who gains ten levels in a frame costs one count in
    // CountChangedHeroes rather than ten.
    heroChangedThisFrame = true;
    SetStatMax("HighestHeroUnlockedEver"_sym, hero.Def().SeatID);
}

void UserStatHandler::HeroLeveled(Hero& hero)
{
    std::int32_t& highest = highestValdrunLevels[hero.Def().ID];
    // The record outlasts a fall in level: after 40, a hero who starts again from 1 changes this
    // statistic only on reaching 41.
    if (highest < hero.Level()) {
        highest = hero.Level();
        StatChanged(NameFor("HighestValdrunLevel", hero.Def().ID));
    }
    // Needed even without a new record, because the sum of levels has changed.
    HeroChanged(hero);
}

void UserStatHandler::HeroUnlocked(Hero& hero)
{
    CountUnlockedHeroes();
    // Area 49 still qualifies and area 50 doesn't. A hero without a controller has no campaign to
    // ask, so that is tested first.
    if (hero.Def().ID == heroSelvadi && hero.Controller()
        && hero.Controller()->ActiveCampaign().HighestAvailableAreaLevel() < 50)
        Raise("UnlockSelvadiBeforeArea50"_sym);
}

void UserStatHandler::CountChangedHeroes()
{
    // The mark is cleared before the counting, so a change that happens meanwhile is kept for the
    // next call.
    if (!std::exchange(heroChangedThisFrame, false))
        return;
    CountHeroLevels();
    CountUnlockedUpgrades();
}

// Adds up the levels of heroes who are owned and seated in at least one party. Each counts once,
// whatever the number of parties. Listeners hear of it only if the sum differs from the last one.
std::int32_t UserStatHandler::CountHeroLevels()
{
    const std::vector<QuellaneGameInstance*>& parties = Game::Instance().GameInstances();
    // Summed in 64 bits and then capped: two heroes at level 2000000000 give 2147483647 instead of
    // an overflow.
    std::int64_t sum = 0;
    for (const Hero* hero : ParentUser().HeroHandler().Heroes())
        if (hero->Owned && std::ranges::any_of(parties, [hero](QuellaneGameInstance* party) {
                return party->HeroHandler().IsHeroSeated(*hero);
            }))
            sum += hero->Level();
    const auto levels
        = static_cast<std::int32_t>(std::min<std::int64_t>(sum, std::numeric_limits<std::int32_t>::max()));
    if (levels != TotalHeroLevels) {
        TotalHeroLevels = levels;
        StatChanged("TotalHeroLevels"_sym);
        StatChanged("TotalHeroLevelsAcrossAllResets"_sym);
    }
    return levels;
}

void UserStatHandler::CountUnlockedHeroes()
{
    IncrementStatValue("OstvarsRecruited"_sym);
    std::int32_t unlocked = 0;
    // Level 0 stands for a hero who isn't unlocked.
    for (const Hero* hero : ParentUser().HeroHandler().Heroes())
        if (hero->Level() > 0) {
            ++unlocked;
            SetStatMax("HighestHeroUnlockedEver"_sym, hero->Def().SeatID);
        }
    SetStatMax("MostHeroesUnlocked"_sym, unlocked);
}

// Counts for each party the upgrades of the heroes who belong to its controller, and stores the
// number in that party's own statistics.
void UserStatHandler::CountUnlockedUpgrades()
{
    for (QuellaneGameInstance* party : Game::Instance().GameInstances()) {
        std::int32_t upgrades = 0;
        // The test for null comes first, so that a hero without a controller doesn't match a party
        // that has none either.
        for (const Hero* hero : ParentUser().HeroHandler().Heroes())
            if (hero->Controller() && hero->Controller() == party->Controller())
                upgrades += hero->NumPurchasedUpgrades();
        UserInstanceStatHandler& stats = party->StatHandler();
        // An unchanged number is skipped, which spares the listeners two needless calls.
        if (stats.HeroUpgradesPurchasedThisReset == upgrades)
            continue;
        stats.HeroUpgradesPurchasedThisReset = upgrades;
        stats.StatChanged("HeroUpgradesPurchasedThisReset"_sym);
        stats.StatChanged("TotalHeroUpgradesPurchasedAcrossAllResets"_sym);
    }
}

// Adds up the heroes of all the account's parties, so 8 in one and 7 in another make 15.
void UserStatHandler::CountActiveValdruns()
{
    std::int32_t heroes = 0;
    for (const auto& [id, party] : ParentUser().UserGameInstances())
        heroes += party->ActiveValdrunsCount();
    SetStatMax("ValdrunsActive"_sym, heroes);
}

// Both abilities have to be active at the same moment and in the active party. Once the flag is
// raised the effects aren't looked up any more.
void UserStatHandler::CheckOrzevaneBothAbilities()
{
    const auto isActive = [](std::int32_t upgradeID) {
        const Effect* const effect = ActiveUpgradeEffect(upgradeID);
        return effect && effect->EffectActive();
    };
    if (!OrzevaneBothAbilities && isActive(roomToWork) && isActive(equalOpportunity))
        Raise("OrzevaneBothAbilities"_sym);
}

void UserStatHandler::CountTulvoSpecializations()
{
    SetStatMax("TulvoSpecializations"_sym,
        TulvoFrontMelee + TulvoBackMelee + TulvoFrontRanged + TulvoBackRanged + TulvoFrontMagic + TulvoBackMagic);
}

// Counts how many of the three bonds have been reached. They needn't hold together: a bond reached
// earlier counts through its flag, so if the human one was reached before and the elf one holds
// now, the result is 2.
void UserStatHandler::CheckOrzennaBonds()
{
    // With all three reached there is nothing left to look for.
    if (OrzennaBonds > 2)
        return;
    std::int32_t bonds = 0;
    bonds += CheckOrzennaBond(bondHuman, "OrzennaBondHuman"_sym);
    bonds += CheckOrzennaBond(bondElf, "OrzennaBondElf"_sym);
    bonds += CheckOrzennaBond(bondExotic, "OrzennaBondExotic"_sym);
    SetStatMax("OrzennaBonds"_sym, bonds);
}

// A bond holds once it has strengthened the hero who strikes hardest.
bool UserStatHandler::CheckOrzennaBond(std::int32_t upgradeID, Symbol flag)
{
    // This has to come before the effect is looked up, or a bond reached earlier would be lost as
    // soon as its upgrade is inactive.
    if (GetStatValue(flag) == 1)
        return true;
    Effect* const bond = ActiveUpgradeEffect(upgradeID);
    if (!bond)
        return false;
    Hero* strongest = nullptr;
    Quad most;
    // Heroes on the bench or without a base attack don't compete. The first one left is taken
    // whatever the damage, even 0, and on a tie the earlier one stays.
    for (Hero* hero : ParentUser().HeroHandler().Heroes())
        if (!hero->Benched() && hero->BaseAttack())
            if (const Quad damage = hero->AttackDamage(*hero->BaseAttack()); !strongest || damage > most) {
                strongest = hero;
                most = damage;
            }
    // It isn't enough that the bond strengthens somebody: with damages of 50 and 80, it has to be
    // a source of what the hero with 80 receives.
    if (!strongest || !strongest->IncomingFormationAbilities().HasSource(bond))
        return false;
    Raise(flag);
    return true;
}

// --- Feats, familiars, buffs, automation

void UserStatHandler::CountUnlockedFeatSlots()
{
    std::int32_t slots = 0;
    for (const Hero* hero : ParentUser().HeroHandler().Heroes())
        slots += ParentUser().FeatHandler().GetHeroFeatSlotCount(hero->Def().ID);
    SetStatMax("FeatSlotsUnlocked"_sym, slots);
}

void UserStatHandler::HeroFeatStateChanged(std::int32_t heroID)
{
    const Hero* const hero = ParentUser().HeroHandler().GetHeroByID(heroID);
    // A hero on the bench isn't in a formation, so the feats counted there stay the same.
    if (hero && !hero->Benched())
        CountFeatsInFormation();
}

// Each party is counted by itself and offered as a record, so parties with 5 and 8 feats give 8
// and not 13.
void UserStatHandler::CountFeatsInFormation()
{
    for (QuellaneGameInstance* party : Game::Instance().GameInstances()) {
        std::int32_t feats = 0;
        for (const Hero* hero : ParentUser().HeroHandler().Heroes())
            if (!hero->Benched() && hero->Controller() == party->Controller())
                feats += ParentUser().FeatHandler().GetHeroAssignedFeatCount(hero->Def().ID);
        SetStatMax("HighestFeatsInFormation"_sym, feats);
    }
}

void UserStatHandler::FamiliarAssignmentChanged(FamiliarDef& familiar)
{
    // The event also comes when a familiar is taken away, which doesn't count.
    if (familiar.IsAssigned())
        IncrementStatValue("FamiliarsPlaced"_sym);
}

void UserStatHandler::BuffInventoryUpdated()
{
    // Goes on only with at least one buff in the inventory, and the flag set below keeps the event
    // from being fired again.
    if (BuffInventoryShown || ParentUser().BuffHandler().GetNumInventoryBuffs() < 1)
        return;
    ParentUser().EventDispatcher().FireBuffInventoryShown();
    BuffInventoryShown = true;
}

void UserStatHandler::BuffActivated(QuellaneGameInstance& party, BuffDef& buff)
{
    // The kind of buff is told by the key of its effect and not by its id, so different buffs with
    // the same effect share a counter. The counters belong to the party that used the buff; other
    // effects aren't counted.
    const std::string key = OstvarsUtils::EffectKey(buff.BaseEffectString);
    if (key == "increase_monster_spawn_time_mult")
        ++party.StatHandler().SpawnSpeedBuffsUsedThisReset;
    else if (key == "seconds_worth_of_rewards")
        ++party.StatHandler().TimeWarpsUsedThisReset;
}

void UserStatHandler::AutoProgressChanged(QuellaneGameInstance&, bool on)
{
    // Turning it off leaves the flag alone, as it tells whether this was ever on.
    if (on)
        Raise("EverSetAutoprogress"_sym);
}

void UserStatHandler::TikkorTaskChanged(TikkorAutoTask, bool on)
{
    if (on)
        Raise("EnabledAutomation"_sym);
}

// --- Achievements, patrons, adventures

void UserStatHandler::AchievementUnlocked()
{
    SetStatValue("AchievementsUnlocked"_sym, ParentUser().AchievementHandler().NumUnlockedAchievements());
}

// Recounts what patrons have given. The sums cover unlocked patrons only and start from nothing on
// each call, so calling this twice doesn't count anything double.
void UserStatHandler::RunPatronChecks()
{
    CheckPatronsUnlocked();
    Quad influence, currency;
    for (const PatronDef* patron : ParentUser().PatronHandler().UnlockedPatrons()) {
        influence += patron->InfluenceTotalEarned;
        currency += patron->CurrencyTotalEarned;
    }
    Recount("PatronInfluenceEarned"_sym, influence);
    Recount("PatronCurrencyEarned"_sym, currency);
}

void UserStatHandler::CheckPatronsUnlocked()
{
    Recount("PatronUnlocked"_sym, ParentUser().PatronHandler().UnlockedPatrons().size());
}

// Adds the levels of all perks together, across patrons: perks at 3, 0 and 2 give 5.
void UserStatHandler::CheckPatronLevelsUnlocked()
{
    std::int32_t levels = 0;
    for (const Ref<PatronPerkDef>& perk : ParentUser().PatronHandler().AllPerks())
        levels += perk->Level;
    SetStatMax("PatronHighestPerkLevelsUnlocked"_sym, levels);
}

// Takes the best area of any adventure, or 0 if there is none yet.
void UserStatHandler::SetHighestAreaCompletedOverAllCampaigns()
{
    std::int32_t highest = 0;
    for (const auto& [campaign, area] : HighestAreasByAdventure)
        highest = std::max(highest, area);
    Recount("HighestAreaCompletedOverAllCampaigns"_sym, highest);
}

// Books a finished adventure or variant. A variant of adventure 23 that ends with a patron active
// adds to four counters: variants, Sennivarra's variants, those of adventure 23 and those done for
// patrons. Its campaign may have a statistic of its own on top.
void UserStatHandler::GameReset(AdventureDef& adventure, QuellaneGameInstance& party)
{
    const std::int32_t variantOf = adventure.VariantAdventureID;
    IncrementStatValue(adventure.IsVariant() ? "UniqueVariantsCompleted"_sym : "UniqueAdventuresCompleted"_sym);
    if (variantOf == 23)
        IncrementStatValue("SennivarraVariantsCompleted"_sym);
    if (adventure.IsVariant()) {
        // Raised before the listeners are told, so that they read the new number.
        ++numVariantAdventuresCompletedByAdventure[variantOf];
        StatChanged(NameFor("GetNumAdventureVariantsCompleted", variantOf));
        if (party.PatronHandler().HasPatronActive())
            IncrementStatValue("PatronUniqueVariantsCompleted"_sym);
    }
    // An empty name means that the campaign has no statistic of its own.
    if (const Symbol name = AdventuresCompletedStat(adventure.CampaignID); !name.IsEmpty())
        IncrementStatValue(name);
    StatChanged("Resets"_sym); // its number comes with the server's answer
}

}
