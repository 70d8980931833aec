/*
 * Holds a folder through an flock on its file "lock", in which the holder leaves its process
 * number for the message that a second server shows.
 */
#include "playserver/folder_lock.h"

#include "base/text.h"
#include "platform/files/files.h"

#include <cstring>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace playserver
{

FolderLock::~FolderLock()
{
    // Closing the descriptor also gives up the lock.
    if (file >= 0)
        close(file);
}

bool FolderLock::Take(const std::string& folder, std::string& error)
{
    const std::string path = folder + "/lock";
    // Opened without truncating, so the holder's number can still be read. O_CLOEXEC keeps started
    // programs from inheriting the lock.
    file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) {
        error = base::Concat(folder, ": accounts can't be written here: ", std::strerror(errno));
        return false;
    }
    // LOCK_NB makes a second server fail at once instead of waiting.
    if (flock(file, LOCK_EX | LOCK_NB) != 0) {
        const std::string holder(base::Trim(platform::ReadFile(path).value_or(std::string())));
        error = base::Concat(
            folder, " is in use by another play server (process ", holder.empty() ? "unknown" : holder, ")");
        return false;
    }
    // For the next server. The lock holds without it.
    const std::string own = base::Concat(getpid(), "\n");
    // Emptied first, or a shorter number would leave digits of a longer one.
    if (ftruncate(file, 0) == 0 && pwrite(file, own.data(), own.size(), 0) == static_cast<ssize_t>(own.size()))
        return true;
    error = base::Concat(path, " can't be written: ", std::strerror(errno));
    return false;
}

}
