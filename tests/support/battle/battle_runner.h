#pragma once

#include "base/json.h"
#include "base/random.h"
#include "base/scoped.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"

// Plays a battle without a window. The same definitions, start and seed give the same log after the same passes.
//
//     BattleRunner runner;
//     runner.Begin({.heroes = {{.id = 1001, .level = 5}}});
//     runner.Run(60);
//     std::cout << runner.TakeLog();
//
// Tests stand in BattleWorld or BattleParty, which are one.
class BattleRunner
{
public:
    struct Member {
        std::int32_t id;
        std::int32_t level = 1;
        std::vector<std::int32_t> upgrades; // where the player must choose, the last one counts
    };
    struct Start {
        std::vector<Member> heroes; // in the formation's slots, in this order
        std::int32_t area = 1;
        std::int32_t gold = 0;
        bool watched = false; // the heroes run from area to area, though nobody sees it
        bool blind = false; // with watched: the same battle, but nothing is made that only shows
        std::string_view account = "{}"; // what else the server tells of the account, and of the party
        std::string_view party = "{}";
    };

    explicit BattleRunner(std::int32_t seed = 42);
    // On a screen that is there, with its graphics; whoever drew it before goes on doing so.
    explicit BattleRunner(engine::Drawable& screen, std::int32_t seed = 42);
    BattleRunner(const BattleRunner&) = delete;
    ~BattleRunner();

    // Records in the server's form, read on top of definitions.json: what a record lacks stays as it is there.
    // Define(R"({"hero_defines": [{"id": 1001, "base_damage": 20}]})")
    void Define(std::string_view tables);
    void UseDemoContent(); // the tables of content/ instead of definitions.json
    const base::Json& Definitions() const { return definitions; }
    // Figures have ten frames in each of eight sequences. Now they have as many as the longest ones, so that every
    // attack comes to all its frames.
    void UseLongFigures();
    const base::Json* FindDefinition(base::Symbol table, std::int32_t id) const;
    // Reads these tables into the game's definitions, or all that there are.
    void LoadDefinitions(std::initializer_list<base::Symbol> tables = {});

    // Reads definitions and account, and starts the party. What it asks of Define must have been said before.
    void Begin(const Start& start);
    // All ten heroes of the demo content, with every upgrade that they can have at this level.
    Start TenHeroes(std::int32_t level, std::int32_t area = 1) const;
    // The answer of the server for this start, for tests that need only a part of the account.
    static base::Json Account(const Start& start);
    game::QuellaneGameInstance& Party() const { return *party; }
    game::Hero& GetHero(std::int32_t id) const;

    // In passes of so many seconds of game time; nothing is drawn. A catch-up has steps of 0.2.
    void Run(double seconds, double step = 0.1);
    double Now() const; // seconds since the world began

    // The party catches up so many seconds while it is run, as in the background.
    void BeginCatchUp(std::int32_t seconds);

    void Log(std::string_view what); // adds a line with the time
    std::string TakeLog() { return std::exchange(log, {}); }
    bool Logs = true; // the party's events

protected:
    base::Ref<engine::Drawable> root; // of the display tree

private:
    void ReadTables();
    void SetUpParty(const Start& start);
    void MakeGraphics();

    const bool drawn = false;
    const base::Scoped<base::SeededRandom> luck;
    const base::Scoped<base::SeededRandom> engineLuck;
    const base::Scoped<base::SeededRandom> looksLuck; // coins hop, and count when they lie still
    base::Json definitions;
    std::string log;
    base::Ref<game::QuellaneGameInstance> party;
    base::Ref<base::Object> recorder;
};
