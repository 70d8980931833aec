#pragma once

#include "base/codec.h"

namespace base
{

struct ZipEntry {
    std::string_view name; // "folder/file"; ends with a slash if it is a folder
    std::string contents;
    bool isProgram = false;
};

// Hands over the entries of a zip archive one after the other, until `take` returns false. Returns false then, and when
// the archive is damaged or an entry would grow beyond `most` bytes. Names come as they are: they may lead anywhere.
bool ReadZip(Bytes archive, std::size_t most, const std::function<bool(ZipEntry)>& take);

}
