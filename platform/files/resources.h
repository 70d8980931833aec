#pragma once

#include "base/forward.h"

namespace platform
{

// Files packaged with the program, by their path without ending: "settings", "Textures/IconPack", "Sounds/click". "\"
// in a path is read as "/". Missing files return nothing and aren't logged.
class Resources
{
public:
    static void SetRoot(std::string folder);
    static const std::string& Root();

    // The path of the first file that exists with one of these endings.
    static std::optional<std::string> Find(std::string_view path, std::initializer_list<std::string_view> endings);
    static std::optional<std::string> Read(std::string_view path, std::initializer_list<std::string_view> endings);
    static std::optional<std::string> ReadText(std::string_view path)
    {
        return Read(path, {"", ".json", ".txt", ".bytes"});
    }
};

}
