/*
 * Checks the categories for familiars, skins, cores, time gates and seasons, and the dialog and
 * list items that show them. Most tests take a category from the user's completion handler,
 * refreshed, read JSON into it and compare its counts, sometimes also the texts of its page. The
 * rules tested are mostly about what a later reading may change: records only rise, known seasons
 * stay, and heroes without a definition aren't counted. Two tests deal with changes while
 * something is on display, a skin that is gained and a hero who leaves the party.
 */
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/chests/equipment_collection_item.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/familiar_summary_handler.h"
#include "game/dialogs/collections/summaries/season_summary_handler.h"
#include "game/dialogs/collections/summaries/skin_summary_handler.h"
#include "game/dialogs/collections/summaries/tikkor_summary_handler.h"
#include "game/dialogs/collections/summaries/timegate_summary_handler.h"
#include "game/dialogs/collections/user_collection_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Two familiars, one of them for money; a core that the player has and one that he lacks.
class CollectionItems : public BattleParty
{
protected:
    // Each kind has a plain entry and one with a twist: Latch and Cape are premium, and the Cape
    // has 0 as its graphic. The second core is never mentioned in a record.
    CollectionItems()
    {
        Logs = false;
        Define(R"({"familiar_defines": [{"id": 71, "name": "Hum", "is_available": true},
                {"id": 72, "name": "Latch", "is_available": true, "properties": {"is_premium": true}}],
            "hero_skin_defines": [{"id": 81, "hero_id": 1001, "name": "Apron", "properties": {"is_available": true}},
                {"id": 82, "hero_id": 1001, "name": "Cape", "details": {"base_graphic_id": 0},
                    "properties": {"is_available": true, "is_premium": true}}],
            "tikkor_core_defines": [{"id": 1, "core_id": 1, "grid_base": [[0]], "grid_levels": [[1]]},
                {"id": 2, "core_id": 2, "grid_base": [[0]], "grid_levels": [[1]]}]})");
        Begin({.heroes = {{.id = 1001}}});
    }
    // Returns the handler that the user's data holds, not a copy, so whatever a test reads into it
    // is also what pages and dialogs get to see. T has to be registered there, as the pointer is
    // used unchecked.
    template <class T>
    static T& Category()
    {
        T* const found = UserData::Instance().CompletionHandler().GetHandler<T>();
        found->Refresh();
        return *found;
    }
    // Opens the category's page, and returns its texts.
    std::string Open(DataSummaryHandler& category)
    {
        const auto header = New<HeaderBar>();
        const auto panel = New<StatPanel>(*header);
        root->addChild(panel);
        panel->Layout(1800, 900);
        panel->Init(category);
        // Each text comes in brackets, so a search for "[Cape]" finds only an element with exactly
        // that text.
        return ShownTexts(*panel);
    }
};

}

TEST_F(CollectionItems, CountWhatIsSoldForMoneyOnlyWhenAsked)
{
    auto& familiars = Category<FamiliarSummaryHandler>();
    // The argument says whether premium entries take part: Hum alone makes 0/1, Hum and Latch make
    // 0/2.
    EXPECT_EQ(familiars.GetProgressString(false), "0/1");
    EXPECT_EQ(familiars.GetProgressString(true), "0/2");
    EXPECT_TRUE(familiars.Disabled());
    // The player now has Latch, the premium one. The plain count stays at 0/1, but the category is
    // enabled, so premium entries count for that.
    UserData::Instance().FamiliarHandler().ReadData(*Json::Parse(R"({"familiars": [{"familiar_id": 72}]})"));
    familiars.Refresh();
    EXPECT_EQ(familiars.GetProgressString(false), "0/1");
    EXPECT_EQ(familiars.GetProgressString(true), "1/2");
    EXPECT_FALSE(familiars.Disabled());

    auto& skins = Category<SkinSummaryHandler>();
    EXPECT_EQ(skins.GetProgressString(false), "0/2"); // a skin, and a hero who has any
    // The Cape is in this total although it has no graphic; only the page below leaves it out.
    EXPECT_EQ(skins.GetProgressString(true), "0/3");
    const std::string texts = Open(skins);
    EXPECT_NE(texts.find("[Apron]"), std::string::npos) << texts;
    EXPECT_EQ(texts.find("[Cape]"), std::string::npos) << "nobody has drawn it: " << texts;
}

// The shop opens above the page.
TEST_F(CollectionItems, ShowWhatIsBoughtMeanwhile)
{
    const tests::ServerAnswers server{[](std::string_view) { return R"({"success": true, "shop": {}, "data": {}})"; }};
    // While the server's answer is awaited, each step runs a tiny frame and sweeps objects, so
    // that animations and deferred work go on as in the running game.
    const auto await = [&] {
        server.Await([] {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.001f);
            base::Object::Sweep();
        });
    };
    // The dialog is shown through the game's dialogs, so the layers have to be there first.
    MakeDialogLayers(*root);
    UserCollectionDialog& dialog
        = GameDialogs::Instance().ShowCollectionDialog(Party().Controller(), &Category<SkinSummaryHandler>());
    await();
    EXPECT_TRUE(Shows(dialog, "0/1")) << ShownTexts(dialog);
    // The Apron is added straight to the user's data. Nothing calls the dialog, which has to
    // notice by itself during the next frames.
    UserData::Instance().HeroHandler().AddHeroSkin(81);
    await();
    EXPECT_TRUE(Shows(dialog, "1/1")) << ShownTexts(dialog);
}

TEST_F(CollectionItems, CoresKeepTheirRecords)
{
    auto& cores = Category<TikkorSummaryHandler>();
    const auto read = [&](std::string_view records) { cores.ReadData(*Json::Parse(records)); };
    // The second record is lower in "m" and "t" and higher in "s". Each field keeps its own
    // maximum, so the result is 3, 2 and 1e40, a mixture of both.
    read(R"({"tikkor": {"1": {"m": 3, "s": 1, "t": "1e40"}}})");
    read(R"({"tikkor": {"1": {"m": 2, "s": 2, "t": "5"}}})");
    cores.Refresh(); // each time the collections open
    const Json saved = cores.SaveData();
    EXPECT_EQ(saved["1"]["m"_sym], Json(3));
    EXPECT_EQ(saved["1"]["s"_sym], Json(2));
    // 1e40 is far beyond 64-bit integers, so the value is written as a string and compared as a
    // Quad.
    EXPECT_EQ(SafeRead::Quad(saved["1"], "t"_sym), Quad(1e40));
    // Cores without a record are saved too, with zero.
    EXPECT_EQ(saved["2"]["m"_sym], Json(0));
}

TEST_F(CollectionItems, TimeGatesAreToldByHero)
{
    auto& gates = Category<TimegateSummaryHandler>();
    EXPECT_TRUE(gates.Disabled());
    // Hero 1001 has completed two, yet the count below is 1, as it counts heroes and not runs.
    gates.ReadData(*Json::Parse(R"({"timegate": {"1001": {"c": 2}, "99999": {"c": 1}}})"));
    EXPECT_FALSE(gates.Disabled());
    EXPECT_EQ(gates.GetProgressData(false).Completed, 1) << "nobody knows hero 99999";
}

TEST_F(CollectionItems, SeasonsStayOnceTheyAreKnown)
{
    const auto seasons = New<SeasonSummaryHandler>();
    const auto read = [&](std::string_view told) { seasons->ReadData(*Json::Parse(told)); };
    // Season 2 is deliberately told before season 1, so that the order of becoming known differs
    // from the order of the numbers.
    read(R"({"season": {"2": {"n": "Frost", "l": 20}, "1": {"n": "Thaw", "l": 60, "r": 14, "c": 1, "p": 1}}})");
    read(R"({"season": {"2": {"n": "Frost", "l": 23, "r": 5, "h": [1001, 99999], "rc": 77}}})");
    // An empty answer must not remove anything, and neither did the second one, which left out the
    // Thaw.
    read("{}");
    // Only the Thaw has "c", so one of two is complete.
    EXPECT_EQ(seasons->GetProgressString(false), "1/2");
    EXPECT_EQ(seasons->GetProgressStat("highest_level"_sym, false)->Value, Json(60));
    // 14 of the Thaw and 5 of the Frost; the 77 in "rc" isn't part of the sum.
    EXPECT_EQ(seasons->GetProgressStat("rewards_claimed"_sym, false)->Value, Json(19));
    EXPECT_EQ(seasons->GetProgressStat("passes_purchased"_sym, false)->Value, Json(1));

    const std::string texts = Open(*seasons);
    const std::size_t frost = texts.find("[Frost]"), thaw = texts.find("[Thaw]");
    EXPECT_LT(frost, thaw) << "in the order in which they became known: " << texts;
    EXPECT_NE(texts.find("Season Level: {23}"), std::string::npos) << texts;
    // The first and the last position are the same if the heading occurs just once, which is in
    // the Frost's box.
    EXPECT_EQ(texts.find("[Valdruns:]"), texts.rfind("[Valdruns:]")) << "the thaw had no heroes: " << texts;
}

// The dialog may stay open while the account is read anew.
TEST_F(CollectionItems, EquipmentIsShownOfHeroesWhoLeaveTheirParty)
{
    Hero& hero = GetHero(1001);
    // The hero leaves the party, but the object is still used below, so it has to outlive its
    // removal.
    hero.Remove(false);
    const auto item = New<EquipmentCollectionItem>();
    item->Init(hero, Bind(item, [](Hero&) { }));
    EXPECT_EQ(ShownTexts(*item).find("character sheet"), std::string::npos);
    // The item is placed in a plain parent because the manager is asked for the elements among a
    // node's children.
    const auto list = New<engine::Drawable>();
    list->addChild(item);
    EXPECT_EQ(engine::GamepadManager::Instance().GetAllChildrenElements(*list).size(), 1u)
        << "the stick doesn't get past heroes that it can't select";
}
