#include "game/app/downloaded_game.h"

#include "base/log.h"
#include "base/text.h"
#include "base/zip.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/safe_read.h"
#include "platform/app/application.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"

#include <filesystem>

namespace game
{

using engine::LocalFiles;
using platform::Application;

namespace
{

constexpr std::string_view archiveName = "Quellane.zip", ownFolder = "Quellane/", program = "Quellane/Pellmora.exe";
constexpr std::size_t largestFile = 1 << 30;

bool Write(const std::string& folder, const base::ZipEntry& entry)
{
    const std::filesystem::path name = std::filesystem::path(entry.name).lexically_normal();
    if (!name.native().starts_with(ownFolder)) { // beside it are the player's settings and login
        base::Log::Warning("a file of the downloaded game would lie outside its folder, and is left out");
        return true;
    }
    const std::filesystem::path path = folder / name;
    std::error_code error;
    std::filesystem::create_directories(path.parent_path(), error);
    if (error || entry.name.ends_with('/'))
        return !error;
    if (!platform::WriteFile(path, entry.contents, platform::Flush::No))
        return false;
    if (entry.isProgram)
        std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    return !error;
}

// A damaged archive changes nothing. The program comes last: a game that is only half there can't be started.
bool WriteAll(const std::string& folder, const std::string& archive)
{
    const auto read = [&](const std::function<bool(base::ZipEntry)>& take) {
        return base::ReadZip(base::AsBytes(archive), largestFile, take);
    };
    if (!read([](const base::ZipEntry&) { return true; }))
        return false;
    std::error_code error;
    std::filesystem::remove(base::Concat(folder, program), error);
    return !error && read([&](const base::ZipEntry& entry) { return entry.name == program || Write(folder, entry); })
        && read([&](const base::ZipEntry& entry) { return entry.name != program || Write(folder, entry); });
}

// The game goes on in the same window and with the same server.
void AddOwnSwitches(std::vector<std::string>& line)
{
    const std::vector<std::string>& own = Application::Arguments();
    for (std::size_t i = 1; i < own.size(); ++i)
        if (own[i] == "--off-screen" || own[i] == "--full-screen")
            line.push_back(own[i]);
        else if (i + 1 < own.size() && (own[i] == "--server" || own[i] == "--data" || own[i] == "--size"))
            line.insert(line.end(), {own[i], own[i + 1]});
}

bool IsSigned(const std::string& path)
{
    const std::string signer = platform::Resources::ReadText("game_signer").value_or("");
    const std::optional<std::string> bytes = platform::ReadFile(path), signature = platform::ReadFile(path + ".sig"),
                                     key = base::FromHex(base::Trim(signer));
    return bytes && signature && key
        && base::IsSigned(base::AsBytes(*bytes), base::AsBytes(*signature), base::AsBytes(*key));
}

}

DownloadedGame::DownloadedGame(std::string folder) : folder(std::move(folder)) { }

std::int32_t DownloadedGame::Version() const
{
    return SafeRead::Int(LocalFiles::Instance().GetCachedFileMetaData(archiveName, folder), "version"_sym);
}

void DownloadedGame::Unpack(std::string archive, std::int32_t version, Callback<void(bool)> done)
{
    const std::function<bool()> unpack
        = [archive = std::make_shared<std::string>(std::move(archive)), to = folder] { return WriteAll(to, *archive); };
    platform::Worker::Run<bool>(unpack, Bind(this, [this, version, done = std::move(done)](bool whole) {
        if (whole) {
            Json data;
            data.Set("version"_sym, version);
            LocalFiles::Instance().SaveCachedFileMetaData(archiveName, data, folder);
        }
        done(whole);
    }));
}

bool DownloadedGame::BeginAs(std::int32_t userID, std::string_view hash) const
{
    const std::string path = base::Concat(folder, program);
    if (!LocalFiles::Instance().FileExists(program, folder))
        return false;
    if (!IsSigned(path)) {
        base::Log::Error(base::Concat(path, " isn't signed by the game's maker, and isn't started"));
        return false;
    }
    base::Log::Info("Launching: " + path);
    std::vector<std::string> line{path, "-user_id", base::Concat(userID)};
    setenv("OSTVARS_HASH", std::string(hash).c_str(), true); // other users of this machine can read command lines
    AddOwnSwitches(line);
    Application::QuitInto(std::move(line));
    return true;
}

}
