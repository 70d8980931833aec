/*
 * Turns names into paths in the cache folder or a given one, and reads, writes and deletes the
 * files there. SetCacheDir must succeed before the cache folder can be used; until then cacheDir
 * is empty and PathOf returns nothing for it. Methods that take a name go through PathOf, which
 * also refuses some names; those for texts and bytes then call the static ones that take a whole
 * path. JSON and metadata are built on the text methods. Background work goes to a worker with its
 * own copies of path and data.
 */
#include "engine/core/util/local_files.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/json_helper.h"
#include "platform/app/application.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"

#include <cstdio>
#include <filesystem>
#include <fnmatch.h>

namespace engine
{

namespace
{

constexpr std::string_view cacheDirName = "/downloaded_files/";
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

// The extension is kept, so "a.png" gives "a.png.json" and doesn't share its metadata with
// "a.jpg".
std::string MetaDataName(std::string_view name)
{
    return base::Concat(name, ".json");
}

// Compares whole parts between slashes: "a/../b" is refused, "a..b" is not.
bool LeadsElsewhere(std::string_view name)
{
    return std::ranges::count(base::Split(name, "/"), std::string_view("..")) > 0;
}

// The files of a folder without subfolders; nothing if it can't be read.
std::optional<std::vector<std::filesystem::path>> FilesIn(const std::string& folder)
{
    std::vector<std::filesystem::path> files;
    std::error_code error, unknown;
    // An entry whose type can't be read counts as a file; an error in the listing itself ends the
    // loop and discards the files found so far.
    for (std::filesystem::directory_iterator it(folder, error), end; !error && it != end; it.increment(error))
        if (!it->is_directory(unknown))
            files.push_back(it->path());
    return error ? std::nullopt : std::optional(std::move(files));
}

void DeleteMatching(const std::string& folder, const std::string& pattern)
{
    std::error_code error;
    // The list is complete before the first deletion. After a failed one the remaining files stay.
    for (const auto& file : FilesIn(folder).value_or(std::vector<std::filesystem::path>()))
        if (!error && fnmatch(pattern.c_str(), file.filename().c_str(), 0) == 0)
            std::filesystem::remove(file, error);
}

}

LocalFiles::LocalFiles()
{
    base::Log::Info("Creating Local Files... ");
    if (platform::Application::KeepsData())
        SetCacheDir(GetDocumentsPath());
}

std::string LocalFiles::GetDocumentsPath()
{
    return platform::Application::PersistentDataPath();
}

bool LocalFiles::SetCacheDir(std::string_view root)
{
    // Cleared first, so after a failure nothing is stored, rather than files going to the former
    // folder.
    cacheDir.clear();
    if (root.empty())
        return false;
    const std::string folder = base::Concat(root, cacheDirName);
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) {
        base::Log::Error(base::Concat("no files will be kept: can't make ", folder, ": ", error.message()));
        return false;
    }
    cacheDir = folder;
    return true;
}

std::optional<std::string> LocalFiles::PathOf(std::string_view name, std::string_view folder) const
{
    if (folder.empty())
        folder = cacheDir;
    if (folder.empty() || LeadsElsewhere(name))
        return {};
    // No slash is added: "x/" and "a.json" give "x/a.json".
    return base::Concat(folder, name);
}

bool LocalFiles::FileExists(std::string_view name, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    std::error_code error;
    return path && std::filesystem::is_regular_file(*path, error);
}

std::optional<std::string> LocalFiles::GetFileContents(const std::string& path)
{
    auto text = platform::ReadFile(path);
    if (text && text->starts_with(byteOrderMark))
        text->erase(0, byteOrderMark.size());
    return text;
}

std::optional<std::string> LocalFiles::GetFileBytes(const std::string& path)
{
    return platform::ReadFile(path);
}

std::optional<std::string> LocalFiles::GetFileContentsFromCache(std::string_view name, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    return path ? GetFileContents(*path) : std::nullopt;
}

std::optional<std::string> LocalFiles::GetFileBytesFromCache(std::string_view name, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    return path ? GetFileBytes(*path) : std::nullopt;
}

bool LocalFiles::SaveFileContents(const std::string& path, std::string_view text)
{
    // The line end isn't removed on reading, so text that is read and saved again gains another
    // one.
    if (platform::WriteFile(path, base::Concat(text, '\n')))
        return true;
    base::Log::Error(base::Concat("Failed to write file: ", path));
    return false;
}

bool LocalFiles::SaveFileBytes(const std::string& path, std::string_view bytes)
{
    if (platform::WriteFile(path, bytes))
        return true;
    base::Log::Info(base::Concat("Failed to write file: ", path));
    return false;
}

bool LocalFiles::SaveFileContentsToCache(std::string_view name, std::string_view text, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    return path && SaveFileContents(*path, text);
}

bool LocalFiles::SaveFileBytesToCache(std::string_view name, std::string_view bytes, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    return path && SaveFileBytes(*path, bytes);
}

void LocalFiles::ReadInBackground(std::string_view name, base::Callback<void(std::optional<std::string>)> done) const
{
    using Contents = std::optional<std::string>;
    // A refused name becomes an empty path, as an early return would leave `done` without a call.
    const std::string path = PathOf(name, {}).value_or("");
    platform::Worker::Run<Contents>([path] { return platform::ReadFile(path); }, std::move(done));
}

void LocalFiles::KeepInBackground(std::string_view name, std::string bytes, std::string replaces) const
{
    const auto path = PathOf(name, {});
    if (!path)
        return;
    // The worker gets copies, so a later SetCacheDir doesn't affect it.
    platform::Worker::Run([path, folder = cacheDir, bytes = std::move(bytes), replaces = std::move(replaces)] {
        // Must come before writing, as `replaces` may match the new file's name too.
        DeleteMatching(folder, replaces);
        if (!platform::WriteFile(*path, bytes, platform::Flush::No))
            base::Log::Info(base::Concat("Failed to write file: ", *path));
    });
}

bool LocalFiles::AppendToFile(std::string_view name, std::string_view text) const
{
    const auto path = PathOf(name, {});
    if (!path)
        return false;
    bool fine = false;
    if (std::FILE* file = std::fopen(path->c_str(), "ab")) {
        fine = std::fwrite(text.data(), 1, text.size(), file) == text.size();
        // Closing writes out buffered bytes and can fail even after a full fwrite. It stands
        // before `fine` so that the file is closed after a short write too.
        fine = std::fclose(file) == 0 && fine;
    }
    if (!fine)
        base::Log::Info(base::Concat("Failed to write file: ", *path));
    return fine;
}

base::Json LocalFiles::ReadJSONFile(std::string_view name, std::string_view folder) const
{
    const auto text = GetFileContentsFromCache(name, folder);
    auto data = text ? base::Json::Parse(*text) : std::nullopt;
    // Valid JSON with another type at the top, such as a list, also gives an empty dictionary.
    return data && data->AsDictionary() ? std::move(*data) : base::Json::Dictionary();
}

bool LocalFiles::SaveJSON(std::string_view name, const base::Json& data, std::string_view folder) const
{
    return SaveFileContentsToCache(name, JSONHelper::FormatJson(data.Write()), folder);
}

base::Json LocalFiles::GetCachedFileMetaData(std::string_view name, std::string_view folder) const
{
    return ReadJSONFile(MetaDataName(name), folder);
}

bool LocalFiles::SaveCachedFileMetaData(std::string_view name, const base::Json& data, std::string_view folder) const
{
    return SaveJSON(MetaDataName(name), data, folder);
}

bool LocalFiles::DeleteFile(std::string_view name, std::string_view folder) const
{
    const auto path = PathOf(name, folder);
    std::error_code error;
    // A missing file gets past this check, and remove doesn't count it as an error.
    if (!path || std::filesystem::is_directory(*path, error))
        return false;
    std::filesystem::remove(*path, error);
    return !error;
}

void LocalFiles::DeleteFilesOfType(const std::string& pattern, std::string_view folder) const
{
    // An empty name gives the folder itself; without a folder, the empty path can't be listed and
    // nothing is deleted.
    DeleteMatching(PathOf("", folder).value_or(""), pattern);
}

bool LocalFiles::ClearCache(std::span<const std::string> keep) const
{
    const auto files = FilesIn(cacheDir);
    if (!files)
        return false;
    std::error_code error;
    // Names are compared without the folder. Metadata needs its own entry: keeping "a.png" doesn't
    // keep "a.png.json".
    for (const auto& file : *files)
        if (!error && std::ranges::find(keep, file.filename().native()) == keep.end())
            std::filesystem::remove(file, error);
    return !error;
}

std::string LocalFiles::GetAudioClipFilePathByName(std::string_view name) const
{
    return PathOf(base::Concat(name, ".oggvorbis"), {}).value_or("");
}

std::string LocalFiles::GetTextResourcesFolder()
{
    return base::Concat(platform::Resources::Root(), "/");
}

std::string LocalFiles::getSwitchPath(std::string_view path)
{
    // Without a slash, rfind returns npos and adding 1 wraps to 0, the start of the name.
    const std::size_t file = path.rfind('/') + 1, mark = path.rfind("__");
    // A "__" in a folder name doesn't count: "a__b/c.png" stays as it is.
    if (mark == path.npos || mark < file)
        return std::string(path);
    return base::Concat(path.substr(0, file), path.substr(mark + 2));
}

}
