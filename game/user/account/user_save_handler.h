#pragma once

#include "base/object.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

enum class PauseMode { PauseTime, ResetTime };

// Must call next once.
using SavePostProcess = Callback<void(bool success, Callback<void()> next)>;

// Each may be left out.
struct SaveOptions {
    bool ShowBlocker = false;
    bool ShowErrorBox = false;
    SavePostProcess PostProcess;
    Callback<void(bool success)> Done;
    std::string Source; // for the log
    bool AllowIfResetting = false;
    std::string RetryMsg;
    bool IncludeAllUserData = false;
    Json ExtraParams;
};

// The new save path, used while GameSettings::Instance().UseNewSaveHandler. A refused request logs and calls
// Done(false).
class UserSaveHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    void SaveInstance(QuellaneGameInstance& party, SaveOptions options = {});
    void SaveInstance(std::int32_t partyID, Json useData, SaveOptions options = {});
    // Account and parties, always with all account data. Refused while the foreground party is offline.
    void SaveAllInstances(SaveOptions options = {});
    void SaveUserData(SaveOptions options = {}); // the account alone; refused likewise
    bool CanSave() const;
    bool CanSaveInstance(const QuellaneGameInstance& party, bool allowOfflineInstances = false) const;
    void MakeInstanceAreaChangeSave(QuellaneGameInstance&);
    void MakeInstanceSaveIfNoAutoSaveUpcoming(QuellaneGameInstance&);
    void PauseAutoSaves(base::Object& token, PauseMode mode);
    void ResumeAutoSaves(base::Object& token);
    void Log(std::string_view line, bool includeSaveID = false);
    std::string GetJsonLog(bool full = false) const;
};

}
