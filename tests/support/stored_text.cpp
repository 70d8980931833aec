/*
 * Works out the stored file from the running test's name and source, then compares the text with
 * it or, with OSTVARS_RENEW set, writes it. It needs a running test, as GoogleTest gives no test
 * info outside one.
 */
#include "tests/support/stored_text.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

void ExpectStored(std::string_view text, std::string_view name)
{
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string file = std::string(test.test_suite_name()) + "." + test.name();
    if (!name.empty())
        file += "." + std::string(name);
    const std::string source = test.file(); // "../tests/…", as the build calls it; tests run in the project's folder
    // Cuts off what stands before the last "tests/": "../tests/base/a.cpp" with test Json.Reads
    // gives "tests/base/stored/Json.Reads.txt".
    const std::filesystem::path path
        = std::filesystem::path(source.substr(source.rfind("tests/"))).parent_path() / "stored" / (file + ".txt");

    std::ifstream in(path, std::ios::binary);
    const bool exists = in.good();
    const std::string stored{std::istreambuf_iterator<char>(in), {}};
    if (std::getenv("OSTVARS_RENEW")) {
        // A file that already holds the text isn't touched.
        if (exists && stored == text)
            return;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream out(path, std::ios::binary);
        out << text;
        // Flushing here brings a failed write to light while the test can still report it.
        EXPECT_TRUE(out.flush()) << "can't write " << path;
        return;
    }
    if (exists)
        EXPECT_EQ(stored, text) << "differs from " << path
                                << ": if that is wanted, tools/run-tests --renew NAME writes it";
    else
        ADD_FAILURE() << "there is no " << path << ": tools/run-tests --renew NAME writes it";
}
