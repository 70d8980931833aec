/*
 * Checks how the collections count feats, equipment and heroes, and how a gamepad moves through
 * their pages. A test first opens the demo content, with tables of its own if it needs them, which
 * starts a party of two and gives both heroes equipment. Handlers are then made and refreshed,
 * since they count at that moment, and are asked for progress strings and figures or shown on a
 * page. Expected totals are computed from the loaded definitions, so the tests don't depend on how
 * much the demo content holds.
 */
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_feat_panel.h"
#include "game/dialogs/collections/collection_hero_panel.h"
#include "game/dialogs/collections/collection_heroes_panel.h"
#include "game/dialogs/collections/collection_loot_panel.h"
#include "game/dialogs/collections/equipment_figures.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/feat_listing.h"
#include "game/dialogs/collections/summaries/feat_summary_handler.h"
#include "game/dialogs/collections/summaries/hero_bench_summary_handler.h"
#include "game/dialogs/collections/summaries/hero_summary_handler.h"
#include "game/dialogs/collections/summaries/loot_summary_handler.h"
#include "game/dialogs/collections/summaries/skin_listing.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Hedda has epic items in all slots, one of them found in two rarities, and Tamsin five of six.
class CollectionHeroes : public BattleParty
{
protected:
    // Called by the tests and not by a constructor, because their tables have to be defined after
    // the demo content and before the party begins.
    void Open(std::string_view tables = "{}")
    {
        Logs = false;
        UseDemoContent();
        Define(tables);
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        Json::List items;
        // Makes eleven items: Hedda (1001) gets an epic in slots 1 to 6, and Tamsin (1002) a
        // common in slots 2 to 6. Tamsin's were found twice each, which must not count double.
        for (std::int32_t slot = 1; slot <= 6; ++slot) {
            items.push_back(*Json::Parse(R"({"hero_id": 1001, "rarity": 4, "enchant": 9, "found": {"4": 1}})"));
            items.back().Set("slot_id"_sym, slot);
            if (slot > 1) {
                items.push_back(*Json::Parse(R"({"hero_id": 1002, "rarity": 1, "found": {"1": 2}})"));
                items.back().Set("slot_id"_sym, slot);
            }
        }
        // The front item is Hedda's in slot 1. It was found as common and as epic, so her six
        // items make seven finds.
        items.front().Set("found"_sym, *Json::Parse(R"({"1": 1, "4": 1})"));
        Json details = Json::Dictionary();
        details.Set("loot"_sym, std::move(items));
        UserData::Instance().LootHandler().ReadData(details);
    }
    // The console setting is switched on before the header and panel are made, so that they are
    // built and laid out under it. The handler is refreshed here, but each test chooses what to
    // show with Init.
    void OpenForGamepad()
    {
        Open();
        engine::EngineSettings::Instance().IsConsole = true;
        heroes = New<HeroBenchSummaryHandler>();
        heroes->Refresh();
        header = New<HeaderBar>();
        panel = New<StatPanel>(*header);
        root->addChild(panel);
        panel->Layout(1800, 900);
    }
    // A stat that the category doesn't have comes back as null and is told as "none", which keeps
    // it apart from a count of zero such as "0/1".
    static std::string Progress(const DataSummaryHandler& category, Symbol stat)
    {
        const CompletionSummaryData* const known = category.GetProgressStat(stat, true);
        return known ? known->ProgressString() : "none";
    }
    // So many of all that the demo content has, whose heroes and feats may become more.
    static std::string Of(std::size_t all, std::int32_t have) { return base::Concat(have, "/", all); }
    // Also includes the heroes that a test has added through its tables.
    static std::size_t Heroes() { return OstvarsGameDataSet::Instance().HeroDefines().size(); }
    static bool Says(const engine::Drawable& in, std::string_view text)
    {
        return in.Visible()
            && (in.Text() == text || std::ranges::any_of(in.GetAllChildren(), [&](const engine::Drawable* child) {
                   return Says(*child, text);
               }));
    }

    Ref<HeroBenchSummaryHandler> heroes;
    Ref<HeaderBar> header;
    Ref<StatPanel> panel;
};

}

TEST_F(CollectionHeroes, CountFeatsForEachOfTheirSources)
{
    // One feat for each case: two sources at once, a promotion, no source at all, and one that
    // isn't available.
    Open(R"({"hero_feat_defines": [
        {"id": 1, "hero_id": 1001, "name": "Both", "sources": [{"source": "chest", "chest_type_id": 11}, {"source": "gems", "cost": 60}], "properties": {"is_available": true}},
        {"id": 2, "hero_id": 1001, "name": "Gift", "sources": [{"source": "promotion", "promotion_id": 3}], "properties": {"is_available": true}},
        {"id": 3, "hero_id": 1002, "name": "Found", "sources": [], "properties": {"is_available": true}},
        {"id": 4, "hero_id": 1002, "name": "Later", "sources": [{"source": "gems", "cost": 60}], "properties": {"is_available": false}}]})");
    const auto feats = New<FeatSummaryHandler>();
    feats->Refresh();
    EXPECT_TRUE(feats->Disabled());
    UserData::Instance().FeatHandler().ReadData(
        *Json::Parse(R"({"heroes": [{"hero_id": 1001, "unlocked_feats": [1]}]})"));
    // The count is taken in Refresh, so it is repeated after the unlocked feats were read.
    feats->Refresh();
    EXPECT_FALSE(feats->Disabled());
    const std::size_t all = OstvarsGameDataSet::Instance().HeroFeatDefines().size();
    EXPECT_EQ(Progress(*feats, "feats_unlocked"_sym), Of(all - 1, 1)); // without "Later"
    // "Both" has a chest and a gem source and is counted under each of them, so the sources'
    // totals may add up to more than there are feats.
    EXPECT_EQ(Progress(*feats, "chest_feats"_sym), "1/1");
    EXPECT_EQ(Progress(*feats, "gem_feats"_sym), Of(all - 3, 1)); // nor "Gift" and "Found"
    // Of "Gift" and "Found" only one is counted here, and neither is unlocked.
    EXPECT_EQ(Progress(*feats, "other_feats"_sym), "0/1");
    const auto page = New<CollectionFeatPanel>();
    root->addChild(page);
    page->ShowProgress(*feats);
    page->Layout(1800, 900);
    EXPECT_TRUE(Says(*page, "Both"));
    EXPECT_FALSE(Says(*page, "Later"));
}

TEST_F(CollectionHeroes, CountWhatWasFoundAndWhatIsWorn)
{
    Open();
    const auto loot = New<LootSummaryHandler>();
    loot->Refresh();
    // Each hero has 6 slots in 4 rarities, 24 possible finds. Hedda has 7 of them and Tamsin 5,
    // together 12.
    EXPECT_EQ(Progress(*loot, "loot_owned"_sym), Of(Heroes() * 24, 12));
    // Tamsin's five and the common that Hedda once found in slot 1, although she wears an epic
    // there now.
    EXPECT_EQ(Progress(*loot, "owned_common"_sym), Of(Heroes() * 6, 6));
    EXPECT_EQ(Progress(*loot, "owned_epic"_sym), Of(Heroes() * 6, 6));
    EXPECT_EQ(Progress(*loot, "owned_legendary"_sym), Of(Heroes() * 6, 0));
    EXPECT_EQ(Progress(*loot, "full_epic"_sym), Of(Heroes(), 1)); // five items are never a full set

    // The level is the enchantment plus one: Hedda's six items have 9 + 1 = 10 each, Tamsin's five
    // have 0 + 1, so the sum is 65.
    EXPECT_EQ(loot->GetFigure("sum_ilevel"_sym), 6 * 10 + 5); // items without enchantment have level 1
    EXPECT_EQ(loot->GetFigure("highest_ilevel"_sym), 10);
    // This figure is the id of a hero, not a level.
    EXPECT_EQ(loot->GetFigure("highest_avg_ilevel_hero"_sym), 1001);
    // Goes by the rarity that is worn, not by all that was found: six items of rarity 4 and five
    // of rarity 1 give 29 / 11, about 2.64.
    EXPECT_NEAR(loot->GetFigure("average_rarity"_sym), (6 * 4 + 5) / 11., 1e-6);
    // Without items there is nothing to divide by, and the average has to be zero.
    EXPECT_EQ(EquipmentFigures({}).AverageRarity, 0);

    const auto page = New<CollectionLootPanel>();
    root->addChild(page);
    page->ShowProgress(*loot);
    page->Layout(1800, 900);
    EXPECT_TRUE(Says(*page, "Hedda"));
    EXPECT_TRUE(Says(*page, "Total Item Levels: 65\nHighest Legendary Level: 0\nTotal Legendary Levels: 0"));
}

TEST_F(CollectionHeroes, AreCountedByYearUntilOneHadNone)
{
    // One hero is of year 2 and one of year 9, with a gap of years between them that ends the
    // counting.
    Open(R"({"hero_defines": [{"id": 1011, "tags": ["y2"]}, {"id": 1012, "tags": ["y9"]}]})");
    const auto heroes = New<HeroBenchSummaryHandler>();
    heroes->Refresh();
    const auto ofYear2 = std::ranges::count_if(
        OstvarsGameDataSet::Instance().HeroDefines(), [](const HeroDef* hero) { return hero->HasTag("y2"_sym); });
    EXPECT_EQ(Progress(*heroes, HeroBenchSummaryHandler::StatOfYear(2)), Of(ofYear2, 0));
    // Hero 1012 has the tag of year 9, but the stat doesn't exist, because an earlier year had no
    // heroes.
    EXPECT_EQ(Progress(*heroes, HeroBenchSummaryHandler::StatOfYear(9)), "none");
    EXPECT_EQ(Progress(*heroes, "heroes_full_epic"_sym), Of(Heroes(), 1));

    // The list begins with Hedda, who is in the party, and ends with a hero whom the player
    // doesn't have.
    HeroSummaryHandler& hedda = *heroes->Heroes().front();
    EXPECT_FALSE(hedda.Disabled());
    EXPECT_TRUE(heroes->Heroes().back()->Disabled());
    EXPECT_EQ(Progress(hedda, "epics_unlocked"_sym), "6/6");
    // The subtitle follows the chosen description at once, without another Refresh, and is gone
    // again with None.
    hedda.SetDescriptionType(HeroSummaryHandler::DescriptionType::Slot);
    EXPECT_EQ(hedda.BoxLook().Subtitle, "Seat 1");
    hedda.SetDescriptionType(HeroSummaryHandler::DescriptionType::None);
    EXPECT_EQ(hedda.BoxLook().Subtitle, "");

    const auto page = New<CollectionHeroPanel>(hedda.GetHero());
    root->addChild(page);
    page->ShowProgress(hedda);
    page->Layout(1800, 900);
    EXPECT_TRUE(Says(*page, "HEDDA"));
    EXPECT_TRUE(Says(*page, "Hedda, Off Duty"));
}

TEST_F(CollectionHeroes, BeginWithAListThatHasSomethingForGamepads)
{
    OpenForGamepad();
    // Shows one hero's page and names the type of element that the gamepad would start on;
    // anything else, null included, gives an empty text that fits neither expectation.
    const auto start = [&](std::size_t hero) {
        panel->Init(*heroes->Heroes()[hero]);
        engine::IGamepadElement* const element = panel->GetDefaultGamepadElement();
        return dynamic_cast<SkinListing*>(element) ? "a skin" : dynamic_cast<FeatListing*>(element) ? "a feat" : "";
    };
    EXPECT_STREQ(start(0), "a skin");
    EXPECT_STREQ(start(1), "a feat") << "Tamsin has no skins";
}

TEST_F(CollectionHeroes, LeadTheGamepadToTheYearsAndBack)
{
    OpenForGamepad();
    panel->Init(*heroes);
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(*panel);
    // Follows the way of real input: the owner is offered the stick first, and only if it declines
    // does the manager move the selection itself.
    const auto push = [&](float x) {
        const Vector2 stick{x, 0};
        if (!panel->OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick))
            gamepad.Moved(stick, false);
    };
    // The selection starts in the first of three columns. A box is expected before each push, and
    // the third push leaves the grid for the bars of the years.
    for (int column = 0; column < 3; ++column) {
        EXPECT_TRUE(dynamic_cast<SummaryBoxItem*>(gamepad.SelectedElement())) << column;
        push(1);
    }
    EXPECT_TRUE(dynamic_cast<LabelledProgressBar*>(gamepad.SelectedElement()));
    push(-1);
    EXPECT_TRUE(dynamic_cast<SummaryBoxItem*>(gamepad.SelectedElement()));

    // The equipment's filter stands above the last column.
    const auto loot = New<LootSummaryHandler>();
    loot->Refresh();
    // The panel stays the owner while its page changes, so the same pushes now go through the
    // equipment.
    panel->Init(*loot);
    for (int column = 0; column < 3; ++column)
        push(1);
    EXPECT_TRUE(dynamic_cast<engine::ConsoleScrollFocus*>(gamepad.SelectedElement()));
    // The manager outlives this test and the panel doesn't, so the panel must not remain among its
    // owners.
    gamepad.RemoveOwner(*panel);
}
