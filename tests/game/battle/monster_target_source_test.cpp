/*
 * Checks which monsters an attack finds, with a row of them at x 900, 950 and 1000 and y 500. A
 * test calls Begin with the attack it needs, which builds the row and the source under test, then
 * asks the source for targets. Numbers turns the answers into places in the row. The source
 * gathers targets across calls, so Reset stands between picks that must not add up.
 */
#include "game/battle/heroes/monster_target_source.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Three monsters in a row before the hero.
class MonsterTargetSourceTest : public BattleParty
{
protected:
    void Begin(std::string_view attack = "{}")
    {
        // The definition goes in before the battle begins, because the source is built from the
        // BaseAttack of a hero of that battle.
        Json record = *Json::Parse(attack);
        record.Set("id"_sym, 3001);
        Json tables;
        tables.Set("attack_defines"_sym, Json::List{record});
        Define(tables.Write());
        BattleParty::Begin({.heroes = {{.id = 1001}}});
        Hero& hero = GetHero(1001);
        Area& area = Party().Controller()->GetArea();
        for (const float x : {900.f, 950.f, 1000.f}) {
            Monster& monster
                = *area.ActivateMonster(area.GetAreaLevel()->CreateMonsterDef(2001), nullptr, {x, 500}, true);
            monster.DoneTransitioning();
            monster.TargetReference().UpdatePosition();
            monsters.push_back(&monster);
        }
        // Monsters of the battle's own would spoil the exact lists. The loop runs over a copy, as
        // DeactivateMonster changes the list.
        for (const Ref<Monster>& other : std::vector(area.ActiveMonsters()))
            if (std::ranges::find(monsters, other.Get()) == monsters.end())
                area.DeactivateMonster(*other);
        attackInstance = &HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.BaseAttack(), true);
        source = New<MonsterTargetSource>(*hero.BaseAttack(), area, *attackInstance);
    }
    // Their places in the row.
    std::vector<std::int32_t> Numbers(const MonsterList& found) const
    {
        // A monster outside the row gives 3, the distance to the end, so a stranger makes the
        // comparison fail.
        std::vector<std::int32_t> numbers;
        for (const Monster* monster : found)
            numbers.push_back(static_cast<std::int32_t>(std::ranges::find(monsters, monster) - monsters.begin()));
        return numbers;
    }
    std::vector<std::int32_t> Numbers(const std::vector<MonsterTarget*>& found) const
    {
        MonsterList of;
        for (const MonsterTarget* target : found)
            of.push_back(target->GetMonster());
        return Numbers(of);
    }
    using List = std::vector<std::int32_t>;

    MonsterList monsters;
    HeroAttackInstance* attackInstance = nullptr;
    Ref<MonsterTargetSource> source;
};

}

TEST_F(MonsterTargetSourceTest, TakesAsManyAsTheAttackHits)
{
    Begin(R"({"num_targets": 2})");
    source->UpdateTargetList();
    EXPECT_EQ(Numbers(source->GetMonsters()), List({0, 1}));
    EXPECT_TRUE(source->GetNewTargets().empty());
    // It goes in although num_targets is 2, and it alone counts as new.
    source->AddSpecificTarget(monsters[2], 0.5);
    EXPECT_EQ(source->GetNewTargets().size(), 1u);
    EXPECT_EQ(Numbers(source->GetMonsters()), List({0, 1, 2}));
    source->Reset();
    // The list names those to leave out: without monster 0 the two places go to 1 and 2. The flag
    // further down takes 0 and 1 although they are listed.
    source->UpdateTargetList(std::span(monsters).first(1));
    EXPECT_EQ(Numbers(source->GetMonsters()), List({1, 2}));
    source->Reset();
    source->UpdateTargetList(monsters);
    EXPECT_TRUE(source->GetMonsters().empty());
    source->UpdateTargetList(monsters, true);
    EXPECT_EQ(Numbers(source->GetMonsters()), List({0, 1}));
}

TEST_F(MonsterTargetSourceTest, AddsThoseNearbyForAPartOfTheDamage)
{
    Begin(R"({"animations": [{"type": "melee_attack", "nearby_targets": [50, 25]}]})");
    // GetNewTargets does the picking here, so it comes before GetMonsters. The two after the main
    // target get 50 / 100 and 25 / 100.
    const std::vector<Ref<TargetInfo>> targets = source->GetNewTargets();
    ASSERT_EQ(Numbers(source->GetMonsters()), List({0, 1, 2}));
    EXPECT_EQ(targets[1]->DamageModifier, 0.5);
    EXPECT_EQ(targets[2]->DamageModifier, 0.25);
}

// An attack on the ground hits a point, and whom its animation adds.
TEST_F(MonsterTargetSourceTest, AimsAtTheGround)
{
    Begin(R"({"target": "ground"})");
    source->AddSpecificTarget(monsters[1], 1);
    // This update yields just the point; the monster added before it appears with the next one.
    source->UpdateTargetList();
    ASSERT_EQ(source->Targets().size(), 1u);
    EXPECT_FALSE(source->Targets().front()->Target->HasRealMonster());
    source->UpdateTargetList();
    EXPECT_EQ(Numbers(source->GetMonsters()), List({1}));
}

TEST_F(MonsterTargetSourceTest, FindsThoseInAShape)
{
    Begin();
    List around;
    source->GetAOETargets({950, 500}, 50, [&](MonsterTarget& target, float distance) {
        EXPECT_EQ(distance, std::abs(target.GetMonster()->X() - 950));
        around.push_back(Numbers(std::vector{&target}).front());
        return true;
    });
    EXPECT_EQ(around, List({0, 1, 2})) << "the edge belongs to it";
    EXPECT_EQ(source->TotalGenerated(), 3);

    // The rectangle is relative to the point: x 900 to 1000, y 490 to 510.
    EXPECT_EQ(Numbers(source->GetRectTargets({900, 500}, {0, -10, 100, 20})), List({0, 1})) << "its right edge doesn't";
    // The flag ends the line at x 950; without it the line runs on to monster 2.
    EXPECT_EQ(Numbers(source->GetLineTargets({800, 500}, {950, 500}, 5, true)), List({0, 1}));
    EXPECT_EQ(Numbers(source->GetLineTargets({800, 500}, {950, 500}, 5, false)), List({0, 1, 2}));
    EXPECT_EQ(Numbers(source->GetConeTargets({925, 500}, {1200, 500}, 90, 1000, 0)), List({1, 2}));
    // From 40 beside the row, monster 1 is atan(40 / 25) = 58 degrees off the axis and 2 is 28; a
    // cone of 70 reaches 35 to each side.
    EXPECT_EQ(Numbers(source->GetConeTargets({925, 540}, {1200, 540}, 70, 1000, 0)), List({2}));

    const auto beam = [this](bool stops) {
        std::vector<MonsterTarget*> found;
        // Measured from {800, 500} the line passes monster 2 by less than 3. From {800, 540} it
        // would miss monster 0 by more than 11.
        source->GetBeamTargets(found, monsters, {800, 540}, {800, 500}, {950, 498}, 5, stops);
        return Numbers(found);
    };
    EXPECT_EQ(beam(true), List({0, 1}));
    EXPECT_EQ(beam(false), List({0, 1, 2}));
}
