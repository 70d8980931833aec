#pragma once

#include "base/callback.h"
#include "base/json.h"
#include "base/singleton.h"

namespace engine
{

// Files that the game stores on this machine: downloads, cached definitions, small settings.
//
// An empty folder means the cache folder; other folders end with a slash. Names that contain ".." are refused. Before
// the program has its data folder nothing is stored.
class LocalFiles : public base::Object, public base::Singleton<LocalFiles>
{
public:
    LocalFiles();

    static std::string GetDocumentsPath();
    const std::string& CacheDir() const { return cacheDir; } // with a slash at its end
    bool SetCacheDir(std::string_view root); // false if the folder can't be created

    bool FileExists(std::string_view name, std::string_view folder = {}) const;

    // Without byte-order mark; nothing if the file can't be read.
    static std::optional<std::string> GetFileContents(const std::string& path);
    static std::optional<std::string> GetFileBytes(const std::string& path);
    std::optional<std::string> GetFileContentsFromCache(std::string_view name, std::string_view folder = {}) const;
    std::optional<std::string> GetFileBytesFromCache(std::string_view name, std::string_view folder = {}) const;

    // Replaces the file in one step, so a crash leaves the old or the new one. A line end is added to texts, not to
    // bytes.
    static bool SaveFileContents(const std::string& path, std::string_view text);
    static bool SaveFileBytes(const std::string& path, std::string_view bytes);
    bool SaveFileContentsToCache(std::string_view name, std::string_view text, std::string_view folder = {}) const;
    bool SaveFileBytesToCache(std::string_view name, std::string_view bytes, std::string_view folder = {}) const;
    bool AppendToFile(std::string_view name, std::string_view text) const; // for files in the cache folder

    // For cache files that can be downloaded again: a worker reads and writes them. Files that match the pattern
    // `replaces` are deleted first.
    void ReadInBackground(std::string_view name, base::Callback<void(std::optional<std::string>)> done) const;
    void KeepInBackground(std::string_view name, std::string bytes, std::string replaces) const;

    // Always returns a dictionary; empty if the file is missing or invalid.
    base::Json ReadJSONFile(std::string_view name, std::string_view folder = {}) const;
    bool SaveJSON(std::string_view name, const base::Json& data, std::string_view folder = {}) const;
    // Data stored beside a cached file, such as its "version".
    base::Json GetCachedFileMetaData(std::string_view name, std::string_view folder = {}) const;
    bool SaveCachedFileMetaData(std::string_view name, const base::Json& data, std::string_view folder = {}) const;

    bool DeleteFile(std::string_view name, std::string_view folder = {}) const; // true if it doesn't exist afterwards
    void DeleteFilesOfType(const std::string& pattern, std::string_view folder = {}) const; // "*.png"
    // Keeps subfolders. Returns false at the first file that can't be deleted.
    bool ClearCache(std::span<const std::string> keep = {}) const;

    std::string GetAudioClipFilePathByName(std::string_view name) const; // empty for names that leave the folder

    // Folder of packaged texts, with a slash at its end.
    static std::string GetTextResourcesFolder();
    // Removes the prefix that one console adds to file names: "sub/abc__file.png" becomes "sub/file.png".
    static std::string getSwitchPath(std::string_view path);

private:
    std::optional<std::string> PathOf(std::string_view name, std::string_view folder) const;

    std::string cacheDir;
};

}
