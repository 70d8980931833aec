/*
 * Checks how a hero buys, loses and regains upgrades as his level changes. The fixture writes JSON
 * definitions, starts a battle with one hero and 1000 gold, and keeps a pointer to him; the tests
 * then level him up, make choices or take him out and bring him back, and compare lists of upgrade
 * ids in order. Definitions have to come before the battle starts. The later tests follow the
 * amount an upgrade's effect works with while other effects override it.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/level_up_properties.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/game_rules.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// At level 10 one upgrade, at 20 a choice of two, at 30 one more, which needs the second of them.
class HeroUpgrades : public BattleParty
{
protected:
    void Begin(std::int32_t level)
    {
        Define(R"({"upgrade_defines": [
            {"id": 1, "hero_id": 1001, "default_enabled": 1, "required_level": 10,
                "effect": "hero_dps_multiplier_mult,100"},
            {"id": 2, "hero_id": 1001, "default_enabled": 1, "required_level": 20,
                "effect": "hero_dps_multiplier_mult,100", "specialization_name": "Wild"},
            {"id": 3, "hero_id": 1001, "default_enabled": 1, "required_level": 20,
                "effect": "hero_dps_multiplier_mult,300", "specialization_name": "Calm"},
            {"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 30, "required_upgrade_id": 3,
                "effect": "hero_dps_multiplier_mult,100"}
        ]})");
        BattleParty::Begin({.heroes = {{.id = 1001, .level = level}}, .gold = 1000});
        hero = &GetHero(1001);
    }
    UpgradeDef& Upgrade(std::int32_t id) const { return *hero->UpgradeById(Party(), id); }
    static std::vector<std::int32_t> IDs(const auto& upgrades)
    {
        std::vector<std::int32_t> ids;
        for (const UpgradeDef* upgrade : upgrades)
            ids.push_back(upgrade->ID);
        return ids;
    }
    using List = std::vector<std::int32_t>;

    Hero* hero = nullptr;
};

}

TEST_F(HeroUpgrades, ComeWithLevelsUntilThereIsAChoice)
{
    Begin(1);
    hero->BulkLevelUp(Party(), 34, true, true, false);
    EXPECT_EQ(hero->Level(), 35);
    EXPECT_EQ(Party().GetActiveCampaignData().Gold(), 1000 - 34 * 10);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1}));
    EXPECT_EQ(IDs(hero->GetNextUpgrades(Party())), List({2, 3}));
    // 25 is the way from the last bought upgrade at 10 to level 35, and 10 the way from there to
    // the choice at 20, so progress can exceed its goal while a choice is open.
    EXPECT_EQ(hero->GetProgressToNextUpgrade(Party()), std::pair(25, 10));

    hero->SaveDataDirty = false;
    // The choice lies at level 20, and 16 is 35 - 20 + 1. Upgrade 4, which needs 3 and was held
    // back at 30, is then bought without a further level.
    hero->UpgradeSpecializationSelected(Upgrade(3), {&Upgrade(2), &Upgrade(3)}, 20, 16, false);
    EXPECT_TRUE(hero->SaveDataDirty);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1, 3, 4}));
    EXPECT_EQ(IDs(hero->GetChosenSpecializationUpgrades()), List({3}));
    EXPECT_EQ(hero->GetProgressToNextUpgrade(Party()), std::pair(35, 35));
    hero->SetNeedsDPSUpdate();
    // Ten damage a level gives 350. The amounts are percentages on top, so 100, 300 and 100 become
    // the factors 2, 4 and 2, which makes 5600; upgrade 2 wasn't chosen and adds nothing.
    EXPECT_EQ(hero->DPS(), 350 * 2 * 4 * 2);
}

// While nobody looks, the choice of the last time is made again.
TEST_F(HeroUpgrades, EndAtTheHighestLevelOfTheAdventure)
{
    Begin(1);
    Party().GetActiveCampaignData().CurrentRules()->MaxHeroLevel = 12;
    // The first pass grants 11 of the 34 levels, from 1 to 12, for 110 gold. The second one starts
    // at the cap and must neither raise the level nor take gold.
    for (int i = 0; i < 2; ++i) {
        hero->BulkLevelUp(Party(), 34, true, true, false);
        EXPECT_EQ(hero->Level(), 12);
        EXPECT_EQ(Party().GetActiveCampaignData().Gold(), 1000 - 11 * 10);
    }
}

TEST_F(HeroUpgrades, RepeatTheChoiceWhileOffline)
{
    Begin(25);
    hero->UpgradeSpecializationSelected(Upgrade(3), {&Upgrade(2), &Upgrade(3)}, 20, 6, false);
    // Takes the level and the upgrades, but not the memory of the choice: the 40 levels below buy
    // 1, then 3 without a new selection, then 4, which depends on it.
    hero->InitInactive(false, true, 0);
    EXPECT_EQ(hero->Level(), 0);
    EXPECT_EQ(hero->NumPurchasedUpgrades(), 0);
    hero->BulkLevelUp(Party(), 40, false, true, false);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1, 3, 4}));
    hero->RedoSpecializationChoices();
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1}));
    EXPECT_EQ(hero->GetEffectsForUpgradeId(3).size(), 0u);
}

// The first choice had no definition when the player chose again.
TEST_F(HeroUpgrades, FollowTheLatestOfTwoSavedChoices)
{
    Begin(35);
    hero->Remove(false);
    // Read after the removal and before the hero is set up again, so that InitActive finds the
    // saved choices. Upgrades 2 and 3 exclude each other; the last in the list wins, which opens
    // the way to 4.
    hero->ReadUserData(*Json::Parse(R"({"level": 35, "owned": 1, "specialization_choices": [2, 3]})"));
    hero->SetGameInstance(Party(), true);
    hero->InitActive(true, true);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1, 3, 4}));
}

TEST_F(HeroUpgrades, StopAtAnOpenChoiceWhenTheHeroIsLoaded)
{
    Begin(35);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1}));
    EXPECT_EQ(IDs(hero->GetNextXLockedUpgrades(1)), List({2, 3}));
    // With the choice still open the path takes its first option, 2, and so leaves out 4, which
    // needs 3.
    EXPECT_EQ(IDs(hero->PathUpgrades(Party())), List({1, 2}));
    EXPECT_EQ(IDs(hero->GetTooltipUpgradesInRange(Party(), 9, 1)), List({1}));
    EXPECT_EQ(hero->GetTooltipUpgradesInRange(Party(), 10, 20).size(), 0u);
    EXPECT_EQ(hero->SoftCapLevel(), 30);
}

TEST_F(HeroUpgrades, GoOnAfterAChoiceThatDependsOnAnEarlierOne)
{
    Define(R"({"upgrade_defines": [
        {"id": 5, "hero_id": 1001, "default_enabled": 1, "required_level": 40, "required_upgrade_id": 2,
            "effect": "hero_dps_multiplier_mult,100", "specialization_name": "Wilder"},
        {"id": 6, "hero_id": 1001, "default_enabled": 1, "required_level": 40, "required_upgrade_id": 3,
            "effect": "hero_dps_multiplier_mult,100", "specialization_name": "Calmer"},
        {"id": 7, "hero_id": 1001, "default_enabled": 1, "required_level": 50,
            "effect": "hero_dps_multiplier_mult,100"}
    ]})");
    Begin(25);
    hero->UpgradeSpecializationSelected(Upgrade(3), {&Upgrade(2), &Upgrade(3)}, 20, 6, false);
    // The path looks beyond the hero's level of 25. At 40 the earlier choice of 3 rules out 5,
    // which needs 2, so 6 is the one that remains, and 7 follows at 50.
    EXPECT_EQ(IDs(hero->PathUpgrades(Party())), List({1, 3, 4, 6, 7}));
}

TEST_F(HeroUpgrades, TellWhatLevelsCost)
{
    // A level costs 100 * 1.07^(level - 1), rounded: 114.49 gives 114 at level 3, 122.50 gives 123
    // at level 4. Level 0 costs as much as level 1.
    Define(R"({"hero_defines": [{"id": 1001, "base_cost": 100, "cost_curves": {"1": 1.07}}]})");
    Begin(3);
    const GameRules& rules = *Party().GetActiveCampaignData().CurrentRules();
    EXPECT_EQ(hero->GetCostOfLevelUpAtLevel(0, rules), 100);
    EXPECT_EQ(hero->GetCostOfLevelUpAtLevel(1, rules), 100);
    EXPECT_EQ(hero->LevelCost(rules), 114);
    EXPECT_EQ(hero->FutureLevelCost(3, rules), 114 + 123 + 131);
    EXPECT_EQ(hero->GetLevelCost(Party(), 0, rules), hero->FutureLevelCost(7, rules)) << "up to the next upgrade";

    // With true the levels are cut down to what the gold pays: 114 + 123 = 237 fits into 300, a
    // third level at 131 would make 368. With false, further down, all ten are counted and merely
    // marked as too dear.
    const Ref<LevelUpProperties> some = hero->GetLevelUpInformation(10, true, rules, Quad(300));
    EXPECT_EQ(some->NumLevels, 2);
    EXPECT_EQ(some->Cost, 114 + 123);
    EXPECT_TRUE(some->CanAfford);
    EXPECT_EQ(some->DPSIncrease, 20);
    EXPECT_FALSE(some->NeedsAdvancedStatsUpdate);
    const Ref<LevelUpProperties> all = hero->GetLevelUpInformation(10, false, rules, {});
    EXPECT_EQ(all->FinalLevel, 13);
    EXPECT_FALSE(all->CanAfford);
    EXPECT_TRUE(all->NeedsAdvancedStatsUpdate);

    // Ten levels from 3 cost about 1582, more than the 1000 gold. Nothing is bought then, not even
    // the levels that could be paid, unlike at the level cap, where a part is granted.
    hero->BulkLevelUp(Party(), 10, true, true, false);
    EXPECT_EQ(hero->Level(), 3) << "the gold doesn't suffice for all";
}

// A reset of the whole account takes everything; the hero can be set up and play again.
TEST_F(HeroUpgrades, AreGoneAfterAFullReset)
{
    Begin(15);
    const double health = hero->MaxHealth();
    hero->Remove(true);
    EXPECT_EQ(hero->Level(), 0);
    EXPECT_EQ(hero->Controller(), nullptr);
    hero->Init({});
    hero->SetGameInstance(Party(), true);
    hero->InitActive(false, true);
    EXPECT_EQ(hero->NumPurchasedUpgrades(), 0);
    // As many levels as before the reset, so that the health can be compared. A single effect
    // shows that nothing of the old upgrade was left to add to it.
    hero->BulkLevelUp(Party(), 15, true, true, false);
    EXPECT_EQ(IDs(hero->GetPurchasedUpgrades(Party())), List({1}));
    EXPECT_EQ(hero->GetEffectsForUpgradeId(1).size(), 1u);
    EXPECT_EQ(hero->MaxHealth(), health);
    const Ref<Effect> tagged = Apply(*hero, *Json::Parse(R"({"effect_string": "add_hero_tags", "tags": ["tall"]})"));
    EXPECT_TRUE(hero->HasTag("tall"_sym));
    tagged->UnApplyDestroy();
}

// The trials may have a hero while his party starts anew.
TEST_F(HeroUpgrades, ActOnceHeIsFree)
{
    Begin(15);
    // The block is kept under its name, survives the removal and the new start, and ends when the
    // same name is released. No level is bought in between, so the effect returns through the
    // release alone.
    hero->UpdateBlocked(nullptr, "trials"_sym, true, nullptr, false);
    hero->Remove(false);
    hero->SetGameInstance(Party(), true);
    hero->InitActive(false, true);
    EXPECT_TRUE(hero->GetEffectsForUpgradeId(1).empty());
    hero->UpdateBlocked(nullptr, "trials"_sym, false, nullptr, false);
    EXPECT_EQ(hero->GetEffectsForUpgradeId(1).size(), 1u);
}

// A feat may change the amount of an upgrade, until it is put away.
TEST_F(HeroUpgrades, HaveTheirOwnAmountAgain)
{
    Define(
        R"({"effect_key_defines": [{"effect_key_id": 920, "key": "change_upgrade_base_amount", "param_names": "amount,int id"}]})");
    Begin(9);
    hero->BulkLevelUp(Party(), 1, true, true, false);
    // Followed by reference until the hero goes inactive; after that the handler is fetched anew,
    // because the upgrade is bought again.
    const EffectKeyHandler& key = *hero->GetUpgradeEffectKeyHandler(1);
    const Ref<Effect> first = Apply(*hero, "change_upgrade_base_amount,400,1");
    // The latest change replaces the amount instead of adding to it, and the older one counts
    // again when it ends: 700, then 400, then the defined 100.
    const Ref<Effect> second = Apply(*hero, "change_upgrade_base_amount,700,1");
    EXPECT_EQ(key.Amount(), Quad(700));
    second->UnApplyDestroy();
    EXPECT_EQ(key.Amount(), Quad(400));
    first->UnApplyDestroy();
    EXPECT_EQ(key.Amount(), Quad(100));

    const Ref<Effect> disabling
        = Apply(*hero, *Json::Parse(R"({"effect_string": "disable_hero_properties", "upgrades_flag": 1})"));
    const Ref<Effect> meanwhile = Apply(*hero, "change_upgrade_base_amount,400,1");
    EXPECT_EQ(key.Amount(), Quad(100));
    disabling->UnApplyDestroy();
    EXPECT_EQ(key.Amount(), Quad(400)) << "also if the upgrade did nothing when the feat came";
    meanwhile->UnApplyDestroy();

    hero->InitInactive(false, true, 0);
    hero->InitActive(false, true);
    const Ref<Effect> older = Apply(*hero, "change_upgrade_base_amount,400,1");
    hero->BulkLevelUp(Party(), 10, true, true, false);
    EXPECT_EQ(hero->GetUpgradeEffectKeyHandler(1)->Amount(), Quad(400)) << "also if the upgrade is bought later";
    older->UnApplyDestroy();
    EXPECT_EQ(hero->GetUpgradeEffectKeyHandler(1)->Amount(), Quad(100));
}

TEST_F(HeroUpgrades, HaveTheAmountOfAFeatThatCameOnTheBench)
{
    constexpr std::int32_t forHimself = 1, forNeighbours = 5; // the second one does nothing on the bench
    Define(R"({
        "effect_key_defines": [{"effect_key_id": 920, "key": "change_upgrade_base_amount",
            "param_names": "amount,int id"}],
        "effect_defines": [{"id": 771, "effect_keys": [
            {"effect_string": "hero_dps_multiplier_mult,100", "targets": ["adj"]}]}],
        "upgrade_defines": [{"id": 5, "hero_id": 1001, "default_enabled": 1, "required_level": 5,
            "effect": "effect_def,771"}]})");
    Begin(15);
    FormationSlot& slot = *hero->Slot();
    slot.Init(nullptr);
    const Ref<Effect> feats[] = {
        Apply(*hero, "change_upgrade_base_amount,400,1"),
        Apply(*hero, "change_upgrade_base_amount,400,5"),
    };
    // Both feats came while the slot was empty, so their amounts have to be in place once he
    // returns. They are removed on the bench as well, which must bring back 100.
    slot.Init(hero);
    for (const std::int32_t upgrade : {forHimself, forNeighbours})
        EXPECT_EQ(hero->GetUpgradeEffectKeyHandler(upgrade)->Amount(), Quad(400)) << upgrade;
    slot.Init(nullptr);
    for (const Ref<Effect>& feat : feats)
        feat->UnApplyDestroy();
    for (const std::int32_t upgrade : {forHimself, forNeighbours})
        EXPECT_EQ(hero->GetUpgradeEffectKeyHandler(upgrade)->Amount(), Quad(100)) << upgrade;
}
