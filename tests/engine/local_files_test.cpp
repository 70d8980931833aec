/*
 * Checks a store of small files against real temporary folders, through one LocalFiles instance
 * that the tests share. It refuses to save or clear until SetCacheDir has given it a folder, so
 * the tests call that first and then use names relative to the folder. What was written is read
 * back through the same instance, or through the platform layer where a file lies out of its
 * reach.
 */
#include "base/log.h"
#include "engine/core/util/local_files.h"
#include "platform/files/files.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace base::literals;
using base::Json;

namespace
{

// Has to run before anything else sets a folder on the shared instance, because it begins by
// expecting none.
TEST(LocalFiles, KeepsTextsBytesAndRecords)
{
    const TemporaryFolder folder;
    LocalFiles& files = LocalFiles::Instance();
    EXPECT_TRUE(files.CacheDir().empty()); // the program has no folder yet: nothing is kept
    EXPECT_FALSE(files.SaveFileContentsToCache("a.txt", "abc"));
    EXPECT_FALSE(files.FileExists("a.txt"));
    EXPECT_FALSE(files.ClearCache());

    ASSERT_TRUE(files.SetCacheDir(folder.Path()));
    EXPECT_EQ(files.CacheDir(), folder.Path() + "/downloaded_files/");
    EXPECT_TRUE(files.SaveFileContentsToCache("a.txt", "abc"));
    // Text is stored with a line end added, so three characters come back as four.
    EXPECT_EQ(files.GetFileContentsFromCache("a.txt"), "abc\n");
    EXPECT_TRUE(files.SaveFileBytesToCache("a.txt", "\xEF\xBB\xBFx"));
    // The UTF-8 byte order mark is dropped when a file is read as text and kept when it is read as
    // bytes.
    EXPECT_EQ(files.GetFileContentsFromCache("a.txt"), "x");
    EXPECT_EQ(files.GetFileBytesFromCache("a.txt"), "\xEF\xBB\xBFx");
    EXPECT_TRUE(files.AppendToFile("log.txt", "one ") && files.AppendToFile("log.txt", "two"));
    EXPECT_EQ(files.GetFileBytesFromCache("log.txt"), "one two");

    const Json record = Json::Dictionary{{"version"_sym, 3}};
    // The record lands beside its file, under the name with .json added, which is why ReadJSONFile
    // finds it below.
    EXPECT_TRUE(files.SaveCachedFileMetaData("a.png", record));
    EXPECT_EQ(files.GetCachedFileMetaData("a.png"), record);
    EXPECT_EQ(files.ReadJSONFile("a.png.json"), record);
    // Text that isn't JSON, a list at the top and a missing file all read as an empty dictionary.
    files.SaveFileBytesToCache("list.json", "[1]");
    for (const char* name : {"a.txt", "list.json", "missing.json"})
        EXPECT_EQ(files.ReadJSONFile(name), Json(Json::Dictionary())) << name;
}

TEST(LocalFiles, StaysInItsFolder)
{
    const TemporaryFolder folder;
    LocalFiles& files = LocalFiles::Instance();
    ASSERT_TRUE(files.SetCacheDir(folder.Path()));
    // The file lies one level above downloaded_files, just where ../secret leads, so a path that
    // got through would find it.
    ASSERT_TRUE(platform::WriteFile(folder.Path() + "/secret", "x"));
    EXPECT_EQ(files.GetFileBytesFromCache("../secret"), std::nullopt);
    EXPECT_FALSE(files.SaveFileBytesToCache("a/../../secret", "y"));
    EXPECT_FALSE(files.DeleteFile("../secret"));
    EXPECT_EQ(platform::ReadFile(folder.Path() + "/secret"), "x");
    EXPECT_EQ(files.GetAudioClipFilePathByName("calm"), files.CacheDir() + "calm.oggvorbis");
    EXPECT_EQ(files.GetAudioClipFilePathByName("../calm"), "");

    // Other folders are put in front as they are, and never made.
    EXPECT_TRUE(files.SaveFileBytesToCache("b..c", "x", folder.Path() + "/a"));
    // No separator is added: /a and b..c join to /ab..c. Two dots within a name are not a step up.
    EXPECT_TRUE(files.FileExists("ab..c", folder.Path() + "/"));
    EXPECT_FALSE(files.SaveFileContentsToCache("x", "y", folder.Path() + "/none/"));
    EXPECT_EQ(
        base::Log::TakeWarnings(), std::vector<std::string>{"Failed to write file: " + folder.Path() + "/none/x"});
}

TEST(LocalFiles, ClearsItsFolder)
{
    const TemporaryFolder folder;
    LocalFiles& files = LocalFiles::Instance();
    ASSERT_TRUE(files.SetCacheDir(folder.Path()));
    std::filesystem::create_directory(files.CacheDir() + "inner");
    for (const char* name : {"localSettings.json", "a.png", "b.png", "c.json", "inner/d.png"})
        ASSERT_TRUE(files.SaveFileBytesToCache(name, "x"));
    EXPECT_TRUE(files.DeleteFile("a.png") && files.DeleteFile("a.png"));
    files.DeleteFilesOfType("*.png");
    EXPECT_FALSE(files.FileExists("b.png"));
    EXPECT_TRUE(files.FileExists("c.json"));
    const std::vector<std::string> keep{"localSettings.json"};
    EXPECT_TRUE(files.ClearCache(keep));
    EXPECT_FALSE(files.FileExists("c.json"));
    // Clearing spares the listed names and doesn't go down into inner, and neither did the *.png
    // pattern before it.
    EXPECT_TRUE(files.FileExists("localSettings.json") && files.FileExists("inner/d.png"));
}

TEST(LocalFiles, LeavesOutWhatOneConsolePutsInFrontOfNames)
{
    // In the last part of the path, everything up to the last double underscore goes. Underscores
    // in a folder's name stay.
    const std::pair<const char*, const char*> cases[] = {{"dir/sub/abc__file.png", "dir/sub/file.png"},
        {"a__b__file.png", "file.png"}, {"dir/file.png", "dir/file.png"}, {"a__b/file.png", "a__b/file.png"}};
    for (const auto& [path, expected] : cases)
        EXPECT_EQ(LocalFiles::getSwitchPath(path), expected);
}

}
