/*
 * Checks how the game reads its own switches: the server address gains a final slash, an absent
 * pictures switch yields ".", and the switches report no mistake.
 */
#include "game/app/command_line.h"
#include "platform/app/switches.h"

#include <gtest/gtest.h>

TEST(CommandLine, TakesItsOwnSwitches)
{
    platform::Switches line({"ostvars", "--server", "http://play", "--seconds", "2.5", "--scene", "", "--admin"});
    const game::CommandLine read(line);
    EXPECT_EQ(read.server, "http://play/"); // as people type it
    EXPECT_EQ(read.seconds, 2.5);
    EXPECT_TRUE(read.admin);
    EXPECT_EQ(read.pictures, ".");
    EXPECT_EQ(line.Mistake(), "");
}
