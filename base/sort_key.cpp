/*
 * Lowers the name, then replaces each character from U+00DF to U+017F by the plain one at its
 * place in a table; others stay as they are.
 */
#include "base/sort_key.h"

#include "base/text.h"

namespace base
{

std::string SortKey(std::string_view name)
{
    constexpr char32_t first = 0xDF;
    constexpr std::string_view plain = "saaaaaaaceeeeiiiidnooooo/ouuuuyty" // from ß to ÿ
                                       "aaaaaaccccccccddddeeeeeeeeeegggggggghhhhiiiiiiiiiiiijjkkkllllllllll"
                                       "nnnnnnnnnoooooooorrrrrrssssssssttttttuuuuuuuuuuuuwwyyyzzzzzzs";
    static_assert(first + plain.size() == 0x180);
    const std::string small = ToLower(name);
    std::string key;
    for (std::size_t at = 0; at < small.size();) {
        const char32_t c = NextCharacter(small, at);
        // é is 0xE9, so it takes entry 10, an e. Each character gives exactly one, so ß becomes a
        // single s.
        AppendCharacter(key, c >= first && c - first < plain.size() ? char32_t(plain[c - first]) : c);
    }
    return key;
}

}
