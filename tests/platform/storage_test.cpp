/*
 * Checks what is kept between runs: preferences, the device's id and the credential, all in files
 * below one persistent data path. The fixture points that global path at a temporary folder, and
 * Restart makes the modules forget what they hold in memory, so that later reads show what really
 * reached the files. Tests then damage, copy or remove files and look at the values, the files and
 * the number of warnings. The tests at the end need no folder: they cover locales, web addresses
 * and the clipboard.
 */
#include "base/codec.h"
#include "base/log.h"
#include "platform/app/application.h"
#include "platform/app/credentials.h"
#include "platform/app/preferences.h"
#include "platform/app/system.h"
#include "platform/files/files.h"
#include "tests/support/temporary_folder.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace platform;
using base::operator""_sym;

namespace
{

struct StorageTest : testing::Test {
    StorageTest() { Use(folder.Path()); }
    ~StorageTest() override { Use(""); }

    static void Use(const std::string& path) { Application::SetPersistentDataPath(path); }
    // Reads the files again, as the next run does.
    void Restart()
    {
        // The calls under the empty path are needed: DeviceId and Preferences have to be asked
        // while the path is another one. If it were only switched away and back, they would find
        // the same path as at their last look.
        Use("");
        System::DeviceId();
        Preferences::GetInt("any"_sym);
        Use(folder.Path());
    }

    TemporaryFolder folder;
};

TEST_F(StorageTest, PreferencesOutliveARun)
{
    // The second argument is the answer for a missing key. It is 1 here, so the stored 0 below
    // can't be mistaken for a missing value.
    EXPECT_EQ(Preferences::GetInt("sound_on"_sym, 1), 1);
    Preferences::SetInt("sound_on"_sym, 0);
    Preferences::SetText("name"_sym, "Ysvel \"the\" Größte\n");
    Restart();
    EXPECT_EQ(Preferences::GetInt("sound_on"_sym, 1), 0);
    EXPECT_EQ(Preferences::GetText("name"_sym), "Ysvel \"the\" Größte\n");
    EXPECT_FALSE(Preferences::Has("other"_sym));
}

TEST_F(StorageTest, ACrashDuringAWriteLeavesPreferencesWhole)
{
    std::int64_t last = 0;
    for (int run = 0; run < 8; ++run) {
        int news[2];
        ASSERT_EQ(pipe(news), 0);
        // The child inherits the state of Preferences after Restart and so goes on counting from
        // what the last run left in the file.
        const pid_t writer = fork();
        if (writer == 0)
            for (std::int64_t i = Preferences::GetInt("count"_sym);; ++i) {
                // The long text makes each write big enough to be hit in the middle, and its
                // letter changes from round to round.
                Preferences::SetText("long"_sym, std::string(100'000, static_cast<char>('a' + i % 26)));
                Preferences::SetInt("count"_sym, i + 1);
                // Sends the zero byte that ends the empty literal, one for each finished round.
                if (write(news[1], "", 1) < 1)
                    _exit(1);
            }
        char written;
        // Waits for one whole round, so the count in the file is already above `last` before the
        // writer is killed.
        EXPECT_EQ(read(news[0], &written, 1), 1);
        // From 0 to 2100 microseconds, so that the runs hit different moments.
        usleep(300 * run); // somewhere in the next write
        kill(writer, SIGKILL);
        // Waits until the writer is really gone; before that it could still change the file that
        // is read next.
        waitpid(writer, nullptr, 0);
        close(news[0]);
        close(news[1]);
        Restart();
        // A lost or unreadable file would give -1 and fail. If a run ends with 5, the next one
        // starts there and has written at least 6 when it is killed.
        const std::int64_t count = Preferences::GetInt("count"_sym, -1);
        EXPECT_GT(count, last);
        last = count;
    }
}

TEST_F(StorageTest, BrokenPreferencesStartAfresh)
{
    // The text stops where a value should follow, so it isn't valid JSON. Reading it gives the
    // defaults and one warning.
    WriteFile(folder.Path() + "/preferences.json", "{\"sound_on\": ");
    Restart();
    EXPECT_EQ(Preferences::GetInt("sound_on"_sym, 1), 1);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(StorageTest, AFolderThatCannotBeWrittenIsToldOnce)
{
    Use("/proc/self"); // not even root can
    EXPECT_FALSE(System::DeviceId().empty());
    Preferences::SetInt("sound_on"_sym, 0);
    // The value can't reach a file but still holds for this run, from memory.
    EXPECT_EQ(Preferences::GetInt("sound_on"_sym, 1), 0);
    EXPECT_FALSE(Credentials::Set("secret"));
    // One warning covers all three: the id, the preference and the credential.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(StorageTest, TheDeviceKeepsItsId)
{
    const std::string id = System::DeviceId();
    EXPECT_GE(id.size(), 32u);
    Restart();
    EXPECT_EQ(System::DeviceId(), id);
    const TemporaryFolder other;
    Use(other.Path());
    // The id belongs to the data folder: a fresh folder gets another one, and without a folder
    // there is still an id to work with.
    EXPECT_NE(System::DeviceId(), id);
    Use("");
    EXPECT_FALSE(System::DeviceId().empty());
}

TEST_F(StorageTest, ALostIdIsFoundBesideTheAccounts)
{
    // The folder must be there before the id is first asked for, so that a second copy of the id
    // can be put into it.
    std::filesystem::create_directory(folder.Path() + "/accounts");
    Restart();
    const std::string id = System::DeviceId(), own = folder.Path() + "/device_id";
    // An empty and a cut-off file must both count as damaged. The id then comes from the copy in
    // accounts, and the file of its own is written anew.
    for (const char* damage : {"", "half an i"}) {
        WriteFile(own, damage);
        Restart();
        EXPECT_EQ(System::DeviceId(), id) << damage;
        EXPECT_EQ(ReadFile(own), id);
    }
    const TemporaryFolder computer; // to which only the accounts were moved
    std::filesystem::copy(
        folder.Path() + "/accounts", computer.Path() + "/accounts", std::filesystem::copy_options::recursive);
    Use(computer.Path());
    EXPECT_EQ(System::DeviceId(), id);
    struct stat file = {};
    ASSERT_EQ(stat((computer.Path() + "/accounts/device_id").c_str(), &file), 0);
    // Neither the group nor others have any right to the copy of the id.
    EXPECT_EQ(file.st_mode & 077, 0u);

    // Where the game has been started before, they replace the accounts that are there.
    const TemporaryFolder tried;
    std::filesystem::create_directory(tried.Path() + "/accounts");
    Use(tried.Path());
    // Here both places hold a valid id of this folder's own. After accounts is overwritten the two
    // differ, and the one in accounts wins and is written to device_id as well.
    EXPECT_NE(System::DeviceId(), id);
    std::filesystem::copy(folder.Path() + "/accounts", tried.Path() + "/accounts",
        std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    // Does for this folder what Restart does for the fixture's: asks under another path in
    // between, so the id is read again.
    Use("");
    System::DeviceId();
    Use(tried.Path());
    EXPECT_EQ(System::DeviceId(), id);
    EXPECT_EQ(ReadFile(tried.Path() + "/device_id"), id);
}

TEST_F(StorageTest, TheCredentialIsNeverReadableInItsFile)
{
    const std::string secret = "a89035decf78a63cf9e898cd3b1d7cac";
    const std::string path = folder.Path() + "/credential";
    EXPECT_EQ(Credentials::Get(), "");
    ASSERT_TRUE(Credentials::Set(secret));
    Restart();
    EXPECT_EQ(Credentials::Get(), secret);

    const std::string file = ReadFile(path).value_or("");
    const std::string bytes = base::FromBase64(file).value_or("");
    // Looks for the secret as text, as the 16 bytes its hex digits stand for and as Base64, both
    // in the file as it stands and in what it decodes to.
    for (const std::string& form : {secret, base::FromHex(secret).value_or("?"), base::ToBase64(base::AsBytes(secret))})
        EXPECT_TRUE(file.find(form) == file.npos && bytes.find(form) == bytes.npos);
    struct stat facts;
    ASSERT_EQ(stat(path.c_str(), &facts), 0);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);

    // Copied to another device it is worth nothing.
    const TemporaryFolder other;
    // Only the credential is copied and not the device's id, so it can't be read there: the answer
    // is empty, with one warning.
    WriteFile(other.Path() + "/credential", file);
    Use(other.Path());
    EXPECT_EQ(Credentials::Get(), "");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);

    Use(folder.Path());
    EXPECT_TRUE(Credentials::Clear());
    EXPECT_EQ(Credentials::Get(), "");
    EXPECT_FALSE(std::filesystem::exists(path));
}

TEST(System, KnowsTheLanguagesOfTheGame)
{
    // The language decides, with or without region and encoding. Unknown ones give 1, as do the
    // two locales for traditional Chinese, and "den" shows that the whole code is compared and not
    // its first two letters.
    const std::pair<const char*, int> cases[]
        = {{"en_US.UTF-8", 1}, {"de_AT", 2}, {"ru_RU.UTF-8", 3}, {"fr", 4}, {"pt_BR.UTF-8", 5}, {"es_MX", 6},
            {"zh_CN.UTF-8", 7}, {"zh", 7}, {"zh_TW.UTF-8", 1}, {"zh-Hant-HK", 1}, {"C", 1}, {"", 1}, {"den", 1}};
    for (const auto& [locale, id] : cases)
        EXPECT_EQ(System::LanguageIdOf(locale), id) << locale;
}

TEST(System, OpensOnlyWebAddresses)
{
    System::OpenUrl("https://example.org/?user=7");
    EXPECT_EQ(System::LastOpenedUrl(), "https://example.org/?user=7");
    // Each of the five is refused with a warning and leaves the last opened address as it was,
    // even the one that is wrong only by a leading space.
    for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", " https://example.org"})
        System::OpenUrl(address);
    EXPECT_EQ(System::LastOpenedUrl(), "https://example.org/?user=7");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 5u);
}

TEST(System, KeepsTheClipboardWithoutADesktop)
{
    System::SetClipboard("ABCD-1234");
    EXPECT_EQ(System::Clipboard(), "ABCD-1234");
    EXPECT_GT(System::MemoryMB(), 100);
}

}
