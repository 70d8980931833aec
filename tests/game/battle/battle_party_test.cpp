#include "tests/game/battle/battle_party.h"

// Ten damage a level and second, struck every five seconds: 250. Monsters have 600 health, so the third blow kills.
TEST_F(BattleParty, Fights)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 6}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Run(45);
    ExpectLog();
}
