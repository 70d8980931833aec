/*
 * Reads a zip archive from its end: the end record tells where the list of entries begins and how
 * many there are, and each entry points to a file header with the packed data behind it. All
 * numbers are read through Record, so a wrong offset yields zeros, which then fail the test for
 * the expected mark. `most` is asked before anything is unpacked, and `take` gets only contents
 * whose size and checksum are right.
 */
#include "base/zip.h"

#include <zlib.h>

namespace base
{

namespace
{

// Reads numbers at a place in the archive; what lies behind its end counts as 0.
class Record
{
public:
    Record(Bytes archive, std::size_t at) : bytes(archive.subspan(std::min(at, archive.size()))) { }

    std::uint32_t Number(std::size_t at, std::size_t size) const
    {
        std::uint32_t value = 0;
        // Zip numbers have their lowest byte first, so this goes from the last byte to the first:
        // 50 4b 03 04 gives 0x04034b50.
        while (size-- > 0)
            value = value << 8 | (at + size < bytes.size() ? bytes[at + size] : 0u);
        return value;
    }
    std::uint32_t Short(std::size_t at) const { return Number(at, 2); }
    std::uint32_t Long(std::size_t at) const { return Number(at, 4); }
    std::optional<Bytes> Part(std::size_t at, std::size_t size) const
    {
        // Written as a subtraction because at + size could overflow; the first test keeps the
        // difference from wrapping.
        return at <= bytes.size() && size <= bytes.size() - at ? std::optional(bytes.subspan(at, size)) : std::nullopt;
    }

private:
    Bytes bytes;
};

constexpr std::uint32_t endMark = 0x06054b50, entryMark = 0x02014b50, fileMark = 0x04034b50;
constexpr std::size_t endSize = 22, entrySize = 46, fileSize = 30, longestComment = 0xffff;

// The list of entries stands at the archive's end, before a comment of any length.
std::optional<Record> FindEnd(Bytes archive)
{
    // The comment's length must match the distance to the end, so a mark that happens to stand
    // inside the comment isn't taken for the record.
    for (std::size_t back = endSize; back <= std::min(archive.size(), endSize + longestComment); ++back)
        if (const Record end(archive, archive.size() - back); end.Long(0) == endMark && end.Short(20) == back - endSize)
            return end;
    return std::nullopt;
}

std::optional<std::string> Contents(Bytes archive, const Record& entry, std::size_t most)
{
    enum Method { Stored = 0, Deflated = 8 };
    const Record file(archive, entry.Long(42));
    const std::size_t size = entry.Long(24);
    // The lengths of name and extra field come from the file header, since they may differ from
    // those in the list.
    const std::optional<Bytes> packed = file.Part(fileSize + file.Short(26) + file.Short(28), entry.Long(20));
    const bool encrypted = entry.Short(8) & 1;
    if (file.Long(0) != fileMark || !packed || size > most || encrypted)
        return std::nullopt;
    std::optional<std::string> contents;
    if (entry.Short(10) == Stored)
        contents.emplace(packed->begin(), packed->end());
    else if (entry.Short(10) == Deflated)
        contents = Inflate(*packed, size, Wrapping::None);
    const auto sum = [](const std::string& text) { return crc32_z(0, AsBytes(text).data(), text.size()); };
    return contents && contents->size() == size && sum(*contents) == entry.Long(16) ? std::move(contents)
                                                                                    : std::nullopt;
}

}

bool ReadZip(Bytes archive, const std::function<std::size_t(std::string_view name)>& most,
    const std::function<bool(ZipEntry)>& take)
{
    const std::optional<Record> end = FindEnd(archive);
    if (!end)
        return false;
    std::size_t at = end->Long(16);
    for (std::uint32_t left = end->Short(10); left > 0; --left) {
        const Record entry(archive, at);
        const std::optional<Bytes> nameBytes = entry.Part(entrySize, entry.Short(28));
        if (entry.Long(0) != entryMark || !nameBytes)
            return false;
        // Points into the archive; `take` has to copy the name if it keeps it longer.
        const std::string_view name(reinterpret_cast<const char*>(nameBytes->data()), nameBytes->size());
        if (const std::size_t limit = most(name); limit > 0) {
            std::optional<std::string> contents = Contents(archive, entry, limit);
            constexpr std::uint32_t ownerRuns = 0100; // of the rights that Unix knows
            if (!contents || !take({name, std::move(*contents), (entry.Long(38) >> 16 & ownerRuns) != 0}))
                return false;
        }
        // Name, extra field and comment follow the fixed part. Entries that were left out are
        // stepped over too.
        at += entrySize + entry.Short(28) + entry.Short(30) + entry.Short(32);
    }
    return true;
}

}
