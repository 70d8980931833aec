/*
 * Turns a folder of JSON files into tables that are looked up by name and id. Load reads the
 * files, writes into the monster records in which adventures they can be met, and takes the
 * checksums last, since these have to cover the added entries too. Records and Find return
 * references into the tables, or to an empty value, so that callers can go on reading without a
 * check for null.
 */
#include "playserver/definitions.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"

#include <map>
#include <set>

namespace playserver
{

namespace
{

// 63 bits, so that no reader takes it for negative; 0 means "none" to the client.
std::int64_t ChecksumOf(std::string_view text)
{
    // The first 16 hex digits are the top 64 bits of the hash. Sixteen times f gives 2^63 - 1 once
    // the highest bit is cleared; should nothing be left, 0 becomes 1.
    const std::string digest = base::Sha256(base::AsBytes(text));
    const auto bits = std::strtoull(digest.substr(0, 16).c_str(), nullptr, 16);
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(bits & ~(1ull << 63)));
}

// --- In which adventures a monster can be met: the collections ask for it

using Monsters = std::set<std::int64_t>;

void AddNumbers(const Json& value, Monsters& to)
{
    if (const std::optional<std::int64_t> id = value.As<std::int64_t>())
        to.insert(*id);
    for (const Json& one : value.Items())
        AddNumbers(one, to);
}

// Adds the monsters of an area, or of the changes that an adventure makes.
void AddMonsters(const Json& value, Monsters& to)
{
    // Looks for the three keys at any depth and collects the numbers under them: "waves" with [[3,
    // 4], [4]] adds 3 and 4. Numbers under other keys aren't taken for monsters.
    for (const Json& one : value.Items())
        AddMonsters(one, to);
    if (const Json::Dictionary* const entries = value.AsDictionary())
        for (const auto& [key, inner] : *entries) {
            const bool areNamed = key.Text() == "monsters" || key.Text() == "waves" || key.Text() == "boss_ids";
            areNamed ? AddNumbers(inner, to) : AddMonsters(inner, to);
        }
}

using Roads = std::map<std::int64_t, Monsters>; // by the set of areas

Monsters MonstersOf(const Definitions& all, const Roads& roads, const Json& adventure)
{
    const auto road = roads.find(NumberOf(adventure, "area_set_id"_sym));
    Monsters monsters = road == roads.end() ? Monsters() : road->second;
    AddMonsters(adventure["game_changes"_sym], monsters);
    AddMonsters(all.Find("campaign", NumberOf(adventure, "campaign_id"_sym))["game_changes"_sym], monsters);
    // Goes through a copy, as the loop adds to the set itself. Monsters added here aren't looked
    // up in turn, so one step of spawning is followed.
    for (const std::int64_t id : Monsters(monsters)) {
        const Json& comesOutOfIt = all.Find("monster", id)["properties"_sym]["spawns_monster_on_death"_sym];
        AddNumbers(comesOutOfIt["monster_id"_sym], monsters);
    }
    return monsters;
}

void NoteAdventures(const Definitions& all, Json& monsters)
{
    Roads roads;
    for (const Json& area : all.Records("adventure_area").Items())
        AddMonsters(area, roads[NumberOf(area, "area_set_id"_sym)]);
    // Turns the relation around, from monsters by adventure to adventures by monster. As
    // MonstersOf returns a set, an adventure isn't listed twice for the same monster.
    std::map<std::int64_t, Json::List> adventures;
    for (const Json& adventure : all.Records("adventure").Items())
        for (const std::int64_t monster : MonstersOf(all, roads, adventure))
            adventures[monster].push_back(adventure["id"_sym]);
    // A monster that is in no adventure gets an empty list.
    for (Json& monster : *monsters.AsList())
        monster.Set("adventures"_sym, std::move(adventures[NumberOf(monster, "id"_sym)]));
}

}

bool Definitions::Load(const std::string& folder, std::string& error)
{
    for (const std::string& path : platform::ListFiles(folder, ".json")) {
        const std::optional<std::string> text = platform::ReadFile(path);
        std::optional<Json> records = text ? Json::Parse(*text, &error) : std::nullopt;
        if (!records || !records->AsList()) {
            error = base::Concat(path, ": ", !text ? "can't be read" : records ? "is no list of records" : error);
            return false;
        }
        // For "tables/hero.json" the name starts at 7 and has 16 - 5 - 7 = 4 letters, which makes
        // "hero_defines". Without a slash, npos + 1 wraps around to 0.
        const std::size_t start = path.rfind('/') + 1;
        tables.push_back({path.substr(start, path.size() - 5 - start) + "_defines", std::move(*records)});
    }
    if (tables.empty()) {
        error = base::Concat(folder, ": there are no tables here");
        return false;
    }
    if (const auto monsters = std::ranges::find(tables, "monster_defines", &Table::name); monsters != tables.end())
        NoteAdventures(*this, monsters->records);
    std::string all;
    for (Table& table : tables) {
        const std::string written = table.records.Write();
        table.checksum = ChecksumOf(written);
        all += table.name + written;
    }
    checksum = ChecksumOf(all);
    return true;
}

const Json& Definitions::Records(std::string_view table) const
{
    static const Json none;
    // The 8 is the length of "_defines". Comparing the length too keeps "adventure" from finding
    // "adventure_area_defines".
    for (const Table& one : tables)
        if (one.name.size() == table.size() + 8 && one.name.starts_with(table))
            return one.records;
    return none;
}

const Json& Definitions::Find(std::string_view table, std::int64_t id) const
{
    static const Json none;
    const Json* found = FindRecord(Records(table), "id"_sym, id);
    return found ? *found : none;
}

}
