#include "playserver/definitions.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"

namespace playserver
{

namespace
{

// 63 bits, so that no reader takes it for negative; 0 means "none" to the client.
std::int64_t ChecksumOf(std::string_view text)
{
    const std::string digest = base::Sha256(base::AsBytes(text));
    const auto bits = std::strtoull(digest.substr(0, 16).c_str(), nullptr, 16);
    return std::max<std::int64_t>(1, static_cast<std::int64_t>(bits & ~(1ull << 63)));
}

}

bool Definitions::Load(const std::string& folder, std::string& error)
{
    std::string all;
    for (const std::string& path : platform::ListFiles(folder, ".json")) {
        const std::optional<std::string> text = platform::ReadFile(path);
        std::optional<Json> records = text ? Json::Parse(*text, &error) : std::nullopt;
        if (!records || !records->AsList()) {
            error = base::Concat(path, ": ", !text ? "can't be read" : records ? "is no list of records" : error);
            return false;
        }
        const std::string written = records->Write();
        const std::size_t start = path.rfind('/') + 1;
        tables.push_back(
            {path.substr(start, path.size() - 5 - start) + "_defines", std::move(*records), ChecksumOf(written)});
        all += tables.back().name + written;
    }
    if (tables.empty()) {
        error = base::Concat(folder, ": there are no tables here");
        return false;
    }
    checksum = ChecksumOf(all);
    return true;
}

const Json& Definitions::Records(std::string_view table) const
{
    static const Json none;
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
