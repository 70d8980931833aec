/*
 * Gives hash tables a hash and a comparison for each key type, chosen at compile time. Equal keys
 * must have equal hashes, since a lookup compares only keys whose hashes match.
 */
#pragma once

#include "base/forward.h"

namespace base
{

// Fast for short texts, such as names.
std::size_t HashText(std::string_view text);

// Hashes and compares keys. Our own classes provide Hash() and ==. Text keys can be looked up with any string type.
template <class K>
struct KeyTraits {
    static std::size_t Hash(const K& key)
    {
        // Keeps the upper half of the product: its low bits depend on more of the key, and tables
        // choose a chain by the low bits.
        if constexpr (std::is_integral_v<K> || std::is_enum_v<K>)
            return static_cast<std::uint64_t>(key) * 0x9E3779B97F4A7C15u >> 32;
        else if constexpr (std::is_pointer_v<K>)
            return (reinterpret_cast<std::uintptr_t>(key) >> 4) * 0x9E3779B97F4A7C15u >> 32;
        else if constexpr (std::is_floating_point_v<K>)
            return std::hash<K>()(key);
        else
            return key.Hash();
    }
    static bool Equal(const K& a, const K& b) { return a == b; }
};

template <>
struct KeyTraits<std::string> {
    static std::size_t Hash(std::string_view key) { return HashText(key); }
    static bool Equal(const std::string& a, std::string_view b) { return a == b; }
};

// Takes plain pointers, so a lookup needs no Ref. The address counts, not the contents.
template <class T>
struct KeyTraits<Ref<T>> {
    static std::size_t Hash(const T* key) { return KeyTraits<const T*>::Hash(key); }
    static bool Equal(const Ref<T>& a, const T* b) { return a.Get() == b; }
};

template <class A, class B>
struct KeyTraits<std::pair<A, B>> {
    static std::size_t Hash(const std::pair<A, B>& key)
    {
        // The factor makes the order matter, so (1, 2) and (2, 1) usually differ.
        return KeyTraits<A>::Hash(key.first) * 31 + KeyTraits<B>::Hash(key.second);
    }
    static bool Equal(const std::pair<A, B>& a, const std::pair<A, B>& b) { return a == b; }
};

}
