#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "tests/game/battle/battle_world.h"

// A world with a party that fights. What happens to it is written into the log.
//
//     TEST_F(BattleParty, StrikesTheNearest)
//     {
//         Begin({.heroes = {{.id = 1001, .level = 5}}});
//         Run(60);
//         ExpectLog();
//     }
class BattleParty : public BattleWorld
{
protected:
    struct Member {
        std::int32_t id;
        std::int32_t level = 1;
        std::vector<std::int32_t> upgrades;
    };
    struct Start {
        std::vector<Member> heroes; // in the formation's slots, in this order
        std::int32_t area = 1;
        std::int32_t gold = 0;
    };

    // Reads definitions and account, and starts the party. What it asks of Define must have been said before.
    void Begin(const Start& start);
    // The answer of the server for this start, for tests that need only a part of the account.
    static base::Json Account(const Start& start);

    game::QuellaneGameInstance& Party() const { return *party; }
    game::Hero& GetHero(std::int32_t id) const;

private:
    base::Ref<game::QuellaneGameInstance> party;
    base::Ref<base::Object> recorder;
};
