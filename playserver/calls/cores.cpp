/*
 * Handles what players do with cores: buying one, laying pieces on its grid, giving it to a party,
 * keeping spare layouts, and turning pieces into components or better pieces. The account's
 * details hold the shared state: "tikkor_saves" has the cores by id, "tiles" the piece counts,
 * "tikkor_components" the components and "tikkor_layouts" the layouts. Calls change these records
 * through the helpers at the top and throw when something doesn't fit. TeachCore answers no
 * request: it turns areas into experience for a party's core, and new levels into chests.
 */
#include "playserver/cores.h"

#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

constexpr std::size_t mostLayouts = 50;
constexpr std::size_t mostRows = 20, mostColumns = 20;
constexpr std::int64_t silverChest = 1, componentChest = 230;

// The components for a piece by its rarity, from common to epic, the best there are.
constexpr std::int64_t yields[] = {1, 5, 25, 125};
// Indexed like the yields: the step from rarity 1 to 2 costs 10, from 3 to 4 it costs 250.
// UpgradeTikkorPiece takes the absence of a fourth entry as the sign that nothing follows rarity
// 4.
constexpr std::int64_t upgradeCosts[] = {10, 50, 250};

// Turns rarity 1 to 4 into an index from 0 to 3 for the tables above. A piece without a rarity
// reads as 0 and is denied.
std::size_t RarityOf(const Json& piece)
{
    const std::int64_t rarity = piece.Read("rarity"_sym, std::int64_t(0));
    if (rarity < 1 || rarity > 4)
        throw Denial("This piece is of no use for that");
    return static_cast<std::size_t>(rarity) - 1;
}

// A core is owned when its record has a "core_id", the same test as in PurchaseTikkorCore.
Json& GetCore(Account& account, std::int64_t id)
{
    Json& core = At(At(account.details, "tikkor_saves"_sym), std::to_string(id));
    if (!core.Has("core_id"_sym))
        throw Refusal("This core isn't yours");
    return core;
}

// Keeps the rule that a party has one core at most, which TeachCore needs, since it stops at the
// first match. With party 7 on core 2, attaching core 5 to it sets core 2 to 0 and core 5 to 7.
// Party 0 frees the core and touches no other.
void Attach(Account& account, std::int64_t core, std::int64_t party)
{
    if (party != 0 && !account.FindParty(party))
        throw Refusal("This party doesn't exist");
    for (auto& [id, other] : *At(account.details, "tikkor_saves"_sym).AsDictionary())
        if (party != 0 && other.Read("instance_id"_sym, std::int64_t(0)) == party)
            other.Set("instance_id"_sym, 0);
    GetCore(account, core).Set("instance_id"_sym, party);
}

// Rows of pieces' ids, 0 where there is none.
Json GetGrid(const Visit& visit)
{
    Json grid = visit.GetJson("grid");
    const Json::List& rows = Items(grid);
    const bool fits = rows.size() <= mostRows
        && std::ranges::all_of(rows, [](const Json& row) { return Items(row).size() <= mostColumns; });
    if (!fits)
        throw Refusal("No core is so large");
    return grid;
}

// Makes a record for a piece that has none yet, so callers can add to the count at once. The
// reference points into the "tiles" list, which a later call may enlarge, so don't keep it across
// calls.
Json& PieceCount(Account& account, const Json& piece)
{
    const std::int64_t id = piece.Read("id"_sym, std::int64_t(0));
    Json* owned = FindRecord(At(account.details, "tiles"_sym), "tile_id"_sym, id);
    if (!owned) {
        owned = &ListAt(account.details, "tiles"_sym).emplace_back();
        owned->Set("tile_id"_sym, id);
    }
    return At(*owned, "count"_sym);
}

// The level isn't stored but counted: it is the number of thresholds that the experience has
// reached. With thresholds of 100 and 300, 99 gives level 0, 100 gives 1 and 340 gives 2.
std::int64_t LevelOf(const World& world, const Json& core)
{
    const Json& definition = world.definitions.Find("tikkor_core", core.Read("core_id"_sym, std::int64_t(0)));
    const std::int64_t experience = core.Read("exp_total"_sym, std::int64_t(0));
    return std::ranges::count_if(Items(definition["exp_thresholds"_sym]),
        [&](const Json& threshold) { return threshold.To<std::int64_t>(0) <= experience; });
}

void TakePieces(Account& account, const Json& piece, std::int64_t count)
{
    Json& owned = PieceCount(account, piece);
    // The lower bound matters because the count is negated below: -3 would pass the second test
    // and add three pieces.
    if (count < 1 || owned.To<std::int64_t>(0) < count)
        throw Denial("There are too few of these");
    Gain(owned, -count);
}

}

std::int64_t TeachCore(
    const World& world, Account& account, std::int64_t party, std::int64_t areas, Json::List& actions)
{
    if (areas <= 0 || !At(account.details, "tikkor_saves"_sym).AsDictionary())
        return 0;
    for (auto& [id, core] : *At(account.details, "tikkor_saves"_sym).AsDictionary())
        if (core.Read("instance_id"_sym, std::int64_t(0)) == party) {
            Json& experience = At(core, "exp_total"_sym);
            // Taken before Gain, as LevelOf reads the experience that Gain raises. With thresholds
            // of 100 and 300, going from 90 to 340 is two levels at once and so two chests.
            const std::int64_t before = LevelOf(world, core);
            Gain(experience, areas);
            if (const std::int64_t levels = LevelOf(world, core) - before; levels > 0) {
                Json& chests = ChestCount(account, componentChest);
                Gain(chests, levels);
                Json told;
                told.Set("action"_sym, "update_chest_count");
                told.Set("chest_type_id"_sym, componentChest);
                // The new total, not the number gained.
                told.Set("count"_sym, chests);
                actions.push_back(std::move(told));
            }
            return areas;
        }
    return 0;
}

// --- Cores

Json PurchaseTikkorCore(Visit& visit)
{
    const Json& core = visit.GetRecord("tikkor_core", "core_id");
    Account& account = visit.Change();
    if (account.details["tikkor_saves"_sym][std::string_view(core.Read("id"_sym, std::string()))].Has("core_id"_sym))
        throw Denial("You have this already");
    const Json& cost = core["cost"_sym];
    // A core with both prices costs gems, here and in the payment below.
    const Json& price = cost[cost.Has("gems"_sym) ? "gems"_sym : "chests"_sym];
    visit.CheckPrice(price.To(0.0), "tikkor_core", {core});
    if (cost.Has("gems"_sym))
        Pay(visit.world, account, Json::Dictionary{{"soft_currency"_sym, price}});
    else if (cost.Has("chests"_sym))
        Spend(ChestCount(account, silverChest), price.To(0.0));
    else
        throw Denial("This core isn't for sale");
    Json unlocked;
    unlocked.Set("unlock_tikkor_core"_sym, core["id"_sym]);
    // Award is what brings the core into the account, so the answer has to read the details
    // afterwards.
    Award(visit.world, account, Json::List{std::move(unlocked)});
    Json answer = Accept();
    answer.Set("price"_sym, price);
    for (const base::Symbol key : {"tikkor_saves"_sym, "tikkor_components"_sym, "tiles"_sym})
        answer.Set(key, account.details[key]);
    return answer;
}

Json SaveTikkor(Visit& visit)
{
    const std::int64_t id = visit.GetNumber("core_id");
    Account& account = visit.Change();
    Attach(account, id, visit.request.Number("game_instance_id"));
    Json& core = GetCore(account, id);
    core.Set("grid"_sym, GetGrid(visit));
    core.Set("area_goal"_sym, visit.GetNumber("area_goal"));
    core.Set("checkin_timestamp"_sym, visit.request.Number("checkin_timestamp"));
    for (const char* const key : {"formation_saves", "buffs", "properties"})
        core.Set(base::Symbol(key), visit.GetJson(key));
    return Accept();
}

// Gives each core to a party. Core 0 is none.
Json AssignTikkor(Visit& visit)
{
    // If both cores name the same party, the second gets it, as Attach takes it from the first.
    for (const auto& [core, party] : {std::pair("core_id_1", "core_instance_1"), {"core_id_2", "core_instance_2"}})
        if (const std::int64_t id = visit.GetNumber(core); id != 0)
            Attach(visit.Change(), id, visit.GetNumber(party));
    return Accept();
}

// --- Layouts. One without a number is new, and one for core -1 is to go.

Json SaveTikkorLayout(Visit& visit)
{
    Json::List& layouts = ListAt(visit.Change().details, "tikkor_layouts"_sym);
    const std::int64_t core = visit.GetNumber("core_id");
    const std::int64_t id = visit.request.Number("save_id", -1);
    auto layout = std::ranges::find(layouts, Json(id), [](const Json& one) { return one["save_id"_sym]; });
    if (id != -1 && layout == layouts.end())
        throw Denial("This layout doesn't exist");
    if (core == -1) {
        if (id != -1)
            layouts.erase(layout);
        return Accept();
    }
    if (id == -1) {
        if (layouts.size() >= mostLayouts)
            throw Denial("There is no room for more layouts");
        // Layouts are appended, so the last has the highest number: after 1, 2 and 4 comes 5. Once
        // 4 is removed, the next is 3.
        const std::int64_t last = layouts.empty() ? 0 : layouts.back().Read("save_id"_sym, std::int64_t(0));
        layout = layouts.insert(layouts.end(), Json(Json::Dictionary{{"save_id"_sym, Json(last + 1)}}));
    }
    layout->Set("core_id"_sym, core);
    layout->Set("name"_sym, visit.request.Text("name"));
    layout->Set("grid"_sym, GetGrid(visit));
    return Accept();
}

Json GetTikkorLayoutSaves(Visit& visit)
{
    const Json core = visit.GetNumber("core_id");
    Json answer = Accept();
    Json::List& saves = ListAt(answer, "saves"_sym);
    for (const Json& layout : Items(visit.GetAccount().details["tikkor_layouts"_sym]))
        if (layout["core_id"_sym] == core)
            saves.push_back(layout);
    return answer;
}

// --- Pieces. Clients read the number of components as "okay".

Json ConsumeTikkorPiece(Visit& visit)
{
    const Json& piece = visit.GetRecord("tikkor_tile", "tile_id");
    const std::int64_t count = visit.GetNumber("consume_amount");
    const std::int64_t yield = yields[RarityOf(piece)];
    Account& account = visit.Change();
    // Comes before the components are credited, as it holds the count to what is owned. Three
    // pieces of rarity 3 then give 3 * 25 = 75 components.
    TakePieces(account, piece, count);
    Json& components = At(account.details, "tikkor_components"_sym);
    Gain(components, count * yield);
    Json answer = Accept();
    answer.Set("okay"_sym, components);
    answer.Set("tileId"_sym, piece["id"_sym]);
    answer.Set("consumed"_sym, count);
    return answer;
}

// A piece becomes the one of the same shape and the next rarity.
Json UpgradeTikkorPiece(Visit& visit)
{
    const Json& piece = visit.GetRecord("tikkor_tile", "tile_id");
    const std::size_t rarity = RarityOf(piece);
    const Json::List& pieces = Items(visit.world.definitions.Records("tikkor_tile"));
    // The index is one less than the rarity, so the next rarity is the index plus 2: a piece of
    // rarity 2 has index 1 and looks for 3.
    const auto better = std::ranges::find_if(pieces, [&](const Json& other) {
        return other.Read("rarity"_sym, std::int64_t(0)) == static_cast<std::int64_t>(rarity) + 2
            && other["ports"_sym] == piece["ports"_sym] && other["ports_input"_sym] == piece["ports_input"_sym];
    });
    // Tested before the cost is looked up below, since index 3 lies beyond that table.
    if (rarity >= std::size(upgradeCosts) || better == pieces.end())
        throw Denial("There is no better piece");
    Account& account = visit.Change();
    TakePieces(account, piece, 1);
    Gain(PieceCount(account, *better), 1);
    Json& components = At(account.details, "tikkor_components"_sym);
    Spend(components, static_cast<double>(upgradeCosts[rarity]));
    Json answer = Accept();
    answer.Set("okay"_sym, components);
    answer.Set("upgrade_id"_sym, (*better)["id"_sym]);
    return answer;
}

}
