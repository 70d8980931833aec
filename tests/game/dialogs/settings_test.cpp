/*
 * Builds single pages of the settings without the dialog around them and works their checkboxes by
 * title. The helpers read and click the rows of a page, and the tests compare the outcome with the
 * shared options, in both directions: a click must change the option, and a changed option must
 * show after the next Init. Streams and language get tests of their own because one needs a
 * server's answer and the other a message box.
 */
#include "engine/display/drawable_button.h"
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/settings/graphics_settings_panel.h"
#include "game/dialogs/settings/interface_settings_panel.h"
#include "game/dialogs/settings/language_settings_panel.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/pretty_message_box.h"
#include "game/user/account/user_data.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/server_answers.h"

namespace game
{

class Settings : public DialogScreen
{
protected:
    void Show(SettingsPanel& page)
    {
        root->addChild(&page);
        page.Init();
        page.Layout(530);
    }

    // Lists the ticked rows in the order of the page, one title a line. Only direct children are
    // looked at, so a checkbox inside another element would be missed.
    static std::string Ticked(const engine::Drawable& page)
    {
        std::string titles;
        for (engine::Drawable* const row : page.GetAllChildren())
            if (const auto* const box = dynamic_cast<const TitledCheckbox*>(row); box && box->Selected())
                titles += row->Name() + "\n";
        return titles;
    }

    // Clicks the first row with this title and stops. The cast is unchecked, so the title must
    // belong to a checkbox; an unknown title fails the test.
    static void Tick(engine::Drawable& page, std::string_view title)
    {
        for (engine::Drawable* const row : page.GetAllChildren())
            if (row->Name() == title)
                return static_cast<TitledCheckbox*>(row)->Clicked();
        ADD_FAILURE() << title;
    }

    UserOptions& options = UserOptions::Instance();
};

TEST_F(Settings, ShowAndChangeTheOptions)
{
    const auto page = New<GraphicsSettingsPanel>();
    Show(*page);
    EXPECT_EQ(Ticked(*page), "UI Caching\n");
    Tick(*page, "Disable Screen Shake");
    EXPECT_TRUE(options.DisableScreenShake);
    options.DisableBlood = true; // changed elsewhere
    // A second Init on the same page has to read the options again without adding its rows twice,
    // which would repeat the titles in the list.
    page->Init();
    EXPECT_EQ(Ticked(*page), "Disable Procedural Blood Effects\nDisable Screen Shake\nUI Caching\n");
    Tick(*page, "Disable Procedural Blood Effects");
    EXPECT_FALSE(options.DisableBlood);
}

TEST_F(Settings, KeepOneChoiceOfEach)
{
    GameSettings::Instance().NewDPS = true;
    // The value 5 stands for the choice Both, and 1 for Average DPS below.
    options.DPSDisplay = 5;
    const auto page = New<InterfaceSettingsPanel>();
    Show(*page);
    const std::string switches
        = "Show Upgrade Notifications\nConsole UI Portraits\nScale Familiars on Valdrun Level Up\nNotify of Unread "
          "Changelogs\n";
    EXPECT_EQ(Ticked(*page), "Both\nBasic\n" + switches);
    // Clicking the chosen entry must leave it chosen. The same is tried with the double click on
    // Average DPS, since one entry of each group has to stay ticked.
    Tick(*page, "Both");
    EXPECT_EQ(options.DPSDisplay, 5);
    Tick(*page, "Average DPS");
    Tick(*page, "Average DPS");
    Tick(*page, "Advanced");
    EXPECT_EQ(Ticked(*page), "Average DPS\nAdvanced\n" + switches);
    EXPECT_EQ(options.DPSDisplay, 1);
    EXPECT_EQ(options.EffectDescription, 1);
}

TEST_F(Settings, TheButtonsForStreamsStandSideBySideWhateverTheySay)
{
    // The answer says that the stream is live, which turns the button Stream for Drops into the
    // much shorter Stop.
    const tests::ServerAnswers server([](std::string_view) {
        return R"({"success": true, "current_drop_stream_status": {"is_streaming_live": 1}})";
    });
    struct Streams : SettingsPanel {
        Streams()
        {
            AddTitle("Twitch Drops");
            AddTwitch({.Link = "Link", .Unlink = "Unlink", .Stream = "Stream for Drops", .Stop = "Stop"});
        }
    };
    UserData::Instance().TwitchDetails = *Json::Parse(R"({"can_stream": 1})");
    const auto page = New<Streams>();
    Show(*page);
    Click(*page, "Stream for Drops");
    tests::AwaitAnswers();
    const engine::Drawable* const stop = FindText(*page, "Stop");
    const engine::Drawable* const unlink = FindText(*page, "Unlink");
    ASSERT_TRUE(stop && unlink);
    const auto& left = static_cast<const engine::DrawableButton&>(*stop->Parent());
    // The texts' parents are the buttons. The right one must begin 8 after the left one's
    // background, whatever width its new text gives it.
    EXPECT_EQ(left.X() + left.Background().Width() + 8, unlink->Parent()->X());
}

TEST_F(Settings, ALanguageWaitsForTheNextStart)
{
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"language_defines": [{"id": 1, "name": "English"}, {"id": 2, "name": "German"}]})"), true);
    // The page names each language in that language, so the row for German is called Deutsch.
    const auto page = New<LanguageSettingsPanel>();
    Show(*page);
    Tick(*page, "English");
    EXPECT_EQ(Ticked(*page), "English\n");
    // English brings no message; choosing German does, and its ID is stored at once.
    EXPECT_FALSE(engine::DialogManager::Instance().GetActiveDialog<PrettyMessageBox>(engine::UseLayer::DialogsOver));
    Tick(*page, "Deutsch");
    EXPECT_EQ(Ticked(*page), "Deutsch\n");
    EXPECT_EQ(GameSettings::Instance().LanguageID(), 2);
    EXPECT_TRUE(engine::DialogManager::Instance().GetActiveDialog<PrettyMessageBox>(engine::UseLayer::DialogsOver));
}

}
