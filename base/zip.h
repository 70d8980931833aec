#pragma once

#include "base/codec.h"

namespace base
{

struct ZipEntry {
    std::string_view name; // "folder/file"; ends with a slash if it is a folder
    std::string contents;
    bool isProgram = false;
};

// Unpacks the entries of a zip archive one after the other, until `take` returns false. Returns false then, and when
// the archive is damaged or an entry would grow beyond `most` bytes. Entries that may have none are left out. Names
// come as they are: they may lead anywhere.
bool ReadZip(Bytes archive, const std::function<std::size_t(std::string_view name)>& most,
    const std::function<bool(ZipEntry)>& take);

}
