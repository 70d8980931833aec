/*
 * Pins how text is changed, cut, checked and filled in, and how colours, JSON records and
 * exceptions are turned from or into text. The tables pair an input with its exact result,
 * including empty and malformed ones. Helpers that look alike differ on purpose in these cases,
 * above all the two colour readers, which disagree on the order of digits and on what bad input
 * gives.
 */
#include "base/log.h"
#include "engine/core/util/utils_text.h"

#include "engine/core/text_defines.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace
{

TEST(Texts, ChangeTheCaseOfNames)
{
    const std::pair<const char*, const char*> camels[] = {{"highest_area_reached", "HighestAreaReached"},
        {"fire", "Fire"}, {"", ""}, {"_x", "_x"}, {"a_\xC3\xA4", "A\xC3\x84"}, {"a_", "A_"}};
    for (const auto& [name, camel] : camels)
        EXPECT_EQ(Utils::ToCamelCase(name), camel);
    EXPECT_EQ(Utils::ToCamelCase("highest_area_reached", false), "highestAreaReached");
    const std::pair<const char*, const char*> lines[]
        = {{"HeroDamage", "hero_damage"}, {"MaxHP2", "max_hp2"}, {"DPS", "dps"}, {"", ""}};
    for (const auto& [name, underlined] : lines)
        EXPECT_EQ(Utils::ToUnderlineCase(name), underlined);
    EXPECT_EQ(Utils::Capitalized("undead"), "Undead");
    EXPECT_EQ(Utils::Capitalized(""), "");
}

TEST(Texts, AreCutCheckedAndFilledIn)
{
    // A \r\n pair is one break, a lone \r or \n is one too, and the break at the end adds no empty
    // line.
    EXPECT_THAT(Utils::GetLines("a\r\n\nb\rc\n"), ElementsAre("a", "", "b", "c"));
    // The limit counts the text and not the dots: the first 7 characters end in a space, which
    // goes, and the result has 9.
    EXPECT_EQ(Utils::TuncateString("a long text", 7), "a long...");
    EXPECT_EQ(Utils::TuncateString("a text", 6), "a text");
    for (const char* email : {"a@b.c", "first.last+x@mail.example-site.org", "o'neil_1@a.b"})
        EXPECT_TRUE(Utils::IsValidEmail(email)) << email;
    for (const char* none : {"", "a", "a@b", "a@b.", "a@b@c.d", "a..b@c.d", ".a@b.c", "a@b.c ", "a@b-.c"})
        EXPECT_FALSE(Utils::IsValidEmail(none)) << none;
    EXPECT_EQ(Utils::Replace("Complete Area $areaNumber", "$areaNumber", 12), "Complete Area 12");
    EXPECT_EQ(Utils::Replace("$x of $x", "$x", Quad(1.5)), "1.5 of 1.5");
}

TEST(Texts, FillTheirMarksOnce)
{
    // "$hero" comes first but must not take the front of "$heroName". Its value looks like a mark
    // itself and stays as it is, since the text put in isn't searched again. "$cost" has no entry
    // and is left alone.
    const TextMark marks[]{{"$hero", "$count"}, {"$heroName", "Wren"}, {"$count", 3}};
    EXPECT_EQ(FillMarks("$heroName finds $hero, $count of $cost", marks), "Wren finds $count, 3 of $cost");
    EXPECT_EQ(FillMarks("", marks), "");
}

TEST(Colors, AreReadFromBothOrdersOfDigits)
{
    const base::Color red{1, 0, 0, 128 / 255.0f};
    // HexColor reads alpha first, HexToColor reads it last. Six digits give an alpha of 1.
    EXPECT_EQ(Utils::HexColor("#80FF0000"), red);
    EXPECT_EQ(Utils::HexToColor("#FF000080"), red);
    EXPECT_EQ(Utils::HexColor("0XFF0000"), (base::Color{1, 0, 0, 1}));
    EXPECT_EQ(Utils::HexToColor("0xFF0000"), (base::Color{1, 0, 0, 1}));
    for (const char* none : {"#12345", "#GG0000", "-12345"}) {
        EXPECT_EQ(Utils::HexColor(none), base::Color::White);
        // Taking the warnings here empties the list, so a warning from HexToColor would show up as
        // a second one in the next round.
        EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
        EXPECT_EQ(Utils::HexToColor(none), base::Color::Black);
    }
    EXPECT_EQ(Utils::MultSaturation({1, 0, 0, 0.3f}, 0.5f), (base::Color{1, 0.5f, 0.5f, 1}));
    EXPECT_EQ(Utils::MultValue({1, 0.5f, 0, 0.3f}, 0.5f), (base::Color{0.5f, 0.25f, 0, 1}));
    // The channels are held to 1 one by one: 0.25 * 3 = 0.75 stays, 0.5 * 3 = 1.5 becomes 1. Alpha
    // comes out as 1 here and above, whatever went in.
    EXPECT_EQ(Utils::MultValue({0, 0.25f, 0.5f, 1}, 3), (base::Color{0, 0.75f, 1, 1}));
}

TEST(Records, AreCopiedAndJoined)
{
    const base::Json a = *base::Json::Parse(R"({"x": 1, "n": null, "in": {"n": null, "y": 2}, "l": [null]})");
    // Null members go at both depths, but the null in the array stays, as dropping it would shift
    // the items after it.
    EXPECT_EQ(Utils::CopyObject(a).Write(), R"({"x":1,"in":{"y":2},"l":[null]})");
    // The second record wins, its new keys go to the end, and nulls are kept.
    EXPECT_EQ(Utils::JoinObjects(a, *base::Json::Parse(R"({"x": 5, "z": 6})")).Write(),
        R"({"x":5,"n":null,"in":{"n":null,"y":2},"l":[null],"z":6})");
    EXPECT_EQ(Utils::JoinObjects({}, a), a);
}

TEST(Reports, NameWhatWasThrownThreeDeep)
{
    const auto raise = [](const auto& self, int depth) -> void {
        try {
            if (depth > 0)
                self(self, depth - 1);
        } catch (...) {
            std::throw_with_nested(std::runtime_error(std::to_string(depth)));
        }
        // Stands outside the try, so the innermost exception isn't wrapped by its own level. The
        // levels above wrap it as 1, 2, 3 and 4.
        throw std::out_of_range("0");
    };
    try {
        raise(raise, 4);
    } catch (const std::exception& exception) {
        const std::string text = Utils::ExceptionFormatter(exception);
        EXPECT_TRUE(text.find("Message: 4\nInner Exception:[\n") != text.npos) << text;
        // The report stops after 4, 3 and 2: the brackets of the third are empty although 1 and 0
        // lie below it.
        EXPECT_TRUE(text.ends_with("Message: 2\nInner Exception:[\n]]]")) << text;
        EXPECT_EQ(Utils::ExceptionFormatter(std::current_exception()), text);
    }
    EXPECT_EQ(Utils::ExceptionFormatter(std::make_exception_ptr(5)), "Type: unknown");
}

}
