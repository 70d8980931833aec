/*
 * Checks the patron and event categories, whose numbers come from joining server records with
 * definitions. A test reads a record into a handler of the user's completion data, compares the
 * progress strings, and partly opens a page to look for its texts. Entries count only where both
 * sides fit: a campaign needs a definition, a variant has to belong to the campaign that tells of
 * it, and a shop item must be one that is sold once.
 */
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_event_panel.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/event_overview_handler.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/dialogs/collections/summaries/patron_overview_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Blot sells two things once, one of them for money; Ink is a stranger.
class CollectionPatrons : public BattleParty
{
protected:
    // Items 11 and 12 can be bought once, 12 for a premium item; 13 is limited by week.
    // Achievement 3 is there for the events to refer to.
    CollectionPatrons()
    {
        Logs = false;
        Define(R"({"campaign_defines": [{"id": 50, "short_name": "Lamps"}, {"id": 60, "short_name": "Boats"},
                {"id": 70, "short_name": "Kites"}],
            "adventure_defines": [{"id": 51, "campaign_id": 50}],
            "achievement_defines": [{"id": 3, "name": "Hunter", "requirements": "MonsterKills>=5"}],
            "patron_defines": [{"id": 1, "name": "Blot"}, {"id": 2, "name": "Ink"}],
            "patron_shop_item_defines": [
                {"id": 11, "patron_id": 1, "cost": {"patron_currency": 5}, "properties": {"max_purchases": 1}},
                {"id": 12, "patron_id": 1, "cost": {"premium_item_id": 9}, "properties": {"max_purchases": 1}},
                {"id": 13, "patron_id": 1, "cost": {"patron_currency": 5}, "properties": {"max_per_week": 1}}]})");
        Begin({.heroes = {{.id = 1001}}});
    }
    template <class T>
    static T& Category()
    {
        T* const found = UserData::Instance().CompletionHandler().GetHandler<T>();
        found->Refresh();
        return *found;
    }
    // A missing stat is told as "nothing", so a failing comparison shows the text instead of
    // reading through null.
    static std::string Told(const DataSummaryHandler& category, Symbol stat, bool premium = true)
    {
        const CompletionSummaryData* const found = category.GetProgressStat(stat, premium);
        return found ? found->ProgressString() : "nothing";
    }
};

}

TEST_F(CollectionPatrons, CountWhatIsSoldOnce)
{
    auto& patrons = Category<PatronOverviewSummaryHandler>();
    // "pa" maps adventures to the patrons who have a variant of them, "pc" to those whose variant
    // is completed. An item's reason matters as well as its availability, since 12 is unavailable
    // without having been bought.
    patrons.ReadData(*Json::Parse(R"({
        "campaign": {"50": {"pa": {"51": [1, 2], "52": [1]}, "pc": {"52": [1]}}, "77": {"pa": {"99": [1]}}},
        "patron": {"patrons": [
            {"patron_id": 1, "unlocked": 1, "shop_items": {
                "11": {"available": false, "reason": "already_purchased_max_allowed_amount"},
                "12": {"available": false, "reason": "patron_shop_stranger"},
                "13": {"available": false, "reason": "already_purchased_max_allowed_amount"}}},
            {"patron_id": 2, "unlocked": 0}]}})"));
    EXPECT_EQ(Told(patrons, "partons_unlocked"_sym), "1/2");
    // Pairs of adventure and patron are counted: 51 with 1 and 2, and 52 with 1, make three, of
    // which 52 with 1 is completed.
    EXPECT_EQ(Told(patrons, "variant_progress"_sym), "1/3") << "nobody knows campaign 77";
    // Without premium only item 11 remains. Item 13 was bought as well, but a weekly offer comes
    // back and never counts.
    EXPECT_EQ(Told(patrons, "purchased_shop_items"_sym, false), "1/1");
    // Item 12 joins the total but not the purchases, because its reason is that the patron is a
    // stranger.
    EXPECT_EQ(Told(patrons, "purchased_shop_items"_sym, true), "1/2");
}

// Ink has no variant among the lamps, where Blot lost one that was completed, and nobody has one among the boats. What
// the kites tell of belongs to the lamps.
TEST_F(CollectionPatrons, HaveABarForEachCampaign)
{
    auto& patrons = Category<PatronOverviewSummaryHandler>();
    // Adventure 49 is completed but no longer listed in "pa", so it doesn't count for the lamps.
    // The kites name 51, which is defined for campaign 50, so they get nothing from it.
    patrons.ReadData(*Json::Parse(R"({"campaign": {"50": {"pa": {"51": [1]}, "pc": {"49": [1]}}, "60": {},
        "70": {"pa": {"51": [1]}, "pc": {"51": [1]}}}})"));
    const auto header = New<HeaderBar>();
    const auto panel = New<StatPanel>(*header);
    root->addChild(panel);
    panel->Layout(1800, 900);
    panel->Init(patrons);
    const std::string texts = ShownTexts(*panel);
    // A campaign with no variants still reads 0/1 and not 0/0, as the boats show.
    EXPECT_THAT(texts,
        testing::HasSubstr("0/1 (0.0%)][Boats Patron Variants Completed:][0/1 (0.0%)][Kites Patron Variants "
                           "Completed:][0/1 (0.0%)"))
        << texts;

    EXPECT_TRUE(dynamic_cast<SummaryBoxItem*>(panel->GetDefaultGamepadElement())) << "a bar has nothing to press";
    // Looks among the panel's direct children for Ink's box and opens its category in the same
    // panel, as a press on the box would.
    for (engine::Drawable* const child : panel->GetAllChildren())
        if (auto* const box = dynamic_cast<SummaryBoxItem*>(child); box && box->GetCategory()->ShortName() == "Ink")
            panel->Init(*box->GetCategory());
    // Ink has no variants, yet its page has a bar for the lamps too.
    EXPECT_THAT(ShownTexts(*panel), testing::HasSubstr("Lamps Variants Completed"));
}

TEST_F(CollectionPatrons, EventsTellWhereHeroesCameFrom)
{
    auto& events = Category<EventOverviewHandler>();
    // "y" lists an event's years in order, each with its hero in "h". Of the three heroes only
    // 1001 is in the party, which makes one hero recruited and one event taken part in.
    events.ReadData(*Json::Parse(R"({"event": {
        "1": {"n": "Soup", "y": [{"h": 1002, "v": [51], "c": [51], "a": [3]}, {"h": 1001, "v": [52], "c": [52]}]},
        "2": {"n": "Boots", "y": [{"h": 1003}]}}})"));
    EXPECT_EQ(Told(events, "events_participated_in"_sym), "1/2");
    EXPECT_EQ(Told(events, "valdruns_recruited"_sym), "1/3");
    // The soup isn't complete either, although each variant in "v" is also in "c", so finished
    // variants alone don't suffice.
    EXPECT_EQ(Told(events, "events_completed"_sym), "0/2") << "there was nothing to do among the boots";
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Hero 1001 is in the second entry of the soup's years. Years are counted from one, so the
    // result is 2 and not the index 1.
    const auto [event, year] = EventOverviewHandler::FindEventHeroOrigin(*definitions.GetHeroDefByID(1001));
    EXPECT_TRUE(event && event->ShortName() == "Soup" && year == 2);
    // A hero whom no event mentions gives a null event, which callers have to check before they
    // use it.
    EXPECT_FALSE(EventOverviewHandler::FindEventHeroOrigin(*New<HeroDef>()).first);

    const auto page = New<CollectionEventPanel>(*event);
    root->addChild(page);
    page->ShowProgress();
    page->Layout(1800, 900);
    EXPECT_NE(ShownTexts(*page).find("Year 2 - "), std::string::npos);
}
