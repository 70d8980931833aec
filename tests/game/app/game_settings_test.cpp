/*
 * Checks how GameSettings is loaded, mended, merged from several sources and written back, and
 * which window size it picks. The fixture points the resource root and the persistent data path at
 * two temporary folders. A test puts its JSON sources there first and then calls Restart, which
 * installs a new instance and loads it. What one run leaves to the next goes through
 * localSettings.json in the data folder.
 */
#include "game/app/game_settings.h"

#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "platform/app/application.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/support/temporary_folder.h"

using namespace game;

namespace
{

struct GameSettingsTest : testing::Test {
    GameSettingsTest()
    {
        platform::Resources::SetRoot(resources.Path());
        platform::Application::SetPersistentDataPath(data.Path());
    }
    ~GameSettingsTest() override
    {
        // Both paths are static state that outlives the test. The destructor's body runs before
        // the members are destroyed, so the paths are emptied while the folders still exist.
        platform::Application::SetPersistentDataPath({});
        platform::Resources::SetRoot({});
    }

    static GameSettings& Restart()
    {
        // A new instance starts from its defaults, so a choice that a test finds afterwards has
        // come from a file.
        GameSettings::Install(New<GameSettings>());
        GameSettings::Instance().Load();
        return GameSettings::Instance();
    }
    void WriteLocal(std::string_view json) const { platform::WriteFile(data.Path() + "/localSettings.json", json); }
    std::string ReadLocal() const { return platform::ReadFile(data.Path() + "/localSettings.json").value_or(""); }

    // Members are constructed before the constructor's body, which already needs their paths.
    const TemporaryFolder resources, data;
};

}

TEST_F(GameSettingsTest, ChoicesOutlastTheRun)
{
    GameSettings& before = Restart();
    EXPECT_TRUE(before.LanguageDefaultedToSystemLanguageOnLoad);
    before.UIScale = 1.25;
    before.LevelupAmountIndex = 3;
    before.CollapsedSeasonRewardTiers = {4, 7};
    before.LoggedInBrwHash = "not to be read";
    before.TargetFramerate = 30;
    before.ChatOpen = true;
    before.SetRandomFamiliars(true);
    // Nothing changes a setting between this call and the restart, so the file must hold by now
    // what is expected below.
    before.SaveLocalLanguage(3);
    EXPECT_THAT(ReadLocal(), Not(testing::HasSubstr("not to be read")));

    const GameSettings& after = Restart();
    EXPECT_EQ(after.Language(), GameLanguage::Russian);
    EXPECT_FALSE(after.LanguageDefaultedToSystemLanguageOnLoad);
    EXPECT_EQ(after.UIScale, 1.25);
    EXPECT_EQ(after.LevelupAmountIndex, 3);
    EXPECT_TRUE(after.CollapsedSeasonRewardTiers.Contains(7));
    EXPECT_EQ(after.LoggedInBrwHash, "not to be read");
    EXPECT_TRUE(after.RandomFamiliars());
    EXPECT_EQ(after.TargetFramerate, 60) << "always starts with 60";
    EXPECT_FALSE(after.ChatOpen);
}

TEST_F(GameSettingsTest, MendsTheDevicesFile)
{
    // Values are mended one by one: the width 400 becomes 1280 while the height 900 stays, the
    // scale 2.5 becomes 1, the index -3 becomes 0 and the language 9 English. The hash in plain
    // text is still accepted, but the load rewrites the file without it.
    WriteLocal(R"({"resolution_x": 400, "resolution_y": 900, "resolution_fullscreen": true, "UIScale": 2.5,
        "LevelupAmountIndex": -3, "language_id": 9, "LoggedInBrwHash": "old secret"})");
    const GameSettings& settings = Restart();
    EXPECT_EQ(settings.ResolutionWidth, 1280);
    EXPECT_EQ(settings.ResolutionHeight, 900);
    EXPECT_TRUE(settings.IsFullscreen);
    EXPECT_EQ(settings.UIScale, 1);
    EXPECT_EQ(settings.LevelupAmountIndex, 0);
    EXPECT_EQ(settings.Language(), GameLanguage::English);
    EXPECT_EQ(settings.LoggedInBrwHash, "old secret");
    EXPECT_THAT(ReadLocal(), Not(testing::HasSubstr("old secret")));

    WriteLocal("{broken");
    EXPECT_EQ(Restart().UIScale, 1);
}

TEST_F(GameSettingsTest, LaterSourcesWin)
{
    platform::WriteFile(resources.Path() + "/settings.json",
        R"({"host": "http://one/", "user_id": 5, "twitch_plays_listen_channels": ["a", "b"]})");
    // The override replaces single keys. The host comes from here, but user_id stays 5, because
    // the line that would make it 6 begins with # and is skipped.
    platform::WriteFile(
        resources.Path() + "/settings-override.txt", "{\n  # \"user_id\": 6,\n\"host\": \"http://two/\"}");
    const GameSettings& settings = Restart();
    EXPECT_EQ(engine::EngineSettings::Instance().WebRoot, "http://two/");
    EXPECT_EQ(settings.UserID, 5);
    EXPECT_EQ(settings.TwitchPlaysListenChannels.size(), 2u);
    EXPECT_EQ(engine::EngineSettings::Instance().JSONDefaults["network_id"], "14"); // as the device's account is kept
}

TEST_F(GameSettingsTest, OnlyTheStartAndTheServerTogetherMakeAnAdmin)
{
    // Both files claim the flag, and the account gets it too, yet that isn't enough without
    // StartedForAdmin.
    platform::WriteFile(resources.Path() + "/settings.json", R"({"admin": true})");
    WriteLocal(R"({"admin": true})");
    GameSettings& settings = Restart();
    settings.SetAccountIsAdmin(true);
    EXPECT_FALSE(settings.ADMIN());
    settings.StartedForAdmin = true;
    EXPECT_TRUE(settings.ADMIN());
    settings.SetAccountIsAdmin(false);
    EXPECT_FALSE(settings.ADMIN());
    EXPECT_FALSE(engine::EngineSettings::Instance().IsAdmin);
}

TEST(GameSettings, ChoosesAWindowSizeThatFitsMostScreens)
{
    using Sizes = std::vector<platform::Resolution>;
    // The largest size doesn't simply win: 1280x1024 yields to 1024x768, and 3840x2160 to 640x480.
    // An empty list gives 0x0.
    const std::pair<Sizes, platform::Resolution> cases[]{
        {{{800, 600}, {1024, 768}, {1280, 720}, {1920, 1080}}, {1280, 720}},
        {{{1280, 1024}, {1024, 768}}, {1024, 768}},
        {{{3840, 2160}, {640, 480}}, {640, 480}},
        {{}, {0, 0}},
    };
    for (const auto& [sizes, expected] : cases)
        EXPECT_EQ(GameSettings::GetDefaultResolution(sizes), expected) << sizes.size() << " sizes";
}

TEST(GameSettings, SignsSavesAsTheServerExpects)
{
    EXPECT_EQ(GameSettings::Instance().SaveChecksum(R"({"game_instances":[]})"), "f8150d89fb1554418b4c948b76d28339");
}
