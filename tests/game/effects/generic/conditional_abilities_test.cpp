// Abilities that act while something is so, or when something happens.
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
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/buff_effect_on_target_by_upgrade_id_handler.h"
#include "game/effects/generic/damage_type_killed_monster_damage_mod_handler.h"
#include "game/effects/generic/duplicate_formation_abilities.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// The tests start with two heroes of level 5 whose attacks are paused, so that hits, kills and
// heals come from the test itself. Effects made by Put and Grant stay in `granted`, and the
// destructor undoes them while the party still stands.
struct ConditionalAbilities : BattleParty {
    Hero& Prepare()
    {
        // Has to come before Begin, which starts the adventure. The large spawn time keeps the
        // area's own arrivals out of tests that last a few seconds.
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
        for (const std::int32_t id : {1001, 1002})
            GetHero(id).PauseAttacks(AttacksPausedFlags::All);
        Run(0.1);
        // This reaches just the monsters active at this moment; later ones are quieted in Come.
        for (const Ref<Monster>& monster : GetArea().ActiveMonsters())
            monster->SetPauseAttacks(true);
        return GetHero(1001);
    }
    ~ConditionalAbilities() override
    {
        // A test may have undone an effect already, as RestAfterHealing does, so this can be the
        // second call for the same one.
        for (const Ref<Effect>& effect : granted)
            effect->UnApplyDestroy();
        // BalanceTypesOfDamage keeps its counts in this data. Emptying it stops them from reaching
        // the next test.
        Party().ObjectiveHandler().AdventureSpecificData() = Json();
    }

    Area& GetArea() const { return Party().Controller()->GetArea(); }
    // One that doesn't attack.
    Monster& Come(std::int32_t id = 2001)
    {
        const Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(id);
        // A full health of 1000 makes damage easy to read as a share: a hit of 400 takes 40
        // percent.
        def->HealthRanges.front().MaxHealth = 1000;
        def->HealthRanges.front().DontOverrideMaxHealth = true;
        def->StaticMonster = true;
        def->StaticPosition = Vector2{1200, 500};
        Monster& monster = *GetArea().ActivateMonster(def, nullptr, *def->StaticPosition, true);
        // Ends the arrival at once, so a test can hit or mark the monster without running time
        // first.
        monster.DoneTransitioning();
        monster.SetPauseAttacks(true);
        return monster;
    }
    // Keeps source and owner apart, so a monster can be the source of an effect that sits on a
    // hero, as in KeepAHeroInAGem. The returned reference stays good while `granted` grows, since
    // the vector moves the Refs and not the effects.
    Effect& Put(IEffectSource& source, IEffectOwner& on, std::string_view text)
    {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(text));
        granted.push_back(New<Effect>(Party().Controller(), &source, def, &on));
        granted.back()->CheckRequirementsAndApply();
        return *granted.back();
    }
    Effect& Grant(const char* text)
    {
        granted.push_back(Apply(hero, *Json::Parse(text)));
        return *granted.back();
    }
    static bool Has(IEffectOwner& owner, Symbol key)
    {
        return owner.EffectKeys().HasEffect(key, ParentMode::IncludeParents);
    }
    bool Has(Symbol key) const { return Has(hero, key); }

    std::vector<Ref<Effect>> granted;
    // Its initialiser starts the party. Members are built after the base and before the test body,
    // so a test finds the battle already running.
    Hero& hero{Prepare()};
};

}

TEST_F(ConditionalAbilities, RestAfterHealing)
{
    // The applied key takes its amount from the 30 here, not from the 1 in its own text.
    Effect& angry = Grant(R"({"effect_string": "apply_effect_if_not_healed_shielded_for_time,30", "time": 4,
        "applied_effect_string": "anger,1"})");
    const auto amount = [this] {
        // A key that isn't there reads as 0, so one number tells both whether the anger is on and
        // how strong it is.
        EffectKey* const key
            = hero.EffectKeys().GetEffectsByKey("anger"_sym, ParentMode::DontIncludeParents).FirstOrDefault();
        return key ? double(key->GetDefaultComputedAmount()) : 0;
    };
    EXPECT_EQ(amount(), 30);
    // The new amount has to reach the key that is already applied, with no fresh wait.
    angry.BaseEffectKey().SetEffectAmount(40);
    EXPECT_EQ(amount(), 40);
    // Healing somebody else doesn't disturb the anger of this hero.
    Party().Events().FireHeroHealed(GetHero(1002), 1, 1);
    EXPECT_EQ(amount(), 40);
    // The heal starts the wait of 4 and the shield, 3 seconds later, starts it again. After 6
    // seconds only 3 have passed since the shield, so the amount is 0; 2 more make 5, and the
    // anger is back with the 40 set earlier.
    Party().Events().FireHeroHealed(hero, 1, 1);
    Run(3);
    Party().Events().FireHeroGaveTemporaryHP(&hero, hero, 1);
    Run(3);
    EXPECT_EQ(amount(), 0);
    Run(2);
    EXPECT_EQ(amount(), 40);
    angry.UnApplyDestroy();
    EXPECT_EQ(amount(), 0);
}

TEST_F(ConditionalAbilities, FollowStacks)
{
    // The amounts 1 and 5 belong in order to the two keys that follow, which are marked as applied
    // manually so that they wait for the first key to switch them on.
    Effect& growing = Grant(R"({"effect_keys": [{"effect_string": "apply_effects_at_stacks", "manual_stacking": true,
        "stacks_on_trigger": "never", "apply_effect_stack_amounts": [1, 5]},
        {"effect_string": "first,1", "apply_manually": true}, {"effect_string": "second,1", "apply_manually": true}]})");
    std::string seen;
    for (const int stacks : {0, 3, 5, 2}) {
        growing.BaseEffectKey().Stacks()->SetStackCount(stacks);
        // Adds the two answers, so the digit is the number of keys in force. 0 stacks give none, 3
        // pass the first limit, 5 meet the second exactly, and going down to 2 takes the second
        // key back.
        seen += std::to_string(Has("first"_sym) + Has("second"_sym));
    }
    EXPECT_EQ(seen, "0121");
    growing.UnApplyDestroy();
    EXPECT_FALSE(Has("first"_sym));
}

TEST_F(ConditionalAbilities, FindRandomMonsters)
{
    // Four monsters are more than the effect may mark, so the count is what limits it and not the
    // number of targets.
    Monster* const monsters[] = {&Come(), &Come(), &Come(), &Come()};
    const auto marked
        = [&] { return std::ranges::count_if(monsters, [](Monster* one) { return Has(*one, "mark"_sym); }); };
    constexpr const char* marks
        = R"({"effect_string": "effect_to_random_monsters", "count": 2, "apply_effect": {"effect_string": "mark,1"}})";
    Effect& two = Grant(marks);
    EXPECT_EQ(marked(), 2);
    two.UnApplyDestroy();
    EXPECT_EQ(marked(), 0);
    // Raises the count of another effect from 2 to 3, leaving one of the four monsters unmarked.
    // It is in place before the marks are granted.
    Grant(R"({"effect_string": "effect_to_random_monsters_add_count,1"})");
    Grant(marks);
    EXPECT_EQ(marked(), 3);
}

TEST_F(ConditionalAbilities, HurryWhileAMonsterLives)
{
    Grant(R"({"effect_string": "attack_speed_increase_while_monster_active", "monster_ids": [2002]})");
    // The short runs here and below give the ability a pass in which to notice who is in the area.
    Run(0.2);
    EXPECT_FALSE(Has("attack_speed_mult"_sym));
    Monster& monster = Come(2002);
    Run(0.2);
    EXPECT_TRUE(Has("attack_speed_mult"_sym));
    GetArea().DeactivateMonster(monster, true, false, true);
    Run(0.2);
    EXPECT_FALSE(Has("attack_speed_mult"_sym));
}

TEST_F(ConditionalAbilities, TellOthers)
{
    // Writes down name and count of each broadcast in the order of arrival, so one comparison
    // covers content, order and the absence of extra calls.
    struct Listener : base::Object {
        std::string heard;
        void Hear(ActiveCampaignData&, Symbol name, std::int32_t count) { heard += base::Concat(name, count, " "); }
    } listener;
    Party().Events().BroadcastStacks.Add(Bind<&Listener::Hear>(&listener));
    Grant(R"({"effect_string": "broadcast_on_trigger", "broadcast_name": "kills", "trigger_name": "monster_killed"})");
    // `stacks_index` counts the keys of the same effect from 0, so 1 means `counted`. Its 7 stacks
    // are set by hand, and that number must be sent instead of the 1 that the plain broadcast
    // sends per kill.
    Grant(
        R"({"effect_keys": [{"effect_string": "broadcast_stacks_trigger", "stacks_index": 1, "broadcast_name": "stacks",
        "trigger_name": "monster_killed"}, {"effect_string": "counted,1", "manual_stacking": true, "stacks_on_trigger": "never"}]})")
        .GetEffectKeyAtIndex(1)
        ->Stacks()
        ->SetStackCount(7);
    // This effect has a single key, so index 5 points at nothing. It must stay silent at the kill,
    // and the expected text has no third entry.
    Grant(R"({"effect_string": "broadcast_stacks_trigger", "stacks_index": 5, "trigger_name": "monster_killed"})");
    Come().KillMonster(false, true, true);
    Run(0.2);
    EXPECT_EQ(listener.heard, "kills1 stacks7 ");
}

TEST_F(ConditionalAbilities, BlockHeroes)
{
    // A block is asked for by game instance, here the one the hero is active in.
    const auto blocked = [](const Hero& one) { return one.IsBlocked(one.ActiveGameInstanceId); };
    // With `all` the hero who carries the effect is blocked along with the other.
    Effect& all = Grant(R"({"effect_string": "block_hero", "targets": ["all"]})");
    EXPECT_TRUE(blocked(hero) && blocked(GetHero(1002)));
    all.UnApplyDestroy();
    EXPECT_FALSE(blocked(hero) || blocked(GetHero(1002)));
}

TEST_F(ConditionalAbilities, DrainBlood)
{
    // The ability sits on `monster`, while the hits below go to `sibling`, which carries no effect
    // of its own.
    Monster &monster = Come(), &sibling = Come();
    Put(monster, monster, R"({"effect_string": "blood_drain"})");
    HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
        *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.BaseAttack(), true);
    Party().Events().FireAttemptingMonsterHit(hero, sibling, attack, 1);
    Party().Events().FireAttemptingMonsterHit(hero, sibling, attack, 1);
    // One attack serves both hits, so it is given back only after the second.
    attack.FinishedUse();
    // Two hits still leave a single graphic on the hero.
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);
    // Empties the log first, so the answer covers just the seconds run here. It also checks in
    // each call that the loss doesn't strike Ivo.
    const auto bleeds = [this](double seconds) {
        TakeLog();
        Run(seconds);
        const std::string log = TakeLog();
        EXPECT_EQ(log.find("Ivo loses"), log.npos);
        return log.find("Marta loses 5") != log.npos;
    };
    // 4.8 seconds bring no loss, and 0.4 more cross the mark of 5 seconds, where 5 health go.
    EXPECT_FALSE(bleeds(4.8));
    EXPECT_TRUE(bleeds(0.4));
    sibling.KillMonster(false, true, true);
    Run(0.2);
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    // Six seconds are longer than one round of bleeding, so a drain that outlived the sibling
    // would show up here.
    EXPECT_FALSE(bleeds(6));
}

TEST_F(ConditionalAbilities, TakeAHeroAway)
{
    Monster& monster = Come();
    // The living return comes first, so the second pass again begins with two living heroes to
    // choose from.
    for (const bool alive : {true, false}) {
        Effect& snatcher = Put(monster, monster,
            base::Concat(R"({"effect_string": "body_snatcher", "return_alive": )", alive ? "true" : "false", "}"));
        // Either hero may be the one taken. Whoever is gone has no slot, so an empty slot of
        // `hero` points to him and a filled one to the other.
        Hero& taken = hero.Slot() ? GetHero(1002) : hero;
        EXPECT_TRUE(taken.Benched() && taken.IsBlocked(&Party()));
        EXPECT_EQ(Party().Controller()->GetFormation().GetHeroes().size(), 1u);
        snatcher.UnApplyDestroy();
        EXPECT_FALSE(taken.Benched() || taken.IsBlocked(&Party()));
        EXPECT_EQ(taken.Alive(), alive);
    }
}

TEST_F(ConditionalAbilities, KeepAHeroInAGem)
{
    Monster &boss = Come(), &other = Come();
    constexpr const char* prison
        = R"({"effect_string": "kruv_imprisonment", "gem_graphic_id": 20003, "hero_scale_percent": 0.5,
        "remove_when_owner_passes_health_percent": 0.5})";
    // Taken before the hero is imprisoned, so the lock can be checked on the same slot afterwards.
    FormationSlot& slot = *hero.Slot();
    const auto hurt
        = [](Monster& monster, Quad damage) { monster.DamageMonster(damage, MonsterDamageCategory::Other, nullptr); };
    Effect& first = Put(boss, hero, prison);
    EXPECT_TRUE(slot.Locked() && Has("disable_hero_properties"_sym));
    EXPECT_EQ(hero.GetScaleMod(), 0.5f);
    // 400 of 1000 leaves 60 percent, above the limit of 0.5, and the gem holds. The next 200 leave
    // 40 percent, which passes the limit and undoes lock, disabled properties and scale together.
    hurt(boss, 400);
    EXPECT_TRUE(first.EffectActive());
    hurt(boss, 200);
    EXPECT_FALSE(first.EffectActive() || slot.Locked() || Has("disable_hero_properties"_sym));
    EXPECT_EQ(hero.GetScaleMod(), 1);

    // The boss is now at 40 percent. The second gem starts below the limit, so going down to 30
    // percent doesn't pass it and the hero stays inside.
    Effect& second = Put(boss, hero, prison);
    hurt(boss, 100);
    EXPECT_TRUE(second.EffectActive()) << "it was below the limit before";
    // The second gem ends when `other` leaves, although `boss`, its source, is still in the area.
    GetArea().DeactivateMonster(other, true, false, true);
    EXPECT_FALSE(second.EffectActive());
}

TEST_F(ConditionalAbilities, BalanceTypesOfDamage)
{
    // There is no effect for ranged in either group, yet its count is kept and described as well.
    constexpr const char* contest = R"({"effect_string": "damage_type_killed_monster_damage_mod",
        "increase_effects": {"melee": {"effect_string": "more_melee,1", "manual_stacking": true, "stacks_on_trigger": "never"},
            "magic": {"effect_string": "more_magic,1", "manual_stacking": true, "stacks_on_trigger": "never"}},
        "decrease_effects": {"melee": {"effect_string": "less_melee,1", "manual_stacking": true, "stacks_on_trigger": "never"}}})";
    Json& saved = Party().ObjectiveHandler().AdventureSpecificData();
    // `Ivo` is no type of damage. His 6 is there to show that the handler adds its counts to the
    // saved dictionary and leaves foreign entries as they are.
    saved.Set("dict_str_int"_sym, *Json::Parse(R"({"Ivo": 6})"));
    // Works for a count of 0 too, because the key is present without stacks, as `more_melee`
    // shows.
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
    Monster& monster = Come();
    // The kills are just reported, so one monster can serve four times. Each of the three with
    // 3001 takes 2 from melee and adds 1 to ranged and magic, which gives -6, 3 and 3. The one
    // with 3002 leaves no trace; otherwise these numbers would differ.
    for (const std::int32_t attack : {3001, 3001, 3002, 3001})
        Party().Events().FireMonsterKilledPreDeactivate(
            monster, {.Hero = &hero, .ActiveChainedAttack = hero.OwnAttack(attack)}, 1);
    // Stacks have no sign: the -6 of melee becomes 6 stacks of the decreasing effect and 0 of the
    // increasing one.
    EXPECT_EQ(stacks("less_melee"_sym), 6);
    EXPECT_EQ(stacks("more_melee"_sym), 0);
    EXPECT_EQ(stacks("more_magic"_sym), 3);
    EXPECT_EQ(text(effect), "Melee: Decreased by 6%\nRanged: Increased by 3%\nMagic: Increased by 3%");
    EXPECT_EQ(saved["dict_str_int"_sym], *Json::Parse(R"({"Ivo": 6, "melee": -6, "ranged": 3, "magic": 3})"));
    const std::string before = text(effect);
    effect.UnApplyDestroy();
    // The new effect has seen no kill. It can give the same text only by reading the saved counts.
    EXPECT_EQ(text(Grant(contest)), before);
}

TEST_F(ConditionalAbilities, RaiseWhatOthersDo)
{
    Effect& other = Grant(R"({"effect_string": "strength,40", "targets": ["all"]})");
    // Smallest and largest amount among the keys that `other` has on the heroes. There must be at
    // least one key, since minmax needs a range that isn't empty.
    const auto amounts = [&other] {
        std::vector<double> all;
        for (const EffectKey* const key : other.AllOwnedEffectKeys())
            all.push_back(double(key->GetDefaultComputedAmount()));
        const auto [least, most] = std::ranges::minmax(all);
        return std::pair(least, most);
    };
    Effect& raise = Put(hero, *hero.Slot(), R"({"effect_string": "buff_effect_on_target_by_upgrade_id,25"})");
    auto& handler = *raise.BaseEffectKey().GetActiveEffectKeyHandler<BuffEffectOnTargetByUpgradeIdHandler>();
    handler.AddTargetEffect(other);
    // Adding the same effect again must not raise it twice. 25 percent on 40 gives 50 once; a
    // second time would give 60 or more.
    handler.AddTargetEffect(other);
    // The smallest is still 40, so the raise doesn't spread to all the targets of `other`.
    EXPECT_EQ(amounts(), std::pair(40., 50.));
    raise.UnApplyDestroy();
    EXPECT_EQ(amounts(), std::pair(40., 40.));
}

TEST_F(ConditionalAbilities, CopyFormationAbilities)
{
    Hero& other = GetHero(1002);
    // Sorted, so the comparisons don't depend on the order in which originals and copies arrived.
    const auto strengths = [this] {
        std::vector<double> amounts;
        for (const EffectKey* const key : hero.EffectKeys().GetEffectsByKey("strength"_sym, ParentMode::IncludeParents))
            amounts.push_back(double(key->GetDefaultComputedAmount()));
        std::ranges::sort(amounts);
        return amounts;
    };
    constexpr const char* ability = R"({"effect_keys": [{"effect_string": "strength,40", "targets": ["other"]}]})";
    // Does nothing of interest itself; the copies need an effect and a key to belong to.
    Effect& parent = Grant(R"({"effect_string": "anything,1"})");
    granted.push_back(Apply(other, *Json::Parse(ability)));
    ASSERT_FALSE(other.ActiveFormationAbilities().IsEmpty());
    const auto copies = New<DuplicateFormationAbilities>();
    copies->Setup(parent);
    // Copies what comes from the slot of `other` at 50 percent, so the strength of 40 gives the
    // hero another 20. Setup and Init have to precede Add, which puts the copies in force.
    copies->Init(*parent.AllOwnedEffectKeys().front(), hero, hero, *other.Slot(), 50);
    copies->Add();
    EXPECT_EQ(strengths(), std::vector({20., 40.}));
    // Granted after Add, yet it is copied as well, and its copy goes when it is undone.
    granted.push_back(Apply(other, *Json::Parse(ability)));
    EXPECT_EQ(strengths(), std::vector({20., 20., 40., 40.}));
    granted.back()->UnApplyDestroy();
    EXPECT_EQ(strengths(), std::vector({20., 40.}));
    // With the slot empty, both the abilities of its hero and their copies must go. The run gives
    // them a pass to do so.
    other.Slot()->Init(nullptr);
    Run(0.2);
    EXPECT_EQ(strengths(), std::vector<double>());
    copies->Remove();
}

TEST_F(ConditionalAbilities, SendZerglings)
{
    // Leaves a single hero in the formation, so the attack has nobody else to strike.
    GetHero(1002).Slot()->Init(nullptr);
    // Effects at the impact may be given as a plain string or as an object, and both forms are
    // used here.
    Grant(R"({"effect_string": "kitty_zerg_rush", "spawn_rate": 0.5, "move_time": 2,
        "impact_effects": ["bite,1", {"effect_string": "poison,1"}]})");
    // The first one sets out after 0.5 and needs 2 to arrive, so it strikes at about 2.5. Nothing
    // may have happened at 2.3, and at 2.7 both effects must be there.
    Run(2.3, 0.05);
    EXPECT_FALSE(Has("bite"_sym));
    Run(0.4, 0.05);
    EXPECT_TRUE(Has("bite"_sym) && Has("poison"_sym));
}

namespace
{

// A party of its own, because the escort in slot 4 comes from a change to the adventure that has
// to be defined before Begin.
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
    // Looks the escort up afresh at each call and gives null when the formation has none.
    const auto escort = [this]() -> Hero* {
        for (Hero* const one : Party().Controller()->GetFormation().GetHeroes())
            if (one->IsEscort())
                return one;
        return nullptr;
    };
    ASSERT_TRUE(escort());
    const Ref<Effect> lessons = Apply(GetHero(1001),
        *Json::Parse(R"({"effect_string": "a_lesson_in_classes", "applied_effect": {"effect_string": "learned,1"}})"));
    // The key `learned` sits on the campaign and not on a hero. The name is read from the data of
    // the key, where the ability writes it.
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
    // Before a monster has come the name is the text for a missing entry, not an empty one.
    EXPECT_EQ(name(), "Text Not Found");
    const std::int32_t own = escort()->HeroGraphic();
    for (const std::int32_t id : {2001, 2002})
        GetArea()
            .ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(id), nullptr, {1200, 500}, true)
            ->DoneTransitioning();
    EXPECT_EQ(name(), "Crab");
    // The name changes with the arrival, but the escort keeps its own look until some time has
    // run.
    EXPECT_EQ(escort()->HeroGraphic(), own);
    Run(1);
    EXPECT_EQ(escort()->HeroGraphic(), 20002);
    lessons->UnApplyDestroy();
    // Undoing the ability gives the escort back the look noted before the monsters came.
    EXPECT_EQ(escort()->HeroGraphic(), own);
}
