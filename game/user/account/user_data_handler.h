#pragma once

#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Base of all handlers. Hooks do nothing here. UserData::Instance() doesn't exist yet in a handler's constructor: use
// ParentUser().
class UserDataHandler : public base::Object
{
public:
    explicit UserDataHandler(UserData& user);
    UserData& ParentUser() const;
    // At every reading of the account (party); received at ParentUser().LastServerReferenceTimeSet().
    virtual void ReadData(const Json& details);
    virtual void Setup(); // once per process, after the first reading; not for party handlers
    virtual void InitActive();
    virtual void ResetActive(); // play begins, ends. Subscribe and unsubscribe here.
    virtual void Update(float elapsed, bool paused); // each pass
    virtual void AddSaveData(Json& save, bool includeAll);
    virtual void SaveFinished(const Json& answer);
    virtual void ResetData(bool gameWasActive);
    virtual void InstanceActivated(QuellaneGameInstance& party);
    virtual void InstanceDeactivated(QuellaneGameInstance& party); // account handlers only
    std::int64_t GetFieldValue(Symbol name) const;
    // Of a statistic's field, in the two stat handlers; unknown: logged, 0.
    void SetFieldValue(Symbol name, std::int64_t value);
};

}
