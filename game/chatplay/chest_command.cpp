/*
 * Turns a chat message into the purchase or opening of one chest. The constructor finds the
 * chest's type, and Execute looks up its definition and picks the action by the first word. False
 * means that nothing was bought or opened.
 */
#include "game/chatplay/chest_command.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/twitch_command_parser.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/cost.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"

namespace game
{

ChestCommand::ChestCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given))
{
    // Leaves the ID at 0, which Execute refuses.
    if (words.size() < 2)
        return;
    lastWord = 1;
    // A number counts as the ID itself, as in "open 2". Otherwise all words after the first form
    // the name, so "buy gold chest" looks up "gold chest".
    chestTypeID
        = Number(1).value_or(handler.Parser().GetChestTypeIDFromName(base::Join(std::span(words).subspan(1), " ")));
}

bool ChestCommand::Execute()
{
    ChestTypeDef* const type
        = chestTypeID > 0 ? OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestTypeID) : nullptr;
    // Whatever does not start with b opens a chest.
    return type && (Word(0).starts_with('b') ? Buy(*type) : Open(*type));
}

bool ChestCommand::Buy(ChestTypeDef& type) const
{
    if (!type.GetCost().Met(&Controller().GameInstance()))
        return false;
    UserData::Instance().ChestHandler().BuyJeweledChest(type.ID, 1, {});
    return true;
}

bool ChestCommand::Open(ChestTypeDef& type) const
{
    if (UserData::Instance().ChestHandler().GetChestCount(type.ID, PackMode::SingleChests) < 1)
        return false;
    // Uses a dialog that is already open rather than showing a second one.
    OpenChestDialog* dialog = OpenChestDialog::FindOpen();
    if (!dialog)
        dialog = &GameDialogs::Instance().ShowOpenChestDialog(&Controller());
    if (!dialog->ReadyToOpen())
        return false;
    dialog->OpenLoot(type, nullptr, Bind<&OpenChestDialog::StartShowTimer>(dialog), 1);
    return true;
}

}
