// Abilities that add something to a hero's attacks.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/chance_pity_timer_handler.h"
#include "game/effects/generic/cooldown_source_hero_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Totals what a MonsterDamaged listener hears, so a test can tell one big hit from several small
// ones. Both totals keep growing until the test resets them.
struct Blows : base::Object {
    std::int32_t count = 0;
    Quad damage;
    void Add(ActiveCampaignData&, Monster&, Quad dealt)
    {
        ++count;
        damage += dealt;
    }
};

// Nobody attacks but by the test's hand.
struct AttackRiders : BattleParty {
    // Runs while the fixture is being built, as the initializer of hero, so each test body starts
    // with the party in place. The heroes can be paused only once Begin has created them.
    Hero& Prepare()
    {
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}});
        for (const std::int32_t id : {1001, 1002})
            GetHero(id).PauseAttacks(AttacksPausedFlags::All);
        return GetHero(1001);
    }
    // Also reaches effects that a test has already withdrawn itself, because those stay in the
    // list; UnApplyDestroy is then called on them a second time.
    ~AttackRiders() override
    {
        for (const Ref<Effect>& effect : granted)
            effect->UnApplyDestroy();
    }

    // The definition must be complete before ActivateMonster reads it. The huge health lets a
    // monster outlive all the blows of a test, so Lost measures the damage in full and isn't cut
    // short by a death.
    Monster& Come(float x)
    {
        Area& area = Party().Controller()->GetArea();
        const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(2001);
        def->HealthRanges.front().MaxHealth = 1e6;
        def->HealthRanges.front().DontOverrideMaxHealth = true;
        def->StaticMonster = true;
        def->StaticPosition = Vector2{x, 500};
        Monster& monster = *area.ActivateMonster(def, nullptr, *def->StaticPosition, true);
        monster.DoneTransitioning();
        return monster;
    }
    // Counts everything since the monster came. To measure a single blow, take the difference of
    // two readings or use a fresh monster.
    static double Lost(const Monster& monster) { return double(monster.MaxHealth() - monster.Health()); }

    // Always targets the first hero. The list keeps a reference to the effect, so the returned one
    // stays valid until the fixture is destroyed, even after the effect is withdrawn.
    Effect& Grant(const char* text)
    {
        granted.push_back(Apply(hero, *Json::Parse(text)));
        return *granted.back();
    }
    // Looks only at the first effect key and dereferences the result unchecked: the effect must
    // already be applied, and that key must have an active handler of type T.
    template <class T>
    static T& HandlerOf(Effect& effect)
    {
        return *effect.AllOwnedEffectKeys().front()->GetActiveEffectKeyHandler<T>();
    }

    // The id must belong to one of the hero's own attacks, as the result of OwnAttack is
    // dereferenced. Nothing is hit and no event is fired here; the caller does both and then calls
    // FinishedUse.
    HeroAttackInstance& BeginAttack(std::int32_t id = 3001)
    {
        return HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.OwnAttack(id), true);
    }
    void Strike(Monster& monster, Quad damage)
    {
        HeroAttackInstance& attack = BeginAttack();
        attack.DamageMonsterTarget(&monster.TargetReference(), damage, 1);
        attack.FinishedUse();
    }

    std::vector<Ref<Effect>> granted;
    // Declared with an initializer that does the whole setup, which is why the fixture needs no
    // SetUp of its own.
    Hero& hero{Prepare()};
};

}

TEST_F(AttackRiders, HurtAndStunAfterTheHit)
{
    Monster& monster = Come(1200);
    Strike(monster, 100);
    // Taken before any rider is granted, so this is the bare hit that the final sum is measured
    // in.
    const double once = Lost(monster);
    Grant(R"({"effect_string": "add_damage_over_time,50", "time": 4})");
    Grant(R"({"effect_string": "attack_landed_frightens_enemy,2"})");
    Strike(monster, 100);
    Strike(monster, 100);
    EXPECT_TRUE(monster.Stunned());
    Run(6);
    EXPECT_FALSE(monster.Stunned());
    // The two later hits make up 2 * once, and the two wounds must add the other 2 * once. If the
    // second wound replaced the first, the total would fall clearly short of the tolerance.
    EXPECT_NEAR(Lost(monster), 4 * once, once / 10) << "both wounds";
}

TEST_F(AttackRiders, JumpFromMonsterToMonster)
{
    Monster* const monsters[] = {&Come(900), &Come(1100), &Come(1250), &Come(1400), &Come(2000)};
    Grant(R"({"effect_string": "attacks_ricochet,50", "count": 3})");
    Strike(*monsters[0], 100);
    Run(3, 0.05);
    std::vector<double> lost;
    for (const Monster* const monster : monsters)
        lost.push_back(Lost(*monster) / Lost(*monsters[0]));
    // The test doesn't fix which monster each jump picks, only the shares: the struck one loses 1,
    // three jumps halve that to 0.5, 0.25 and 0.125, and one monster stays unhurt.
    std::ranges::sort(lost, std::greater());
    EXPECT_EQ(lost, std::vector<double>({1, 0.5, 0.25, 0.125, 0}));
}

TEST_F(AttackRiders, StrikeAgain)
{
    Grant(R"({"effect_string": "single_hit_attacks_again,20", "priority": 9})");
    Grant(R"({"effect_string": "attack_hits_again,50", "priority": 1, "stun_length": 2})");
    Grant(R"({"effect_string": "attack_hits_again,100", "priority": 5})");
    // Restricted to another attack than the one begun below, so no share of 4 may turn up.
    Grant(R"({"effect_string": "attack_hits_again,300", "optional_attack_ids": [3002]})");
    Monster &first = Come(1200), &second = Come(1300);
    // Plays one attack by hand and returns the damage modifiers of the hits it repeats, in the
    // order they were queued.
    const auto repeated = [this](std::initializer_list<Monster*> hit, HitType how) {
        HeroAttackInstance& attack = BeginAttack();
        StartParams params;
        hero.OnAttackStarted(attack, params);
        for (Monster* const monster : hit)
            attack.DamageMonsterTarget(&monster->TargetReference(), 10, 1, {.Hit = how});
        const auto sequence = New<AttackFrameSequence>(Json());
        // Empties the source first, so whatever GetNewTargets returns was added by the finished
        // sequence.
        attack.TargetSource()->ClearTargets();
        attack.AnimationSequenceFinished(*sequence);
        attack.AnimationSequenceFinished(*sequence); // the repeated hits aren't repeated
        std::vector<double> shares;
        for (const Ref<TargetInfo>& target : attack.TargetSource()->GetNewTargets()) {
            shares.push_back(double(target->DamageModifier));
            // Only the 50 percent rider has a stun_length, and its share of 1.5 identifies it.
            EXPECT_EQ(target->Stun.has_value(), shares.back() == 1.5);
        }
        hero.OnAttackEnded(attack);
        attack.FinishedUse();
        return shares;
    };
    using Shares = std::vector<double>;
    // Shares are 1 plus the percentage, ordered by falling priority and not by order of granting:
    // 20 at priority 9, 100 at 5, 50 at 1.
    EXPECT_EQ(repeated({&first}, HitType::Direct), Shares({1.2, 2, 1.5}));
    // Two targets rule out the single-hit rider; the others repeat on both monsters before the
    // next rider has its turn.
    EXPECT_EQ(repeated({&first, &second}, HitType::Direct), Shares({2, 2, 1.5, 1.5}));
    EXPECT_EQ(repeated({&first}, HitType::AOE), Shares());
    EXPECT_EQ(repeated({}, HitType::Direct), Shares());
}

TEST_F(AttackRiders, AddUltimateDamageToBaseAttacks)
{
    Monster &atOnce = Come(1200), &later = Come(1300);
    // Returns the bonus in seconds of ultimate damage. The loss is read after the attack has
    // ended, so it covers a bonus paid with the hit as well as one paid at the end. With a hit of
    // 10, a loss of 3010 and ultimate damage of 1000, the result is (3010 - 10) / 1000 = 3.
    const auto strike = [this](Monster& monster, std::int32_t attackID) {
        HeroAttackInstance& attack = BeginAttack(attackID);
        Party().GetActiveCampaignData().ManuallySetBUD(attack, 1000);
        const double before = Lost(monster);
        Party().Events().FireHeroAttackStarted(hero, attack);
        const DamageResult result = attack.DamageMonsterTarget(&monster.TargetReference(), 10, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
        return (Lost(monster) - before - double(result.FinalAmount))
            / double(Party().GetActiveCampaignData().UltimateDamageDPS());
    };
    Effect& immediately = Grant(
        R"({"effect_string": "base_attack_deal_bonus_damage", "seconds_of_bud": 3, "immediately_after_damage": true})");
    EXPECT_NEAR(strike(atOnce, 3001), 3, 1e-6);
    EXPECT_NEAR(strike(atOnce, 3002), 0, 1e-6) << "an ultimate";
    // Must go before the next grant, or its 3 seconds would be added to the expected 2.
    immediately.UnApplyDestroy();
    Grant(R"({"effect_string": "base_attack_deal_bonus_damage", "seconds_of_bud": 2})");
    EXPECT_NEAR(strike(later, 3001), 2, 1e-6);
}

TEST_F(AttackRiders, BurnByUltimateDamage)
{
    Monster& monster = Come(1200);
    Blows blows;
    Party().Events().MonsterDamaged.Add(Bind<&Blows::Add>(&blows));
    // Builds the effect by hand because Grant would aim it at the hero, not the monster. Returns
    // the number of blows and resets it for the next call; the effect must have ended by itself
    // within the given time.
    const auto burn = [&](const char* text, double seconds) {
        const auto effect = New<Effect>(
            Party().Controller(), &hero, EffectDef::GetEffectDefFromJSONObject(*Json::Parse(text)), &monster);
        effect->SetOwner(&hero);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
        Run(seconds, 0.05);
        EXPECT_FALSE(effect->EffectActive());
        return std::exchange(blows.count, 0);
    };
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2"})", 0), 1);
    EXPECT_NEAR(Lost(monster), 2 * double(Party().GetActiveCampaignData().UltimateDamageDPS()), 1e-6);
    // Four ticks half a second apart fit into 1.6 seconds only if the first lands at once: 0, 0.5,
    // 1 and 1.5.
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2", "tick_rate": 0.5, "total_ticks": 4})", 1.6), 4);
    // A tick rate of zero gives a single blow, whatever total_ticks says.
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2", "tick_rate": 0, "total_ticks": 4})", 0), 1);
    EXPECT_EQ(
        burn(R"({"effect_string": "bud_dot,2", "for_time": 1.5, "stack_across_effects": true, "total_ticks": 9})", 2),
        1);
}

TEST_F(AttackRiders, CompanionsHelp)
{
    Come(1200);
    // The hero's attack never damages a target here, so all damage heard comes from the companion.
    // It is returned as a multiple of the hero's base attack damage; a second helper blow for the
    // repeated start would make it 1 instead of 0.5.
    const auto strike = [&](std::int32_t attackID) {
        Blows blows;
        Party().Events().MonsterDamaged.Add(Bind<&Blows::Add>(&blows));
        HeroAttackInstance& attack = BeginAttack(attackID);
        hero.Slot()->OnHeroAttackStarted(*hero.Slot(), attack);
        hero.Slot()->OnHeroAttackStarted(*hero.Slot(), attack); // it is busy already
        attack.FinishedUse();
        Run(5);
        return double(blows.damage / hero.AttackDamage(*hero.BaseAttack()));
    };
    Effect& own = Grant(
        R"({"effect_string": "attacking_companion,50", "attack_id": 3001, "optional_companion_graphic_id": 20001})");
    EXPECT_NEAR(strike(3001), 0.5, 1e-6);
    EXPECT_EQ(strike(3002), 0) << "an ultimate";
    FormationSlot& slot = *hero.Slot();
    // Emptying and refilling the slot must leave exactly one companion, neither lost nor doubled,
    // and it must still attack.
    slot.Init(nullptr);
    slot.Init(&hero);
    EXPECT_EQ(slot.CompanionGraphics().size(), 1u);
    EXPECT_NEAR(strike(3001), 0.5, 1e-6);
    own.UnApplyDestroy();
    EXPECT_TRUE(slot.CompanionGraphics().empty());
    // Without a graphic id the effect brings no companion of its own and relies on those already
    // in the slot.
    Grant(R"({"effect_string": "attacking_companion,50", "attack_id": 3001})");
    EXPECT_EQ(strike(3001), 0) << "the slot has none";
}

TEST_F(AttackRiders, HideCompanions)
{
    FormationCharacter& companion = hero.Slot()->AddCompanionGraphic();
    Effect& hidden = Grant(R"({"effect_string": "companion_override", "is_visible": false})");
    EXPECT_FALSE(companion.ShouldBeVisible() || companion.DefaultVisible);
    hidden.UnApplyDestroy();
    EXPECT_TRUE(companion.ShouldBeVisible() && companion.DefaultVisible);
    // The test added this companion itself, and the fixture withdraws only effects, so it has to
    // be removed here.
    hero.Slot()->RemoveCompanion(companion);
}

TEST_F(AttackRiders, ShowNumbers)
{
    // Keeps two failures apart: -10 means there isn't exactly one overlay, -1 that the overlay has
    // no frame set.
    const auto frame = [](const Hero& on) {
        const auto overlays = on.OverlayGraphics();
        return overlays.size() == 1 ? overlays.front()->Properties.Frame.value_or(-1) : -10;
    };
    Effect& few
        = Grant(R"({"effect_string": "anything,1", "attacks_remaining": 3, "attacks_remaining_graphic_id": 20003})");
    // Frames count from zero, so three attacks remaining show frame 2.
    EXPECT_EQ(frame(hero), 2);
    few.UnApplyDestroy();
    EXPECT_EQ(frame(hero), -10);

    Hero& other = GetHero(1002);
    // Built by hand since it targets the other hero's slot while the first hero is its source.
    const auto show = New<Effect>(Party().Controller(), &hero,
        EffectDef::GetEffectDefFromJSONObject(*Json::Parse(
            R"({"effect_string": "hero_dps_increase_mult_attack_speed_diff,1", "active_graphic_id": 20003, "time_diff_per_frame": 0.5})")),
        other.Slot());
    show->CheckRequirementsAndApply();
    granted.push_back(show);
    hero.BaseAttack()->SetCooldownTime(2);
    other.BaseAttack()->SetCooldownTime(4.2f);
    Party().Events().FireHeroAttackTimeChanged(hero, hero.BaseAttack());
    // The difference of 4.2 - 2 = 2.2 seconds, at 0.5 per frame, gives 4.4 and so frame 4.
    EXPECT_EQ(frame(other), 4);
    hero.BaseAttack()->SetCooldownTime(5);
    Party().Events().FireHeroAttackTimeChanged(hero, hero.BaseAttack());
    // Now the source is the slower one; the negative difference stops at frame 0.
    EXPECT_EQ(frame(other), 0);
    other.Slot()->Init(nullptr);
    EXPECT_EQ(frame(other), -10);
}

TEST_F(AttackRiders, LimitLuck)
{
    auto& pity = HandlerOf<ChancePityTimerHandler>(Grant(R"({"effect_string": "anything,1", "chance_pity_timer": 3})"));
    std::string forced;
    // Each '-' is a failed roll and each '!' a success forced by the timer. The third miss in a
    // row is forced and starts the count afresh. The lucky roll uses up no try, or the last miss
    // would be forced too.
    for (const char roll : std::string("---+--"))
        forced += pity.CheckPityTimerAndDecrement(roll == '+') ? '!' : '.';
    EXPECT_EQ(forced, "..!...");

    auto& cooldown
        = HandlerOf<CooldownSourceHeroHandler>(Grant(R"({"effect_string": "anything,1", "source_hero_cooldown": 5})"));
    Run(3);
    // The cooldown already runs from the moment of granting. This refusal doesn't restart it, or
    // the next check, only 3 seconds later, would fail.
    EXPECT_FALSE(cooldown.ShouldActivate());
    Run(3);
    EXPECT_TRUE(cooldown.ShouldActivate());
    // A granted request starts the cooldown again, so merely asking has a side effect.
    EXPECT_FALSE(cooldown.ShouldActivate());
}
