#pragma once

#include "base/forward.h"

namespace playserver
{

// Keeps a folder for one server at a time, until this object or the program ends.
class FolderLock
{
public:
    FolderLock() = default;
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // False, with the reason, when another server has the folder or nothing can be written there.
    bool Take(const std::string& folder, std::string& error);

private:
    int file = -1;
};

}
