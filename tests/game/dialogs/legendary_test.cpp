/*
 * Checks the forging of legendary items: which items can be chosen, what the pages say about cost
 * and favor, and how the account deals with answers of the server. Each test begins with Open,
 * which sets up two heroes, their equipment and the points to pay with. After that, pages are
 * either shown alone through Show or reached through the whole dialog. The account's legendary
 * handler is the shared state: the tests change it directly, and pages, filters and items are
 * checked against it.
 */
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/dialogs/legendary/legendary_dialog.h"
#include "game/dialogs/legendary/legendary_epic_card_panel.h"
#include "game/dialogs/legendary/legendary_hero_panel.h"
#include "game/dialogs/legendary/legendary_legendary_card_panel.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/widgets/titled_sort_filters.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Hedda wears an epic and a common item, and Tamsin a common one.
class LegendaryForge : public BattleParty
{
protected:
    void Open(int points)
    {
        Logs = false;
        UseDemoContent();
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        // Rarity 4 is the epic item, in slot 1 of hero 1001; the items of rarity 1 are the common
        // ones.
        UserData::Instance().LootHandler().ReadData(*Json::Parse(R"({"loot": [
            {"hero_id": 1001, "slot_id": 1, "rarity": 4}, {"hero_id": 1001, "slot_id": 2, "rarity": 1},
            {"hero_id": 1002, "slot_id": 1, "rarity": 1}]})"));
        UserLegendaryHandler& forge = UserData::Instance().LegendaryHandler();
        // Hero 1001 has a cost of his own, 1000, which takes the place of the general 500. The
        // tests below count on it.
        forge.ReadData(*Json::Parse(R"({"legendary_details": {"cost": 500, "costs_by_hero": {"1001": 1000}}})"));
        forge.SetPoints(points);
    }
    LootDef& Worn(std::int32_t slot) const { return *GetHero(1001).GetLootBySlotID(slot); }
    static bool Says(const engine::Drawable& in, std::string_view text)
    {
        // The text has to match as a whole, and each node on the way to it has to be visible, so a
        // text in a hidden panel isn't found.
        return in.Visible()
            && (in.Text() == text || std::ranges::any_of(in.GetAllChildren(), [&](const engine::Drawable* child) {
                   return Says(*child, text);
               }));
    }
    // With equipment in them.
    static std::vector<HeroEquipmentBox*> BoxesIn(const engine::Drawable& page)
    {
        // Parents come before their children and siblings in order, so the boxes of a page follow
        // its display tree.
        std::vector<HeroEquipmentBox*> boxes;
        for (engine::Drawable* const child : page.GetAllChildren()) {
            if (auto* const box = dynamic_cast<HeroEquipmentBox*>(child); box && box->GetLoot())
                boxes.push_back(box);
            std::ranges::copy(BoxesIn(*child), std::back_inserter(boxes));
        }
        return boxes;
    }
    // The item is set before the page is shown and laid out. Each call creates a new page, so a
    // test that changes the points calls it again to see them.
    template <class T>
    Ref<T> Show(const LootDef& item)
    {
        const auto page = New<T>();
        root->addChild(page);
        page->SetItem(item);
        page->Show();
        page->Layout(1140, 560);
        return page;
    }
};

}

TEST_F(LegendaryForge, TakesOnlyEpicItems)
{
    Open(0);
    const auto page = New<LegendaryHeroPanel>();
    root->addChild(page);
    page->Show();
    page->Layout(1140, 560);
    const std::vector<HeroEquipmentBox*> boxes = BoxesIn(*page);
    ASSERT_EQ(boxes.size(), 2u); // Tamsin isn't there
    // The epic item comes first and can be clicked; the common one is grey and has no click
    // handler at all.
    EXPECT_TRUE(boxes[0]->OnClick && !boxes[0]->Greyscale());
    EXPECT_TRUE(!boxes[1]->OnClick && boxes[1]->Greyscale());
    page->Hide();
}

// What was forged keeps its favor after a redistribution, but not its level.
TEST_F(LegendaryForge, ListsHeroesByTheFavorOfWhatIsForgedNow)
{
    Open(0);
    const Symbol favor(OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(1)->Name);
    // The favor is the same both times and only the level differs, so at level 0 the hero must
    // fail the filter despite the favor he still has.
    for (const int level : {1, 0}) {
        UserData::Instance().LegendaryHandler().SetLegendaryLoot(
            1001, 1, *Json::Parse(base::Concat(R"({"level": )", level, R"(, "reset_currency_id": 1})")));
        EXPECT_EQ(TitledSortFilters::PassesFilter(GetHero(1001).Def(), "reset_currency"_sym, favor), level > 0);
    }
}

TEST_F(LegendaryForge, ClosesFromAnyPageWhenThePartyChanges)
{
    Open(0);
    const LegendaryDialog& dialog = GameDialogs::Instance().ShowLegendaryDialog(nullptr);
    const std::vector<HeroEquipmentBox*> boxes = BoxesIn(dialog);
    ASSERT_FALSE(boxes.empty());
    // Clicking an item leads away from the page that the dialog opened with, so the dismissal is
    // tried from a later one.
    boxes.front()->OnClick(*boxes.front()->GetLoot());
    GameDialogs::Instance().DismissReloadDialogs();
    // Either state will do: the dialog may still be fading out or be gone already.
    EXPECT_TRUE(dialog.IsHiding() || !dialog.Active());
}

TEST_F(LegendaryForge, TellsWhatIsLackingOrLeft)
{
    // One point less than the 1000 that this hero's item costs.
    Open(999);
    const std::string lacking = "Requires minimum x1,000 " + UserLegendaryHandler::PointsName();
    auto page = Show<LegendaryEpicCardPanel>(Worn(1));
    EXPECT_TRUE(Says(*page, lacking));
    EXPECT_FALSE(FindButton(*page, "Forge")->Enabled());
    // Exactly the cost is enough, and "x0" is what would be left afterwards.
    UserData::Instance().LegendaryHandler().SetPoints(1000);
    page = Show<LegendaryEpicCardPanel>(Worn(1));
    EXPECT_FALSE(Says(*page, lacking));
    EXPECT_TRUE(Says(*page, "x0"));
    EXPECT_TRUE(FindButton(*page, "Forge")->Enabled());
    const engine::GamepadElements reached = page->GetAllGamepadElements();
    // The button has to be among the elements that a gamepad reaches, and not twice.
    EXPECT_EQ(std::ranges::count(reached, FindButton(*page, "Forge")), 1) << "by a gamepad";

    // The 1000 points cover the upgrade cost, so it is the required favor of a million, written as
    // "x1.00M", that keeps the button disabled.
    UserData::Instance().LegendaryHandler().SetLegendaryLoot(
        1001, 1, *Json::Parse(R"({"level": 1, "effect_id": 1, "upgrade_cost": 1000, "reset_currency_id": 1,
            "upgrade_favor_required": 1000000})"));
    const auto upgrade = Show<LegendaryLegendaryCardPanel>(Worn(1));
    EXPECT_TRUE(Says(*upgrade, "Requires minimum x1.00M Wicks"));
    EXPECT_FALSE(FindButton(*upgrade, "Upgrade")->Enabled());
}

// Its page stays until the sparks have landed.
TEST_F(LegendaryForge, ForgesAnItemOnce)
{
    // 2000 points would pay for the item twice, so a lack of points can't be what prevents the
    // second forging.
    Open(2000);
    std::string asked;
    const tests::ServerAnswers server{[&asked](std::string_view call) {
        asked += call;
        return R"({"success": true, "okay": true})";
    }};
    const auto page = Show<LegendaryEpicCardPanel>(Worn(1));
    // The item becomes legendary while its page is still open, as after a first click. The button
    // is then clicked again, and no call may reach the server.
    UserData::Instance().LegendaryHandler().SetLegendaryLoot(
        1001, 1, *Json::Parse(R"({"level": 1, "effect_id": 1, "upgrade_cost": 1000, "reset_currency_id": 1})"));
    FindButton(*page, "Forge")->Clicked();
    server.Await();
    EXPECT_EQ(asked, "");
}

// The game asks for them by itself, after a potion of the smith for example.
TEST_F(LegendaryForge, KeepsWhatWasForgedWhenOlderDetailsComeLate)
{
    Open(2000);
    // Builds an answer with the given level for slot 1 of hero 1001 and the points that remain.
    constexpr auto details = [](int level, int points) {
        return base::Concat(R"({"success": true, "okay": true, "points": )", points,
            R"(, "legendary_details": {"legendary_items": {"1001": {"1": {"level": )", level, "}}}}}");
    };
    std::string news = "lost"; // at first
    // A request for the details gets whatever the news are at that moment; any other call is
    // answered as a successful forging, with level 1 and 1000 points.
    const tests::ServerAnswers server{
        [&](std::string_view call) { return call == "getlegendarydetails" ? news : details(1, 1000); }};
    UserLegendaryHandler& forge = UserData::Instance().LegendaryHandler();
    forge.RefreshData();
    // From here on the details tell of the time before the forging: level 0 and all 2000 points.
    // The refresh was begun before the forging, so such an answer must not undo it.
    news = details(0, 2000);
    forge.CraftLegendaryEquipment(Worn(1), {});
    server.Await();
    EXPECT_TRUE(Worn(1).IsLegendary());
    // 2000 points less the cost of 1000; taking over the older details would give 2000 again.
    EXPECT_EQ(forge.Points(), 1000);
}
