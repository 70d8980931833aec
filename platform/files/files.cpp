/*
 * Reads, writes and lists files through POSIX calls and std::filesystem, and reports failures to
 * the caller without logging them. Writing goes to a temporary file that is renamed over the
 * target at the end; the test for a writable folder creates its file in the same way.
 */
#include "platform/files/files.h"

#include "base/large_pages.h"

#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace platform
{

std::optional<std::string> ReadFile(const std::string& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return std::nullopt;
    std::string text;
    if (struct stat known; fstat(file, &known) == 0 && S_ISREG(known.st_mode)) {
        // The size only reserves memory. Reading goes on to the real end, so a file that has grown
        // since is still read whole.
        text.reserve(static_cast<std::size_t>(known.st_size)); // halves the time for large files
        if (known.st_size > 4'000'000)
            base::PreferLargePages(text.data(), text.capacity());
    }
    char room[65536];
    ssize_t count;
    while ((count = read(file, room, sizeof room)) > 0)
        text.append(room, static_cast<std::size_t>(count));
    close(file);
    // After an error the part read so far is dropped.
    if (count < 0)
        return std::nullopt;
    return text;
}

bool WriteFile(const std::string& path, std::string_view text, Flush flush)
{
    // In the same folder, since a rename can't cross file systems. mkstemp replaces the six X in
    // place and creates a file that only the user can access.
    std::string beside = path + ".XXXXXX";
    const int file = mkstemp(beside.data());
    if (file < 0)
        return false;
    bool fine = true;
    while (fine && !text.empty()) {
        // The system may accept less than offered; the rest goes into the next round. Empty text
        // skips the loop and makes an empty file.
        const ssize_t count = write(file, text.data(), text.size());
        fine = count > 0;
        text.remove_prefix(fine ? static_cast<std::size_t>(count) : 0);
    }
    // Comes before the rename, or the new name could reach the disk ahead of the content.
    fine = (flush == Flush::No || fsync(file) == 0) && fine;
    // Stands first in the condition, so the file is closed even after a failure.
    fine = close(file) == 0 && fine;
    if (!fine || std::rename(beside.c_str(), path.c_str()) != 0) {
        // Removes only the temporary file; the target still has its old content.
        unlink(beside.c_str());
        return false;
    }
    return true;
}

std::error_code TryToWriteIn(const std::string& folder)
{
    std::string path = folder + "/.XXXXXX";
    const int file = mkstemp(path.data());
    if (file < 0)
        return {errno, std::generic_category()};
    close(file);
    unlink(path.c_str());
    return {};
}

std::vector<std::string> ListFiles(const std::string& folder, std::string_view ending)
{
    std::vector<std::string> found;
    std::error_code error;
    for (std::filesystem::directory_iterator it(folder, error), end; !error && it != end; it.increment(error))
        if (it->is_regular_file(error) && it->path().native().ends_with(ending))
            found.push_back(it->path().native());
    // The file system lists entries in no particular order.
    std::sort(found.begin(), found.end());
    return found;
}

}
