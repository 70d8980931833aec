#pragma once

#include "base/symbol.h"

namespace base
{

// What the program has to say to its developers. Any thread may write. A message is one line; it never holds a secret.
class Log
{
public:
    enum class Level : std::uint8_t { Detail, Info, Warning, Error };

    static void Info(std::string_view text) { Write(Level::Info, text); }
    static void Warning(std::string_view text) { Write(Level::Warning, text); }
    static void Error(std::string_view text) { Write(Level::Error, text); }

    // Said only while the topic is switched on. Ask Wants first where the text costs something.
    static void Detail(Symbol topic, std::string_view text);
    static bool Wants(Symbol topic);
    static void Switch(Symbol topic, bool on);

    // The record that is being read: warnings name it. const Scoped reading(Log::Reading, {"effect_defines"_sym, id});
    struct Record {
        Symbol table;
        std::int64_t id = 0;
    };
    static thread_local Record Reading;

    // From here on messages below this level go nowhere but to the tests.
    static void SetLevel(Level least);

    // Appends to this file too, made anew; none with an empty path.
    static void WriteToFile(const std::string& path);

    // For tests: the warnings and errors since the last time.
    static std::vector<std::string> TakeWarnings();

private:
    static void Write(Level level, std::string_view text);
};

}
