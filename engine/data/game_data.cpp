/*
 * Runs a load in steps: a worker reads the stored definitions, Request sends their checksums, and
 * Answered decides whether to read the answer, the cache or a mixture of both into CurrentDataSet.
 * After that come the data set's callbacks and finally the caller's. Replies that belong to an
 * earlier load are recognized by their number and dropped. CurrentDataSet must be set before an
 * answer arrives.
 */
#include "engine/data/game_data.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/data/game_data_set.h"
#include "engine/network/server_requests_corvel_game_engine.h"
#include "platform/app/worker.h"

namespace engine
{

namespace
{

constexpr float secondsToNextTry = 10;

bool ConfirmsTables(const Json& answer)
{
    // The first field confirms everything at once, the second lists the single tables that are
    // still right.
    return answer.Read("passed_checksum"_sym, false) || answer.Has("passed_table_checksums"_sym);
}

bool BringsTables(const Json& answer)
{
    const Json::Dictionary* const fields = answer.AsDictionary();
    if (!fields)
        return false;
    for (const auto& [name, value] : *fields)
        if (name.Text().find("_defines") != std::string_view::npos) // the number of a piece may follow
            return true;
    return false;
}

}

void GameData::LoadServerData(Callback<void()> loaded, bool hasDefsLoadedAlready,
    Dictionary<std::string, std::string> parameters, Callback<void(const WebRequestProgressInfo&)> progress)
{
    // Replaces an earlier load along with its callbacks, so these are not called any more.
    load = {std::move(loaded), hasDefsLoadedAlready, std::move(parameters), std::move(progress)};
    checkingChecksum = false;
    nextTry.Stop();
    const std::string& folder = LocalFiles::Instance().CacheDir();
    const std::string path = folder.empty() ? folder : base::Concat(folder, DefinitionsCache::FileName);
    // `mine` is the number after counting up. If a second load starts while the file is being
    // read, the first result carries 1 but `number` is 2, and it is ignored.
    platform::Worker::Run<DefinitionsCache>(
        [path] { return DefinitionsCache::Read(path); }, Bind(this, [this, mine = ++number](DefinitionsCache stored) {
            if (mine != number)
                return;
            cache = std::move(stored);
            Request();
        }));
}

void GameData::Request()
{
    // Left empty when nothing is stored, and also when tables are checked one by one.
    std::string checksum;
    std::optional<Dictionary<std::string, std::int64_t>> tableChecksums;
    if (UseIndividualChecksums) {
        tableChecksums = cache.TableChecksums();
        // Only stored checksums make this a check. The empty dictionary made below leaves it
        // false, so the answer counts as a full download.
        checkingChecksum = tableChecksums.has_value();
        if (!tableChecksums)
            tableChecksums.emplace(); // an empty one requests checksums of all tables
    } else if (const auto stored = cache.Checksum()) {
        checkingChecksum = true;
        checksum = base::Concat(*stored);
    }
    const auto answered = [this, mine = number](const Json& answer, std::string text) {
        if (mine == number)
            Answered(answer, std::move(text));
    };
    ServerRequestsCorvelGameEngine::Instance().GetDefinitionsCall(
        Bind(this, answered), checksum, load.parameters, load.progress, tableChecksums ? &*tableChecksums : nullptr);
}

void GameData::Answered(const Json& answer, std::string text)
{
    // Cleared at once, since a retry through Request sets it again from what the cache holds by
    // then.
    const bool checked = std::exchange(checkingChecksum, false);
    if (answer.IsNothing()) {
        // While the program starts, the box about a lost answer has sent the call again instead of coming here.
        if (load.hasDefsLoadedAlready) // the game stands still until its account is read anew
            nextTry.Start(secondsToNextTry, Bind<&GameData::Request>(this), Repeat::Once, FrameTime::Real);
        return base::Log::Error("details were null from GetDefinitionsCall!");
    }
    // An answer without any would replace the stored definitions with nothing.
    if (!BringsTables(answer) && !(checked && ConfirmsTables(answer))) {
        cache = {}; // the next request asks for all tables
        nextTry.Start(secondsToNextTry, Bind<&GameData::Request>(this), Repeat::Once, FrameTime::Real);
        return base::Log::Error("getDefinitions was answered without definitions");
    }
    // Without a check the answer is the complete set, so it is stored and read as it is.
    if (!checked) {
        Keep(std::move(text));
        CurrentDataSet->ReadData(answer, false);
    } else if (UseIndividualChecksums)
        TablesConfirmed(answer);
    else
        Confirmed(answer, std::move(text));
    // ReadData was told not to make these callbacks, so they run once here, also when nothing new
    // had to be read.
    CurrentDataSet->MakeGameDataLoadedCallbacks();
    platform::Worker::Run([done = std::move(cache)] { }); // destroying so much data takes time, so a worker does it
    load.loaded.CallOnce();
}

void GameData::Confirmed(const Json& answer, std::string text)
{
    // The checksum didn't match, so the answer carries all tables and replaces the file.
    if (!answer.Read("passed_checksum"_sym, false)) {
        Keep(std::move(text));
        CurrentDataSet->ReadData(answer, false);
    } else if (!load.hasDefsLoadedAlready) {
        // Must precede ReadData, which would otherwise see the time at which the file was stored.
        cache.SetCurrentTime(answer);
        CurrentDataSet->ReadData(cache.Tables(), false);
    }
}

void GameData::TablesConfirmed(const Json& answer)
{
    if (!answer.Has("passed_table_checksums"_sym))
        return CurrentDataSet->ReadData(answer, false);
    // A separate value, so that `answer` still holds just what the server sent.
    Json all = answer;
    if (cache.AddConfirmedTables(all))
        Keep(all.Write() + "\n");
    // Definitions in use need only the changed tables; a first load needs the confirmed ones as
    // well.
    CurrentDataSet->ReadData(load.hasDefsLoadedAlready ? answer : all, false);
}

void GameData::Keep(std::string text)
{
    LocalFiles::Instance().KeepInBackground(DefinitionsCache::FileName, std::move(text), {});
}

}
