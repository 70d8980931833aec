/*
 * Reads switches from the command line and notes in `taken` which arguments have been used.
 * Readers don't fail: they return the fallback and keep the first mistake for later. Mistake also
 * reports unused arguments that look like switches, so it must be asked after all readers, or it
 * calls a valid switch unknown.
 */
#include "platform/app/switches.h"

#include "base/number.h"
#include "base/text.h"

namespace platform
{

// The size comes from `arguments`, as `given` has been moved from. This needs `arguments` to be
// declared before `taken`.
Switches::Switches(std::vector<std::string> given) : arguments(std::move(given)), taken(arguments.size()) { }

bool Switches::Has(std::string_view name)
{
    bool found = false;
    // The first argument is the program. The loop doesn't stop at a match, so that a repeated
    // switch isn't left over for Mistake.
    for (std::size_t i = 1; i < arguments.size(); ++i)
        if (!taken[i] && arguments[i] == name)
            found = taken[i] = true;
    return found;
}

std::optional<std::string> Switches::Take(std::string_view name)
{
    std::optional<std::string> value;
    for (std::size_t i = 1; i < arguments.size(); ++i) {
        if (taken[i] || arguments[i] != name)
            continue;
        taken[i] = true;
        // A value can't begin with "--", but "-5" is fine. The next argument remains untaken, so
        // in "--speed --no-window" the second switch still works.
        if (i + 1 == arguments.size() || arguments[i + 1].starts_with("--")) {
            if (mistake.empty())
                mistake = base::Concat(name, " wants a value");
            continue;
        }
        // Skips the value, too. If the switch is repeated, the last value wins: "--speed 2 --speed
        // 3" gives 3.
        taken[++i] = true;
        value = arguments[i];
    }
    return value;
}

void Switches::Refuse(std::string_view name, std::string_view value, std::string_view wanted)
{
    if (mistake.empty())
        mistake = base::Concat(name, " wants ", wanted, ", not \"", value, "\"");
}

std::string Switches::Text(std::string_view name, std::string_view fallback)
{
    return Take(name).value_or(std::string(fallback));
}

double Switches::Number(std::string_view name, double fallback, double least, double most)
{
    const auto text = Take(name);
    if (!text)
        return fallback;
    const auto number = base::ParseReal(*text);
    // Both limits are allowed themselves.
    if (number && *number >= least && *number <= most)
        return *number;
    Refuse(name, *text, base::Concat("a number from ", least, " to ", most));
    return fallback;
}

std::pair<int, int> Switches::Size(std::string_view name, std::pair<int, int> fallback)
{
    const auto text = Take(name);
    if (!text)
        return fallback;
    const auto sides = base::Split(*text, "x");
    // A side that is missing or isn't a number counts as 0, which is refused below, as in "1280x".
    const auto side
        = [&](std::size_t i) { return i < sides.size() ? base::ParseInteger(sides[i]).value_or(0) : std::int64_t(0); };
    constexpr std::int64_t most = 16384; // pixels
    // The limit is checked in 64 bits, before the sides are narrowed to int.
    if (sides.size() == 2 && side(0) > 0 && side(0) <= most && side(1) > 0 && side(1) <= most)
        return {int(side(0)), int(side(1))};
    Refuse(name, *text, "a size such as 1280x720");
    return fallback;
}

std::string Switches::Mistake() const
{
    if (!mistake.empty())
        return mistake;
    // Arguments without "--" are not reported.
    for (std::size_t i = 1; i < arguments.size(); ++i)
        if (!taken[i] && arguments[i].starts_with("--"))
            return base::Concat("there is no switch ", arguments[i]);
    return {};
}

}
