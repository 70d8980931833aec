/*
 * Checks how EffectDescription turns templates and data into the text a player reads. Most tests
 * need no party: they fill single keywords, choose between conditions or list all variants of a
 * text. The last ones start from effect strings, where the template may come from the key's
 * definition. A description must first be given its template by one of the Init methods;
 * GetDescription then builds the text with the bonus set on it.
 */
#include "game/effects/descriptions/effect_description.h"

#include "base/json.h"
#include "base/scoped.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_target_params.h"
#include "tests/game/battle/battle_world.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

std::string Describe(const Json& templateValue, std::string_view data = "{}")
{
    // There is no controller or source, so only short_form holds as a condition. Amounts are
    // multiplied by 1.5 * 2 = 3 here, which explains many of the numbers below.
    EffectDescription text(nullptr, nullptr, EffectDescriptionType::Normal, {"short_form"_sym});
    text.SetBonus(1.5);
    text.AdditiveCount = 2;
    text.InitFromDescriptionString(templateValue, *Json::Parse(data));
    return text.GetDescription();
}

}

TEST(EffectDescription, FillsTemplates)
{
    const struct {
        std::string_view templateText, data, expected;
    } cases[]{
        {"$amount%", R"({"amount": 5})", "15%"}, // with bonus and count
        {"$chance%", R"({"chance": 5})", "5%"},
        {"$(not_buffed amount) $(value amount___2)", R"({"amount": 5, "amount___2": 1})", "5 3"},
        {"costs $$5 or $", "{}", "costs $5 or $"},
        {"  one^two ", "{}", "one\ntwo"},
        {"$tag", R"({"tag": "Elf"})", "elf"},
        {"$mark$gap$depth.", R"({"mark": "-", "gap": "", "depth": "-2"})", "--2."},
        {"$list", R"({"list": []})", "INVALID INDEX"},
        {"$nonsense $(two words) $(value a b)", "{}", "NONSENSE TWO WORDS VALUE A B"},
        {"$else", "{}", "ELSE"}, // outside a condition
        {"hero$(s) $(!s)", "{}", "hero s"},
        {"$(as_multiplier a) $(as_reduction a) $(prev a)", R"({"a": 50})", "1.5 300 49"},
        {"hits$(at_percent_damage a)$(at_percent_damage b)", R"({"a": 12.345, "b": 100})", "hits at 12.34 percent"},
        {"$(percent_per_second a)", R"({"a": 3})", "33.33"},
        {"$(seconds_plural a), $(seconds_plural b)", R"({"a": 1, "b": 2.5})", "1 second, 2.5 seconds"},
        {"$seconds_comparison_description", R"({"comparison": ">=", "check": 1})", "1 second or higher"},
        {"$(cap_first count_times)", R"({"count": 3})", "3 Times"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Describe(each.templateText, each.data), each.expected) << each.templateText;
}

TEST(EffectDescription, CountsWhatIsShown)
{
    EffectDescription text(nullptr, nullptr, EffectDescriptionType::Normal, {});
    text.SetBonus(2);
    text.InitFromDescriptionString("$(seconds_plural amount)", *Json::Parse(R"({"amount": 0.5})"));
    // The word follows the number shown, not the one in the data: 0.5 * 2 is 1, so it is singular.
    EXPECT_EQ(text.GetDescription(), "1 second");
}

// Without a party only the caller's flags hold.
TEST(EffectDescription, ChoosesByConditions)
{
    EXPECT_EQ(Describe("$(if short_form)a$(else)b$(fi)c"), "ac");
    EXPECT_EQ(Describe("$(if not short_form)a$(else)b$(fi)c"), "bc");
    // The first branch that holds wins, so the second elif isn't shown although its condition
    // holds too.
    EXPECT_EQ(Describe("$(if x)a$(elif short_form)b$(elif short_form)c$(else)d$(fi)"), "b");
    // An inner condition that holds shows nothing inside an outer one that doesn't.
    EXPECT_EQ(Describe("$(if x)a$(if short_form)b$(fi)c$(fi)d"), "d");
    // A stray fi is passed over as well.
    EXPECT_EQ(Describe("$(fi)a$(if x)b"), "ab"); // what is behind the last keyword is always shown
    EXPECT_EQ(Describe("a$(if x)$only_when_purchased$(fi)b"), "a");

    // The first two conditions fail. In the third, not x holds and so does the bracket, by
    // short_form. Its desc is an object with a pre of its own, which gives c and 1 * 3, and the
    // outer pre and post go around that. The last entry has no condition and would serve if
    // nothing else held.
    const Json chosen = *Json::Parse(R"x({"pre": "<", "post": ">", "conditions": [
        {"condition": "x", "desc": "a"}, {"condition": "x | not short_form ^ x", "desc": "b"},
        {"condition": "not x^(x|short_form)", "desc": {"pre": "c", "desc": "$amount"}}, {"desc": "d"}]})x");
    EXPECT_EQ(Describe(chosen, R"({"amount": 1})"), "<c3>");
}

TEST(EffectDescription, ListsAllVariants)
{
    // The mode is shared by all descriptions, so Scoped puts it back at the end of the test;
    // otherwise later tests would list variants too.
    const base::Scoped all(EffectDescription::DescriptionMode, EffectDescription::Mode::AllVariants);
    const auto variants = [](std::string_view templateText) { return Describe(*Json::Parse(templateText)); };
    EXPECT_EQ(variants(R"({"desc": "a"})"), "a");
    EXPECT_EQ(variants(R"({"pre": "<", "conditions": [{"condition": "x", "desc": "a"}, {"desc": "b"}], "post": ">"})"),
        "<a>\n<b>");
    // Without an entry that always holds, the case in which nothing applies is a variant as well,
    // with only the pre.
    EXPECT_EQ(variants(R"({"pre": "<", "conditions": [{"condition": "x", "desc": "a"}]})"), "<a\n<");
    // Two conditions in a row are combined, 2 * 2 = 4 lines, the later one changing fastest.
    EXPECT_EQ(variants(R"x({"desc": "$(if x)a$(else)b$(fi)$(if y)c$(fi)."})x"), "ac.\na.\nbc.\nb.");
    // A nested condition only splits the branch it stands in, so there are 3 lines and not 4.
    EXPECT_EQ(variants(R"x({"desc": "$(if x)a$(else)b$(if y)c$(else)d$(fi)$(fi)."})x"), "a.\nbc.\nbd.");
}

// An effect's text brings the template, its amount and which values the bonus strengthens.
TEST_F(BattleWorld, DescribesAnEffectString)
{
    Define(R"({"effect_key_defines": [{"effect_key_id": 9, "key": "shield", "param_names": "amount,int chance",
        "owner": "auto", "properties": {}, "descriptions": {"all": "$(targets_desc to) $amount of $chance%"}}]})");
    LoadDefinitions({"effect_key_defines"_sym, "hero_defines"_sym});
    EffectDescription text(nullptr, nullptr);
    // The column is told by the hero with id 1001, whose name comes from hero_defines; that is why
    // this table is loaded too.
    EXPECT_EQ(New<EffectTargetParams>("ostvars_col,1001")->GetTargetDescription(text, true),
        "Valdruns in the same column as Marta");
    text.SetBonus(3);
    // Amount 2 and chance 50 come from the string, and the target from the data. The bonus makes 2
    // * 3 = 6 and leaves the chance alone.
    text.InitFromEffectString("shield,2,50", *Json::Parse(R"({"to": "col_top"})"));
    EXPECT_EQ(text.GetDescription(), "Valdruns in the topmost slot of each column 6 of 50%");

    // The amount of the data goes before the 2 of the string, so 7 * 3 = 21, and the given
    // template replaces the one of the key.
    text.InitFromEffectString("shield,2,50", *Json::Parse(R"({"amount": 7})"), true, "only $amount");
    EXPECT_EQ(text.GetDescription(), "only 21");

    // The new description takes over the data, so $amount is known without passing it again.
    EffectDescription part = text.GetNewSubDescription(); // without the bonus
    part.InitFromDescriptionString("$amount");
    EXPECT_EQ(part.GetDescription(), "7");

    const base::Scoped all(EffectDescription::DescriptionMode, EffectDescription::Mode::AllVariants);
    // Both branches are listed although the string does bring an amount: in this mode conditions
    // aren't decided.
    text.InitFromEffectString("shield,2,50", {}, false, "$(if has amount)more$(else)less$(fi)");
    EXPECT_EQ(text.GetDescription(), "more\nless");
}

TEST(EffectDescription, WantsATemplateFirst)
{
    const EffectDescription text(nullptr, nullptr);
    EXPECT_THROW(text.GetDescription(), std::logic_error);
}
