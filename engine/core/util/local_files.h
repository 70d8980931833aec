#pragma once

#include "base/callback.h"
#include "base/json.h"
#include "base/singleton.h"

namespace engine
{

// The files that the game keeps on this machine: downloads, the cache of definitions, small settings.
//
// An empty folder means the cache folder; any other ends with a slash. Names lead nowhere else: one with ".." in it
// names no file. Whoever keeps files before the program has its folder keeps none.
class LocalFiles : public base::Object, public base::Singleton<LocalFiles>
{
public:
    LocalFiles();

    static std::string GetDocumentsPath();
    const std::string& CacheDir() const { return cacheDir; } // with a slash at its end
    bool SetCacheDir(std::string_view root); // false when the folder can't be made

    bool FileExists(std::string_view name, std::string_view folder = {}) const;

    // Without the byte-order mark; none when there is no file that can be read.
    static std::optional<std::string> GetFileContents(const std::string& path);
    static std::optional<std::string> GetFileBytes(const std::string& path);
    std::optional<std::string> GetFileContentsFromCache(std::string_view name, std::string_view folder = {}) const;
    std::optional<std::string> GetFileBytesFromCache(std::string_view name, std::string_view folder = {}) const;

    // All or nothing: a crash leaves the old file or the new one. Contents get a line end behind them, bytes don't.
    static bool SaveFileContents(const std::string& path, std::string_view text);
    static bool SaveFileBytes(const std::string& path, std::string_view bytes);
    bool SaveFileContentsToCache(std::string_view name, std::string_view text, std::string_view folder = {}) const;
    bool SaveFileBytesToCache(std::string_view name, std::string_view bytes, std::string_view folder = {}) const;
    bool AppendToFile(std::string_view name, std::string_view text) const; // in the cache folder

    // For what can be fetched again, in the cache folder: a worker reads and writes, and nobody waits for the disk.
    // Files that suit the pattern `replaces` are deleted first.
    void ReadInBackground(std::string_view name, base::Callback<void(std::optional<std::string>)> done) const;
    void KeepInBackground(std::string_view name, std::string bytes, std::string replaces) const;

    // Always a dictionary: an empty one when the file holds none.
    base::Json ReadJSONFile(std::string_view name, std::string_view folder = {}) const;
    bool SaveJSON(std::string_view name, const base::Json& data, std::string_view folder = {}) const;
    // What is known of a cached file, kept beside it: its "version".
    base::Json GetCachedFileMetaData(std::string_view name, std::string_view folder = {}) const;
    bool SaveCachedFileMetaData(std::string_view name, const base::Json& data, std::string_view folder = {}) const;

    bool DeleteFile(std::string_view name, std::string_view folder = {}) const; // true when it is gone
    void DeleteFilesOfType(const std::string& pattern, std::string_view folder = {}) const; // "*.png"
    // Not what lies in folders inside. False as soon as one can't be deleted.
    bool ClearCache(std::span<const std::string> keep = {}) const;

    std::string GetAudioClipFilePathByName(std::string_view name) const; // empty when the name leads elsewhere

    // Where texts lie that are packaged with the program, with a slash at its end.
    static std::string GetTextResourcesFolder();
    // One console puts its own part in front of a file's name: "sub/abc__file.png" is "sub/file.png".
    static std::string getSwitchPath(std::string_view path);

private:
    std::optional<std::string> PathOf(std::string_view name, std::string_view folder) const;

    std::string cacheDir;
};

}
