/*
 * Turns the written name of a key into its KeyCode in three steps: single letters and digits by
 * their distance from A or Alpha0, then a table of longer names, then F1 to F13. Names in the
 * table and the F must match exactly; what nothing matches gives None.
 */
#include "platform/input/key_code.h"

#include "base/number.h"
#include "base/text.h"

namespace platform
{

KeyCode KeyFromName(const char* wanted)
{
    // "Shift", "Control" and "Alt" give the left key; the right ones have no name here.
    static constexpr std::pair<const char*, KeyCode> names[] = {{"Backspace", KeyCode::Backspace},
        {"Tab", KeyCode::Tab}, {"Return", KeyCode::Return}, {"Escape", KeyCode::Escape}, {"Space", KeyCode::Space},
        {"Delete", KeyCode::Delete}, {"Up", KeyCode::Up}, {"Down", KeyCode::Down}, {"Left", KeyCode::Left},
        {"Right", KeyCode::Right}, {"Home", KeyCode::Home}, {"End", KeyCode::End}, {"PageUp", KeyCode::PageUp},
        {"PageDown", KeyCode::PageDown}, {"Shift", KeyCode::LeftShift}, {"Control", KeyCode::LeftControl},
        {"Alt", KeyCode::LeftAlt}, {"Minus", KeyCode::Minus}, {"Slash", KeyCode::Slash},
        {"Semicolon", KeyCode::Semicolon}, {"Equals", KeyCode::Equals}, {"BackQuote", KeyCode::BackQuote}};
    const std::string_view name = wanted;
    if (name.size() == 1) {
        const char c = base::ToLower(name)[0];
        if (c >= 'a' && c <= 'z')
            return KeyAt(KeyCode::A, c - 'a');
        if (c >= '0' && c <= '9')
            return KeyAt(KeyCode::Alpha0, c - '0');
    }
    for (const auto& [known, key] : names)
        if (name == known)
            return key;
    // "F5" gives KeyAt(F1, 4), which is 286; "F14" gives None.
    if (name.size() > 1 && name[0] == 'F')
        if (const auto number = base::ParseInteger(name.substr(1)); number && *number >= 1 && *number <= 13)
            return KeyAt(KeyCode::F1, static_cast<int>(*number) - 1);
    return KeyCode::None;
}

}
