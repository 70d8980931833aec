/*
 * Checks what a log message looks like, and that the level and the switches decide what reaches
 * the file. The log is shared by the whole process, so each test takes the collected warnings and
 * restores the settings it changed.
 */
#include "base/log.h"
#include "base/scoped.h"
#include "tests/support/temporary_folder.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace base;

namespace
{

using Texts = std::vector<std::string>;

TEST(Log, NamesTheRecordThatIsRead)
{
    {
        // The record is named only until this scope ends, so the later error carries no prefix.
        const Scoped reading(Log::Reading, {"effect_defines"_sym, 12});
        Log::Warning("no amount");
    }
    Log::Error("alone");
    EXPECT_EQ(Log::TakeWarnings(), (Texts{"effect_defines 12: no amount", "alone"}));
    EXPECT_EQ(Log::TakeWarnings(), Texts());
}

TEST(Log, WritesWhatIsWantedToItsFile)
{
    const TemporaryFolder folder;
    const std::string path = folder.Path() + "/log";
    Log::WriteToFile(path);
    Log::Detail("timers"_sym, "not yet");
    Log::Switch("timers"_sym, true);
    Log::Detail("timers"_sym, "started");
    Log::Switch("timers"_sym, false);
    EXPECT_FALSE(Log::Wants("timers"_sym));
    Log::SetLevel(Log::Level::Error);
    Log::Warning("hidden from the file, not from tests");
    Log::Error("broken");
    Log::SetLevel(Log::Level::Info);
    // An empty path ends the writing, which keeps the next message out of the file.
    Log::WriteToFile("");
    Log::Info("too late");
    std::ifstream file(path);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    EXPECT_EQ(text, "timers: started\nerror: broken\n");
    EXPECT_EQ(Log::TakeWarnings().size(), 2u);
}

}
