#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The categories of the collections. Their data is asked of the server each time the collections open.
class UserCompletionHandler : public UserDataHandler
{
public:
    explicit UserCompletionHandler(UserData& user);
    const std::vector<Ref<DataSummaryHandler>>& SummaryHandlers() const { return handlers; } // as they are shown
    template <class T>
    T* GetHandler() const
    {
        for (const Ref<DataSummaryHandler>& handler : handlers)
            if (T* const found = dynamic_cast<T*>(handler.Get()))
                return found;
        return nullptr;
    }

    void RefreshData();
    bool IsLoaded() const { return dataLoaded && shopLoaded; }
    Callback<void()> OnDataReady;
    // Values of the last answer that had them
    bool IsTutorialCompleted = false;
    std::vector<std::int32_t> SplitThePartyAdventureIDs;

    float GetProgress(bool premium) const; // the mean of all
    std::string PanelName() const;
    std::string ShortName() const;

    void AddSaveData(Json& save, bool includeAll) override;

private:
    void DataArrived(const Json& answer);
    void ShopArrived(bool success);
    void TryFinishLoad();

    std::vector<Ref<DataSummaryHandler>> handlers;
    bool dataLoaded = false;
    bool shopLoaded = false;
};

}
