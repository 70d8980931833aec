/*
 * Checks two scrolling texts, the credits and the changelog, by where their lines stand on the
 * screen. Each test reads its table into the shared data set before it creates the widget, lays
 * the widget out under root, lets time pass and compares the heights that Top returns.
 */
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/info/changelog_list.h"
#include "game/dialogs/info/credits_panel.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

class InfoDialogs : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"LoadScreen_Ostvars", "ContainerBox3"});
    }

    static void Define(std::string_view tables)
    {
        OstvarsGameDataSet::Instance().ReadData(Json::Parse(tables).value(), true);
    }

    // -1: it isn't shown
    std::int32_t Top(std::string_view text) const
    {
        // The position is cut to whole pixels, so two readings of a line at rest can be compared
        // for equality.
        const engine::Drawable* const node = FindText(*root, text);
        return node ? std::int32_t(node->ScreenY()) : -1;
    }
};

TEST_F(InfoDialogs, CreditsRiseAndBeginAnew)
{
    Define(R"({"text_defines": [
        {"id": 1, "key": "credits", "contents": "Lamps<h1>Doors</h1><h1>Keys</h1>Hedda"}]})");
    const auto credits = New<CreditsPanel>();
    root->addChild(credits);
    credits->Layout(600, 300);
    credits->Start();
    const std::int32_t start = Top("Keys");
    EXPECT_LT(Top("Lamps"), Top("Doors"));
    EXPECT_LT(Top("Doors"), start);
    EXPECT_LT(start, Top("Hedda"));
    // The credits rest at first: after 2.5 seconds "Keys" hasn't moved, after 4.5 it has risen,
    // and after 10.5 it is back where it began.
    Play(2.5f);
    EXPECT_EQ(Top("Keys"), start);
    Play(2);
    EXPECT_LT(Top("Keys"), start);
    Play(6);
    EXPECT_EQ(Top("Keys"), start); // while the title fades in
    credits->Stop();
}

TEST_F(InfoDialogs, TheChangelogBeginsWithTheNewestVersion)
{
    // The newest entry stands in the middle of the table, so neither the table's order nor its
    // reverse would pass.
    Define(R"({"changelog_defines": [
        {"id": 1, "version": "1", "title": "Doors", "content": "They open.\r\nThey close.", "timestamp": 10},
        {"id": 3, "version": "3", "title": "Keys", "content": "One is lost.", "timestamp": 30},
        {"id": 2, "version": "2", "title": "Lamps", "content": "They burn.", "timestamp": 20}]})");
    const auto list = New<ChangelogList>();
    root->addChild(list);
    list->Layout(500, 500);
    Play(0.2f);
    // A missing text gives -1, which would pass as the upper one in the next comparison, so "Keys"
    // has to be found first.
    EXPECT_GE(Top("Keys"), 0);
    EXPECT_LT(Top("Keys"), Top("Lamps"));
    EXPECT_LT(Top("Lamps"), Top("Doors"));
    EXPECT_GT(Top("They open.\nThey close."), Top("Doors"));
}

}
