/*
 * Checks that BoolDict calls OnTrue when the first key becomes true and OnFalse when the last true
 * one goes, by Set or by Clear, and stays silent in between.
 */
#include "base/symbol.h"
#include "engine/core/util/bool_dict.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace base::literals;

namespace
{

TEST(BoolDict, TellsOfTheFirstReasonAndTheLast)
{
    struct Owner : base::Object {
        std::string told;
        BoolDict<base::Symbol> paused;
        // A "?" would show that the callback ran before the dictionary had its new state.
        void On() { told += paused.HasAnyTrue() ? "+" : "?"; }
        void Off() { told += paused.HasAnyTrue() ? "?" : "-"; }
    };
    const auto owner = base::New<Owner>();
    owner->paused.OnTrue = base::Bind<&Owner::On>(owner.Get());
    owner->paused.OnFalse = base::Bind<&Owner::Off>(owner.Get());
    auto& paused = owner->paused;
    // Neither a false key nor clearing without a true one may call OnFalse.
    paused.Set("a"_sym, false);
    paused.Clear();
    EXPECT_EQ(owner->told, "");
    paused.Set("a"_sym, true);
    paused.Set("a"_sym, true);
    paused.Set("b"_sym, true);
    paused.Set("a"_sym, false);
    EXPECT_EQ(owner->told, "+");
    EXPECT_TRUE(paused.Check("b"_sym) && !paused.Check("a"_sym));
    EXPECT_EQ(paused.Count(), 1);
    paused.Set("b"_sym, false);
    paused.Set("c"_sym, true);
    paused.Clear();
    EXPECT_EQ(owner->told, "+-+-");
}

}
