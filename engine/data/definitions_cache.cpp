/*
 * Reads the stored definitions, gives out their checksums for the next request and merges them
 * with the server's answer. A file that is missing or unreadable yields an empty cache, which has
 * no checksums to offer. Merging moves tables out of the cache, so it can be done only once per
 * read.
 */
#include "engine/data/definitions_cache.h"

#include "base/log.h"
#include "base/memory.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/safe_read.h"

#include <filesystem>

namespace engine
{

namespace
{

// Letters and underscores. Large tables are split; the part's number follows the last underscore.
bool IsTableName(std::string_view name)
{
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; };
    // For "item_defines_12" this is 13, and the character before it must be an underscore. "item2"
    // and "_1" are refused; without digits it is the length of the name.
    const std::size_t number = std::size_t(std::ranges::find_if(name, isDigit) - name.begin());
    return number > 0 && std::ranges::all_of(name.substr(0, number), isLetter)
        && std::ranges::all_of(name.substr(number), isDigit)
        && (number == name.size() || (number > 1 && name[number - 1] == '_'));
}

}

DefinitionsCache DefinitionsCache::Read(const std::string& path)
{
    DefinitionsCache cache;
    // Values and definitions take about six times the memory of their text.
    std::error_code missing;
    // With the error code a missing file doesn't throw. A file of 5,000,000 bytes takes 30,000,000
    // ahead.
    if (const auto size = std::filesystem::file_size(path, missing); !missing && size > 4'000'000)
        base::TakeMemoryAhead(size * 6);
    const auto text = LocalFiles::GetFileContents(path);
    if (auto stored = text ? Json::Parse(*text) : std::nullopt; stored && stored->AsDictionary())
        cache.tables = std::move(*stored);
    return cache;
}

std::optional<std::int64_t> DefinitionsCache::Checksum() const
{
    return tables.Has("checksum"_sym) ? std::optional(SafeRead::Long(tables, "checksum"_sym)) : std::nullopt;
}

std::optional<Dictionary<std::string, std::int64_t>> DefinitionsCache::TableChecksums() const
{
    // Nothing stored differs from an empty dictionary: the caller takes a returned dictionary,
    // even an empty one, as a check in progress.
    if (!tables.Has("table_checksums"_sym))
        return {};
    Dictionary<std::string, std::int64_t> checksums;
    for (const auto& [name, checksum] : SafeRead::DictStrLong(tables, "table_checksums"_sym))
        if (IsTableName(name.Text()))
            checksums.Add(std::string(name.Text()), checksum);
    return checksums;
}

void DefinitionsCache::SetCurrentTime(const Json& answer)
{
    if (answer.Has("current_time"_sym))
        tables.Set("current_time"_sym, answer["current_time"_sym]);
}

bool DefinitionsCache::AddConfirmedTables(Json& answer)
{
    // The answer's checksums take precedence; the stored ones serve when it brings none.
    Json checksums = answer.Has("table_checksums"_sym) ? answer["table_checksums"_sym] : tables["table_checksums"_sym];
    std::size_t confirmed = 0;
    bool complete = true;
    for (const std::string& name : SafeRead::ListString(answer, "passed_table_checksums"_sym)) {
        if (Json* const table = tables.AsDictionary() ? tables.AsDictionary()->Find(name) : nullptr) {
            // Moved, as copying a large table would be slow. The cache keeps only the emptied
            // value.
            answer.Set(name, std::move(*table));
            ++confirmed;
            continue;
        }
        base::Log::Error(base::Concat("We had a correct checksum for table ", name, ", but no cached data for it???"));
        // The other tables are still merged, but the result will be true, so that the file is
        // written without this checksum.
        complete = false;
        if (Json::Dictionary* known = checksums.AsDictionary())
            known->Remove(name); // without its checksum the table is downloaded at the next start
    }
    const Json::Dictionary* stored = tables["table_checksums"_sym].AsDictionary();
    // With 40 stored checksums and 38 confirmed tables the result is true, as two have changed or
    // gone. With 40 of 40 and no table lacking, it is false.
    const bool changed = !complete || !stored || confirmed < stored->Count();
    answer.Set("table_checksums"_sym, std::move(checksums));
    return changed;
}

}
