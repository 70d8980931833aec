#include "playserver/assets.h"

#include "base/text.h"

#include <filesystem>

namespace playserver
{

std::optional<std::string> FindAsset(const std::string& folder, std::string_view path)
{
    std::string inside;
    for (const std::string_view part : base::Split(path, "/")) {
        if (part.empty())
            continue;
        // A name that begins with a dot is either a way out or nothing that was meant to be served.
        if (part.front() == '.' || part.find('\\') != std::string_view::npos
            || part.find('\0') != std::string_view::npos)
            return std::nullopt;
        inside += base::Concat("/", part);
    }
    std::error_code error;
    const std::filesystem::path root = std::filesystem::canonical(folder, error);
    const std::filesystem::path file = error ? root : std::filesystem::canonical(root.native() + inside, error);
    // A link may lead out too.
    if (error || !file.native().starts_with(root.native() + "/") || !std::filesystem::is_regular_file(file, error))
        return std::nullopt;
    return file.native();
}

}
