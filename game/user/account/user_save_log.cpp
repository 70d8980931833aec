/*
 * Keeps a bounded history of what the save handler did, for writing out as JSON. Lines passed to
 * Log are gathered into entries: the calls inside a LogScope share one, while a call outside any
 * scope gets its own. An entry keeps its call stack as raw addresses, which GetJsonLog turns into
 * names only when a full log is asked for.
 */
#include "engine/core/util/utils_time.h"
#include "game/user/account/user_save_handler.h"

#include <execinfo.h>

namespace game
{

namespace
{

constexpr std::size_t mostEntries = 200;
constexpr int mostCallers = 24;

std::vector<void*> Callers()
{
    std::vector<void*> callers(mostCallers);
    callers.resize(backtrace(callers.data(), mostCallers));
    return callers;
}

}

UserSaveHandler::LogScope::LogScope(UserSaveHandler& handler) : depth(handler.logDepth, handler.logDepth + 1)
{
    // Depth 1 is the outermost scope. Nested scopes leave the flag alone, so their lines join the
    // entry already begun. The entry is made by the first Log call, so a scope that logs nothing
    // adds none.
    if (handler.logDepth == 1)
        handler.beginsLogEntry = true;
}

void UserSaveHandler::Log(std::string_view line, bool includeSaveID)
{
    if (logDepth == 0 || std::exchange(beginsLogEntry, false)) {
        if (log.size() == mostEntries)
            log.pop_front();
        log.push_back({.time = engine::Utils::NowTime(), .callers = Callers()});
    }
    LogEntry& entry = log.back();
    entry.lines.emplace_back(line);
    if (!includeSaveID)
        return;
    const auto requests = [](const std::optional<SaveDetails>& save) {
        return save ? Json(Json::List{save->firstRequest, save->lastRequest}) : Json();
    };
    // Later lines of the same entry overwrite these, so they show the state at the last line that
    // asked for it.
    entry.saveID = lastRequest;
    entry.requestedIDs = requests(nextSave);
    entry.inProgressIDs = requests(currentSave);
}

std::string UserSaveHandler::GetJsonLog(bool full) const
{
    std::string text = "[";
    for (const LogEntry& entry : log) {
        Json json, lines = Json::List();
        for (const std::string& line : entry.lines)
            lines.Append(line);
        json.Set("time"_sym, entry.time);
        json.Set("log"_sym, std::move(lines));
        if (full) {
            char** const names = backtrace_symbols(entry.callers.data(), int(entry.callers.size()));
            std::string trace;
            // backtrace_symbols gives null when it fails, which leaves the trace empty. Its
            // strings live in the one block freed below.
            for (std::size_t i = 0; names && i < entry.callers.size(); ++i)
                trace.append(names[i]) += '\n';
            std::free(names);
            json.Set("trace"_sym, std::move(trace));
        }
        if (entry.saveID) {
            json.Set("save_id"_sym, entry.saveID);
            if (!entry.requestedIDs.IsNothing())
                json.Set("requested_ids"_sym, entry.requestedIDs);
            if (!entry.inProgressIDs.IsNothing())
                json.Set("in_progress_ids"_sym, entry.inProgressIDs);
        }
        text += &entry == &log.front() ? "\n" : ",\n";
        text += json.Write();
    }
    return text + "\n]";
}

}
