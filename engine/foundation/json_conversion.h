/*
 * Converts JSON values to C++ types, with an empty optional as the sign of failure. The general
 * template relies on As, while strings, symbols and Quad have specialisations of their own.
 */
#pragma once

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"

// Shared by the sources of SafeRead.
namespace engine::detail
{

inline void WarnNotRead(std::string_view key)
{
    base::Log::Warning(base::Concat("Key ", key, " not read"));
}

// Nothing if the value can't be converted; null becomes the type's default.
template <class T>
[[gnu::always_inline]] inline std::optional<T> Convert(const base::Json& value)
{
    if (value.IsNothing())
        return T();
    return value.As<T>();
}

// A full specialisation is not inline by itself; without the keyword, each source including this
// header would define it again and linking would fail.
template <>
inline std::optional<std::string> Convert<std::string>(const base::Json& value)
{
    if (value.IsNothing())
        return std::string();
    const auto text = value.AsText();
    return text ? std::optional<std::string>(*text) : std::nullopt;
}

template <>
inline std::optional<base::Symbol> Convert<base::Symbol>(const base::Json& value)
{
    if (value.IsNothing())
        return base::Symbol();
    const auto text = value.AsText();
    return text ? std::optional(base::Symbol(*text)) : std::nullopt;
}

// Null gets no special treatment here: ConvertTo alone decides what it gives.
template <>
inline std::optional<Quad> Convert<Quad>(const base::Json& value)
{
    return Quad::ConvertTo(value);
}

}
