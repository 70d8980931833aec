// Runs the tests of one program. --source=FILE runs those that stand in that source: the test runner calls it so.
#include "base/log.h"
#include "base/singleton.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace
{

// Objects that earlier tests left are theirs.
std::string LeftByThisTest()
{
    static std::set<base::Identity> known;
    std::map<std::string, int> left;
    base::Object::CountIf([&](const base::Object& object) {
        return known.insert(object.GetIdentity()).second && ++left[object.ClassName()] > 0;
    });
    std::string text;
    for (const auto& [name, count] : left)
        text += (text.empty() ? "" : ", ") + std::to_string(count) + " " + name;
    return text;
}

// After every test no object may live, and the log may hold no warning that the test didn't take.
class NothingLeft : public testing::EmptyTestEventListener
{
    void OnTestStart(const testing::TestInfo&) override { (void)base::Log::TakeWarnings(); }
    void OnTestEnd(const testing::TestInfo& test) override
    {
        base::AnySingleton::DropAll();
        base::Object::Sweep();
        if (const std::string living = LeftByThisTest(); !living.empty())
            ADD_FAILURE() << test.test_suite_name() << "." << test.name() << " left objects alive: " << living;
        for (const std::string& warning : base::Log::TakeWarnings())
            ADD_FAILURE() << "unexpected warning in the log (Log::TakeWarnings takes the expected ones): " << warning;
    }
};

std::string TestsIn(const std::string& source)
{
    std::string filter;
    const auto* all = testing::UnitTest::GetInstance();
    for (int s = 0; s < all->total_test_suite_count(); ++s) {
        const auto* suite = all->GetTestSuite(s);
        for (int t = 0; t < suite->total_test_count(); ++t) {
            const auto* test = suite->GetTestInfo(t);
            if (std::string_view(test->file()).ends_with(source))
                filter += std::string(filter.empty() ? "" : ":") + test->test_suite_name() + "." + test->name();
        }
    }
    return filter;
}

}

// Weak: benchmarks link this library too, and have their own.
[[gnu::weak]] int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    for (int i = 1; i < count; ++i)
        if (const std::string_view argument = arguments[i]; argument.starts_with("--source=")) {
            const std::string filter = TestsIn(std::string(argument.substr(9)));
            if (filter.empty()) {
                std::fprintf(stderr, "no test stands in %s\n", arguments[i] + 9);
                return 1;
            }
            testing::GTEST_FLAG(filter) = filter;
        }
    testing::UnitTest::GetInstance()->listeners().Append(new NothingLeft);
    return RUN_ALL_TESTS();
}
