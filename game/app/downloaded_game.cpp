/*
 * Unpacks a signed zip archive into a folder, tells which version lies there, and turns the
 * launcher's process into that game. Everything rests on the signed list: ReadContents gives out
 * digests only after the signature has been checked, and both unpacking and starting compare the
 * files' bytes with them. UnpackAll goes through the archive three times, for the list, for the
 * check and for the writing, and only then swaps folders by renaming. That work runs on a worker,
 * which hands a Result to the callback; the other methods read the disk in the caller's thread.
 */
#include "game/app/downloaded_game.h"

#include "base/log.h"
#include "base/text.h"
#include "base/zip.h"
#include "game/app/game_settings.h"
#include "platform/app/application.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"

#include <filesystem>

namespace game
{

using platform::Application;

namespace
{

// The folders end in a slash because they are joined to names as they are, and because ownFolder
// is also the prefix of the entries in the archive. All three share one parent, so that a new game
// can take its place by a rename instead of a copy.
constexpr std::string_view ownFolder = "Quellane/", newFolder = "Quellane.new/", oldFolder = "Quellane.old/",
                           program = "Pellmora.exe", listName = "contents.txt", signatureName = "contents.txt.sig";
// Bounds in bytes for one unpacked entry: 256 MiB for a file of the game, 1 MiB for the list or
// its signature. The first callback of ReadZip answers with one of them, or with 0 for an entry
// that isn't wanted.
constexpr std::size_t largestFile = 256 << 20, largestList = 1 << 20;

using Result = DownloadedGame::Result;

// Without a good signature the digests stay empty too, so no file matches and HasAll fails.
struct Contents {
    std::int32_t version = 0; // 0: the list isn't signed
    Dictionary<std::string, std::string> digests; // by file
};

std::string SignerKey()
{
    return base::FromHex(base::Trim(platform::Resources::ReadText("game_signer").value_or(""))).value_or("");
}

// "version 12", then a line for each file: its digest, two blanks, its name.
Contents ReadContents(std::string_view list, std::string_view signature, std::string_view key)
{
    constexpr std::string_view begin = "version ";
    // A SHA-256 digest has 64 hex digits and two blanks follow it, so a file's name begins at
    // index 66.
    constexpr std::size_t digestLength = 64, nameFrom = digestLength + 2;
    Contents contents;
    // The signature covers the list's exact bytes and is checked before anything in it is parsed.
    if (!base::IsSigned(base::AsBytes(list), base::AsBytes(signature), base::AsBytes(key)) || !list.starts_with(begin))
        return contents;
    const std::vector<std::string_view> lines = base::Split(list, "\n");
    // "version 12" gives 12. What can't be read as a number gives 0, which callers treat like a
    // list that isn't signed.
    contents.version = Json(lines.front().substr(begin.size())).To<std::int32_t>(0);
    // The first line runs through here as well, but "version 12" has only 10 characters and is
    // passed over, as is the empty piece after a last line break.
    for (const std::string_view line : lines)
        if (line.size() > nameFrom)
            contents.digests[std::string(line.substr(nameFrom))] = line.substr(0, digestLength);
    return contents;
}

// The installed list has to pass the same signature check as one from an archive, so a list that
// was edited on the disk counts as version 0.
Contents ReadInstalled(const std::string& folder, std::string_view key)
{
    const std::string path = base::Concat(folder, ownFolder);
    return ReadContents(platform::ReadFile(base::Concat(path, listName)).value_or(""),
        platform::ReadFile(base::Concat(path, signatureName)).value_or(""), key);
}

// A name that the list lacks is a mismatch as well. The digests are compared as text, so the list
// must write its hex digits just as Sha256 does.
bool Matches(const Contents& contents, std::string_view name, std::string_view bytes)
{
    const std::string* const digest = contents.digests.Find(name);
    return digest && *digest == base::Sha256(base::AsBytes(bytes));
}

// False when a file was changed or lost.
bool HasAll(const std::string& folder, const Contents& installed)
{
    // The program must be in the list, since all_of is true for an empty one. Each file is read
    // whole until one fails, which takes a while for a large game.
    return installed.digests.Contains(program) && std::ranges::all_of(installed.digests, [&](const auto& file) {
        const std::optional<std::string> bytes = platform::ReadFile(base::Concat(folder, ownFolder, file.key));
        return bytes && Matches(installed, file.key, *bytes);
    });
}

// Names may contain folders, as in "data/a.bin", so the parents are made first; those that exist
// already are no error.
bool Write(const std::string& path, const base::ZipEntry& entry)
{
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    // Nothing is flushed file by file. A file that a power cut leaves incomplete no longer matches
    // its digest, and HasAll finds it.
    if (error || !platform::WriteFile(path, entry.contents, platform::Flush::No))
        return false;
    // A newly written file has no right to be executed on Unix-like systems, so the archive's mark
    // is carried over here.
    if (entry.isProgram)
        std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    return !error;
}

// The old game steps aside before the new one takes its name, because a folder can't be renamed
// onto one that has files. If the second rename fails, the old game gets its name back. What an
// earlier run left in oldFolder has to go first for the same reason.
bool ReplaceOldGame(const std::string& folder)
{
    const std::string path = base::Concat(folder, ownFolder), old = base::Concat(folder, oldFolder);
    std::error_code error, ignored;
    std::filesystem::remove_all(old, ignored);
    std::filesystem::rename(path, old, ignored); // there may be none
    // Only this rename decides the result; the errors of the steps around it are ignored.
    std::filesystem::rename(base::Concat(folder, newFolder), path, error);
    if (error)
        std::filesystem::rename(old, path, ignored);
    else
        std::filesystem::remove_all(old, ignored);
    return !error;
}

// An archive that isn't as it was signed changes nothing. The new game is written beside the old one, which so stays
// whole when the disk is full.
Result UnpackAll(const std::string& folder, const std::string& archive, const std::string& key)
{
    // Nothing but the list and its signature is unpacked before the signature has been found good: a small archive may
    // hold a gigabyte.
    Set<std::string> found;
    std::string list, signature;
    const bool isWhole = base::ReadZip(
        base::AsBytes(archive),
        [&](std::string_view name) {
            const bool isWanted
                = name == base::Concat(ownFolder, listName) || name == base::Concat(ownFolder, signatureName);
            // Add is false for a name that was seen before, so a second entry of the same name
            // can't replace the first.
            return isWanted && found.Add(std::string(name)) ? largestList : 0;
        },
        [&](base::ZipEntry entry) {
            (entry.name.ends_with(signatureName) ? signature : list) = std::move(entry.contents);
            return true;
        });
    if (!isWhole)
        return Result::Damaged;
    const Contents contents = ReadContents(list, signature, key);
    if (contents.version <= 0)
        return Result::NotSigned;
    // A newer game stays only while all its files are intact; a damaged one gives way even to an
    // older version. With 12 installed, an offer of 11 is turned down, while an offer of 12 is
    // unpacked again. The caller hears Unpacked in either case, since a usable game is there.
    if (const Contents installed = ReadInstalled(folder, key);
        contents.version < installed.version && HasAll(folder, installed)) {
        base::Log::Warning(base::Concat("the server offers version ", contents.version, " of the game, and the newer ",
            installed.version, " stays"));
        return Result::Unpacked;
    }
    // Goes through the archive once more and hides the folder's prefix from both callbacks:
    // "Quellane/data/a.bin" reaches them as "data/a.bin". Entries outside that folder are skipped.
    const auto read = [&](const std::function<bool(std::string_view name)>& isWanted,
                          const std::function<bool(std::string_view name, const base::ZipEntry&)>& take) {
        return base::ReadZip(
            base::AsBytes(archive),
            [&](std::string_view name) {
                return name.starts_with(ownFolder) && isWanted(name.substr(ownFolder.size())) ? largestFile : 0;
            },
            [&](const base::ZipEntry& entry) { return take(entry.name.substr(ownFolder.size()), entry); });
    };
    found.Clear();
    bool isAsSigned = true;
    // This pass only compares and writes nothing, so a bad archive is turned down before the disk
    // is touched. It stops at the first file that doesn't match.
    const bool isUnpacked = read([&](std::string_view name) { return contents.digests.Contains(name); },
        [&](std::string_view name, const base::ZipEntry& entry) {
            found.Add(std::string(name));
            isAsSigned = Matches(contents, name, entry.contents);
            return isAsSigned;
        });
    // This has to come before the test for damage, because a mismatch also ends the reading early
    // and would be reported as Damaged. The counts find files that are listed but absent: with 3
    // in the list and 2 found, the archive isn't as signed.
    if (!isAsSigned || (isUnpacked && found.Count() != contents.digests.Count()))
        return Result::NotSigned;
    if (!isUnpacked)
        return Result::Damaged;

    std::error_code error;
    const std::string beside = base::Concat(folder, newFolder);
    // An interrupted run may have left files here, which would otherwise end up in the new game.
    std::filesystem::remove_all(beside, error);
    // The chain stops at the first failure, so ReplaceOldGame runs only when every listed file has
    // been written. The list can be moved away because the digests hold copies of its text. It is
    // stored with its signature, as ReadInstalled needs both later.
    const bool isReplaced = Write(base::Concat(beside, listName), {listName, std::move(list)})
        && Write(base::Concat(beside, signatureName), {signatureName, std::move(signature)})
        && read([&](std::string_view name) { return contents.digests.Contains(name); },
            [&](std::string_view name, const base::ZipEntry& entry) {
                return Write(base::Concat(beside, name), entry);
            })
        && ReplaceOldGame(folder);
    // After a successful swap the folder has already been renamed and nothing is left to remove;
    // after a failure this clears the partial copy.
    std::filesystem::remove_all(beside, error);
    return isReplaced ? Result::Unpacked : Result::Damaged;
}

// The game goes on in the same window and with the same server.
void AddOwnSwitches(std::vector<std::string>& line)
{
    const std::vector<std::string>& own = Application::Arguments();
    // Index 0 is the program itself. A switch that takes a value is passed on together with it,
    // and is dropped if it stands last without one.
    for (std::size_t i = 1; i < own.size(); ++i)
        if (own[i] == "--off-screen" || own[i] == "--full-screen")
            line.push_back(own[i]);
        else if (i + 1 < own.size() && (own[i] == "--server" || own[i] == "--data" || own[i] == "--size"))
            line.insert(line.end(), {own[i], own[i + 1]});
}

}

DownloadedGame::DownloadedGame(std::string folder) : folder(std::move(folder)) { }

std::int32_t DownloadedGame::Version() const
{
    return ReadInstalled(folder, SignerKey()).version;
}

bool DownloadedGame::IsWhole() const
{
    return HasAll(folder, ReadInstalled(folder, SignerKey()));
}

void DownloadedGame::Unpack(std::string archive, Callback<void(Result)> done)
{
    // std::function may copy what it captures, so the archive is shared rather than duplicated.
    // Folder and key are fetched here, before the worker starts, and the worker doesn't touch this
    // object.
    const std::function<Result()> unpack = [archive = std::make_shared<std::string>(std::move(archive)), to = folder,
                                               key = SignerKey()] { return UnpackAll(to, *archive, key); };
    platform::Worker::Run<Result>(unpack, Bind(this, [done = std::move(done)](Result result) { done(result); }));
}

// A missing program is an ordinary case and isn't logged; files that fail the check are. The check
// is made anew at each start, since files may have changed after unpacking.
bool DownloadedGame::BeginAs(std::int32_t userID, std::string_view hash) const
{
    const std::string path = base::Concat(folder, ownFolder, program);
    if (!std::filesystem::exists(path))
        return false;
    if (!IsWhole()) {
        base::Log::Error(
            base::Concat(path, " isn't started: not all of its files are as the game's maker signed them"));
        return false;
    }
    base::Log::Info("Launching: " + path);
    std::vector<std::string> line{path, "-user_id", base::Concat(userID)};
    setenv("OSTVARS_HASH", std::string(hash).c_str(), true); // other users of this machine can read command lines
    if (const std::string& token = GameSettings::Instance().ServerToken; !token.empty())
        setenv("OSTVARS_TOKEN", token.c_str(), true);
    AddOwnSwitches(line);
    // This only asks for the change, so the environment and the whole line must be ready by now.
    Application::QuitInto(std::move(line));
    return true;
}

}
