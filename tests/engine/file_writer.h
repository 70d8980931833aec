/*
 * Builds the bytes of a file in memory: each call appends to one string and returns the writer, so
 * that calls can be chained in the order of the file's fields.
 */
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

// Writes graphic files as the tools do.
struct FileWriter {
    std::string data;

    template <class T>
    FileWriter& Add(T value)
    {
        data.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    FileWriter& Ints(std::initializer_list<std::int32_t> values)
    {
        for (const std::int32_t value : values)
            Add(value);
        return *this;
    }
    FileWriter& Floats(std::initializer_list<float> values)
    {
        for (const float value : values)
            Add(value);
        return *this;
    }
    template <class Length = std::int32_t>
    FileWriter& Text(std::string_view text)
    {
        // The cast cuts off a size that is too big for Length.
        Add(Length(text.size()));
        data += text;
        return *this;
    }
};
