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
    explicit UserDataHandler(UserData& user) : user(user) { }
    UserData& ParentUser() const { return user; }

    // At every reading of the account (party); received at ParentUser().LastServerReferenceTimeSet().
    virtual void ReadData(const Json& details);
    virtual void Setup(); // once per process, after the first reading; not for party handlers
    virtual void InitActive();
    virtual void ResetActive(); // play begins, ends. Subscribe and unsubscribe here.
    virtual void Update(float elapsed, bool paused); // each pass
    // Adds what is to be saved. Marks of what has changed may be cleared here if SaveFailed sets them again.
    virtual void AddSaveData(Json& save, bool includeAll); // also ids that have no definition at present
    // Tell whether the data of the last AddSaveData has arrived. If not, the handler must add it to the next save.
    virtual void SaveFinished(const Json& answer);
    virtual void SaveFailed();
    virtual void ResetData(bool gameWasActive);

    // For who saves. A handler that fails costs the others nothing, and has to tell its news again.
    void Save(Json& save, bool includeAll);
    void Saved(const Json& answer);

    // Account handlers only
    virtual void InstanceActivated(QuellaneGameInstance& party);
    virtual void InstanceDeactivated(QuellaneGameInstance& party);

    // A statistic's field by its name, for stacks that a statistic keeps. Only the two handlers of statistics have
    // fields; unknown ones are logged and 0.
    virtual std::int64_t GetFieldValue(Symbol name) const;
    virtual void SetFieldValue(Symbol name, std::int64_t value);

private:
    UserData& user;
    bool hasFailed = false; // in the last save
};

}
