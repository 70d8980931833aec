#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// A folder of its own for one test, gone with all that is in it when the test ends.
class TemporaryFolder
{
public:
    TemporaryFolder()
    {
        std::string name = (std::filesystem::temp_directory_path() / "ostvars-test-XXXXXX").native();
        if (mkdtemp(name.data()))
            path = name;
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder()
    {
        std::error_code ignored;
        if (!path.empty())
            std::filesystem::remove_all(path, ignored);
    }

    const std::string& Path() const { return path; }

private:
    std::string path;
};
