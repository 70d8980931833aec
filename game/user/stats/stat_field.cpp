/*
 * Takes apart the keys that statistics are saved under, and works out which values have changed
 * since the last save.
 */
#include "game/user/stats/stat_field.h"

#include "base/number.h"

namespace game
{

std::string_view StatKeys::Inside(std::string_view key, std::string_view prefix, std::string_view suffix)
{
    // The size test rejects an empty middle and keeps prefix and suffix from overlapping: "aba"
    // fails with "ab" and "ba", though it starts and ends with them.
    if (key.size() <= prefix.size() + suffix.size() || !key.starts_with(prefix) || !key.ends_with(suffix))
        return {};
    return key.substr(prefix.size(), key.size() - prefix.size() - suffix.size());
}

std::optional<std::int32_t> StatKeys::NumberInside(
    std::string_view key, std::string_view prefix, std::string_view suffix)
{
    const auto number = base::ParseInteger(Inside(key, prefix, suffix));
    return number && *number >= 0 && std::in_range<std::int32_t>(*number) ? std::optional(std::int32_t(*number))
                                                                          : std::nullopt;
}

Json StatKeys::TakeChanges(Json& lastSaved, Json all)
{
    Json changed{Json::Dictionary()};
    const Json::Dictionary* const before = std::as_const(lastSaved).AsDictionary();
    // `all` has to be a dictionary. A key that only the last save had isn't reported.
    for (const auto& [key, value] : *std::as_const(all).AsDictionary()) {
        const Json* const saved = before ? before->Find(key) : nullptr;
        if (!saved || !(*saved == value))
            changed.Set(key.Text(), value);
    }
    // Moved only now, because the loop reads `all` and `before` points into lastSaved.
    lastSaved = std::move(all);
    return changed;
}

}
