#pragma once

#include "base/text.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/names.h"

#include <variant>

namespace game
{

// A statistic that is a field of a handler: UserStatHandler, or UserInstanceStatHandler of a party.
template <class Stats>
struct StatField {
    enum class Saving { No, Yes, AsBool };

    Symbol Name; // the field's
    Symbol Key; // in details and saves; empty: only while the game runs
    std::variant<std::int32_t Stats::*, bool Stats::*, std::int64_t Stats::*, std::uint32_t Stats::*, double Stats::*,
        float Stats::*, Quad Stats::*>
        Member;
    Saving How = Saving::Yes;

    static std::span<const StatField> All(); // each handler has its own source
    static const StatField* Find(Symbol name)
    {
        static const auto byName = [] {
            Dictionary<Symbol, const StatField*> fields;
            for (const StatField& field : All())
                fields.Add(field.Name, &field);
            return fields;
        }();
        return byName.Get(name);
    }

    Json WriteIncrease(Quad more) const // for the server, which adds it to what is saved
    {
        return std::visit(
            [&](auto member) -> Json {
                using T = std::remove_cvref_t<decltype(std::declval<Stats>().*member)>;
                if constexpr (std::is_same_v<T, Quad>)
                    return more.ToString();
                else if constexpr (std::is_floating_point_v<T>)
                    return static_cast<double>(more);
                else
                    return static_cast<std::int64_t>(more);
            },
            Member);
    }

    Quad Get(const Stats& stats) const
    {
        return std::visit([&](auto member) { return Quad(stats.*member); }, Member);
    }

    void Set(Stats& stats, Quad value) const // a flag is set by 1 only
    {
        std::visit(
            [&](auto member) {
                using T = std::remove_reference_t<decltype(stats.*member)>;
                if constexpr (std::is_same_v<T, Quad>)
                    stats.*member = value;
                else if constexpr (std::is_same_v<T, bool>)
                    stats.*member = value == 1;
                else if constexpr (std::is_floating_point_v<T>)
                    stats.*member = static_cast<T>(value);
                else
                    stats.*member = static_cast<T>(engine::Utils::ClampQuad(value,
                        std::int64_t(std::numeric_limits<T>::min()), std::int64_t(std::numeric_limits<T>::max())));
            },
            Member);
    }

    void Read(Stats& stats, const Json& saved) const // what is missing or unreadable leaves it as it is
    {
        if (!saved.Has(Key))
            return;
        std::visit(
            [&](auto member) {
                auto& value = stats.*member;
                using T = std::remove_reference_t<decltype(value)>;
                if constexpr (std::is_same_v<T, std::int32_t>)
                    value = SafeRead::DoubleRounded(saved, Key, value);
                else if constexpr (std::is_same_v<T, bool>)
                    value = SafeRead::DoubleRounded(saved, Key, value) == 1;
                else if constexpr (std::is_same_v<T, std::int64_t>)
                    value = SafeRead::Long(saved, Key, value);
                else if constexpr (std::is_same_v<T, std::uint32_t>)
                    value = SafeRead::UInt(saved, Key, value);
                else if constexpr (std::is_floating_point_v<T>)
                    value = static_cast<T>(SafeRead::Double(saved, Key, value));
                else if (value = SafeRead::Quad(saved, Key, value); !value.IsFinite())
                    value = 0;
            },
            Member);
    }

    Json Save(const Stats& stats) const // nothing for what isn't finite
    {
        return std::visit(
            [&](auto member) -> Json {
                const auto value = stats.*member;
                using T = std::remove_const_t<decltype(value)>;
                if constexpr (std::is_same_v<T, Quad>)
                    return value.IsFinite() ? Json(value.ToString()) : Json();
                else if constexpr (std::is_same_v<T, bool>)
                    return How == Saving::AsBool ? Json(value) : Json(std::int32_t(value));
                else if constexpr (std::is_same_v<T, std::uint32_t>)
                    return base::Concat(value);
                else if constexpr (std::is_floating_point_v<T>)
                    return std::isfinite(value) ? Json(double(value)) : Json();
                else
                    return value;
            },
            Member);
    }
};

// Statistics of heroes, campaigns and the like are saved under a prefix, what they belong to, and a suffix.
namespace StatKeys
{

std::string_view Inside(std::string_view key, std::string_view prefix, std::string_view suffix = {}); // or empty
std::optional<std::int32_t> NumberInside(std::string_view key, std::string_view prefix, std::string_view suffix = {});

// Returns the values that differ from the last save, and makes `all` the last save.
Json TakeChanges(Json& lastSaved, Json all);

}

}
