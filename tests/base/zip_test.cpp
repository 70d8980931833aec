/*
 * Feeds ReadZip one small archive whole, cut off at each length and with its bytes changed. The
 * limit callback answers for a name how large its contents may be, and the entry callback gets
 * what was unpacked.
 */
#include "base/text.h"
#include "base/zip.h"

#include <gtest/gtest.h>

using namespace base;

namespace
{

TEST(Zip, IsReadWholeOrRefused)
{
    // "a/run", deflated and a program, "b", stored, and a comment at the end.
    const std::string archive = *FromBase64(
        "UEsDBBQAAAAIAAAAIQATLUMbBwAAACwBAAAFAAAAYS9ydW6rqBgFxAIAUEsDBBQAAAAAAAAAIQDPYiAZBQAAAAUAAAABAAAAYnBsYWluUEsB"
        "AhQDFAAAAAgAAAAhABMtQxsHAAAALAEAAAUAAAAAAAAAAAAAAO0BAAAAAGEvcnVuUEsBAhQDFAAAAAAAAAAhAM9iIBkFAAAABQAAAAEAAAAA"
        "AAAAAAAAAKQBKgAAAGJQSwUGAAAAAAIAAgBiAAAATgAAAA8AbWFkZSBmb3IgYSB0ZXN0");
    // Gives each entry as its name, "*" for a program and its size, then "damaged" if ReadZip
    // returned false.
    const auto read = [](std::string_view bytes, std::size_t most = 300) {
        std::string seen;
        const bool whole = ReadZip(
            AsBytes(bytes), [=](std::string_view) { return most; },
            [&](ZipEntry entry) {
                seen += Concat(entry.name, entry.isProgram ? "*" : "", " ", entry.contents.size(), " ");
                return true;
            });
        return whole ? seen : seen + "damaged";
    };
    EXPECT_EQ(read(archive), "a/run* 300 b 5 ");
    // One byte less than the 300 that "a/run" unpacks to, so not even that entry is handed over.
    EXPECT_EQ(read(archive, 299), "damaged");
    EXPECT_EQ(read(""), "damaged");

    // Whatever is wrong in it, nothing is read beyond its end, and no changed contents come through.
    for (std::size_t length = 0; length < archive.size(); ++length)
        EXPECT_EQ(read(archive.substr(0, length)), "damaged");
    std::string changed = archive;
    changed[archive.find("plain")] ^= 1;
    // The first entry had been handed over before the second proved wrong, so a caller must not
    // keep entries until ReadZip returns true.
    EXPECT_EQ(read(changed), "a/run* 300 damaged");
    for (std::size_t i = 0; i < archive.size(); ++i)
        for (const char bits : {'\x01', '\x80', '\xff'}) {
            changed = archive;
            changed[i] = static_cast<char>(changed[i] ^ bits);
            read(changed);
        }
}

}
