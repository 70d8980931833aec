// Abilities that any definition may use.
#include "base/scoped.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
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
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/buff_effect_on_target_by_upgrade_id_handler.h"
#include "game/effects/generic/chance_pity_timer_handler.h"
#include "game/effects/generic/cooldown_source_hero_handler.h"
#include "game/effects/generic/damage_type_killed_monster_damage_mod_handler.h"
#include "game/effects/generic/duplicate_formation_abilities.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// Listens to MonsterDamaged and sums up what it hears, whichever monster was hit and whoever dealt
// the damage.
struct Blows : base::Object {
    std::int32_t count = 0;
    Quad damage;
    void Add(ActiveCampaignData&, Monster&, Quad dealt)
    {
        ++count;
        damage += dealt;
    }
};

// Puts effects written as JSON on heroes, slots or monsters and keeps them until the test is over.
// Tests drive attacks and events by hand, and mostly compare shares of damage or the presence of a
// key rather than fixed amounts.
struct UsualAbilities : HeroArena {
    UsualAbilities() : HeroArena("usual_abilities")
    {
        // Ultimates of these heroes are held back, so that none begins by itself and adds damage
        // to what a test measures.
        for (const std::int32_t id : {1001, 1002, 1003})
            GetHero(id).PauseAttacks(AttacksPausedFlags::Ultimate);
    }
    ~UsualAbilities() override
    {
        // Effects that a test has already destroyed are still in this list, so UnApplyDestroy is
        // called on them a second time here and has to bear it.
        for (const Ref<Effect>& effect : granted)
            effect->UnApplyDestroy();
        // BalanceTypesOfDamage writes its tallies into this record, so it is emptied rather than
        // left as it is.
        Party().ObjectiveHandler().AdventureSpecificData() = Json();
    }

    // Builds an effect from its definition, sets its owner and only then checks and applies it.
    // The text must be valid JSON, as the parsed result is used without a check. The reference
    // returned stays good while granted holds the effect, even when the vector grows, because it
    // refers to the effect and not to an element of the vector.
    Effect& Put(IEffectSource* source, IEffectOwner& on, std::string_view text, Hero* owner = nullptr)
    {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(text));
        granted.push_back(New<Effect>(Party().Controller(), source, def, &on));
        granted.back()->SetOwner(owner);
        granted.back()->CheckRequirementsAndApply();
        return *granted.back();
    }
    Effect& Grant(std::string_view text) { return Put(&hero, hero, text, &hero); }
    // Looks only at the first key the effect owns, which must exist and have an active handler of
    // type T, since neither is checked.
    template <class T>
    static T& HandlerOf(Effect& effect)
    {
        return *effect.AllOwnedEffectKeys().front()->GetActiveEffectKeyHandler<T>();
    }
    // Parents are included, so a key also counts when it reaches the owner through another
    // collection than its own.
    static bool Has(IEffectOwner& owner, Symbol key)
    {
        return owner.EffectKeys().HasEffect(key, ParentMode::IncludeParents);
    }
    bool Has(Symbol key) const { return Has(hero, key); }

    // Measured from full health, so it is the sum of all damage so far; tests that need a single
    // blow take the difference.
    static double Lost(const Monster& monster) { return double(monster.MaxHealth() - monster.Health()); }

    std::vector<Ref<Effect>> granted;
    FormationSlot& place{Place()};
};

}

TEST_F(UsualAbilities, HurtAndStunAfterTheHit)
{
    Monster& monster = Come({1200, 500});
    Hit(monster, 100);
    // One plain hit, measured before any effect is granted, serves as the unit for the rest of the
    // test.
    const double once = Lost(monster);
    Grant(R"({"effect_string": "add_damage_over_time,50", "time": 4})");
    Grant(R"({"effect_string": "attack_landed_frightens_enemy,2"})");
    Hit(monster, 100);
    Hit(monster, 100);
    EXPECT_TRUE(monster.Stunned());
    // Six seconds outlast both the stun of 2 and the wounds of 4, so all the damage has been dealt
    // when it is summed up.
    Run(6);
    EXPECT_FALSE(monster.Stunned());
    // Three hits make 3 units, and the last two each leave a wound worth half a hit: 3 + 2 * 0.5 =
    // 4. If the second wound replaced the first, the sum would fall short by more than the
    // tolerance of a tenth.
    EXPECT_NEAR(Lost(monster), 4 * once, once / 10) << "both wounds";
}

TEST_F(UsualAbilities, JumpFromMonsterToMonster)
{
    Monster* const monsters[]
        = {&Come({900, 500}), &Come({1100, 500}), &Come({1250, 500}), &Come({1400, 500}), &Come({2000, 500})};
    Grant(R"({"effect_string": "attacks_ricochet,50", "count": 3})");
    Hit(*monsters[0], 100);
    Run(3, 0.05);
    std::vector<double> lost;
    for (const Monster* const monster : monsters)
        lost.push_back(Lost(*monster) / Lost(*monsters[0]));
    // The order in which the monsters are reached doesn't matter, so only the sorted shares are
    // compared. The first hit and three jumps, each half as strong as the one before, give 1, 0.5,
    // 0.25 and 0.125, which leaves one of the five monsters unhurt.
    std::ranges::sort(lost, std::greater());
    EXPECT_EQ(lost, std::vector<double>({1, 0.5, 0.25, 0.125, 0}));
}

TEST_F(UsualAbilities, StrikeAgain)
{
    // The priorities are deliberately out of step with the order of granting, since the repeats
    // are expected from the highest priority to the lowest.
    Grant(R"({"effect_string": "single_hit_attacks_again,20", "priority": 9})");
    Grant(R"({"effect_string": "attack_hits_again,50", "priority": 1, "stun_length": 2})");
    Grant(R"({"effect_string": "attack_hits_again,100", "priority": 5})");
    Grant(R"({"effect_string": "attack_hits_again,300", "optional_attack_ids": [3002]})");
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    // Plays one attack by hand: it starts, hits the given monsters, ends its animation and returns
    // the damage modifiers of the targets that this has added. An empty result means that nothing
    // is repeated.
    const auto repeated = [this](std::initializer_list<Monster*> hit, HitType how) {
        HeroAttackInstance& attack = BeginAttack();
        StartParams params;
        hero.OnAttackStarted(attack, params);
        for (Monster* const monster : hit)
            attack.DamageMonsterTarget(&monster->TargetReference(), 10, 1, {.Hit = how});
        const auto sequence = New<AttackFrameSequence>(Json());
        // The targets of the attack itself are cleared first, so those found afterwards can only
        // come from the abilities.
        attack.TargetSource()->ClearTargets();
        attack.AnimationSequenceFinished(*sequence);
        attack.AnimationSequenceFinished(*sequence); // the repeated hits aren't repeated
        std::vector<double> shares;
        for (const Ref<TargetInfo>& target : attack.TargetSource()->GetNewTargets()) {
            shares.push_back(double(target->DamageModifier));
            // Only the ability of 50% has a stun length, so just the targets with a share of 1.5
            // carry a stun.
            EXPECT_EQ(target->Stun.has_value(), shares.back() == 1.5);
        }
        hero.OnAttackEnded(attack);
        attack.FinishedUse();
        return shares;
    };
    using Shares = std::vector<double>;
    // Priorities 9, 5 and 1 give 1 + 20%, 1 + 100% and 1 + 50%. The ability bound to attack 3002
    // would show as a share of 4, and it is absent.
    EXPECT_EQ(repeated({&first}, HitType::Direct), Shares({1.2, 2, 1.5}));
    // With two monsters hit, the single-hit ability drops out and the other two repeat on both.
    EXPECT_EQ(repeated({&first, &second}, HitType::Direct), Shares({2, 2, 1.5, 1.5}));
    EXPECT_EQ(repeated({&first}, HitType::AOE), Shares());
    EXPECT_EQ(repeated({}, HitType::Direct), Shares());
}

TEST_F(UsualAbilities, AddUltimateDamageToBaseAttacks)
{
    Monster &atOnce = Come({1200, 500}), &later = Come({1300, 500});
    // Returns the damage beyond the direct hit, in seconds of ultimate damage. The loss before the
    // strike is subtracted because the same monster is struck twice, and the hit's own FinalAmount
    // because only the bonus matters.
    const auto strike = [this](Monster& monster, std::int32_t attackID) {
        HeroAttackInstance& attack = BeginAttack(attackID);
        // A known value is set for each attack, so that the bonus has something to be reckoned
        // from and the division below isn't by zero.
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
    immediately.UnApplyDestroy();
    Grant(R"({"effect_string": "base_attack_deal_bonus_damage", "seconds_of_bud": 2})");
    // No time runs between the hit and the measurement, so even without immediately_after_damage
    // the bonus must have been dealt once the end of the attack has been told.
    EXPECT_NEAR(strike(later, 3001), 2, 1e-6);
}

TEST_F(UsualAbilities, BurnByUltimateDamage)
{
    Monster& monster = Come({1200, 500});
    Blows blows;
    Party().Events().MonsterDamaged.Add(Bind<&Blows::Add>(&blows));
    // Puts a burn on the monster, lets it run and returns the number of blows, setting the count
    // back to zero for the next call. Each burn has to have finished by itself within the given
    // time.
    const auto burn = [&](const char* text, double seconds) {
        Effect& effect = Put(&hero, monster, text, &hero);
        effect.RemoveOnFinish();
        Run(seconds, 0.05);
        EXPECT_FALSE(effect.EffectActive());
        return std::exchange(blows.count, 0);
    };
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2"})", 0), 1);
    EXPECT_NEAR(Lost(monster), 2 * double(Party().GetActiveCampaignData().UltimateDamageDPS()), 1e-6);
    // Four ticks half a second apart fit into 1.6 seconds only if the first comes almost at once:
    // about 0, 0.5, 1 and 1.5.
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2", "tick_rate": 0.5, "total_ticks": 4})", 1.6), 4);
    // A tick rate of zero gives one blow at once, not four and not an endless row of them.
    EXPECT_EQ(burn(R"({"effect_string": "bud_dot,2", "tick_rate": 0, "total_ticks": 4})", 0), 1);
    // Here for_time decides: a single blow comes within 2 seconds, although nine ticks are asked
    // for.
    EXPECT_EQ(
        burn(R"({"effect_string": "bud_dot,2", "for_time": 1.5, "stack_across_effects": true, "total_ticks": 9})", 2),
        1);
}

TEST_F(UsualAbilities, CompanionsHelp)
{
    Come({1200, 500});
    // Returns what was dealt after the start of an attack, as a share of the hero's base attack
    // damage. The attack itself hits nothing, so whatever is heard comes from the companion, and
    // five seconds leave it time to land its blow.
    const auto strike = [&](std::int32_t attackID) {
        Blows blows;
        Party().Events().MonsterDamaged.Add(Bind<&Blows::Add>(&blows));
        HeroAttackInstance& attack = BeginAttack(attackID);
        place.OnHeroAttackStarted(place, attack);
        place.OnHeroAttackStarted(place, attack); // the place is busy already
        attack.FinishedUse();
        Run(5);
        // The start was told twice, so a result of 0.5 and not 1 shows that the second one was
        // ignored.
        return double(blows.damage / hero.AttackDamage(*hero.BaseAttack()));
    };
    Effect& own = Grant(
        R"({"effect_string": "attacking_companion,50", "attack_id": 3001, "optional_companion_graphic_id": 20001})");
    EXPECT_NEAR(strike(3001), 0.5, 1e-6);
    EXPECT_EQ(strike(3002), 0) << "an ultimate";
    // Taking the hero out and putting him back must neither lose the companion nor add a second
    // one.
    place.Init(nullptr);
    place.Init(&hero);
    EXPECT_EQ(place.CompanionGraphics().size(), 1u);
    EXPECT_NEAR(strike(3001), 0.5, 1e-6);
    own.UnApplyDestroy();
    EXPECT_TRUE(place.CompanionGraphics().empty());
    // Without a graphic id the effect brings no companion of its own, and the one from before went
    // with its effect, so nobody is there to strike.
    Grant(R"({"effect_string": "attacking_companion,50", "attack_id": 3001})");
    EXPECT_EQ(strike(3001), 0) << "the slot has none";
}

TEST_F(UsualAbilities, HideCompanions)
{
    FormationCharacter& companion = place.AddCompanionGraphic();
    Effect& hidden = Grant(R"({"effect_string": "companion_override", "is_visible": false})");
    // Both are checked because the effect has to change the default as well as the present state,
    // and has to restore both when it ends.
    EXPECT_FALSE(companion.ShouldBeVisible() || companion.DefaultVisible);
    Party().Events().FireHeroSlotChanged(hero, nullptr, &place); // it is told after the effects have begun
    hidden.UnApplyDestroy();
    EXPECT_TRUE(companion.ShouldBeVisible() && companion.DefaultVisible);
    place.RemoveCompanion(companion);

    // The definition gets a companion only now, and the hero is seated anew to bring it out. It
    // appears after the effect has begun, and must be hidden all the same.
    hero.Def().CompanionGraphics = {{.GraphicId = 20002}};
    Grant(R"({"effect_string": "companion_override", "is_visible": false})");
    place.Init(nullptr);
    place.Init(&hero);
    EXPECT_FALSE(place.Companion()->ShouldBeVisible());
}

TEST_F(UsualAbilities, ShowNumbers)
{
    // The two negative results keep failures apart from real frames: -1 is an overlay without a
    // frame, and -10 means that there isn't exactly one overlay.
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
    Put(&hero, *other.Slot(), R"({"effect_string": "hero_dps_increase_mult_attack_speed_diff,1",
        "active_graphic_id": 20003, "time_diff_per_frame": 0.5})");
    hero.BaseAttack()->SetCooldownTime(2);
    other.BaseAttack()->SetCooldownTime(4.2f);
    Party().Events().FireHeroAttackTimeChanged(hero, hero.BaseAttack());
    // The other hero is slower by 4.2 - 2 = 2.2 seconds; at 0.5 per frame that is 4.4, cut down to
    // frame 4.
    EXPECT_EQ(frame(other), 4);
    hero.BaseAttack()->SetCooldownTime(5);
    Party().Events().FireHeroAttackTimeChanged(hero, hero.BaseAttack());
    // Now the difference is 4.2 - 5 = -0.8, and a negative one stays at frame 0.
    EXPECT_EQ(frame(other), 0);
    other.Slot()->Init(nullptr);
    // The effect sits on the slot, so a hero who leaves it loses the overlay.
    EXPECT_EQ(frame(other), -10);
}

TEST_F(UsualAbilities, LimitLuck)
{
    auto& pity = HandlerOf<ChancePityTimerHandler>(Grant(R"({"effect_string": "anything,1", "chance_pity_timer": 3})"));
    std::string forced;
    // A plus is a lucky roll and a minus an unlucky one; an exclamation mark is written where the
    // timer forces luck. The third miss in a row is forced, and the lucky roll after it starts the
    // count again, so the last two misses aren't enough.
    for (const char roll : std::string("---+--"))
        forced += pity.CheckPityTimerAndDecrement(roll == '+') ? '!' : '.';
    EXPECT_EQ(forced, "..!...");

    auto& cooldown
        = HandlerOf<CooldownSourceHeroHandler>(Grant(R"({"effect_string": "anything,1", "source_hero_cooldown": 5})"));
    Run(3);
    EXPECT_FALSE(cooldown.ShouldActivate());
    Run(3);
    EXPECT_TRUE(cooldown.ShouldActivate());
    // Asking is not free of effect: a true answer starts the cooldown again, so the very next
    // question gets false.
    EXPECT_FALSE(cooldown.ShouldActivate());
}

TEST_F(UsualAbilities, RestAfterHealing)
{
    Effect& angry = Grant(R"({"effect_string": "apply_effect_if_not_healed_shielded_for_time,30", "time": 4,
        "applied_effect_string": "anger,1"})");
    // Reads the applied effect's amount on the hero, or 0 while it isn't there, so one number
    // tells both whether it is on and how strong it is.
    const auto amount = [this] {
        EffectKey* const key
            = hero.EffectKeys().GetEffectsByKey("anger"_sym, ParentMode::DontIncludeParents).FirstOrDefault();
        return key ? double(key->GetDefaultComputedAmount()) : 0;
    };
    // The applied effect takes the 30 of the effect that brings it, not the 1 in its own text, and
    // it follows later changes of that amount.
    EXPECT_EQ(amount(), 30);
    angry.BaseEffectKey().SetEffectAmount(40);
    EXPECT_EQ(amount(), 40);
    Party().Events().FireHeroHealed(GetHero(1002), 1, 1);
    // Healing somebody else doesn't interrupt it.
    EXPECT_EQ(amount(), 40);
    Party().Events().FireHeroHealed(hero, 1, 1);
    Run(3);
    Party().Events().FireHeroGaveTemporaryHP(&hero, hero, 1);
    Run(3);
    // Six seconds have passed since the healing but only three since the temporary health, so that
    // must have started the wait of four again. Two more make five, and the effect returns with
    // its changed amount of 40.
    EXPECT_EQ(amount(), 0);
    Run(2);
    EXPECT_EQ(amount(), 40);
    angry.UnApplyDestroy();
    EXPECT_EQ(amount(), 0);
}

TEST_F(UsualAbilities, FollowStacks)
{
    Effect& growing = Grant(R"({"effect_keys": [{"effect_string": "apply_effects_at_stacks", "manual_stacking": true,
        "stacks_on_trigger": "never", "apply_effect_stack_amounts": [1, 5]},
        {"effect_string": "first,1", "apply_manually": true}, {"effect_string": "second,1"}]})");
    std::string seen;
    // The amounts 1 and 5 belong to the two keys that follow, in order. With 0 stacks none is on,
    // with 3 the first, with 5 both, and going down to 2 takes the second off again.
    for (const int stacks : {0, 3, 5, 2}) {
        growing.BaseEffectKey().Stacks()->SetStackCount(stacks);
        seen += std::to_string(Has("first"_sym) + Has("second"_sym));
    }
    EXPECT_EQ(seen, "0121");
    growing.UnApplyDestroy();
    // The first key was still on at 2 stacks, so it is the end of the effect that removes it.
    EXPECT_FALSE(Has("first"_sym));
}

TEST_F(UsualAbilities, FindRandomMonsters)
{
    Monster* const monsters[]
        = {&Come({1200, 500}, 1000), &Come({1200, 500}, 1000), &Come({1200, 500}, 1000), &Come({1200, 500}, 1000)};
    // Which monsters are chosen is left to chance, so only their number is compared. Four are
    // there, more than are ever asked for, and a count of 2 or 3 is therefore not just all of
    // them.
    const auto marked
        = [&] { return std::ranges::count_if(monsters, [](Monster* one) { return Has(*one, "mark"_sym); }); };
    constexpr const char* marks
        = R"({"effect_string": "effect_to_random_monsters", "count": 2, "apply_effect": {"effect_string": "mark,1"}})";
    Effect& two = Grant(marks);
    EXPECT_EQ(marked(), 2);
    two.UnApplyDestroy();
    EXPECT_EQ(marked(), 0);
    // The addition is granted before the effect it enlarges, whose count then becomes 2 + 1 = 3.
    Grant(R"({"effect_string": "effect_to_random_monsters_add_count,1"})");
    Grant(marks);
    EXPECT_EQ(marked(), 3);
}

TEST_F(UsualAbilities, HurryWhileAMonsterLives)
{
    // The second key targets all heroes, to show that the first doesn't borrow its targets.
    Grant(R"({"effect_keys": [{"effect_string": "attack_speed_increase_while_monster_active", "monster_ids": [2002]},
        {"effect_string": "anything,1", "targets": ["all"]}]})");
    // Each change gets a moment of battle before it is looked at, as the effect needn't notice a
    // monster's coming or going at once.
    Run(0.2);
    EXPECT_FALSE(Has("attack_speed_mult"_sym));
    const Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(2002);
    Monster& monster = *GetArea().ActivateMonster(def, nullptr, {1200, 500}, true);
    Run(0.2);
    EXPECT_TRUE(Has("attack_speed_mult"_sym));
    EXPECT_FALSE(Has(GetHero(1002), "attack_speed_mult"_sym)) << "the target of another key";
    GetArea().DeactivateMonster(monster);
    Run(0.2);
    EXPECT_FALSE(Has("attack_speed_mult"_sym));
}

TEST_F(UsualAbilities, TellOthers)
{
    struct Listener : base::Object {
        std::string heard;
        void Hear(ActiveCampaignData&, Symbol name, std::int32_t count) { heard += base::Concat(name, count, " "); }
    } listener;
    Party().Events().BroadcastStacks.Add(Bind<&Listener::Hear>(&listener));
    Grant(R"({"effect_string": "broadcast_on_trigger", "broadcast_name": "kills", "trigger_name": "monster_killed"})");
    // Index 1 is the second key of the same effect. Its stacks are set by hand and never grow on a
    // trigger, so the broadcast must carry exactly 7.
    Grant(
        R"({"effect_keys": [{"effect_string": "broadcast_stacks_trigger", "stacks_index": 1, "broadcast_name": "stacks",
        "trigger_name": "monster_killed"}, {"effect_string": "counted,1", "manual_stacking": true, "stacks_on_trigger": "never"}]})")
        .GetEffectKeyAtIndex(1)
        ->Stacks()
        ->SetStackCount(7);
    // This effect has a single key, so index 5 points at none, and the kill must bring no
    // broadcast from it.
    Grant(R"({"effect_string": "broadcast_stacks_trigger", "stacks_index": 5, "trigger_name": "monster_killed"})");
    Come({1200, 500}, 1000).KillMonster({.ForceKillNow = true});
    Run(0.2);
    EXPECT_EQ(listener.heard, "kills1 stacks7 ");
}

TEST_F(UsualAbilities, BlockHeroes)
{
    // A block belongs to a game instance, so each hero is asked about the one he is in.
    const auto blocked = [](const Hero& one) { return one.IsBlocked(one.ActiveGameInstanceId); };
    Effect& all = Grant(R"({"effect_string": "block_hero", "targets": ["all"]})");
    EXPECT_TRUE(blocked(hero) && blocked(GetHero(1002)));
    all.UnApplyDestroy();
    EXPECT_FALSE(blocked(hero) || blocked(GetHero(1002)));
}

TEST_F(UsualAbilities, DrainBlood)
{
    Monster &monster = Come({1200, 500}, 1000), &sibling = Come({1200, 500}, 1000);
    Put(&monster, monster, R"({"effect_string": "blood_drain"})");
    HeroAttackInstance& attack = BeginAttack();
    // The blood drain lies on one monster while the hits go to its sibling, and telling of two
    // hits must still leave just one overlay.
    Party().Events().FireAttemptingMonsterHit(hero, sibling, attack, 1);
    Party().Events().FireAttemptingMonsterHit(hero, sibling, attack, 1);
    attack.FinishedUse();
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);
    const auto bleeds = [this](double seconds) {
        // Emptying the log first leaves only the events of the seconds that follow.
        TakeLog();
        Run(seconds);
        const std::string log = TakeLog();
        EXPECT_EQ(log.find("Ivo loses"), log.npos);
        return log.find("Marta loses 5") != log.npos;
    };
    EXPECT_FALSE(bleeds(4.8));
    // The first loss thus falls between 4.8 and 5.2 seconds after the checks begin.
    EXPECT_TRUE(bleeds(0.4));
    sibling.KillMonster({.ForceKillNow = true});
    Run(0.2);
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    // Six seconds are longer than the time to the first loss, so silence means that the death of
    // the sibling has stopped the bleeding.
    EXPECT_FALSE(bleeds(6));
}

TEST_F(UsualAbilities, TakeAHeroAway)
{
    Monster& monster = Come({1200, 500}, 1000);
    for (const bool alive : {true, false}) {
        Effect& snatcher = Put(&monster, monster,
            base::Concat(R"({"effect_string": "body_snatcher", "return_alive": )", alive ? "true" : "false", "}"));
        const auto isAway = [this](std::int32_t id) { return GetHero(id).Benched(); };
        // The test doesn't fix who is taken, so it looks for the hero on the bench. If it is
        // neither of the first two, 1003 is assumed, and the next check proves it.
        Hero& taken = GetHero(isAway(1001) ? 1001 : isAway(1002) ? 1002 : 1003);
        EXPECT_TRUE(taken.Benched() && taken.IsBlocked(&Party()));
        // Two of the three remain in the formation. That holds in the second round too, since the
        // hero taken in the first has come back alive.
        EXPECT_EQ(Party().Controller()->GetFormation().GetHeroes().size(), 2u);
        snatcher.UnApplyDestroy();
        EXPECT_FALSE(taken.Benched() || taken.IsBlocked(&Party()));
        EXPECT_EQ(taken.Alive(), alive);
    }
}

TEST_F(UsualAbilities, KeepAHeroInAGem)
{
    Monster &boss = Come({1200, 500}, 1000), &other = Come({1200, 500}, 1000);
    constexpr const char* prison
        = R"({"effect_string": "kruv_imprisonment", "gem_graphic_id": 20003, "hero_scale_percent": 0.5,
        "remove_when_owner_passes_health_percent": 0.5})";
    const auto hurt
        = [](Monster& monster, Quad damage) { monster.DamageMonster(damage, MonsterDamageCategory::Other, nullptr); };
    // Fast rendering is off until the test ends, for the sake of isWhite, which counts the live
    // effects on the hero's graphic.
    const base::Scoped drawn(engine::Drawable::GlobalSettings().FastRenderMode, false);
    const auto isWhite = [this] { return place.HeroGraphic().NumLiveEffects() > 0; };
    Effect& first = Put(&boss, hero, prison);
    EXPECT_TRUE(place.Locked() && Has("disable_hero_properties"_sym) && isWhite());
    EXPECT_EQ(hero.GetScaleMod(), 0.5f);
    hurt(boss, 400);
    // The boss has 600 of 1000 health left, still above the limit of 0.5; the next 200 bring it to
    // 400, and the hero is free at once.
    EXPECT_TRUE(first.EffectActive());
    hurt(boss, 200);
    EXPECT_FALSE(first.EffectActive() || place.Locked() || Has("disable_hero_properties"_sym));
    EXPECT_EQ(hero.GetScaleMod(), 1);
    Run(0.2);
    EXPECT_FALSE(isWhite()) << "he had hardly begun to shrink";

    Effect& second = Put(&boss, hero, prison);
    hurt(boss, 100);
    EXPECT_TRUE(second.EffectActive()) << "it was below the limit before";
    // The second imprisonment ends when the other monster leaves the area, though the boss is
    // still there with 300 health.
    GetArea().DeactivateMonster(other);
    EXPECT_FALSE(second.EffectActive());
}

TEST_F(UsualAbilities, BalanceTypesOfDamage)
{
    // The melee type has an effect for each direction, magic only one for increase and ranged none
    // at all, so tallies without an effect are covered too.
    constexpr const char* contest = R"({"effect_string": "damage_type_killed_monster_damage_mod",
        "increase_effects": {"melee": {"effect_string": "more_melee,1", "manual_stacking": true, "stacks_on_trigger": "never"},
            "magic": {"effect_string": "more_magic,1", "manual_stacking": true, "stacks_on_trigger": "never"}},
        "decrease_effects": {"melee": {"effect_string": "less_melee,1", "manual_stacking": true, "stacks_on_trigger": "never"}}})";
    Json& saved = Party().ObjectiveHandler().AdventureSpecificData();
    // An entry that is no type of damage is already in the saved data, and it must come through
    // untouched.
    saved.Set("dict_str_int"_sym, *Json::Parse(R"({"Ivo": 6})"));
    // The key must be there even when it has no stacks, because the first one found is used
    // without a check.
    const auto stacks = [this](Symbol key) {
        return hero.EffectKeys()
            .GetEffectsByKey(key, ParentMode::IncludeParents)
            .FirstOrDefault()
            ->ParentEffectKeyHandler()
            .GetStackCount();
    };
    const auto text = [](Effect& effect) {
        return effect.BaseEffectKey()
            .GetActiveEffectKeyHandler<DamageTypeKilledMonsterDamageModHandler>()
            ->GetEffectDescription();
    };
    Effect& effect = Grant(contest);
    Monster& monster = Come({1200, 500}, 1000);
    // A kill with 3001 takes 2 from melee and gives 1 to each other type, while 3002 changes
    // nothing. Melee, ranged and magic go from -2, 1, 1 to -4, 2, 2, stay there, and end at -6, 3,
    // 3.
    for (const std::int32_t attack : {3001, 3001, 3002, 3001})
        Party().Events().FireMonsterKilledPreDeactivate(
            monster, {.Hero = &hero, .ActiveChainedAttack = hero.OwnAttack(attack)}, 1);
    EXPECT_EQ(stacks("less_melee"_sym), 6);
    EXPECT_EQ(stacks("more_melee"_sym), 0);
    EXPECT_EQ(stacks("more_magic"_sym), 3);
    EXPECT_EQ(text(effect), "Melee: Decreased by 6%\nRanged: Increased by 3%\nMagic: Increased by 3%");
    EXPECT_EQ(saved["dict_str_int"_sym], *Json::Parse(R"({"Ivo": 6, "melee": -6, "ranged": 3, "magic": 3})"));
    const std::string before = text(effect);
    effect.UnApplyDestroy();
    // A new effect from the same definition starts from the saved tallies, so the description is
    // the same although the first effect is gone.
    EXPECT_EQ(text(Grant(contest)), before);
}

TEST_F(UsualAbilities, RaiseWhatOthersDo)
{
    Effect& other = Grant(R"({"effect_string": "strength,40", "targets": ["all"]})");
    // The least and the most of the amounts show in one comparison that somebody is raised and
    // somebody else is not.
    const auto amounts = [&other] {
        std::vector<double> all;
        for (const EffectKey* const key : other.AllOwnedEffectKeys())
            all.push_back(double(key->GetDefaultComputedAmount()));
        const auto [least, most] = std::ranges::minmax(all);
        return std::pair(least, most);
    };
    Effect& raise = Put(&hero, place, R"({"effect_string": "buff_effect_on_target_by_upgrade_id,25"})");
    auto& handler = *raise.BaseEffectKey().GetActiveEffectKeyHandler<BuffEffectOnTargetByUpgradeIdHandler>();
    handler.AddTargetEffect(other);
    // Adding the same effect twice must count once: 40 * 1.25 = 50, where a second raise would
    // give at least 60.
    handler.AddTargetEffect(other);
    EXPECT_EQ(amounts(), std::pair(40., 50.));
    raise.UnApplyDestroy();
    EXPECT_EQ(amounts(), std::pair(40., 40.));
}

TEST_F(UsualAbilities, CopyFormationAbilities)
{
    Hero& other = GetHero(1002);
    const auto strengths = [this] {
        std::vector<double> amounts;
        for (const EffectKey* const key : hero.EffectKeys().GetEffectsByKey("strength"_sym, ParentMode::IncludeParents))
            amounts.push_back(double(key->GetDefaultComputedAmount()));
        std::ranges::sort(amounts);
        return amounts;
    };
    // The ability targets the others, so the hero has it from 1002 in full, and the copy adds his
    // own at half strength.
    constexpr const char* ability = R"({"effect_keys": [{"effect_string": "strength,40", "targets": ["other"]}]})";
    Effect& parent = Grant(R"({"effect_string": "anything,1"})");
    granted.push_back(Apply(other, *Json::Parse(ability)));
    // Without an active formation ability there would be nothing to copy, and the checks below
    // would say nothing about copying.
    ASSERT_FALSE(other.ActiveFormationAbilities().IsEmpty());
    const auto copies = New<DuplicateFormationAbilities>();
    copies->Setup(parent);
    copies->Init(*parent.AllOwnedEffectKeys().front(), hero, hero, *other.Slot(), 50);
    copies->Add();
    EXPECT_EQ(strengths(), std::vector({20., 40.}));
    granted.push_back(Apply(other, *Json::Parse(ability)));
    // The copies follow what the other hero has: a second ability adds its 40 and a copy of 20
    // without another call to Add, and both go when it is destroyed.
    EXPECT_EQ(strengths(), std::vector({20., 20., 40., 40.}));
    granted.back()->UnApplyDestroy();
    EXPECT_EQ(strengths(), std::vector({20., 40.}));
    other.Slot()->Init(nullptr);
    Run(0.2);
    // Once 1002 has left his slot, the originals and the copies are all gone, even before Remove
    // is called.
    EXPECT_EQ(strengths(), std::vector<double>());
    copies->Remove();
}

TEST_F(UsualAbilities, StandInTheSameOrderAfterTheirHeroHasReturned)
{
    Hero& other = GetHero(1002);
    // The slot is remembered before it is emptied, so that the hero can return to the same one.
    FormationSlot* const home = other.Slot();
    constexpr const char* ability = R"({"effect_keys": [{"effect_string": "strength,40", "targets": ["other"]}]})";
    for (int i = 0; i < 3; ++i)
        granted.push_back(Apply(other, *Json::Parse(ability)));
    const auto abilities = [&other] {
        std::vector<Effect*> active;
        for (Effect* const effect : other.ActiveFormationAbilities())
            active.push_back(effect);
        return active;
    };
    // The three abilities have the same text, so pointers are compared: the same effects must come
    // back, each in its old place.
    const std::vector<Effect*> before = abilities();
    home->Init(nullptr);
    Run(0.2);
    EXPECT_TRUE(abilities().empty());
    home->Init(&other);
    Run(0.2);
    EXPECT_EQ(abilities(), before);
}

TEST_F(UsualAbilities, SendZerglings)
{
    // The other two heroes leave, so that the one who is checked is the only one left to be
    // bitten.
    for (const std::int32_t id : {1002, 1003})
        GetHero(id).Slot()->Init(nullptr);
    Grant(R"({"effect_string": "kitty_zerg_rush", "spawn_rate": 0.5, "move_time": 2,
        "impact_effects": ["bite,1", {"effect_string": "poison,1"}]})");
    // The first one sets out after 0.5 seconds and runs for 2, so it arrives at 2.5: not yet at
    // 2.3, but certainly by 2.7.
    Run(2.3, 0.05);
    EXPECT_FALSE(Has("bite"_sym));
    Run(0.4, 0.05);
    EXPECT_TRUE(Has("bite"_sym) && Has("poison"_sym));
}

namespace
{

// A battle with one hero and an escort in slot 4, which comes from the adventure's definition.
// That has to be defined before Begin, and the long spawn time keeps other monsters from appearing
// during the test.
struct Lesson : BattleParty {
    Lesson()
    {
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "adventure_defines": [{"id": 9001, "game_changes": [{"type": "slot_escort", "slot_id": 4, "graphic": 20001, "hp": 50}]}]})");
        UseLongFigures();
        Begin({.heroes = {{.id = 1001, .level = 5}}});
    }
    Area& GetArea() const { return Party().Controller()->GetArea(); }
};

}

TEST_F(Lesson, IsTheFirstMonster)
{
    const auto escort = [this]() -> Hero* {
        for (Hero* const one : Party().Controller()->GetFormation().GetHeroes())
            if (one->IsEscort())
                return one;
        return nullptr;
    };
    ASSERT_TRUE(escort());
    const Ref<Effect> lessons = Apply(GetHero(1001),
        *Json::Parse(R"({"effect_string": "a_lesson_in_classes", "applied_effect": {"effect_string": "learned,1"}})"));
    // The key has to be on the campaign even while no monster is there, since it is used without a
    // check; only the name in its data may be absent.
    const auto name = [this] {
        return Party()
            .GetActiveCampaignData()
            .EffectKeys()
            .GetEffectsByKey("learned"_sym, ParentMode::DontIncludeParents)
            .FirstOrDefault()
            ->Data()["monster_has_name"_sym]
            .As<std::string>()
            .value_or("");
    };
    EXPECT_EQ(name(), "Text Not Found");
    const std::int32_t own = escort()->HeroGraphic();
    for (const std::int32_t id : {2001, 2002})
        GetArea()
            .ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(id), nullptr, {1200, 500}, true)
            ->DoneTransitioning();
    EXPECT_EQ(name(), "Crab");
    // The name changes at once, but the escort's graphic only after some time has run, and it goes
    // back as soon as the effect is destroyed.
    EXPECT_EQ(escort()->HeroGraphic(), own);
    Run(1);
    EXPECT_EQ(escort()->HeroGraphic(), 20002);
    lessons->UnApplyDestroy();
    EXPECT_EQ(escort()->HeroGraphic(), own);
}
