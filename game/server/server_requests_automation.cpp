/*
 * Sends the state of the automation cores to the server: their grids, saved layouts, party
 * assignments, and the buying, consuming and upgrading of cores and pieces. Grids pass through
 * GridOf to become nested JSON lists. Creating, updating and deleting a layout all use the
 * savetikkorlayout command, which tells them apart by the parameters alone. Calls that spend or
 * gain something are marked Pays, while the layout calls end in a box.
 */
#include "game/server/server_call.h"
#include "game/server/server_requests.h"
#include "game/user/features/tikkor_layout_save_def.h"

// The automation cores.
namespace game
{

using engine::RequestResponse;

namespace
{

// Turns a grid into a list of lists, keeping the order of rows and cells: {{1, 2}, {3}} becomes
// [[1,2],[3]]. Rows may differ in length, and an empty grid gives an empty list.
Json GridOf(const std::vector<std::vector<std::int32_t>>& grid)
{
    Json rows = Json::List();
    for (const auto& row : grid)
        rows.Append(ListOf(row));
    return rows;
}

}

// A background save of one core. The check-in time comes from the caller and is not taken here, so
// it should belong to the same state as the grid and the properties.
void ServerRequests::SaveTikkor(std::int32_t coreID, const std::vector<std::vector<std::int32_t>>& grid,
    std::int32_t partyID, const Dictionary<std::int32_t, std::int32_t>& formationSaves, std::int32_t targetArea,
    const Dictionary<std::int32_t, std::int32_t>& buffs, std::int64_t checkinTime, const Json& properties,
    RequestResponse done)
{
    ServerCall("savetikkor")
        .With("core_id", coreID)
        .With("grid", GridOf(grid))
        .With("game_instance_id", partyID)
        .With("formation_saves", DictionaryOf(formationSaves))
        .With("area_goal", targetArea)
        .With("buffs", DictionaryOf(buffs))
        .With("checkin_timestamp", checkinTime)
        .With("properties", properties)
        .Unasked()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Carries no save_id, which is what makes it a new layout. A repeat could therefore add a second
// one, hence NotTwice.
void ServerRequests::CreateTikkorLayoutSave(const TikkorLayoutSaveDef& layout, RequestResponse done)
{
    ServerCall("savetikkorlayout")
        .With("core_id", layout.CoreId)
        .With("name", layout.Name)
        .With("grid", GridOf(layout.Grid))
        .NotTwice()
        .EndsInBox()
        .Send(std::move(done));
}

// Only the SaveId is taken from target; the core, name and grid come from layout. With target 7
// and a layout for core 3, save 7 is overwritten with the content for core 3. Swapping the two
// arguments compiles but overwrites the wrong save.
void ServerRequests::UpdateTikkorLayoutSave(
    const TikkorLayoutSaveDef& layout, const TikkorLayoutSaveDef& target, RequestResponse done)
{
    ServerCall("savetikkorlayout")
        .With("save_id", target.SaveId)
        .With("core_id", layout.CoreId)
        .With("name", layout.Name)
        .With("grid", GridOf(layout.Grid))
        .EndsInBox()
        .Send(std::move(done));
}

// Deletes through the same command as an update: a core_id of -1 in place of a real core makes the
// difference, so -1 must not reach the other two methods as a CoreId.
void ServerRequests::DeleteTikkorLayoutSave(const TikkorLayoutSaveDef& target, RequestResponse done)
{
    ServerCall("savetikkorlayout")
        .With("save_id", target.SaveId)
        .With("core_id", -1)
        .With("name", target.Name)
        .With("grid", GridOf(target.Grid))
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::GetTikkorLayoutSaves(std::int32_t coreID, RequestResponse done)
{
    ServerCall("gettikkorlayoutsaves").With("core_id", coreID).EndsInBox().Send(std::move(done));
}

// Cores and parties are paired by position, though the arguments list both cores first: (4, 9, 1,
// 2) sends core 4 with party 1 and core 9 with party 2.
void ServerRequests::AssignTikkorCores(
    std::int32_t core1, std::int32_t core2, std::int32_t party1, std::int32_t party2, RequestResponse done)
{
    ServerCall("assigntikkor")
        .With("core_id_1", core1)
        .With("core_id_2", core2)
        .With("core_instance_1", party1)
        .With("core_instance_2", party2)
        .Send(std::move(done));
}

// The price is the one the caller worked out; it travels with the request instead of being looked
// up here.
void ServerRequests::PurchaseTikkorCore(std::int32_t coreID, std::int32_t price, RequestResponse done)
{
    ServerCall("purchasetikkorcore")
        .With("core_id", coreID)
        .ForPrice(price)
        .Waits("purchasing_core"_sym, "Purchasing core")
        .Pays()
        .Send(std::move(done));
}

// Sends the yield the caller expects along with the amount to consume, so both have to be reckoned
// from the same state. NotTwice matters because a repeat would consume again.
void ServerRequests::ConsumeTikkorPiece(
    std::int32_t pieceID, std::int32_t expectedYield, std::int32_t amount, RequestResponse done)
{
    ServerCall("consumetikkorpiece")
        .With("tile_id", pieceID)
        .With("yield_components", expectedYield)
        .With("consume_amount", amount)
        .NotTwice()
        .AlwaysCallsBack()
        .Pays()
        .Send(std::move(done));
}

// Like consuming, an upgrade uses things up, so it is not to be repeated, and AlwaysCallsBack lets
// the caller tidy up after a failure too.
void ServerRequests::UpgradeTikkorPiece(std::int32_t pieceID, std::int32_t takeComponents, RequestResponse done)
{
    ServerCall("upgradetikkorpiece")
        .With("tile_id", pieceID)
        .With("take_components", takeComponents)
        .NotTwice()
        .AlwaysCallsBack()
        .Pays()
        .Send(std::move(done));
}

}
