/*
 * Checks the campaign, monster and journal pages of the collections against progress handed over
 * as JSON. The fixture defines one campaign, starts a party and feeds one server-like record to
 * two handlers. The tests then ask the handlers for counts and locks, or lay out a page under root
 * and search its drawables for texts. Definitions have to stand before progress is read, because
 * the record names adventures and monsters only by id. Reading another record in the middle of a
 * test changes what the same handlers report.
 */
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/campaign_adventure_entry.h"
#include "game/dialogs/collections/collection_campaign_panel.h"
#include "game/dialogs/collections/collection_journal_panel.h"
#include "game/dialogs/collections/collection_monster_panel.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/campaign_overview_summary_handler.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/dialogs/collections/summaries/monster_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Two adventures, the first with a variant, and two monsters of theirs.
class CollectionCampaigns : public BattleParty
{
protected:
    // The two handlers are borrowed from the user's completion handler and are not deleted here.
    // They see the definitions above only because Define runs before Begin and Refresh.
    CollectionCampaigns()
    {
        Logs = false;
        Define(R"({"campaign_defines": [{"id": 50, "name": "Lamps"}], "adventure_defines": [
            {"id": 51, "campaign_id": 50, "name": "Road"},
            {"id": 52, "campaign_id": 50, "name": "Bell", "variant_adventure_id": 51},
            {"id": 53, "campaign_id": 50, "name": "Bog"}],
            "monster_defines": [{"id": 70, "name": "Burr", "tags": ["melee"], "adventures": [51, 52]},
                {"id": 71, "name": "Toad", "tags": ["ranged"], "adventures": [53]}]})");
        Begin({.heroes = {{.id = 1001}}});
        UserCompletionHandler& completion = UserData::Instance().CompletionHandler();
        campaigns = completion.GetHandler<CampaignOverviewSummaryHandler>();
        monsters = completion.GetHandler<MonsterSummaryHandler>();
        campaigns->Refresh();
        // Monsters come as a bit set in words of 64 bits: the second word is 64, which is bit 6,
        // so the id is 64 + 6 = 70, Burr. In the campaign, "a" lists 51, 52 and 53 but "c" only
        // 51, so the Road alone is completed.
        Read(R"({"monster": [0, 64], "campaign": {"50": {"a": [51, 52, 53], "c": [51]}}})"); // 64 + 6
    }
    // Both handlers get the whole document, even if it has a key for only one of them. The parse
    // result is dereferenced at once, so the text has to be valid JSON.
    void Read(std::string_view data)
    {
        const Json told = *Json::Parse(data);
        campaigns->ReadData(told);
        monsters->ReadData(told);
    }
    // Searches depth first for a drawable whose entire text equals the given one; a part of a
    // longer text doesn't count. A hidden node ends the search below it, so texts in invisible
    // containers count as not shown.
    static bool Says(const engine::Drawable& in, std::string_view text)
    {
        return in.Visible()
            && (in.Text() == text || std::ranges::any_of(in.GetAllChildren(), [&](const engine::Drawable* child) {
                   return Says(*child, text);
               }));
    }

    CampaignOverviewSummaryHandler* campaigns;
    MonsterSummaryHandler* monsters;
};

}

TEST_F(CollectionCampaigns, CountAdventuresAndVariants)
{
    CampaignSummaryHandler& lamps = *CampaignOverviewSummaryHandler::GetHandlerByCampaignID(50);
    // The variant is among the three adventures as well as in its own count below: 51 of 51, 52
    // and 53 is 1/3, and 52 alone is 0/1.
    EXPECT_EQ(lamps.Progress("adventure_progress"_sym).ProgressString(), "1/3");
    EXPECT_EQ(lamps.Progress("variant_progress"_sym).ProgressString(), "0/1");
    EXPECT_FALSE(lamps.Disabled());
    AdventureDef& road = *OstvarsGameDataSet::Instance().GetAdventureDefByID(51);
    AdventureDef& bog = *OstvarsGameDataSet::Instance().GetAdventureDefByID(53);
    EXPECT_FALSE(lamps.JournalOf(road).Disabled());
    // The Bog is listed in "a" but not in "c", so being available isn't enough to open its journal
    // or its monsters.
    EXPECT_TRUE(lamps.JournalOf(bog).Disabled());
    EXPECT_TRUE(lamps.MonstersOf(bog).Disabled());
    const auto page = New<CollectionCampaignPanel>(lamps);
    root->addChild(page);
    page->ShowProgress();
    page->Layout(1800, 900);
    EXPECT_TRUE(Says(*page, "Road"));
    // Adventures that aren't completed stand on the page as question marks, so the Bog's name must
    // not appear.
    EXPECT_TRUE(Says(*page, "???"));
    EXPECT_FALSE(Says(*page, "Bog"));

    // This record has "l" and neither "a" nor "c". The campaign is disabled by it, and the Road's
    // journal, open a moment ago, closes too.
    Read(R"({"campaign": {"50": {"l": 1}}})");
    EXPECT_TRUE(lamps.Disabled());
    EXPECT_EQ(lamps.LockedDescription, "");
    EXPECT_TRUE(lamps.JournalOf(road).Disabled());
}

TEST_F(CollectionCampaigns, ShowOnlyMonstersThatWereMet)
{
    const MonsterDef& burr = *OstvarsGameDataSet::Instance().GetMonsterDefByID(70);
    const MonsterDef& toad = *OstvarsGameDataSet::Instance().GetMonsterDefByID(71);
    // The static queries take no handler, yet they answer from the progress that the fixture has
    // read.
    EXPECT_TRUE(MonsterSummaryHandler::HasSeen(burr));
    EXPECT_FALSE(MonsterSummaryHandler::HasSeen(toad));
    // The attack list is made from the tags of the definition, so it is known even for a monster
    // that was never met.
    EXPECT_EQ(MonsterSummaryHandler::GetPrintableMonsterAttackList(toad), "Ranged");
    const auto all = New<CollectionMonsterPanel>();
    root->addChild(all);
    all->ShowProgress(*monsters);
    all->Layout(1800, 900);
    EXPECT_TRUE(Says(*all, "Burr"));
    EXPECT_TRUE(Says(*all, "???"));
    // With an adventure given, the panel shows only that adventure's monsters. Burr names 51 and
    // was met; the Toad belongs to 53, so no question marks may be left here.
    const auto ofRoad = New<CollectionMonsterPanel>(OstvarsGameDataSet::Instance().GetAdventureDefByID(51));
    root->addChild(ofRoad);
    ofRoad->Layout(1800, 900);
    EXPECT_TRUE(Says(*ofRoad, "Burr"));
    EXPECT_FALSE(Says(*ofRoad, "???"));
}

TEST_F(CollectionCampaigns, TellWhatWasSaid)
{
    const auto scene = New<CinematicDef>(true);
    scene->ReadData(*Json::Parse(R"({"details": [{"type": "start", "sequence": [
        {"type": "npc", "name": "Knurr", "text": "No."}, {"type": "show_quest", "text": "Move him."}]}]})"));
    const auto page = New<CollectionJournalPanel>("Road");
    root->addChild(page);
    page->Layout(1800, 900);
    // The number paired with the scene becomes the heading "Area 7". A speaker's name gets a
    // colon, while the quest text stands without a speaker.
    page->Show({{7, scene}});
    for (const char* const text : {"Road", "Area 7", "Knurr:", "No.", "Move him."})
        EXPECT_TRUE(Says(*page, text)) << text;
    EXPECT_EQ(engine::GamepadManager::Instance().GetAllChildrenElements(*page).size(), 1u)
        << "only the list, which the stick scrolls";
    constexpr std::string_view empty = "Nobody kept a journal here. There was enough to do.";
    EXPECT_FALSE(Says(*page, empty));
    // Show can be called again on the same page; without scenes it puts the placeholder where the
    // conversation was.
    page->Show({});
    EXPECT_TRUE(Says(*page, empty));
}

TEST_F(CollectionCampaigns, BringTheGamepadBackToTheAdventureWhosePageItLeaves)
{
    // The Bog has to be completed here, since its journal would otherwise be disabled, as under
    // the fixture's own record.
    Read(R"({"campaign": {"50": {"a": [51, 53], "c": [51, 53]}}})");
    CampaignSummaryHandler& lamps = *CampaignOverviewSummaryHandler::GetHandlerByCampaignID(50);
    // Kept as a reference because the panel's category is compared with it by address below.
    const DataSummaryHandler& bog = lamps.JournalOf(*OstvarsGameDataSet::Instance().GetAdventureDefByID(53));
    const auto header = New<HeaderBar>();
    const auto panel = New<StatPanel>(*header);
    root->addChild(panel);
    panel->Layout(1800, 900);
    panel->Init(lamps);
    // A null element or one of another type gives false, since dynamic_cast then yields null.
    const auto leadsToBog = [&](engine::IGamepadElement* element) {
        const auto* const adventure = dynamic_cast<const CampaignAdventureEntry*>(element);
        return adventure && adventure->LeadsTo(bog);
    };
    // The default must be another entry at first, or the last check would pass without anything
    // having been remembered.
    EXPECT_FALSE(leadsToBog(panel->GetDefaultGamepadElement()));
    const engine::GamepadElements shown = panel->GetAllGamepadElements();
    const auto found = std::ranges::find_if(shown, leadsToBog);
    // This has to be an ASSERT: the iterator is dereferenced next, which the end iterator doesn't
    // allow.
    ASSERT_NE(found, shown.end());
    (*found)->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_EQ(panel->Category(), &bog);
    // Going back returns the panel to the campaign, whose default element is now the entry that
    // was pressed and no longer the first choice.
    header->GoBack();
    EXPECT_TRUE(leadsToBog(panel->GetDefaultGamepadElement()));
}

// A server may have so many that nine rows would be as low as their texts.
TEST_F(CollectionCampaigns, HaveBoxesThatHoldTheirTexts)
{
    // Builds 25 records with the ids 1 to 25, with a comma before each but the first. In rows of
    // three they need nine rows, as eight rows hold only 24.
    std::string records;
    for (int i = 1; i <= 25; ++i)
        records += base::Concat(i > 1 ? ", " : "", R"({"id": )", i, R"(, "name": "Lamps"})");
    Define(R"({"campaign_defines": [)" + records + "]}");
    // Begin has already run in the constructor, so the changed definitions are loaded explicitly
    // before a new handler counts them.
    LoadDefinitions();
    const auto many = New<CampaignOverviewSummaryHandler>();
    many->Refresh();
    const auto header = New<HeaderBar>();
    const auto panel = New<StatPanel>(*header);
    root->addChild(panel);
    panel->Layout(1280, 640);
    panel->Init(*many);
    std::int32_t boxes = 0;
    // A lambda can't name itself, so it receives itself as its first parameter in order to
    // recurse.
    const auto look = [&](auto& self, const engine::Drawable& node) -> void {
        if (const auto* const box = dynamic_cast<const SummaryBoxItem*>(&node)) {
            ++boxes;
            // The boxes show the name in capitals. Only visible direct children of a box are
            // measured.
            for (const engine::Drawable* const part : box->GetAllChildren())
                if (part->Visible() && part->Text() == "LAMPS") {
                    EXPECT_GT(part->Y(), 0);
                }
        }
        for (const engine::Drawable* const child : node.GetAllChildren())
            self(self, *child);
    };
    look(look, *panel);
    // Without this the test would also pass if no box were found and nothing had been measured.
    EXPECT_GE(boxes, 12);
}
