#pragma once

#include "playserver/wire.h"

namespace playserver
{

// A record's number under this key; 0 where there is none.
inline std::int64_t NumberOf(const Json& record, base::Symbol key)
{
    return record.Read(key, std::int64_t(0));
}

// The tables that say what there is in the game, each a list of records under a name like "hero_defines". Read once,
// never changed.
class Definitions
{
public:
    struct Table {
        std::string name;
        Json records;
        std::int64_t checksum = 0;
    };

    // Reads every JSON file of the folder. False, with the reason, when one of them is broken.
    bool Load(const std::string& folder, std::string& error);

    const std::vector<Table>& Tables() const { return tables; }
    std::int64_t Checksum() const { return checksum; } // of all tables; never 0

    // The records of "hero" or another table; nothing where there is no such table.
    const Json& Records(std::string_view table) const;
    // One record, or nothing.
    const Json& Find(std::string_view table, std::int64_t id) const;

private:
    std::vector<Table> tables;
    std::int64_t checksum = 0;
};

}
