/*
 * Builds each message as one line, then under one lock keeps warnings and errors in memory and
 * prints what reaches the least level to stderr and, if one is open, to a file. Topic messages
 * pass Wants first and then take the same path at level Info. Settings and kept warnings share a
 * single State, whose two atomic fields let unwanted messages return without the lock.
 */
#include "base/log.h"

#include "base/dictionary.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace base
{

namespace
{

// Once this many are kept, later ones are still printed but not kept, until TakeWarnings makes
// room.
constexpr std::size_t mostRemembered = 1000;

struct State {
    std::mutex lock;
    std::atomic<Log::Level> least{Log::Level::Info};
    std::atomic<int> topicsOn{0};
    Set<Symbol> topics;
    std::FILE* file = nullptr;
    std::vector<std::string> warnings;
};

State& All()
{
    // Never destroyed, so destructors of static objects can still log while the program ends.
    static State& state = *new State;
    return state;
}

}

thread_local Log::Record Log::Reading;

void Log::Write(Level level, std::string_view text)
{
    State& state = All();
    const bool wanted = level >= state.least.load(std::memory_order_relaxed);
    if (!wanted && level < Level::Warning)
        return;
    // Put together before the lock is taken, so other threads wait only for the output. With
    // Reading set to table "effects" and id 7, the line begins with "effects 7: ".
    std::string line;
    if (!Reading.table.IsEmpty())
        line.append(Reading.table.Text()).append(" ").append(std::to_string(Reading.id)).append(": ");
    line += text;
    const std::lock_guard lock(state.lock);
    if (level >= Level::Warning && state.warnings.size() < mostRemembered)
        state.warnings.push_back(line);
    if (!wanted)
        return;
    // Indexed by Level, so the order must follow the enum.
    static constexpr const char* marks[] = {"", "", "warning: ", "error: "};
    const char* mark = marks[static_cast<int>(level)];
    std::fprintf(stderr, "%s%s\n", mark, line.c_str());
    if (state.file) {
        std::fprintf(state.file, "%s%s\n", mark, line.c_str());
        std::fflush(state.file);
    }
}

void Log::Detail(Symbol topic, std::string_view text)
{
    if (Wants(topic))
        Write(Level::Info, std::string(topic.Text()).append(": ").append(text));
}

bool Log::Wants(Symbol topic)
{
    State& state = All();
    if (state.topicsOn.load(std::memory_order_relaxed) == 0)
        return false;
    const std::lock_guard lock(state.lock);
    return state.topics.Contains(topic);
}

void Log::Switch(Symbol topic, bool on)
{
    State& state = All();
    const std::lock_guard lock(state.lock);
    if (on)
        state.topics.Add(topic);
    else
        state.topics.Remove(topic);
    // Lets Wants answer without the lock while no topic is on.
    state.topicsOn = static_cast<int>(state.topics.Count());
}

void Log::SetLevel(Level least)
{
    All().least = least;
}

void Log::WriteToFile(const std::string& path)
{
    State& state = All();
    const std::lock_guard lock(state.lock);
    if (state.file)
        std::fclose(state.file);
    // If the file can't be opened, this is null and messages go to stderr only.
    state.file = path.empty() ? nullptr : std::fopen(path.c_str(), "w");
}

std::vector<std::string> Log::TakeWarnings()
{
    State& state = All();
    const std::lock_guard lock(state.lock);
    return std::exchange(state.warnings, {});
}

void Log::TakeWarnings(std::initializer_list<std::string_view> texts)
{
    State& state = All();
    const std::lock_guard lock(state.lock);
    std::erase_if(state.warnings, [texts](const std::string& warning) {
        return std::ranges::any_of(
            texts, [&](std::string_view text) { return warning.find(text) != std::string::npos; });
    });
}

}
