/*
 * Defines sixty pieces of news, opens the news panel and walks through its row of page numbers
 * from the newest to the oldest, checking at each step that the visible numbers lie within the
 * panel.
 */
#include "game/dialogs/info/news_panel.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

// A server may have years of news, and the row has room for twelve numbers.
TEST_F(BattleParty, ReachesOldNewsByNumbersInsideTheirPanel)
{
    Logs = false;
    std::string news;
    for (int id = 1; id <= 60; ++id)
        news += base::Concat(id > 1 ? ", " : "", R"({"id": )", id, R"(, "timestamp": )", id, "}");
    Define(R"({"news_defines": [)" + news + "]}");
    Begin({.heroes = {{.id = 1001}}});
    const auto panel = New<NewsPanel>();
    root->addChild(panel);
    panel->Init(UserData::Instance());
    // Gathers the visible buttons afresh at each call, because a click can change which numbers
    // are shown.
    const auto numbers = [&] {
        std::vector<engine::DrawableButton*> shown;
        for (engine::Drawable* const child : panel->GetAllChildren())
            if (auto* const number = dynamic_cast<engine::DrawableButton*>(child); number && number->Visible()) {
                EXPECT_GE(number->X(), 0);
                EXPECT_LE(number->X() + number->Width(), panel->Width());
                shown.push_back(number);
            }
        return shown;
    };
    EXPECT_THAT(ShownTexts(*numbers().back()), testing::StartsWith("[60]"));
    // Clicking the leftmost number moves the row towards older news. Ten clicks have to be enough
    // to get from 60 to 1.
    for (int clicks = 0; clicks < 10; ++clicks)
        numbers().front()->OnClick();
    EXPECT_THAT(ShownTexts(*numbers().front()), testing::StartsWith("[1]"));
    EXPECT_EQ(numbers().size(), 12u);
}
