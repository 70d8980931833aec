#pragma once

#include "base/forward.h"

namespace platform
{

// What is packaged with the program, by its path without ending: "settings", "Textures/IconPack", "Sounds/click". "\"
// in a path is "/". What is missing is no error: the answer is none.
class Resources
{
public:
    static void SetRoot(std::string folder);
    static const std::string& Root();

    // The file with the first of these endings that exists.
    static std::optional<std::string> Find(std::string_view path, std::initializer_list<std::string_view> endings);
    static std::optional<std::string> Read(std::string_view path, std::initializer_list<std::string_view> endings);
    static std::optional<std::string> ReadText(std::string_view path)
    {
        return Read(path, {"", ".json", ".txt", ".bytes"});
    }
};

}
