#pragma once

#include "base/scoped.h"
#include "engine/core/simple_timer.h"
#include "engine/network/forward.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

#include <deque>

namespace game
{

enum class PauseMode { PauseTime, ResetTime };

// Called after a save. It must call `next` once.
using SavePostProcess = Callback<void(bool success, Callback<void()> next)>;

// The options of a save; each may be left out.
struct SaveOptions {
    bool ShowBlocker = false;
    bool ShowErrorBox = false;
    SavePostProcess PostProcess; // only after a save that arrived
    Callback<void(bool success)> Done;
    std::string Source; // for the log
    bool AllowIfResetting = false;
    std::string RetryMsg; // with one, a save that fails is sent again, three times at most
    bool IncludeAllUserData = false;
    Json ExtraParams;
};

// The new save path, used while GameSettings::Instance().UseNewSaveHandler. One save travels at a time; what is asked
// for meanwhile goes with the next one. A refused request logs and calls Done(false).
class UserSaveHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    void SaveInstance(QuellaneGameInstance& party, SaveOptions options = {});
    void SaveInstance(std::int32_t partyID, Json useData, SaveOptions options = {}); // useData in place of the party's
    // Saves the account with all its data, and all parties. Refused while the foreground party is offline.
    void SaveAllInstances(SaveOptions options = {});
    // Saves the account, and the parties that have changed. Refused while the foreground party is offline.
    void SaveUserData(SaveOptions options = {});
    bool CanSave() const;
    bool CanSaveInstance(const QuellaneGameInstance& party, bool allowOfflineInstances = false) const;
    void MakeInstanceAreaChangeSave(QuellaneGameInstance&);
    void MakeInstanceSaveIfNoAutoSaveUpcoming(QuellaneGameInstance&);

    // Pauses only automatic saves. The mode counts for the first token only.
    void PauseAutoSaves(base::Object& token, PauseMode mode);
    void ResumeAutoSaves(base::Object& token);
    // Holds back all saves, also those that are asked for: the server may know better than this game.
    // At the reset their callers are told that they failed.
    void SendNothingUntilReset() { waitsForReset = true; }
    // Saves all that was played until then (as Utils::NowTime()), though nothing else may be sent any more.
    void SaveLast(std::int64_t playedUntil, Callback<void()> ended);
    bool SendsLast() const { return sendsLast; }

    void Log(std::string_view line, bool includeSaveID = false);
    std::string GetJsonLog(bool full = false) const; // full: with the addresses of the callers

    void Setup() override;
    void InitActive() override;
    void ResetData(bool gameWasActive) override;

private:
    // When to save, in seconds. The rule "save_handler" changes it.
    struct Configuration {
        std::int32_t maxSkips = 12;
        std::int64_t timerFrequency = 60;
        std::int64_t instanceAutoSave = 120;
        std::int64_t userAutoSave = 240;
        std::int64_t minAreaChangeSave = 120;
        bool dirtyAreaChange = true;
    };

    struct PartyDetails {
        Json extraParams;
        Json useData;
        bool wasDirty = false;
    };

    struct SaveDetails {
        std::int32_t firstRequest = 0;
        std::int32_t lastRequest = 0;
        std::vector<SavePostProcess> postProcesses;
        std::vector<Callback<void(bool success)>> callbacks;
        bool includeAllData = false;
        bool showBlocker = false;
        bool showErrorBox = false;
        bool userWasDirty = false;
        std::string retryMsg;
        Dictionary<std::int32_t, PartyDetails> parties;

        void Add(SaveOptions&& options);
        void AddParty(std::int32_t id, const Json& extraParams = {}, Json useData = {});
    };

    struct LogEntry {
        std::int64_t time = 0; // seconds
        std::vector<std::string> lines;
        std::int32_t saveID = 0; // 0: neither a save nor its ids
        Json requestedIDs;
        Json inProgressIDs;
        std::vector<void*> callers;
    };

    // Lines that are logged during its life make one entry.
    class LogScope
    {
    public:
        explicit LogScope(UserSaveHandler&);

    private:
        base::Scoped<std::int32_t> depth;
    };

    bool Enabled() const;
    bool RefusesAccount(const SaveOptions& options, std::string_view operation);
    void Refuse(const SaveOptions& options, std::string_view operation, std::string_view reason);
    SaveDetails& StartNextSave();
    void TryNextSave();
    void ShowCurrentSave();
    bool WaitsForCatchUp() const;
    void DoSave();
    void AddChangedParties();
    void Send();
    Json TakePartyEntries();
    void SaveCompleted(const Json& answer);
    void SaveArrived(const Json& answer);
    void SaveMissed();
    void PutMarksBack();
    bool SendsAgain();
    void RunPostProcess(std::size_t index);
    void FinishSave(bool success);
    std::vector<QuellaneGameInstance*> SavedParties() const;
    void DropSaves();

    void ResetSaveTimer();
    void AutoSave();
    bool IsDue(QuellaneGameInstance&, std::int64_t atLeastAge);

    Configuration configuration;
    std::int64_t lastUserDataSaveTime = 0; // seconds
    std::int32_t userDataSkippedSaves = 0;
    std::optional<SaveDetails> currentSave; // on its way
    Weak<engine::JSONRequestBase> currentCall; // until it is answered
    std::optional<SaveDetails> nextSave; // collects requests
    std::optional<SaveDetails> retrySave;
    std::int32_t retries = 0; // left for the current save
    std::int32_t sentSaves = 0; // an answer of an earlier one is stale
    std::int32_t lastRequest = 0;
    bool waitsForReset = false;
    bool sendsLast = false; // though it waits for the reset
    std::optional<std::int64_t> playedUntil; // nothing: now
    engine::SimpleTimer saveTimer;
    Set<Weak<base::Object>> pauseTokens;
    std::int32_t failedSaves = 0; // in a row
    bool saveFailedMessageShown = false;
    Weak<engine::Dialog> retryDialog;

    std::deque<LogEntry> log;
    std::int32_t logDepth = 0; // of LogScopes
    bool beginsLogEntry = false;
};

}
