/*
 * Lists the account's loose chests and unfinished packs as tiles and leads from a press to the
 * opening. A tile's OnOpen calls Ask, which notes the tile's place and shows a question; a yes
 * goes on to Open, and once the opening dialog has hidden, Fill reads the chests anew. The noted
 * place survives that refill, so the gamepad selection can return near where it was, while Show
 * resets it.
 */
#include "game/console/panels/chests/console_modal_chest_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 4, top = 20;
constexpr float gap = 10;

std::vector<ChestItemDetails> AllChests()
{
    const UserChestHandler& held = UserData::Instance().ChestHandler();
    std::vector<ChestItemDetails> chests;
    // A type ID that the game data doesn't know is skipped.
    for (const auto& [typeID, count] : held.NonPackChestCounts())
        if (ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID))
            chests.emplace_back(*type, count);
    // Each pack gets a tile of its own with what remains in it, even beside loose chests of the
    // same type; a used up pack gets none.
    for (ChestPack* const pack : held.ChestPacks())
        if (pack->ChestsRemaining() > 0)
            chests.emplace_back(*pack->ChestType, pack->ChestsRemaining(), pack);
    // Being stable, the sort keeps loose chests before the packs of the same type, and the packs
    // in their order.
    std::ranges::stable_sort(chests, {}, [](const ChestItemDetails& each) { return each.Def->ID; });
    return chests;
}

}

ConsoleModalChestPanel::ConsoleModalChestPanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      list(New<List>()),
      nothing(engine::AddLabel(*this,
          game::Text("CONSOLECHESTSELECTORDISPLAY_YOU_HAVE_TEXT"_sym, "You have no chests, purchase some at the shop."),
          "Zhavarr36", {.outlined = true}))
{
    list->LendFromPool(Bind<&ConsoleModalChestPanel::FillTile>(this));
    list->MaskExpand = {gap, gap, 0, 0};
    addChild(list);
}

void ConsoleModalChestPanel::Show()
{
    asked = 0;
    Fill();
    list->SetScrollPercent(0, true);
}

void ConsoleModalChestPanel::Hide()
{
    list->Clear();
}

void ConsoleModalChestPanel::Fill()
{
    const std::vector<ChestItemDetails> chests = AllChests();
    list->SetItems(chests, ConsoleChestSelectorItem::BaseWidth, ConsoleChestSelectorItem::BaseHeight);
    list->Refresh();
    nothing->SetVisible(chests.empty());
}

void ConsoleModalChestPanel::FillTile(ConsoleChestSelectorItem& tile, const ChestItemDetails& chests)
{
    tile.Init(chests);
    // Set again at each filling, since the list lends its tiles from a pool.
    tile.OnOpen = Bind<&ConsoleModalChestPanel::Ask>(this);
}

void ConsoleModalChestPanel::Layout(std::int32_t width, std::int32_t height)
{
    // Four tiles of 420 and three gaps of 10 make 1710.
    const float listWidth = float(columns * ConsoleChestSelectorItem::BaseWidth) + gap * float(columns - 1);
    list->SetPosition({std::floor((float(width) - listWidth) / 2), top});
    list->Layout(std::int32_t(listWidth), height - top, columns, {gap, gap}, false);
    nothing->SetPosition({std::floor((float(width) - nothing->TextWidth()) / 2),
        std::floor((float(height) - nothing->TextHeight()) / 2)});
}

// --- Opening

void ConsoleModalChestPanel::Ask(const ChestItemDetails& chests)
{
    const auto tiles = list->ScrollPane().Items();
    // If no tile matches, the place is the number of tiles, which GetDefaultGamepadElement brings
    // down to the last one.
    asked = std::size_t(
        std::ranges::find(tiles, chests, [](const List::Item* tile) { return tile->Data(); }) - tiles.begin());
    GameDialogs& dialogs = GameDialogs::Instance();
    // The details are captured as a copy, because the answer comes later and the reference belongs
    // to a tile that may be refilled by then.
    const auto answered = Bind(this, [this, chests](bool open) {
        if (open)
            Open(chests);
    });
    // A pack has its own dialog, loose chests a plain question; both answer to the same callback.
    if (chests.IsPack()) {
        dialogs.ShowChestPackDialog(&Controller(), *chests.Pack, answered);
        return;
    }
    dialogs.ShowPrettyMessageBox(
        game::Text("open_chest_name"_sym, "Open $chestName?", {{"$chestName", chests.Def->Name}}),
        game::Text("open"_sym, "Open"), game::Text("back"_sym, "Back"), answered);
}

void ConsoleModalChestPanel::Open(const ChestItemDetails& chests)
{
    // Refilled after the dialog has gone, since the opening may have changed the counts or emptied
    // a tile.
    GameDialogs::Instance()
        .ShowOpenChestDialog(&Controller(), {}, &chests)
        .OnHideFinish.Add(Bind<&ConsoleModalChestPanel::Fill>(this));
}

// --- Gamepad

engine::GamepadElements ConsoleModalChestPanel::GetAllGamepadElements() const
{
    const std::vector<ConsoleChestSelectorItem*> shown = list->ShownRows();
    return {shown.begin(), shown.end()};
}

engine::IGamepadElement* ConsoleModalChestPanel::GetDefaultGamepadElement() const
{
    const auto tiles = list->ScrollPane().Items();
    // Opening the last of a type can shorten the list: with 4 as the place and four tiles left,
    // the tile at 3 is taken. The empty list is tested first, because its unsigned size minus 1
    // would wrap round.
    return tiles.empty() ? nullptr : tiles[std::min(asked, tiles.size() - 1)]->Clip();
}

}
