/*
 * Takes the "actions" of server answers and hands them one by one to ServerActions::Apply. Answers
 * that come before play is active wait in savedActions with their party. The actions that came
 * with the account wait in userLoadActions and take the same path when they are asked for.
 */
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/user/account/server_actions.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t normalChestType = 1;
constexpr std::int32_t rareChestType = 2;

}

void UserData::ReadActions(QuellaneGameInstance* party, const Json& answer, Symbol only)
{
    if (!answer.AsDictionary())
        return;
    if (!inited) {
        savedActions.emplace_back(party, answer);
        return;
    }
    if (!answer.Has("actions"_sym))
        return;
    const Json actions = answer["actions"_sym]; // an action may replace the answer that it is in
    // An empty list may come with chest counts instead: "rare_chests_remaining" of 5 sets type 2
    // to 5.
    if (actions.Items().empty())
        for (const auto& [key, type] :
            {std::pair("normal_chests_remaining"_sym, normalChestType), {"rare_chests_remaining"_sym, rareChestType}})
            if (answer.Has(key))
                chestHandler->SetChestCount(type, SafeRead::Int(answer, key), true);
    for (const Json& action : actions.Items())
        if (only.IsEmpty() || SafeRead::GetSymbol(action, "action"_sym) == only)
            engine::EnterFrameManager::Instance().Guarded([&] { ReadAction(party, action); }); // the others still count
}

void UserData::ReadOnLoadActions(Symbol only)
{
    if (userLoadActions.empty())
        return;
    Json answer;
    // Emptied before anything is applied, so an action that leads back here finds none to repeat.
    answer.Set("actions"_sym, std::exchange(userLoadActions, {}));
    ReadActions(Game::Instance().ActiveValdrunsInstance(), answer, only);
}

void UserData::ReadAction(QuellaneGameInstance* party, const Json& action)
{
    // With UseNewSaveHandler on, the caller's party is ignored.
    ServerActions::Apply(
        *this, GameSettings::Instance().UseNewSaveHandler ? Game::Instance().ActiveValdrunsInstance() : party, action);
}

}
