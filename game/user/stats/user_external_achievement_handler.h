#pragma once

#include "base/subscriptions.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// How far the account is with the achievements of the store or console that it plays on. Such a service takes the
// percentages from here, and tells here what it has granted.
class UserExternalAchievementHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    std::int32_t PercentReached(std::int32_t id) const { return percentReached.Get(id); }
    void Granted(std::int32_t id); // saved, and not followed any more

    void ReadData(const Json& details) override;
    void Setup() override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFailed() override;

private:
    void StatChanged(Symbol stat);
    Quad ValueOf(Symbol stat) const;

    Set<std::int32_t> granted; // known to the server
    std::vector<std::int32_t> toSave; // granted since the last save
    std::vector<std::int32_t> inSave; // sent with it
    Dictionary<Symbol, std::vector<ExternalAchievementDef*>> open; // by statistic, the easiest first
    Dictionary<std::int32_t, std::int32_t> percentReached; // never falls
    base::Subscriptions listen;
};

}
