/*
 * Loads the data of the collections and sums up their progress. RefreshData asks for the shop, if
 * it isn't there yet, and for the completion data. The two answers may come in either order:
 * TryFinishLoad runs after each and calls OnDataReady once both flags are set. The completion data
 * is handed on to the categories that read it, while AddSaveData collects the state of the shared
 * ones.
 */
#include "game/user/completion/user_completion_handler.h"

#include "base/log.h"
#include "engine/foundation/safe_read.h"
#include "game/dialogs/collections/categories.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

UserCompletionHandler::UserCompletionHandler(UserData& user)
    : UserDataHandler(user),
      handlers(MakeCollectionCategories())
{
}

// --- Loading

void UserCompletionHandler::RefreshData()
{
    constexpr float messageDelay = 60; // usually it comes without one
    UserShopHandler& shop = ParentUser().ShopHandler();
    // Cleared before the requests go out, so that an answer can only set it afterwards.
    dataLoaded = false;
    shopLoaded = shop.Loaded;
    if (!shopLoaded)
        shop.GetShop(Bind<&UserCompletionHandler::ShopArrived>(this), {}, {}, messageDelay);
    ServerRequests::Instance().GetUserCompletionData(0, Bind<&UserCompletionHandler::DataArrived>(this));
    for (const Ref<DataSummaryHandler>& handler : handlers)
        handler->Refresh();
}

void UserCompletionHandler::DataArrived(const Json& answer)
{
    const Json& data = answer["data"_sym];
    if (data.Has("tutorial"_sym))
        IsTutorialCompleted = SafeRead::Bool(data, "tutorial"_sym);
    if (data["misc"_sym].Has("stp"_sym))
        SplitThePartyAdventureIDs = SafeRead::ListInt(data["misc"_sym], "stp"_sym);
    // Client categories are skipped, and so are those the answer has no entry for. A handler gets
    // the whole data, not just its own entry.
    for (const Ref<DataSummaryHandler>& handler : handlers)
        if (handler->Type != StatType::Client && data.Has(handler->ReferenceName()))
            handler->ReadData(data);
    dataLoaded = true;
    TryFinishLoad();
}

void UserCompletionHandler::ShopArrived(bool success)
{
    if (!success)
        base::Log::Error("the shop didn't load: collections don't show what it sells");
    // A failed shop counts as loaded too; otherwise IsLoaded would stay false and OnDataReady
    // wouldn't be called.
    shopLoaded = true;
    TryFinishLoad();
}

void UserCompletionHandler::TryFinishLoad()
{
    if (IsLoaded())
        OnDataReady();
}

// --- All categories together

float UserCompletionHandler::GetProgress(bool premium) const
{
    float sum = 0;
    for (const Ref<DataSummaryHandler>& handler : handlers)
        sum += handler->GetProgress(premium);
    // Each category weighs the same: three at 1, 0.5 and 0 give 0.5.
    return sum / float(handlers.size());
}

std::string UserCompletionHandler::PanelName() const
{
    return Text("collections_panel_name"_sym, "Total Collections Completed");
}

std::string UserCompletionHandler::ShortName() const
{
    return Text("collections_short_name"_sym, "Collections");
}

void UserCompletionHandler::AddSaveData(Json& save, bool)
{
    Json completion = Json::Dictionary();
    for (const Ref<DataSummaryHandler>& handler : handlers)
        if (handler->Type == StatType::Shared)
            completion.Set(handler->ReferenceName(), handler->SaveData());
    save.Set("completion"_sym, completion);
}

}
