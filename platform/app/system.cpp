/*
 * Answers questions about the machine and its user through SDL, the environment and a few files,
 * and hands addresses to the desktop. HasDesktop decides how the clipboard and the browser behave:
 * without a desktop a string in memory stands in for the clipboard, and an address is only
 * remembered. The device's id is looked up by FindDeviceId and then kept until the data folder
 * changes. These strings are shared by all callers and have no lock.
 */
#include "platform/app/system.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "platform/app/application.h"
#include "platform/files/files.h"

#include <SDL.h>
#include <cstdlib>
#include <filesystem>

namespace platform
{

namespace
{

std::string& Url()
{
    static std::string url;
    return url;
}

std::string& ClipboardWithoutDesktop()
{
    static std::string text;
    return text;
}

// Tests the length and the characters, not where the dashes stand. ReadId trims first, so a line
// break at the end of the file does no harm.
bool IsGuid(std::string_view text)
{
    constexpr std::size_t length = 36;
    return text.size() == length && text.find_first_not_of("0123456789abcdefABCDEF-") == text.npos;
}

// A missing, an unreadable and a blank file all give an empty string. FindDeviceId needs to tell
// them apart and therefore asks again.
std::string ReadId(const std::string& path)
{
    return std::string(base::Trim(ReadFile(path).value_or("")));
}

// A play server that runs for this installation keeps its accounts in "accounts/". A copy of the id lies beside them,
// so that they can be played after only they were saved from a broken disk, or moved to another computer. The game may
// have been started there before, and have another id.
std::string FindDeviceId(const std::string& folder)
{
    // Without a folder nothing can be read or kept, so the id is a new one.
    if (folder.empty())
        return base::NewGuid();
    const std::string path = folder + "/device_id", accounts = folder + "/accounts", copyPath = accounts + "/device_id";
    std::string id = ReadId(path);
    const std::string copy = ReadId(copyPath);
    std::error_code error;
    // False only if a file may exist whose content can't be had. A missing file sets no error, so
    // a first start counts as readable and may write its new id. If even the existence can't be
    // determined, that counts as unreadable as long as data is kept.
    const bool isReadable = !id.empty() || ReadFile(path)
        || !(std::filesystem::exists(path, error) || (error && Application::KeepsData()));
    // A well-formed copy wins over the file, even over a readable one with another id, because the
    // accounts beside it belong to the copy's id.
    if (IsGuid(copy) && id != copy) {
        base::Log::Info("the device's id is taken from its copy beside the accounts");
        id = copy;
    } else if (!isReadable) {
        // Keep the file, since it may be readable again later and the account depends on it.
        base::Log::Error("the device's id can't be read; this run has one of its own");
        // Leaves before both writes, so that neither the file nor the copy receives this passing
        // id.
        return base::NewGuid();
    } else if (id.empty())
        id = base::NewGuid();
    if (!Application::KeepsData())
        return id;
    // Reads the file again, since the id may come from the copy or be new. An unchanged id causes
    // no write.
    if (isReadable && ReadId(path) != id && !WriteFile(path, id))
        base::Log::Error("the device's id couldn't be written; the next run will have another one");
    // A valid copy is never replaced here, and the folder of the accounts is never created.
    if (!IsGuid(copy) && std::filesystem::is_directory(accounts, error) && !WriteFile(copyPath, id))
        base::Log::Warning("the device's id couldn't be copied beside the accounts");
    return id;
}

}

bool System::HasDesktop()
{
    // Null until SDL's video has started, so there is no desktop before the window is opened.
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

int System::MemoryMB()
{
    return SDL_GetSystemRAM();
}

bool System::IsMobile()
{
    const std::string_view platform = SDL_GetPlatform();
    return platform == "Android" || platform == "iOS";
}

// The first variable that isn't empty decides, even if its language is unknown: LC_ALL=C gives 1
// although LANG may be de_DE.
int System::LanguageId()
{
    // The variables for messages, in POSIX order.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(name); locale && *locale)
            return LanguageIdOf(locale);
    return 1;
}

int System::LanguageIdOf(std::string_view locale)
{
    const std::string lower = base::ToLower(locale);
    // "de_AT.UTF-8" is "de_at.utf-8" by now and is cut at the first separator to "de", which gives
    // 2.
    const std::string_view language = std::string_view(lower).substr(0, lower.find_first_of("_-.@"));
    static constexpr std::pair<std::string_view, int> known[]
        = {{"de", 2}, {"ru", 3}, {"fr", 4}, {"pt", 5}, {"es", 6}, {"zh", 7}};
    for (const auto& [name, id] : known) {
        if (language != name)
            continue;
        // 7 means simplified characters only, so "zh_TW" and "zh-Hant" fall back to 1, while
        // "zh_CN" stays 7.
        for (const char* traditional : {"_tw", "_hk", "_mo", "hant", "-tw", "-hk", "-mo"})
            if (id == 7 && lower.find(traditional) != lower.npos)
                return 1;
        return id;
    }
    return 1;
}

const std::string& System::DeviceId()
{
    static std::string id, folder;
    // The folder is compared on each call. When it changes, the string behind a reference returned
    // earlier changes too.
    if (id.empty() || folder != Application::PersistentDataPath()) {
        folder = Application::PersistentDataPath();
        id = FindDeviceId(folder);
    }
    return id;
}

std::string System::Clipboard()
{
    if (!HasDesktop())
        return ClipboardWithoutDesktop();
    // SDL allocates the text, so SDL_free must release it.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void System::SetClipboard(std::string_view text)
{
    if (!HasDesktop())
        ClipboardWithoutDesktop() = text;
    else if (SDL_SetClipboardText(std::string(text).c_str()) != 0)
        base::Log::Warning(base::Concat("nothing copied: ", SDL_GetError()));
}

void System::OpenUrl(std::string_view address)
{
    // The query part may identify the player's account.
    const std::string_view shown = address.substr(0, std::min<std::size_t>(address.find('?'), 200));
    const std::string lower = base::ToLower(address.substr(0, 8));
    if (!lower.starts_with("https://") && !lower.starts_with("http://")) {
        base::Log::Warning(base::Concat("not opened, since it is no web address: ", shown));
        return;
    }
    // Remembered before the desktop is asked, so LastOpenedUrl also works off screen. A refused
    // address leaves the earlier one in place.
    Url() = address;
    if (HasDesktop() && SDL_OpenURL(Url().c_str()) != 0)
        base::Log::Warning(base::Concat("no browser opens ", shown));
}

void System::OpenFile(const std::string& path)
{
    // Shares its place with OpenUrl: LastOpenedUrl returns whichever came last.
    Url() = path;
    if (HasDesktop() && SDL_OpenURL(path.c_str()) != 0)
        base::Log::Warning(base::Concat("no program opens ", path));
}

const std::string& System::LastOpenedUrl()
{
    return Url();
}

}
