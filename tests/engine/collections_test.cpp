/*
 * Small tests of the containers and helpers that other engine code builds on: values between
 * keyframes, a cache of limited size, flags packed in a number, JSON with line breaks, and a list
 * of listeners that may change while it is called. Each test is independent of the others.
 */
#include "base/text.h"
#include "engine/foundation/action_list.h"
#include "engine/foundation/bit_packer.h"
#include "engine/foundation/json_helper.h"
#include "engine/foundation/least_recently_used_cache.h"
#include "engine/foundation/lerp_set.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct Numbers : LerpSet<float> {
    float Lerp(const float& a, const float& b, float t) const override { return b * t + (1 - t) * a; }
};

TEST(LerpSet, FindsWhatLiesBetween)
{
    Numbers set;
    set.DefaultValue = 9;
    // Without keyframes the default is returned.
    EXPECT_EQ(set.Get(0.5f), 9);
    set.Add(0, 0);
    set.Add(10, 1);
    EXPECT_FLOAT_EQ(set.Get(0.25f), 2.5f);
    EXPECT_EQ(set.Get(-3), 0);
    EXPECT_EQ(set.Get(1.5f), 10);
    set.Loop = true;
    // Looping takes the whole part away, so 1.5 is read as 0.5. Without it the last value stayed.
    EXPECT_FLOAT_EQ(set.Get(1.5f), 5);
    set.Add(20); // evenly spaced from now on: 0, 10, 20
    EXPECT_FLOAT_EQ(set.Get(0.75f), 15);
    set.SetOverride(3);
    EXPECT_EQ(set.Get(0.75f), 3);
    set.ClearOverride();
    // Exactly 1 is still the end and doesn't loop back to the beginning.
    EXPECT_EQ(set.Get(1), 20);

    set.ClearKeyframes();
    set.Add(1, 0.2f);
    set.Add(2, 0.3f);
    set.Add(4, 0.9f);
    // Looping is still on, so 2 is read as 0. 0.6 lies halfway between 0.3 and 0.9 and gives 3,
    // halfway between 2 and 4. Not a number gives the last value.
    const std::pair<float, float> cases[]
        = {{0, 1}, {0.2f, 1}, {0.3f, 2}, {0.6f, 3}, {0.95f, 4}, {2, 1}, {std::nanf(""), 4}};
    for (const auto& [percent, value] : cases)
        EXPECT_FLOAT_EQ(set.Get(percent), value) << percent;
}

TEST(LeastRecentlyUsedCache, ForgetsWhatNobodyAskedFor)
{
    LeastRecentlyUsedCache<std::string, int> cache(2);
    cache.Add("a", 1);
    cache.Add("b", 2);
    // Asking for "a" makes "b" the one unused for longest, so "b" has to go when "c" comes.
    EXPECT_EQ(cache.Get("a"), 1);
    cache.Add("c", 3);
    EXPECT_EQ(cache.Get("b"), 0);
    EXPECT_EQ(cache.Get("a"), 1);
    // A key that is there gets its new value without pushing out another.
    cache.Add("a", 5);
    EXPECT_EQ(cache.Get("a"), 5);
    EXPECT_EQ(cache.Get("c"), 3);
}

TEST(BitPacker, PacksTheFlagsOfItsTable)
{
    const BitPacker<std::string> packer({"a", "b", "c"});
    // Bits follow the table: "a" is 1, "b" 2 and "c" 4. "x" isn't in it and is ignored, which
    // leaves 5.
    const std::uint64_t pack = packer.PackFlags(std::vector<std::string>{"c", "a", "x"});
    EXPECT_EQ(pack, 5u);
    EXPECT_EQ(packer.UnpackFlags(pack), (std::vector<std::string>{"a", "c"}));
    EXPECT_FALSE(packer.HasFlag(pack, "b"));
    EXPECT_EQ(packer.RemoveFlagFromPack(pack, "a"), 4u);
    EXPECT_EQ(packer.CountFlagsInPack(pack), 2);
}

TEST(JSONHelper, BreaksLinesOutsideTexts)
{
    EXPECT_EQ(JSONHelper::FormatJson(R"({"a":"{,\"\\","b":[2,3]})"),
        "{\n    \"a\": \"{,\\\"\\\\\",\n    \"b\": [\n        2,\n        3\n    ]\n}");
}

TEST(ActionListV2, CallsEachListenerOnce)
{
    struct Notes : base::Object {
        ActionListV2<int> list;
        std::string text;
        void A(int value) { text += base::Concat("a", value); }
        void B(int value)
        {
            // Changes the list in the middle of a call: the new listener C is first called in the
            // next one.
            text += base::Concat("b", value);
            list.RemoveListener(base::Bind<&Notes::B>(this));
            list.RemoveListener(base::Bind<&Notes::A>(this));
            list.AddListener(base::Bind<&Notes::C>(this));
        }
        void C(int value) { text += base::Concat("c", value); }
    };
    const auto notes = base::New<Notes>();
    notes->list.RemoveListener(base::Bind<&Notes::A>(notes));
    notes->list.AddListener(base::Bind<&Notes::B>(notes));
    notes->list.AddListener(base::Bind<&Notes::A>(notes));
    notes->list.AddListener(base::Bind<&Notes::A>(notes));
    notes->list.Call(1);
    notes->list.Call(2);
    notes->list.Clear();
    notes->list.Call(3);
    // A was added twice but is called once in a call. A single removal isn't enough for it, so it
    // is called again as a2.
    EXPECT_EQ(notes->text, "b1a1a2c2");
}

}
