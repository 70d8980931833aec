#include "game/app/command_line.h"

#include <gtest/gtest.h>

TEST(CommandLine, TakesItsOwnSwitches)
{
    const game::CommandLine line(
        {"ostvars", "--size", "800x600", "--server", "http://play", "--seconds", "2.5", "--shot"});
    EXPECT_EQ(line.server, "http://play/"); // as people type it
    EXPECT_EQ(line.seconds, 2.5);
    EXPECT_EQ(line.shot, "");
    EXPECT_EQ(game::CommandLine({"ostvars", "--server", "http://play/"}).server, "http://play/");
}
