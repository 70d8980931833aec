/*
 * Keeps one group per test as the server sent them and compares names exactly; a test without an
 * entry is in no group.
 */
#include "game/user/account/user_ab_test_handler.h"

#include "engine/foundation/safe_read.h"

namespace game
{

bool UserABTestHandler::InTestGroup(std::string_view test, std::string_view group) const
{
    const std::string* const own = groupsByTest.Find(test);
    return own && *own == group;
}

void UserABTestHandler::ReadData(const Json& details)
{
    // Cleared first, so tests that the server has dropped do not linger.
    groupsByTest.Clear();
    for (const Json& test : details["ab_tests"_sym].Items())
        groupsByTest[SafeRead::GetString(test, "test"_sym)] = SafeRead::GetString(test, "group"_sym);
}

}
