/*
 * Finds and reads files below one root folder, which SetRoot must name first; until then nothing
 * is found. Find checks the path and tries the endings, and Read loads the file it names.
 */
#include "platform/files/resources.h"

#include "base/text.h"

#include <filesystem>
#include <fstream>

namespace platform
{

namespace
{

std::string& Folder()
{
    static std::string folder;
    return folder;
}

}

void Resources::SetRoot(std::string folder)
{
    Folder() = std::move(folder);
}

const std::string& Resources::Root()
{
    return Folder();
}

std::optional<std::string> Resources::Find(std::string_view path, std::initializer_list<std::string_view> endings)
{
    // Done before the split, so that ".." between backslashes is recognized too.
    const std::string clean = base::Replace(path, "\\", "/");
    // Names come from data, so keep them inside the folder.
    for (const std::string_view part : base::Split(clean, "/"))
        if (part == "..")
            return {};
    // With an empty root, the path joined below would start at the root of the disk.
    if (Folder().empty() || clean.empty() || clean.starts_with('/'))
        return {};
    // The order of the endings decides: ReadText("settings") takes "settings" before
    // "settings.json". A folder of that name is passed over.
    for (const std::string_view ending : endings) {
        std::string file = base::Concat(Folder(), "/", clean, ending);
        std::error_code ignored;
        if (std::filesystem::is_regular_file(file, ignored))
            return file;
    }
    return {};
}

std::optional<std::string> Resources::Read(std::string_view path, std::initializer_list<std::string_view> endings)
{
    const auto file = Find(path, endings);
    if (!file)
        return {};
    std::ifstream in(*file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(in), {});
}

}
