/*
 * Counts which of the player's pieces are still free and lists them for dragging into the grid,
 * dismantling and upgrading. The member pieces holds its own amounts: what the account owns, less
 * what lies in the saved grids and what waits to be dismantled. Init works them out anew; in
 * between, UsePiece, ReturnPiece, Consumed and the dismantling adjust them, and each then brings
 * the list up to date. Upgrades wait in a queue and go to the server one by one, each answer
 * changing the account before the next is sent.
 */
#include "game/dialogs/automation/tikkor_inventory.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory_filter_tool.h"
#include "game/dialogs/automation/tikkor_inventory_item.h"
#include "game/dialogs/automation/tikkor_trash_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr float baseWidth = 260, gap = 8;
constexpr std::int32_t columns = 3, listMask = 30, checkboxHeight = 22;
constexpr Vector2 filterButtonSize{62, 26};

UserTikkorHandler& Account()
{
    return UserData::Instance().TikkorHandler();
}

// All that the account has of a piece, placed ones included; 0 if it has no entry.
std::int32_t OwnedCount(std::int32_t pieceID)
{
    const Ref<TikkorPieceData>* const owned = Account().PieceInventory().Find(pieceID);
    return owned ? (*owned)->Amount : 0;
}

}

TikkorInventory::TikkorInventory() : filterTool(New<TikkorInventoryFilterTool>())
{
    background = engine::AddPanel(*this, "BGThin");
    title = engine::AddLabel(*this, game::Text("TIKKORINVENTORY_COMPONENT_INVENTORY_TEXT"_sym, "Component Inventory"),
        "Zhavarr20", {.align = "center"});
    list = New<PieceList>(listMask);
    addChild(list);
    list->LendFromPool(Bind<&TikkorInventory::FillItem>(this));
    showPlaced = New<TitledCheckbox>(TitledCheckbox::TitleSide::Right);
    showPlaced->Init(engine::IsConsole() ? game::Text("show_assigned_components"_sym, "Show Assigned Components")
                                         : game::Text("show_placed_components"_sym, "Show Placed Components"),
        "Verdana12");
    showPlaced->SetGamepadButton(engine::GamepadButton::L3);
    showPlaced->OnClick = Bind<&TikkorInventory::ListChosen>(this);
    addChild(showPlaced);
    filterButton
        = engine::AddButton(*this, "Button_SimpleGreen", game::Text("filters"_sym, "Filters"), filterButtonSize);
    filterButton->OnClick = Bind<&TikkorInventory::ToggleFilterTool>(this);
    filterButton->SetVisible(!engine::IsConsole()); // the dialog has a gamepad button for it
    filterTool->OnChange = Bind<&TikkorInventory::ListPieces>(this);
    // A chest may be opened before the first Init or while the dialog is closed, so ChestOpened
    // checks for both.
    UserData::Instance().EventDispatcher().TikkorChestOpened.Add(Bind<&TikkorInventory::ChestOpened>(this));
}

void TikkorInventory::Init(TikkorDialog& owner)
{
    dialog = &owner;
    pieces.Clear();
    // New records, because the amounts are lowered below and the account's own must stay as they
    // are.
    for (const auto& [id, owned] : Account().PieceInventory())
        pieces[id] = New<TikkorPieceData>(*owned->Def, owned->Amount);
    // The pieces in all cores count as used, not just those in the current one: of 5 owned, with 2
    // in one core and 1 in another, 2 are free. An id without an entry is passed over, and an
    // amount stops at 0.
    for (const Ref<TikkorCoreData>& core : Account().TikkorSaves())
        for (const std::vector<std::int32_t>& row : core->GridSave)
            for (const std::int32_t id : row)
                if (const Ref<TikkorPieceData>* const piece = pieces.Find(id); piece && (*piece)->Amount > 0)
                    --(*piece)->Amount;
    // Init may run while an answer is still awaited, for example after a chest. The pieces in
    // question must not look free again, so they are taken off once more.
    for (const auto& [id, count] : dismantled)
        if (const Ref<TikkorPieceData>* const piece = pieces.Find(id))
            (*piece)->Amount = std::max(0, (*piece)->Amount - count);
    filterTool->Close();
    filterTool->Init();
    list->SetScrollPercent(0, true);
    ListPieces();
}

void TikkorInventory::ChestOpened()
{
    if (dialog && dialog->Active())
        Init(*dialog);
}

// --- The list

void TikkorInventory::ListPieces()
{
    std::vector<Ref<TikkorPieceData>> shown;
    // Goes by what is owned, so with placed pieces shown a piece stays listed when none of it is
    // free.
    for (const auto& [id, piece] : pieces)
        if (OwnedCount(id) > 0 && (!hidingNonUsable || piece->Amount > 0) && filterTool->Accepts(*piece->Def))
            shown.push_back(piece);
    // The stable sort leaves pieces of equal order as they come from the dictionary, so they don't
    // change places from one listing to the next.
    std::ranges::stable_sort(shown, {}, [](const Ref<TikkorPieceData>& piece) { return piece->Def->Order; });
    const auto side = std::int32_t(TikkorInventoryItem::BaseSize * width / baseWidth);
    list->SetItems(shown, side, side);
}

void TikkorInventory::FillItem(TikkorInventoryItem& item, const Ref<TikkorPieceData>& piece)
{
    TikkorPieceDef& def = *piece->Def;
    item.Init(def);
    item.UpdatePieceCount(piece->Amount, OwnedCount(def.ID), hidingNonUsable);
    item.SetScale(width / baseWidth);
    item.MouseDownAction = Bind(this, [this, &def] {
        // -1, -1 says that the piece comes from no square. The list must not scroll along with the
        // drag, and EnableScroll has to be called again afterwards.
        dialog->BeginDrag(PieceOrigin::Inventory, &def, -1, -1);
        EnableScroll(false);
    });
    item.TrashIconAction = Bind(this, [this, &def] { ShowTrashDialog(def); });
}

void TikkorInventory::EnableScroll(bool on)
{
    list->SetEnabled(on);
}

void TikkorInventory::ToggleFilterTool()
{
    if (filterTool->HasParent())
        filterTool->Close();
    else
        addChild(filterTool);
}

void TikkorInventory::ToggleShowUsable()
{
    // The box shows the opposite of hidingNonUsable, so setting it to the current value flips the
    // state: while hiding, the box gets checked, and ListChosen then turns hiding off.
    showPlaced->SetSelected(hidingNonUsable);
    ListChosen();
}

void TikkorInventory::ListChosen()
{
    hidingNonUsable = !showPlaced->Selected();
    ListPieces();
}

// Places everything from top to bottom, each part by the height of the one before, so the title's
// width has to be set before its height is read.
void TikkorInventory::Layout(float to, float height)
{
    width = to;
    title->SetTextAreaWidth(width);
    // The title of the box gets what the button, the box itself and three gaps leave over.
    if (!engine::IsConsole()) // the button stands in the same row
        showPlaced->TitleText().ScaleTextToFit(width - filterButtonSize.x - showPlaced->CheckBox().Width() - 3 * gap,
            checkboxHeight, engine::Utils::GetFontList("Verdana12"));
    showPlaced->Layout(0, checkboxHeight);
    showPlaced->SetPosition({0, title->TextHeight() + gap});
    filterButton->SetPosition(
        {width - filterButton->Width(), showPlaced->Y() + std::floor((checkboxHeight - filterButtonSize.y) / 2)});
    const float top = showPlaced->Y() + checkboxHeight + gap;
    background->SetPosition({0, top});
    background->SetWidth(width);
    background->SetHeight(height - top);

    const float side = std::floor(TikkorInventoryItem::BaseSize * width / baseWidth);
    const auto room = std::int32_t(width - 2 * gap);
    // What the three squares and the scroll bar leave of the width is shared out evenly, rounded
    // down so that a row still fits.
    const float between = std::floor((float(room - list->ScrollBarWidth()) - columns * side) / columns);
    list->Layout(room, std::int32_t(height - top - 2 * gap), columns, {between, between});
    list->SetPosition({gap, top + gap});
    // The size of the items depends on the width, so they have to be listed again.
    ListPieces();
    filterTool->Layout();
    filterTool->SetPosition({width + gap, top});
}

float TikkorInventory::VisibleHeight() const
{
    return background->Y() + background->Height();
}

// --- Free pieces

std::int32_t TikkorInventory::FreeCount(std::int32_t pieceID) const
{
    const Ref<TikkorPieceData>* const piece = pieces.Find(pieceID);
    return piece ? (*piece)->Amount : 0;
}

// Takes one piece out of the free ones, or changes nothing and returns false if there is none.
// FreeCount above 0 also proves that the entry exists, so the lookup below can't add one.
bool TikkorInventory::UsePiece(std::int32_t pieceID)
{
    if (FreeCount(pieceID) <= 0)
        return false;
    --pieces[pieceID]->Amount;
    ShowCount(pieceID);
    return true;
}

void TikkorInventory::ReturnPiece(std::int32_t pieceID)
{
    const Ref<TikkorPieceData>* const piece = pieces.Find(pieceID);
    if (!piece)
        return;
    // Free pieces must never outnumber the owned ones, which a second return of the same piece
    // would cause.
    if ((*piece)->Amount >= OwnedCount(pieceID)) {
        base::Log::Error("Tried to return a Tikkor Piece, but exceeded original capacity.");
        return;
    }
    ++(*piece)->Amount;
    ShowCount(pieceID);
}

// The piece comes into the list with the first free one and leaves it with the last.
void TikkorInventory::ShowCount(std::int32_t pieceID)
{
    const std::int32_t available = FreeCount(pieceID);
    // A count of 1 may be the first piece that came back or one left of two. The two aren't told
    // apart, so the list is built again for both, and for 0.
    if (hidingNonUsable && available <= 1)
        ListPieces();
    else
        UpdatePieceCount(pieceID, available, OwnedCount(pieceID));
}

void TikkorInventory::UpdatePieceCount(std::int32_t pieceID, std::int32_t available, std::int32_t owned)
{
    // Touches only the rows that are shown; FillItem gives the others their count when they are
    // filled.
    for (TikkorInventoryItem* const item : list->ShownRows())
        if (item->PieceDef()->ID == pieceID)
            item->UpdatePieceCount(available, owned, hidingNonUsable);
}

// Pieces that are gone for good lower both counts. The account comes first, since ShowCount reads
// the owned number from it.
void TikkorInventory::Consumed(std::int32_t pieceID, std::int32_t count)
{
    Account().UpdateTileCount(pieceID, std::max(0, OwnedCount(pieceID) - count));
    if (const Ref<TikkorPieceData>* const piece = pieces.Find(pieceID))
        (*piece)->Amount = std::max(0, (*piece)->Amount - count);
    ShowCount(pieceID);
}

void TikkorInventory::ShowTrashDialog(TikkorPieceDef& piece)
{
    const std::int32_t id = piece.ID;
    TikkorTrashDialog& question
        = GameDialogs::Instance().ShowTikkorTrashDialog(piece, dismantled.Contains(id) ? 0 : FreeCount(id),
            Bind(this, [this, id](const Json& answer) { DismantlingAnswered(id, answer); }));
    question.OnSend = Bind(this, [this, id](std::int32_t count) { Dismantle(id, count); });
    dialog->BlockWorks();
}

// The pieces can't be placed meanwhile.
void TikkorInventory::Dismantle(std::int32_t pieceID, std::int32_t count)
{
    const Ref<TikkorPieceData>* const piece = pieces.Find(pieceID);
    if (!piece)
        return;
    // No more than are free: asked for 5 with 3 free, it holds back 3. The number is remembered so
    // that the answer can release the same amount.
    dismantled[pieceID] = std::min(count, (*piece)->Amount);
    (*piece)->Amount -= dismantled[pieceID];
    ListPieces();
}

void TikkorInventory::DismantlingAnswered(std::int32_t pieceID, const Json& answer)
{
    // Whatever the answer says, the pieces held back return first and the entry goes. Otherwise a
    // count that the dialog takes off would come on top of them.
    if (const Ref<TikkorPieceData>* const piece = pieces.Find(pieceID))
        (*piece)->Amount += dismantled.Get(pieceID);
    dismantled.Remove(pieceID);
    dialog->ProcessConsumeResult(answer);
    ListPieces();
}

// --- Upgrades

void TikkorInventory::TryUpgradeSquare(TikkorGridSquare& square)
{
    if (!square.CanUpgrade())
        return;
    const Upgrade upgrade{square.PieceDef(), dialog->CurrentDef()->ID, square.GridX(), square.GridY()};
    // A second press on the same square, while its upgrade is still waiting, must not pay twice.
    if (std::ranges::find(upgrades, upgrade) != upgrades.end())
        return;
    upgrades.push_back(upgrade);
    // A size of 1 means that nothing was under way. Otherwise the answer to the running call sends
    // the next one.
    if (upgrades.size() == 1)
        SendNextUpgrade();
}

// One after the other: only an answer tells how many components are left, and the calls for equal pieces are equal.
void TikkorInventory::SendNextUpgrade()
{
    if (upgrades.empty())
        return;
    const TikkorPieceDef& piece = *upgrades.front().piece;
    if (Account().TikkorComponentPieces < piece.UpgradeCost) {
        // If the components don't suffice, the whole queue is dropped, so the player sees one
        // message and not one for each square.
        upgrades.clear();
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("TIKKORINVENTORY_YOU_DO_TEXT"_sym,
                "You do not have enough components to upgrade this piece. Try converting some unused pieces from your "
                "inventory."),
            game::Text("OK_TEXT"_sym, "Ok"));
        return;
    }
    // The entry stays at the front until the answer is there. That keeps the queue from looking
    // empty, which would start a second call beside this one.
    ServerRequests::Instance().UpgradeTikkorPiece(piece.ID, piece.UpgradeCost, Bind(this, [this](const Json& answer) {
        // Copied, because the entry is erased before its values are used.
        const Upgrade answered = upgrades.front();
        upgrades.erase(upgrades.begin());
        TikkorPieceDef* const after = UpgradeAnswered(answer, *answered.piece);
        // After a failure the rest of the queue is given up as well.
        if (!after)
            return upgrades.clear();
        SendNextUpgrade();
        dialog->PieceUpgraded(answered.core, answered.column, answered.row, *answered.piece, *after);
        // Comes last, as it counts the free pieces anew from the account and the saved grids.
        Init(*dialog);
    }));
}

// Books an upgrade in the account and returns the new piece, or null if it failed, in which case
// the account is left unchanged.
TikkorPieceDef* TikkorInventory::UpgradeAnswered(const Json& answer, const TikkorPieceDef& before)
{
    if (!answer.AsDictionary() || answer["okay"_sym] == Json(false)) // the call tells the player
        return nullptr;
    TikkorPieceDef* const after
        = OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(SafeRead::Int(answer, "upgrade_id"_sym));
    if (!after) {
        GameDialogs::Instance().ShowLoadingError(
            base::Concat("Something went wrong while processing your upgrade. In case your piece was wrongfully "
                         "consumed, here's some info:Tile ID: ",
                before.ID, " Previous amount: ", OwnedCount(before.ID)));
        return nullptr;
    }
    // The entry "okay" is false after a failure and otherwise carries the number of components
    // that are left.
    Account().TikkorComponentPieces = SafeRead::Int(answer, "okay"_sym);
    // One piece turns into another, so the total stays the same: 3 and 0 become 2 and 1.
    Account().UpdateTileCount(before.ID, OwnedCount(before.ID) - 1);
    Account().UpdateTileCount(after->ID, OwnedCount(after->ID) + 1);
    return after;
}

// --- Gamepad

engine::GamepadElements TikkorInventory::GetAllGamepadElements() const
{
    const std::vector<TikkorInventoryItem*> items = list->ShownRows();
    return {items.begin(), items.end()};
}

engine::IGamepadElement* TikkorInventory::GetDefaultGamepadElement() const
{
    const std::vector<TikkorInventoryItem*> items = list->ShownRows();
    // An empty list, as with strict filters, has nothing to select.
    return items.empty() ? nullptr : items.front();
}

}
