/*
 * Tests how a hero's tags, alignment and ability scores change and come back. Effects built from
 * JSON are laid over the hero's own values, and undoing them must uncover those values again. The
 * tests also take the hero out of the party and bring him back, to see which effects survive that.
 */
#include "game/battle/heroes/hero.h"
#include "game/defs/affiliation_def.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

TEST_F(BattleParty, EffectsChangeTheTagsOfAHero)
{
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    EXPECT_EQ(hero.AlignmentTag(), "lawful_good"_sym);
    // Here ^ means "and" and ! means "not".
    EXPECT_TRUE(hero.ParseTagExpression("human^!evil"));

    // An alignment has two halves. "evil" replaces only the second, so lawful_good becomes
    // lawful_evil and the single tag "good" goes with it.
    const Ref<Effect> corrupted
        = Apply(hero, *Json::Parse(R"({"effect_string": "change_hero_alignment_tag", "tags": ["evil"]})"));
    EXPECT_EQ(hero.AlignmentTag(), "lawful_evil"_sym);
    EXPECT_FALSE(hero.HasTag("good"_sym));
    EXPECT_FALSE(hero.ParseTagExpression("good"));
    EXPECT_TRUE(hero.ParseTagExpression("good", false, true)); // an adventure for the good still admits him
    // This one changes the first half and leaves the other effect's "evil" in place: lawful_evil
    // becomes neutral_evil.
    const Ref<Effect> neutral
        = Apply(hero, *Json::Parse(R"({"effect_string": "change_hero_alignment_tag", "tags": ["lcneutral"]})"));
    EXPECT_EQ(hero.AlignmentTag(), "neutral_evil"_sym);

    const Ref<AffiliationDef> guild = New<AffiliationDef>();
    guild->Tag = "guild"_sym;
    // The guild is its own source here, which is why clearing by that source removes it below.
    hero.AddAffiliation(*guild, *guild);
    // "chaotic" is added as a plain tag: expressions find it, but the alignment stays as it was.
    const Ref<Effect> tagged
        = Apply(hero, *Json::Parse(R"({"effect_string": "add_hero_tags", "tags": ["tall", "chaotic"]})"));
    EXPECT_TRUE(hero.ParseTagExpression("tall^guild^chaotic"));
    EXPECT_EQ(hero.AlignmentTag(), "neutral_evil"_sym);
    hero.ClearAffiliationsFromSource(*guild);
    EXPECT_FALSE(hero.HasTag("guild"_sym));

    // Undone in the order they were applied, not in reverse, so each must take away only its own
    // part.
    for (const Ref<Effect>& effect : {corrupted, neutral, tagged})
        effect->UnApplyDestroy();
    EXPECT_EQ(hero.AlignmentTag(), "lawful_good"_sym);
    EXPECT_FALSE(hero.HasTag("tall"_sym));

    Apply(hero, *Json::Parse(R"({"effect_string": "add_hero_tags", "tags": ["tall"]})"));
    EXPECT_TRUE(hero.HasTag("tall"_sym));
    hero.Remove(true); // the account is read anew
    hero.Init({});
    EXPECT_FALSE(hero.HasTag("tall"_sym));
}

// His feats begin anew when he changes the party, before he comes into play there.
TEST_F(BattleParty, AHeroTakesTheEffectsOfHisFeatsAlong)
{
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    // Both calls come after a Remove(false). The party is set first, then the hero is made active
    // in it.
    const auto joinsAnew = [&] {
        hero.SetGameInstance(Party(), false);
        hero.InitActive(false, false);
    };
    const Ref<Effect> feat
        = Apply(hero, *Json::Parse(R"({"effect_string": "change_hero_alignment_tag", "tags": ["evil"],
            "alternate_attack_sequence": 3})"));
    EXPECT_EQ(hero.AttackAnimationChangers().Count(), 1u);
    hero.Remove(false);
    joinsAnew();
    EXPECT_EQ(hero.AlignmentTag(), "lawful_evil"_sym);
    // Still one: the changer was neither lost on the way nor entered a second time.
    EXPECT_EQ(hero.AttackAnimationChangers().Count(), 1u);
    hero.Remove(false);
    // Undone while the hero is in no party; joining anew must not bring it back.
    feat->UnApplyDestroy();
    joinsAnew();
    EXPECT_EQ(hero.AlignmentTag(), "lawful_good"_sym);
}

TEST_F(BattleParty, EffectsChangeTheScoresOfAHero)
{
    Define(R"({"hero_defines": [{"id": 1001, "character_sheet_details":
        {"ability_scores": {"str": 10, "dex": 12, "con": 14, "int": 8, "wis": 13, "cha": 15}}}]})");
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    // 10 + 12 + 14 + 8 + 13 + 15 = 72. A name that is no stat gives -1.
    EXPECT_EQ(hero.StatFromString("total_ability_score"_sym), 72);
    EXPECT_EQ(hero.StatFromString("luck"_sym), -1);
    // Half of what the score has above 10, rounded down and not towards zero: 9 gives -0.5, so
    // "-1". Zero carries no plus sign.
    const std::pair<std::int32_t, std::string> bonuses[] = {{10, "0"}, {11, "0"}, {12, "+1"}, {9, "-1"}, {8, "-1"}};
    for (const auto& [score, bonus] : bonuses) {
        hero.OverrideAbilityScores({score});
        EXPECT_EQ(hero.StatBonusStringFromString("str"_sym), bonus);
    }
    hero.ClearAbilityScoreOverrides();
}
