/*
 * Lets a party of one hero play for a while and checks the texts that describe its formation and
 * its monsters.
 */
#include "game/dialogs/features/debug_report_dialog.h"

#include "game/app/instance/quellane_game_instance.h"
#include "tests/game/battle/battle_party.h"

#include <gmock/gmock.h>

using namespace game;

TEST_F(BattleParty, DescribesItselfForDevelopers)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    Run(5);
    OstvarsGameController& controller = *Party().Controller();
    EXPECT_THAT(DescribeFormation(controller),
        testing::AllOf(testing::StartsWith("Formation: AllWiped:False   CanDropMoreOstvars:"),
            testing::HasSubstr("\n\nSlot  "), testing::HasSubstr("Hero 1001")));
    // A brace in the text would be a placeholder of the format that nobody has filled in.
    EXPECT_THAT(DescribeMonsters(controller),
        testing::AllOf(testing::StartsWith("Monster "), testing::HasSubstr(" active(p): True( 0) "),
            testing::Not(testing::HasSubstr("{"))));
}
