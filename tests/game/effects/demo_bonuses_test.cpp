/*
 * Runs a whole party with the demo content and checks that bonuses and hero abilities really show
 * in battle. DemoBonuses sums up the party as a row of numbers, and the first test compares that
 * row before, during and after each effect from eight definition tables. The other tests set up a
 * few chosen heroes, let game time run and look at hits, critical values, health or stacks. In all
 * of them the content must be chosen before Begin, and the account and heroes must stand in Start
 * by then.
 */
#include "engine/core/util/utils_text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

namespace game
{

struct DemoBonuses : BattleParty {
    // What a player can notice of the party, in one number for each hero and for everybody.
    std::vector<double> Strength()
    {
        // The order of the numbers is fixed, as two results are compared place by place: 4 for
        // everybody, then 6 for each of ten heroes, 64 in all. A bonus that moves none of them
        // counts as doing nothing in ChangeTheParty, so a new kind of bonus may need a new number
        // here.
        ActiveCampaignData& campaign = Party().GetActiveCampaignData();
        // The query starts from 0 and adds, so without such a key the number is 0 and any key with
        // a value shows.
        const Quad addedToClicks = campaign.EffectKeys().GetEffectKeyValue("click_damage_seconds_global_dps"_sym, {}, 0,
            EffectKeyCombineMode::Additive, Party().Controller()->ControllerQueryParams());
        std::vector<double> all{double(campaign.ClickDamage()), double(addedToClicks),
            double(campaign.GoldMultiplier()), Party().CurrentTimeScaleMultiplier()};
        for (std::int32_t id = 1001; id <= 1010; ++id) {
            Hero& hero = GetHero(id);
            all.push_back(hero.MaxHealth());
            // Starting from 1 gives the bare factor of the chain, which stays 1 as long as no key
            // belongs to it.
            all.push_back(double(hero.EffectKeys().GetEffectChainValue("all_damage_mod"_sym, 1, {})));
            for (AttackDef* const attack : {hero.BaseAttack(), hero.UltimateAttack()}) {
                all.push_back(double(hero.AttackDamage(*attack)));
                all.push_back(attack->CooldownTime());
            }
        }
        return all;
    }
};

// Whatever is sold, found or won must do something.
TEST_F(DemoBonuses, ChangeTheParty)
{
    UseDemoContent();
    Start start = TenHeroes(32);
    start.account = R"({"familiars": [{"familiar_id": 1, "assignment": {"Clicks": 1, "game_instance_id": 1}}]})";
    Begin(start);
    Run(1);
    // One empty def serves as the source of all effects; what they do comes from the def made for
    // each record.
    const auto source = New<SeasonBuffDef>();
    // Effects of these three tables are put on hero 1001, those of the other five on the campaign.
    const Set<Symbol> ofHeroes{"hero_feat_defines"_sym, "legendary_effect_defines"_sym, "loot_defines"_sym};
    for (const Symbol table :
        {"reset_upgrade_defines"_sym, "patron_perk_defines"_sym, "season_buff_defines"_sym, "achievement_defines"_sym,
            "buff_defines"_sym, "hero_feat_defines"_sym, "legendary_effect_defines"_sym, "loot_defines"_sym})
        for (const Json& record : Definitions()[table].Items()) {
            if (record["properties"_sym].Has("server_call"_sym) || record["properties"_sym].Has("for_trials"_sym))
                continue; // the server does what it promises
            // A record keeps its effect under either name. Of a list only the first entry is
            // tried.
            Json effect = record[record.Has("effects"_sym) ? "effects"_sym : "effect"_sym];
            if (effect.AsList())
                effect = Json(effect.Items()[0]);
            // Plain effect strings go on unchanged. In a dictionary, $replace stands where the
            // per_level number belongs and must be filled in before the def is made; without
            // per_level it becomes 0.
            if (effect.AsDictionary()) {
                const std::string text = effect.Read("effect_string"_sym, std::string());
                effect.Set(
                    "effect_string"_sym, engine::Utils::Replace(text, "$replace", effect.Read("per_level"_sym, 0.0)));
            }
            // Measured anew for each record, after the effect before it has been undone.
            const std::vector<double> before = Strength();
            const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect);
            IEffectOwner* owner = &Party().GetActiveCampaignData();
            if (ofHeroes.Contains(table))
                owner = &GetHero(1001);
            // Effect gets plain pointers to source and def, so the Refs here must hold both until
            // it is undone.
            const auto applied = New<Effect>(Party().Controller(), source.Get(), def.Get(), owner, true);
            applied->CheckRequirementsAndApply();
            // Some game time must pass before measuring, so that changes which come with an update
            // are in the numbers too. The same holds after undoing.
            Run(0.2);
            EXPECT_NE(Strength(), before) << record.Write();
            applied->UnApplyDestroy();
            Run(0.2);
            // The numbers must come back exactly, without tolerance. If they don't, the difference
            // seen above may have come from the battle itself and proves nothing about the effect.
            EXPECT_EQ(Strength(), before) << "something else changes it";
        }
}

// Not every attack can go on with another blow.
TEST_F(DemoBonuses, PelleStrikesASingleEnemyAgain)
{
    struct Attacks : base::Object {
        std::vector<std::int32_t> blows;
        // The hits are read when an attack ends, as only then is a further blow counted in.
        void Ended(HeroAttackInstance& attack) { blows.push_back(attack.TotalHits()); }
    } attacks;
    constexpr std::int32_t pelle = 1010, secondAttempt = 5040;
    UseDemoContent();
    Begin({.heroes = {{.id = pelle}}, .area = 40});
    const Ref<Effect> ability = Apply(GetHero(pelle), *OstvarsGameDataSet::Instance().GetEffectDefByID(secondAttempt));
    GetHero(pelle).OnAttackEnded.Add(Bind<&Attacks::Ended>(&attacks));
    Run(30);
    // Each would also hold for an empty list, so the size is asked for as well. A 2 stands for the
    // first blow and exactly one more.
    EXPECT_THAT(attacks.blows, testing::AllOf(testing::SizeIs(testing::Gt(5)), testing::Each(2)));
    ability->UnApplyDestroy();
}

TEST_F(DemoBonuses, FlickBringsCriticalHits)
{
    constexpr std::int32_t flick = 1005, sootOnTheNose = 5029;
    UseDemoContent();
    Begin({.heroes = {{.id = flick}}});
    const Ref<Effect> ability = Apply(GetHero(flick), *OstvarsGameDataSet::Instance().GetEffectDefByID(sootOnTheNose));
    EXPECT_EQ(GetHero(flick).CritChancePercent(), 10);
    EXPECT_GT(GetHero(flick).CritDamagePercent(), 0);
    ability->UnApplyDestroy();
}

// Hedda stands there before Orlo comes with what he wears.
TEST_F(DemoBonuses, OrlosItemGivesAllHeroesHealth)
{
    constexpr std::int32_t hedda = 1001, orlo = 1003;
    UseDemoContent();
    Start start{.heroes = {{.id = hedda}, {.id = orlo}}};
    // The item and its legendary effect must name the same hero and slot, here 1003 and 1, and be
    // in the account before the battle begins.
    start.account = R"({"loot": [{"hero_id": 1003, "slot_id": 1, "rarity": 4}],
        "legendary_details": {"legendary_items": {"1003": {"1": {"level": 1, "effect_id": 5}}}}})";
    Begin(start);
    // Taken while both stand in the formation, so it includes the bonus of Orlo's item.
    const double together = GetHero(hedda).MaxHealth();
    GetHero(orlo).KillHero(false, nullptr);
    // His death takes the bonus from Hedda: if she had 1100 with him, she has 1000 now, and 1000 *
    // 1.1 is 1100 again.
    EXPECT_DOUBLE_EQ(together, GetHero(hedda).MaxHealth() * 1.1);
    // He has to be alive again before his slot is emptied, or the last check would hold just
    // because he is dead.
    GetHero(orlo).RestoreHealth(false);
    EXPECT_DOUBLE_EQ(together, GetHero(hedda).MaxHealth());
    GetHero(orlo).Slot()->Init(nullptr);
    EXPECT_DOUBLE_EQ(together, GetHero(hedda).MaxHealth() * 1.1);
}

// An ability that doesn't grow in a battle waits for something that never happens.
TEST_F(DemoBonuses, GrowInBattle)
{
    UseDemoContent();
    Start start = TenHeroes(70, 35); // with all abilities, but not safe
    start.watched = true; // the areas of a catch-up count when it ends
    Begin(start);
    // Keyed by name, so that a failure tells which abilities are left. Of two upgrades with the
    // same name only the first is watched.
    std::map<std::string, const EffectStacks*> waiting;
    for (std::int32_t id = 1001; id <= 1010; ++id)
        for (const UpgradeDef* const upgrade : GetHero(id).GetPurchasedUpgrades(Party()))
            if (const EffectStacks* const stacks = GetHero(id).GetUpgradeEffectStacks(upgrade->ID))
                waiting.emplace(upgrade->Name(), stacks);
    // Without this the test would also pass if no ability with stacks were found at all.
    EXPECT_GT(waiting.size(), 5u);
    for (int second = 0; second < 200; ++second) {
        Run(1);
        // One stack seen at the end of any second is enough; an ability that loses its stacks
        // later doesn't come back to the list.
        std::erase_if(waiting, [](const auto& ability) { return ability.second->StackCount() > 0; });
    }
    EXPECT_THAT(waiting, testing::IsEmpty());
}

TEST_F(DemoBonuses, FlickStrikesTwice)
{
    struct Blows : base::Object {
        std::int32_t count = 0;
        void Hit(IEffectSource*) { ++count; }
    } blows;
    constexpr std::int32_t flick = 1005;
    UseDemoContent();
    Begin({.heroes = {{.id = flick}}});
    // With so much health the monster outlasts the attack, so both blows can land on it.
    Monster& monster = CallMonster(Party(), {.Health = 1e9, .Stands = true});
    monster.OnMonsterHit.Add(Bind<&Blows::Hit>(&blows));
    Run(6); // one attack
    EXPECT_EQ(blows.count, 2);
}

}
