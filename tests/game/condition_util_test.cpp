/*
 * Checks how requirements written as JSON become sentences for the player: a long form, a short
 * form, and a list that pairs texts with flags. Names come from a small table that knows ids below
 * 10, so a larger id asks for something that can't be found. Failing input must give no text
 * rather than a broken sentence, and the number of warnings in the log is checked along with the
 * words.
 */
#include "base/log.h"
#include "engine/core/text_defines.h"
#include "game/defs/condition_util.h"
#include "game/names.h"

#include <gtest/gtest.h>

using namespace game;
using base::Json;

namespace
{

struct Names : RequirementNames {
    std::optional<std::string> FindAdventure(std::int32_t id) const override { return Only(id, "Lamp Road"); }
    // The id goes into the name, so "Hero 5" and "Hero 7" in an expected text show which ids were
    // looked up.
    std::optional<std::string> FindHero(std::int32_t id) const override
    {
        return Only(id, "Hero " + std::to_string(id));
    }
    // The 3 comes back as "(3 completed)" in the long texts that name a campaign.
    std::optional<Campaign> FindCampaign(std::int32_t id) const override
    {
        return id < 10 ? std::optional(Campaign{"Coast", 3}) : std::nullopt;
    }
    static std::optional<std::string> Only(std::int32_t id, std::string name)
    {
        return id < 10 ? std::optional(std::move(name)) : std::nullopt;
    }
};

// Tells a missing text from an empty one: hero_available with the unknown hero 12 gives "" in its
// long form, not "-".
constexpr const char* none = "-";

TEST(ConditionUtil, WordsRequirements)
{
    // Both functions see the same row, and their warnings are added up. Hero 3 gets a long text
    // but no short one, with one warning; "{}" means nothing to either, so it makes two.
    struct {
        const char *requirement, *text, *shortText;
        std::size_t complaints; // of both together
    } const cases[] = {
        {R"({"condition": "adventure_complete", "adventure_id": 1})", "Must have completed \"Lamp Road\"",
            "completed \"Lamp Road\"", 0},
        {R"({"condition": "adventure_complete", "adventure_id": 11})", none, none, 0},
        {R"({"condition": "adventure_complete"})", none, none, 0},
        {R"({"condition": "have_hero", "hero_id": 3})", "Must have unlocked \"Hero 3\"", none, 1},
        {R"({"condition": "have_hero"})", none, none, 1},
        {R"({"condition": "adventures_completed", "count": 1})", "Must have completed 1 adventure or variant",
            "complete 1 adventure", 0},
        {R"({"condition": "adventures_completed", "count": 5, "campaign_id": 2})",
            "Must have completed 5 Coast adventures or variants (3 completed)", "complete 5 adventures", 0},
        {R"({"condition": "adventures_completed", "count": 1, "campaign_id": 2})",
            "Must have completed 1 Coast adventure or variant (3 completed)", "complete 1 adventure", 0},
        {R"({"condition": "adventures_completed", "count": 5, "campaign_id": 12})", none, "complete 5 adventures", 1},
        {R"({"condition": "adventures_completed"})", none, none, 1},
        {R"({"condition": "is_qa"})", "Is QA", "Is QA", 0},
        {R"({"condition": "hero_count_in_seats", "count": 1})", "Must have at least 1 valdrun in every bench slot",
            none, 1},
        {R"({"condition": "hero_count_in_seats", "count": 2})", "Must have at least 2 valdruns in every bench slot",
            none, 1},
        {R"({"condition": "hero_available", "hero_ids": [5, 12, 7]})",
            "Must have \"Hero 5\" available. . Must have \"Hero 7\" available", none, 1},
        {R"({"condition": "hero_available", "hero_id": 12})", "", none, 1},
        {R"({"condition": "hero_available"})", none, none, 1},
        {R"({"condition": "time_gate_open", "valdrun_id": 3})", none, none, 1},
        {"{}", none, none, 2},
        {"5", none, none, 2},
    };
    for (const auto& c : cases) {
        // The result is used unchecked, so a row has to be valid JSON. "5" is valid, though it is
        // no object, and must be answered without a text.
        const Json requirement = *Json::Parse(c.requirement);
        EXPECT_EQ(
            ConditionUtil::GetRequirementString(requirement, Names(), ConditionUtil::Campaigns::Named).value_or(none),
            c.text)
            << c.requirement;
        EXPECT_EQ(ConditionUtil::GetShortConditionString(requirement, Names()).value_or(none), c.shortText)
            << c.requirement;
        // Taking the warnings also empties the log, so this has to follow both calls, and the next
        // row starts from zero.
        EXPECT_EQ(base::Log::TakeWarnings().size(), c.complaints) << c.requirement;
    }
}

struct GermanTexts : engine::TextDefines {
    // Has "x adventures" but no key for a single one, while the bench has both forms.
    Dictionary<Symbol, std::string> texts{{"must_have_completed_x_adventures"_sym, "Mindestens $count Abenteuer"},
        {"must_have_x_valdruns_in_bench"_sym, "Auf jedem Platz $count Helden"},
        {"must_have_1_valdrun_in_bench"_sym, "Auf jedem Platz ein Held"}};
    const std::string* FindTextDefine(Symbol key) const override { return texts.Find(key); }
};

TEST(ConditionUtil, StaysInTheLanguageOfTablesThatLackTheSingular)
{
    engine::TextDefines::Install(New<GermanTexts>());
    const auto text = [](const char* requirement) {
        return ConditionUtil::GetRequirementString(*Json::Parse(requirement), Names());
    };
    // Without a singular in the table, its plural serves with $count replaced by 1, rather than an
    // English sentence.
    EXPECT_EQ(text(R"({"condition": "adventures_completed", "count": 1})"), "Mindestens 1 Abenteuer");
    EXPECT_EQ(text(R"({"condition": "hero_count_in_seats", "count": 1})"), "Auf jedem Platz ein Held");
}

TEST(ConditionUtil, KeepsEachTextWithItsFlag)
{
    const Json requirements = *Json::Parse(R"([{"condition": "is_qa"}, {"condition": "have_hero"},
        {"condition": "have_hero", "hero_id": 3}, {"condition": "adventures_completed", "count": 1, "campaign_id": 2},
        {"condition": "is_qa"}, {"condition": "have_hero", "hero_id": 4}])");
    // There are five flags for six requirements: the last, hero 4, has none and counts as unmet.
    // The two is_qa entries, one met and one not, share a single line that is unmet. The have_hero
    // without an id gives no line, and its flag must not slip to hero 3.
    const auto list
        = ConditionUtil::GetRequirementList(*requirements.AsList(), {true, false, true, true, false}, Names());
    std::string text;
    for (const auto& [requirement, met] : list)
        text += requirement + (met ? " +\n" : " -\n");
    EXPECT_EQ(text, "Is QA -\nMust have unlocked \"Hero 3\" +\nMust have unlocked \"Hero 4\" -\n");
}

}
