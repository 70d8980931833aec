#pragma once

#include "engine/names.h"

namespace engine
{

// The definitions that the server sent last, kept on the disk. It is told their checksums, of all or of each table, and
// sends only what has changed since. Plain data: a worker may read it.
class DefinitionsCache
{
public:
    static constexpr std::string_view FileName = "cached_definitions.json";

    DefinitionsCache() = default;
    static DefinitionsCache Read(const std::string& path); // an empty one where there is no such file

    std::optional<std::int64_t> Checksum() const;
    std::optional<Dictionary<std::string, std::int64_t>> TableChecksums() const;

    const Json& Tables() const { return tables; }
    void SetCurrentTime(const Json& answer); // the server's clock has gone on since they were stored
    // Moves the tables that the server confirmed into its answer. The result tells whether that differs from what is
    // stored.
    bool AddConfirmedTables(Json& answer);

private:
    Json tables;
};

}
