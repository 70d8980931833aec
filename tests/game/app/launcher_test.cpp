/*
 * Clicks Launch in a LoginBox that talks to a pretend server, and checks which program, if any, is
 * set to start next. The fixture makes a new key pair, puts the public half where the launcher's
 * content lies, and signs releases with the private half. A test sets what the server answers, may
 * install an earlier release in the data folder, then makes the box and launches. The outcome is
 * read from Application::NextProgram, from the message on the screen and from the files left on
 * disk.
 */
#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/login_box.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "platform/app/application.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/server_answers.h"
#include "tests/support/temporary_folder.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <openssl/evp.h>

namespace game
{

namespace
{

using platform::Application;
using testing::ElementsAre;

using Files = std::vector<std::pair<std::string, std::string>>;

// Files that aren't compressed, all of them programs.
std::string Zip(const Files& files)
{
    // Writes the lowest byte first, as zip wants it: number(258, 2) gives the bytes 2 and 1.
    const auto number = [](std::size_t value, int bytes = 4) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8)
            text += char(value);
        return text;
    };
    std::string archive, list;
    for (const auto& [name, contents] : files) {
        // The CRC-32 that zip asks for, bit by bit: it starts with all bits set and is inverted at
        // the end. The cast to uint8_t keeps a negative char from setting the upper bits.
        std::uint32_t sum = ~0u;
        for (const char letter : contents) {
            sum ^= std::uint8_t(letter);
            for (int bit = 0; bit < 8; ++bit)
                sum = sum >> 1 ^ (sum & 1 ? 0xedb88320 : 0);
        }
        // The part that both headers of a file share: flags, method, time and date as zeros, then
        // the checksum, both sizes, and the lengths of the name and of the extra field. Method 0
        // means stored, so both sizes are equal.
        const std::string about = std::string(8, '\0') + number(~sum) + number(contents.size())
            + number(contents.size()) + number(name.size(), 2) + number(0, 2);
        // This must come before the archive grows, because archive.size() is still the offset at
        // which this file's own header will begin. The upper half of the attributes holds the Unix
        // mode, a regular file with rwxr-xr-x.
        list += "PK\1\2" + number(0, 4) + about + std::string(6, '\0') + number(std::size_t(0100755) << 16)
            + number(archive.size()) + name;
        archive += "PK\3\4" + number(0, 2) + about + name + contents;
    }
    // The list follows the files, so archive.size() is also the offset of the list that the end
    // record has to name.
    return archive + list + "PK\5\6" + number(0) + number(files.size(), 2) + number(files.size(), 2)
        + number(list.size()) + number(archive.size()) + number(0, 2);
}

// The order of the members matters. path is built from folder, so folder comes first; server comes
// last and is therefore destroyed first, while the texts that its answers read still exist.
struct Launcher : DialogScreen {
    Launcher() : key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), &EVP_PKEY_free)
    {
        Application::SetPersistentDataPath(folder.Path() + "/data");
        std::filesystem::create_directories(folder.Path() + "/content");
        platform::Resources::SetRoot(folder.Path() + "/content");
        // A raw Ed25519 public key has 32 bytes. OpenSSL reads size as the room there is and
        // writes back the length used.
        std::size_t size = 32;
        std::string signer(size, '\0');
        EVP_PKEY_get_raw_public_key(key.get(), reinterpret_cast<std::uint8_t*>(signer.data()), &size);
        platform::WriteFile(folder.Path() + "/content/game_signer.txt", base::ToHex(base::AsBytes(signer)) + "\n");
    }
    ~Launcher() override
    {
        // These settings are static and would reach the next test. The body runs before folder is
        // destroyed, so they no longer name it by then.
        Application::CancelQuit();
        Application::SetPersistentDataPath({});
        platform::Resources::SetRoot({});
    }

    std::string Sign(const std::string& text) const
    {
        // Ed25519 does its own hashing, so no digest is named, and the whole text has to be signed
        // in a single call. The signature has 64 bytes.
        const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
        std::size_t size = 64;
        std::string signature(size, '\0');
        EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get());
        EVP_DigestSign(context.get(), reinterpret_cast<std::uint8_t*>(signature.data()), &size,
            base::AsBytes(text).data(), text.size());
        return signature;
    }

    // As tools/release makes it: the files with their list, and its signature.
    Files Release(int version, const Files& files) const
    {
        // The list has the version on its first line, then a digest and a path for each file. The
        // path loses its first folder: "Quellane/content/texts" is listed as "content/texts". A
        // name without a slash stays whole, since npos + 1 wraps round to 0.
        std::string list = base::Concat("version ", version, "\n");
        for (const auto& [name, contents] : files)
            list += base::Concat(base::Sha256(base::AsBytes(contents)), "  ", name.substr(name.find('/') + 1), "\n");
        Files all = files;
        // The list and its signature are put last and aren't listed themselves. With two files,
        // the list is at index 2 and the signature at 3.
        all.emplace_back("Quellane/contents.txt", list);
        all.emplace_back("Quellane/contents.txt.sig", Sign(list));
        return all;
    }
    void Install(int version) { Install(version, {{"Quellane/Pellmora.exe", program}}); }
    void Install(int version, const Files& files)
    {
        std::filesystem::create_directories(folder.Path() + "/data/Quellane/content");
        for (const auto& [name, contents] : Release(version, files))
            platform::WriteFile(folder.Path() + "/data/" + name, contents);
    }

    // Somebody has logged in before.
    Ref<LoginBox> MakeBox()
    {
        MakeGraphics({"UI_TextField", "GameList_PopUpBg", "Button_Green", "Button_Red"});
        GameSettings& settings = GameSettings::Instance();
        // The 7 comes back as the argument after -user_id, and "key" as the Hash that the started
        // game loads.
        settings.LoggedInBrwID = 7;
        settings.LoggedInBrwHash = "key";
        settings.LastBrwEmail = "wren@lamps.example";
        const Ref<LoginBox> box = New<LoginBox>();
        root->addChildAt(box, 0);
        box->Init();
        server.Await([] { Play(0.1f); });
        return box;
    }

    // Presses Launch, and waits for what comes of it.
    void Launch(engine::Drawable& box, std::string_view failure)
    {
        Click(box, "Launch");
        // Gives up after 5000 rounds, at least ten seconds, without failing by itself: the
        // caller's expectations decide. Tests that expect a start also name a message, so that
        // going wrong ends the wait early. The sleep lets real time pass, Play lets the game's
        // time pass.
        for (int i = 0; i < 5000 && Application::NextProgram().empty() && !FindText(*root, failure); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Play(0.1f);
        }
    }

    TemporaryFolder folder;
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key;
    std::string details = R"({"success": true, "version": 3, "download_url": "https://web/game.zip"})";
    std::string archive;
    const std::string program = "#!/bin/sh\n", path = folder.Path() + "/data/Quellane/Pellmora.exe";
    int downloads = 0;
    // details and archive are read at each call, so a test may change them between two launches.
    // Only calls for the zip count as downloads.
    tests::ServerAnswers server{[this](std::string_view call) -> std::string {
        if (!call.ends_with("game.zip"))
            return details;
        ++downloads;
        return archive;
    }};
};

TEST_F(Launcher, RemembersWhoIsLoggedIn)
{
    const Ref<LoginBox> box = MakeBox();
    GameSettings& settings = GameSettings::Instance();
    auto& remember = dynamic_cast<TitledCheckbox&>(*FindText(*box, "Remember Me")->Parent());
    // Starts from a known state: the first click selects the box and keeps the account, the second
    // clears it and forgets the account.
    remember.SetSelected(false);
    remember.Clicked();
    EXPECT_TRUE(settings.LoggedInBrwID == 7 && settings.LastBrwEmail == "wren@lamps.example");
    remember.Clicked();
    EXPECT_TRUE(settings.LoggedInBrwID == -1 && settings.LastBrwEmail.empty());
}

TEST_F(Launcher, StartsOnlyWhatIsSigned)
{
    const Ref<LoginBox> box = MakeBox();
    EXPECT_TRUE(FindText(*box, "Logged in as wren@lamps.example"));
    const Files game{{"Quellane/Pellmora.exe", program}, {"Quellane/content/texts", "text"}};
    const Files signedGame = Release(3, game);
    // Swaps the contents of one file after signing, so the list or its signature no longer fits.
    const auto with = [&signedGame](std::size_t file, std::string_view contents) {
        Files changed = signedGame;
        changed[file].second = contents;
        return changed;
    };
    const std::string why = "The downloaded game wasn't signed by its maker, so it isn't started.";
    // In turn: no signature at all, a changed program, a changed text, a list with another
    // version, and a signed list whose program is absent. Zip works out its checksums afresh, so
    // only the signature and the digests can give these away.
    for (const Files& offered : {game, with(0, "another program"), with(1, "another text"),
             with(2, base::Replace(signedGame[2].second, "version 3", "version 4")),
             Files(signedGame.begin() + 1, signedGame.end())}) {
        archive = Zip(offered);
        Launch(*box, why);
        EXPECT_TRUE(FindText(*root, why));
        EXPECT_THAT(Application::NextProgram(), ElementsAre());
        EXPECT_FALSE(std::filesystem::exists(folder.Path() + "/data/Quellane"));
        // The message must be gone before the next round, or Launch would find the old one and
        // stop waiting at once.
        Click(*root, "OK");
        Play(1);
    }

    archive = Zip(game);
    // The archive is both damaged and unsigned, and the message is the one about signing.
    archive[archive.find("text")] = 'n'; // what isn't signed isn't even unpacked
    Launch(*box, why);
    EXPECT_TRUE(FindText(*root, why));
    Click(*root, "OK");
    Play(1);

    Files more = signedGame;
    // The signed files are intact, so the game starts, but the extra names aren't in the list and
    // must not be written. Two of them would climb out of their folder: from data, "../outside"
    // would land beside it.
    for (const char* name : {"../outside", "Quellane/../credential", "credential", "Quellane/content/more"})
        more.emplace_back(name, "here");
    archive = Zip(more);
    Launch(*box, "The downloaded game is damaged, or there is no room for it.");
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
    for (const char* name : {"/outside", "/data/credential", "/data/Quellane/content/more"})
        EXPECT_FALSE(std::filesystem::exists(folder.Path() + name)) << name;
    GameSettings::Instance().Load(); // as the game does that begins now
    EXPECT_EQ(GameSettings::Instance().Hash, "key");
    EXPECT_EQ(access(path.c_str(), X_OK), 0);
}

TEST_F(Launcher, StartsWhatIsThereWhenTheServerOffersNone)
{
    // Without a version and an address there is nothing to fetch, so the installed 2 starts and
    // downloads stays 0.
    details = R"({"success": true})";
    Install(2);
    Launch(*MakeBox(), "The server has no game to download.");
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
    EXPECT_EQ(downloads, 0);
}

// Its faults are known by now.
TEST_F(Launcher, NeverPutsAnOlderGameInPlaceOfANewerOne)
{
    Install(2);
    archive = Zip(Release(1, {{"Quellane/Pellmora.exe", "older"}})); // though the server calls it the third
    Launch(*MakeBox(), "The downloaded game is damaged, or there is no room for it.");
    base::Log::TakeWarnings({"and the newer 2 stays"});
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
    // The server's 3 is above the installed 2, so one download is made. Only the signed list
    // inside tells that it is really 1, and that number decides.
    EXPECT_EQ(downloads, 1);
    EXPECT_EQ(platform::ReadFile(path), program);
}

TEST_F(Launcher, DownloadsAgainWhatWasDamaged)
{
    const Files game{{"Quellane/Pellmora.exe", program}, {"Quellane/content/texts", "text"}};
    Install(3, game);
    const std::string texts = folder.Path() + "/data/Quellane/content/texts";
    // The installed version equals the offered 3, so the number alone would call for no download.
    // The shortened file no longer fits its digest, and that does.
    platform::WriteFile(texts, "te");
    archive = Zip(Release(3, game));
    Launch(*MakeBox(), "The downloaded game is damaged, or there is no room for it.");
    base::Log::TakeWarnings({"not all of its files"});
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
    EXPECT_EQ(platform::ReadFile(texts), "text");
}

TEST_F(Launcher, AsksAgainWhenTheServerWasAway)
{
    // The offer is taken away while the box starts and put back before the click, so the game can
    // be found only if Launch asks once more.
    const std::string offered = std::exchange(details, "");
    const Ref<LoginBox> box = MakeBox();
    details = offered;
    archive = Zip(Release(3, {{"Quellane/Pellmora.exe", program}}));
    Launch(*box, "The server has no game to download.");
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
}

TEST_F(Launcher, PutsAnOlderGameInPlaceOfOneThatCanNotStart)
{
    Install(2);
    // The signed list still says 2, but a release without its program doesn't count as newer, and
    // 1 may replace it.
    std::filesystem::remove(path); // as when unpacking was interrupted
    archive = Zip(Release(1, {{"Quellane/Pellmora.exe", program}}));
    Launch(*MakeBox(), "The downloaded game wasn't signed by its maker, so it isn't started.");
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
}

TEST_F(Launcher, NeverStartsAGameThatIsHalfWritten)
{
    std::filesystem::create_directories(folder.Path() + "/data/Quellane");
    platform::WriteFile(path, "older");
    const Ref<LoginBox> box = MakeBox();
    const std::string why = "The downloaded game is damaged, or there is no room for it.";
    const std::pair<std::string, std::string> game{"Quellane/Pellmora.exe", program}, file{"Quellane/content", "text"};
    archive = Zip(Release(3, {game, file}));
    // Changed after Zip worked out the checksum, so "text" became "next" and the archive itself is
    // broken. That is told as damage, unlike contents that were swapped before zipping.
    archive[archive.find("text")] = 'n';
    Launch(*box, why);
    EXPECT_TRUE(FindText(*root, why));
    // The intact program comes first in the archive, yet the old one is untouched: nothing is
    // replaced until the whole release has been unpacked.
    EXPECT_EQ(platform::ReadFile(path), "older");
    Click(*root, "OK");
    Play(1);

    archive = Zip(Release(3, {game, file, {"Quellane/content/more", "text"}})); // a file is where a folder is needed
    Launch(*box, why);
    EXPECT_TRUE(FindText(*root, why));
    base::Log::TakeWarnings({"not all of its files"}); // the old one isn't signed
    EXPECT_EQ(platform::ReadFile(path), "older");
}

TEST_F(Launcher, StartsTheOldGameWhenThereIsNoRoomForTheNewOne)
{
    Install(2);
    archive = Zip(Release(3,
        {{"Quellane/Pellmora.exe", "newer"}, {"Quellane/content", "text"},
            {"Quellane/content/more", "text"}})); // a file is where a folder is needed
    const Ref<LoginBox> box = MakeBox();
    const std::string why
        = "The downloaded game is damaged, or there is no room for it. Launch starts the one you have.";
    Launch(*box, why);
    EXPECT_TRUE(FindText(*root, why));
    // The first launch only tells of the failure and starts nothing, though version 2 could run.
    // The player has to press Launch again for that.
    EXPECT_THAT(Application::NextProgram(), ElementsAre());
    Click(*root, "OK");
    Play(1);
    Launch(*box, why);
    EXPECT_THAT(Application::NextProgram(), ElementsAre(path, "-user_id", "7"));
    EXPECT_EQ(platform::ReadFile(path), program);
}

}

}
