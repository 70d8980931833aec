#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "tests/game/battle/battle_world.h"

namespace game
{

// A server that is ahead of the game, or behind it, leaves holes in the definitions. The battle goes on around them.
struct DefinitionHoles : BattleWorld {
    void Empty(base::Symbol table, base::Symbol field)
    {
        Json holes = Json::List();
        for (const Json& record : Definitions()[table].Items())
            holes.Append(Json::Dictionary{{"id"_sym, record["id"_sym]}, {field, Json()}});
        Json tables;
        tables.Set(table, std::move(holes));
        Define(tables.Write());
    }
};

TEST_F(DefinitionHoles, DoNotEndTheBattle)
{
    UseDemoContent();
    Empty("attack_defines"_sym, "animations"_sym);
    Begin({.heroes = {{.id = 1001, .level = 20}, {.id = 1002, .level = 20}}});
    Logs = false;
    Run(30);
    EXPECT_GT(double(Party().GetActiveCampaignData().Gold()), 0);
}

}
