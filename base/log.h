#pragma once

#include "base/symbol.h"

namespace base
{

// Messages for developers, one line each. Any thread may log. Never log secrets.
class Log
{
public:
    enum class Level : std::uint8_t { Detail, Info, Warning, Error };

    static void Info(std::string_view text) { Write(Level::Info, text); }
    static void Warning(std::string_view text) { Write(Level::Warning, text); }
    static void Error(std::string_view text) { Write(Level::Error, text); }

    // Logged only while the topic is switched on. Check Wants first if building the text is expensive.
    static void Detail(Symbol topic, std::string_view text);
    static bool Wants(Symbol topic);
    static void Switch(Symbol topic, bool on);

    // The record being read; warnings name it. Usage: const Scoped reading(Log::Reading, {"effect_defines"_sym, id});
    struct Record {
        Symbol table;
        std::int64_t id = 0;
    };
    static thread_local Record Reading;

    // Messages below this level are only kept for tests.
    static void SetLevel(Level least);

    // Also writes to this file, which is replaced. An empty path stops it.
    static void WriteToFile(const std::string& path);

    // For tests: returns and clears the warnings and errors logged so far.
    [[nodiscard]] static std::vector<std::string> TakeWarnings();
    // For tests: clears those that contain one of these texts. The others still fail the test.
    static void TakeWarnings(std::initializer_list<std::string_view> texts);

private:
    static void Write(Level level, std::string_view text);
};

}
