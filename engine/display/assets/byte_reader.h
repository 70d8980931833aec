#pragma once

#include "base/codec.h"

namespace engine
{

// Reads the little-endian values of a graphic file. Reading beyond the end returns 0 and sets Failed. A file also fails
// if its contents would need too much memory.
class ByteReader
{
public:
    explicit ByteReader(base::Bytes data) : data(data) { }
    explicit ByteReader(std::string_view text) : data(base::AsBytes(text)) { }

    bool Failed() const { return failed; }
    void Fail() { failed = true; }
    std::size_t Left() const { return data.size() - at; }

    template <class T>
    T Read()
    {
        static_assert(std::is_arithmetic_v<T>);
        T value{};
        if (const base::Bytes bytes = Take(sizeof(T)); !bytes.empty())
            std::memcpy(&value, bytes.data(), sizeof(T));
        return value;
    }
    bool ReadBool() { return Read<std::uint8_t>() != 0; }

    base::Bytes Take(std::size_t count)
    {
        if (count > Left() || failed) {
            failed = true;
            return {};
        }
        at += count;
        return data.subspan(at - count, count);
    }

    // Reads a count and checks it against the bytes left in the file and the memory allowed, before anything is
    // allocated.
    std::int32_t ReadCount(std::size_t leastSize = 1, std::size_t memoryOfEach = 0)
    {
        const auto count = Read<std::int32_t>();
        if (count < 0 || std::size_t(count) > Left() / leastSize || !Allow(std::size_t(count), memoryOfEach)) {
            failed = true;
            return 0;
        }
        return count;
    }

    // Whether memory for this many items is allowed. Call it before creating them.
    bool Allow(std::size_t count, std::size_t memoryOfEach)
    {
        if (memoryOfEach > 0 && count > memory / memoryOfEach)
            failed = true;
        if (!failed)
            memory -= count * memoryOfEach;
        return !failed;
    }

    // A text after its length in characters; characters outside the basic plane count twice.
    template <class Length>
    std::string ReadText()
    {
        const auto length = Read<Length>();
        if (length < 0)
            failed = true;
        const std::size_t start = at;
        for (std::int64_t left = length; left > 0 && !failed; --left) {
            const auto lead = Read<std::uint8_t>();
            left -= lead >= 0xF0;
            Take(lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC0 ? 1 : 0);
        }
        const base::Bytes bytes = data.subspan(start, failed ? 0 : at - start);
        return std::string(bytes.begin(), bytes.end());
    }
    // A text after its length in bytes.
    std::string ReadBytes()
    {
        const base::Bytes bytes = Take(std::size_t(ReadCount()));
        return std::string(bytes.begin(), bytes.end());
    }

private:
    base::Bytes data;
    std::size_t at = 0;
    std::size_t memory = 128 << 20;
    bool failed = false;
};

}
