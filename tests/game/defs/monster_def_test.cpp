/*
 * Checks how the keys of a monster record become fields, health ranges, attacks and tags, and what
 * survives a second processing or a copy. Read parses JSON into a new monster, and With wraps bare
 * properties in a minimal record for it. Monsters name their attacks by id, so the tests about
 * attacks first call AddAttacks, which fills the shared OstvarsGameDataSet. AttacksOf and RangesOf
 * flatten the results into plain lists that can be compared in order.
 */
#include "game/defs/battle/monster_def.h"

#include "base/text.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

Ref<MonsterDef> Read(std::string_view record)
{
    const auto monster = New<MonsterDef>();
    monster->ReadData(Json::Parse(record).value());
    return monster;
}

Ref<MonsterDef> With(std::string_view properties)
{
    return Read(base::Concat(R"({"id": 7, "properties": )", properties, "}"));
}

// Defines attacks 10 and 11 but no 999, which the tests use as an id that leads nowhere.
void AddAttacks()
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({"attack_defines": [
        {"id": 10, "cooldown": 2, "damage_modifier": 3, "tags": ["monster"], "animations": [{"damage_frame": 8}]},
        {"id": 11, "cooldown": 1, "animations": [{"current_health_damage_percent": 10}]}]})")
                                                .value(),
        false);
}

std::vector<std::int32_t> AttacksOf(const MonsterDef& monster)
{
    std::vector<std::int32_t> ids;
    for (const Ref<MonsterAttack>& attack : monster.AvailableAttacks())
        ids.push_back(attack->AttackID);
    return ids;
}

// A range without armor chunks shows as 0, which tells the usual range from the added ones.
std::vector<int> RangesOf(const MonsterDef& monster)
{
    std::vector<int> chunks;
    for (const HealthRange& range : monster.HealthRanges)
        chunks.push_back(range.ArmorChunks.value_or(0));
    return chunks;
}

TEST(MonsterDef, ReadsItsProperties)
{
    // The kind of value picks the meaning: 5 becomes the timer, while "until_attack" sets
    // StartIndestructible and leaves Indestructible false.
    EXPECT_EQ(With(R"({"indestructible": 5})")->RemoveIndestructibleTimer, 5);
    EXPECT_FALSE(With(R"({"indestructible": false})")->Indestructible);
    const auto careful = With(R"({"indestructible": "until_attack"})");
    EXPECT_TRUE(careful->StartIndestructible && !careful->Indestructible);
    // A plain true stands for "hero", a string is taken as it is, and false leaves the symbol
    // empty.
    EXPECT_EQ(With(R"({"insta_kill": true})")->InstaKill, "hero"_sym);
    EXPECT_EQ(With(R"({"insta_kill": "col"})")->InstaKill, "col"_sym);
    EXPECT_TRUE(With(R"({"insta_kill": false})")->InstaKill.IsEmpty());
    EXPECT_TRUE(With(R"({"insta_wipe": false})")->InstaWipe);
    // A multiplier of 0.5 is not taken as an override, but 2 is.
    EXPECT_FALSE(With(R"({"override_min_health_multiplier": 0.5})")->OverrideHealthMultiplier);
    EXPECT_EQ(With(R"({"override_min_health_multiplier": 2})")->OverrideHealthMultiplier, 2);
    EXPECT_EQ(With(R"({"starting_health_percent": 50})")->StartingHealthPercent, 0.5);
    EXPECT_EQ(With(R"({"special_goober_drop": {"graphic_id": 3}})")->SpecialGoober->FlyLocation, "gold"_sym);
    EXPECT_EQ(With(R"({"alternate_walk_every": 3})")->AlternateWalkEvery, 0);
    EXPECT_EQ(With(R"({"death_animation": {"type": "sink"}})")->DeathAnimation, "sink"_sym);
    EXPECT_EQ(With(R"({"additional_layers": [{"use_Scale": true}]})")->AdditionalLayers.at(0).UseScale, true);
}

TEST(MonsterDef, PutsHealthRangesAroundTheUsualOne)
{
    const std::string lists = R"("first_health_ranges": [{"armor_chunks": 1}, {"armor_chunks": 2}])";
    const auto first = With(base::Concat("{", lists, "}"));
    // The first ranges come out in reverse, as if each were put at the very front: 1 before the
    // usual 0, then 2 before both. That moves the usual range to index 2.
    EXPECT_THAT(RangesOf(*first), ElementsAre(2, 1, 0));
    EXPECT_EQ(first->DefaultHealthRangeIndex, 2);
    // Processing the same properties again must rebuild the list, not add the ranges a second
    // time.
    first->ProcessProperties();
    EXPECT_THAT(RangesOf(*first), ElementsAre(2, 1, 0));
    // With the usual range gone, the default index must still point at a range that exists: index
    // 1 of two here, index 0 of one below.
    const auto instead = With(base::Concat(R"({"remove_default_healthbar": true, )", lists, "}"));
    EXPECT_THAT(RangesOf(*instead), ElementsAre(2, 1));
    EXPECT_EQ(instead->DefaultHealthRangeIndex, 1);
    const auto last = With(R"({"last_health_ranges": [{"armor_chunks": 3}], "remove_default_healthbar": true})");
    EXPECT_THAT(RangesOf(*last), ElementsAre(3));
    EXPECT_EQ(last->DefaultHealthRangeIndex, 0);

    // A monster that an area has made keeps its health when it gets more properties.
    first->Level = 5;
    first->SetAreaHealth(300);
    first->AddProperties(Json::Parse(R"({"scale": 2})").value());
    EXPECT_THAT(
        first->HealthRanges, testing::Each(testing::Field(&HealthRange::MaxHealth, testing::Optional(Quad(300)))));

    // Both flags leave their tags, but a monster has one health type, and hits win over armor.
    const auto both = With(R"({"armor_based_damage": true, "hits_based_damage": true})");
    EXPECT_EQ(both->DefaultHealthRange().HealthType, MonsterHealthType::HitsBased);
    EXPECT_TRUE(both->HasTag("armor_based"_sym) && both->HasTag("hits_based"_sym));
}

TEST(MonsterDef, HasTheAttacksThatExist)
{
    AddAttacks();
    struct Case {
        std::string properties;
        std::vector<std::int32_t> attacks;
    };
    const std::string two = R"([{"attack_id": 10}, {"attack_id": 999}, {"attack_id": 11}])";
    // The record itself brings attack 10, and 999 is dropped throughout. "more_attacks" skips the
    // second 10 unless repeats are allowed, "attacks" keeps it without asking, and "remove_attack"
    // takes out both 10s, which leaves 11.
    const Case cases[] = {
        {"{}", {10}},
        {R"({"more_attacks": )" + two + "}", {10, 11}},
        {R"({"allow_repeat_attacks": true, "more_attacks": )" + two + "}", {10, 10, 11}},
        {R"({"attacks": )" + two + "}", {10, 10, 11}},
        {R"({"remove_attack": 10, "attacks": )" + two + "}", {11}},
    };
    for (const Case& c : cases) {
        const auto monster = Read(R"({"attack_id": 10, "properties": )" + c.properties + "}");
        EXPECT_EQ(AttacksOf(*monster), c.attacks) << c.properties;
        monster->ProcessProperties();
        EXPECT_EQ(AttacksOf(*monster), c.attacks) << "again: " << c.properties;
        EXPECT_EQ(AttacksOf(*monster->Copy()), c.attacks) << "copied: " << c.properties;
    }
}

TEST(MonsterDef, EveryCopyFightsWithItsOwnAttacks)
{
    AddAttacks();
    const auto from = Read(R"({"attack_id": 10, "damage_modifier": 2, "properties": {"damage_frame": 4}})");
    const auto first = from->Copy(), second = from->Copy();
    AttackDef& attack = first->AvailableAttacks().at(0)->GetAttackDef();
    // The monster's damage_frame of 4 goes into its own copy of the attack, so the shared
    // definition keeps its 8.
    EXPECT_EQ(attack.AnimationInfo()->DamageFrame(), 4);
    EXPECT_EQ(OstvarsGameDataSet::Instance().GetAttackDefByID(10)->AnimationInfo()->DamageFrame(), 8);
    attack.Active = true;
    EXPECT_FALSE(second->AvailableAttacks().at(0)->GetAttackDef().Active);

    first->AttackDPS = 5;
    // The factors are the attack's cooldown 2, the DPS 5, the monster's modifier 2 and the
    // attack's modifier 3, which make 60.
    EXPECT_EQ(first->AvailableAttacks().at(0)->GetAttackDamage(attack, nullptr), 2 * 5 * 2 * 3);

    // Properties belong to the single copy, and a changed one shows in the fields after
    // ProcessProperties has run.
    first->Properties.Set("damage_multiplier"_sym, 4);
    first->ProcessProperties();
    EXPECT_EQ(first->AdditionalDamageMultiplier, 4);
    EXPECT_FALSE(from->Properties.Has("damage_multiplier"_sym));
}

TEST(MonsterDef, KeepsATagAsLongAsAnySourceHasIt)
{
    const auto monster = Read(R"({"tags": ["beast", "boss"]})");
    EXPECT_TRUE(monster->Boss);
    const auto a = New<MonsterDef>(), b = New<MonsterDef>();
    // The ^ asks for both tags, so "beast" alone is not enough.
    EXPECT_FALSE(monster->ParseTagExpression("wet^beast"));
    // Adding returns true when the monster gains the tag, and removing returns true when the last
    // source lets go of it. A second source, or a removal by one that no longer holds the tag,
    // returns false.
    EXPECT_TRUE(monster->AddDynamicTag("wet"_sym, *a));
    EXPECT_FALSE(monster->AddDynamicTag("wet"_sym, *b));
    EXPECT_TRUE(monster->ParseTagExpression("wet^beast"));
    EXPECT_FALSE(monster->RemoveDynamicTag("wet"_sym, *a));
    EXPECT_TRUE(monster->HasTag("wet"_sym));
    EXPECT_TRUE(monster->RemoveDynamicTag("wet"_sym, *b));
    EXPECT_FALSE(monster->RemoveDynamicTag("wet"_sym, *b));
    EXPECT_FALSE(monster->ParseTagExpression("wet^beast"));
    // An empty expression has nothing to judge, so the second argument is the answer.
    EXPECT_TRUE(monster->ParseTagExpression("", true));
    EXPECT_FALSE(monster->ParseTagExpression("", false));
}

}
