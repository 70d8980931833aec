/*
 * Checks how cinematics and layouts are built from nested records, and how a cinematic's actions
 * report back when played. The first two tests only read and inspect definitions. The last runs in
 * the BattleParty fixture, which supplies a controller and a clock: actions are started with a
 * callback, time is advanced by Run, and a counting object shows when the callback came.
 */
#include "game/defs/campaigns/cinematic_def.h"

#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/items/chest_card_def.h"
#include "tests/game/battle/battle_party.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

// Counts callbacks, so that a call made too early, twice or not at all shows up as a wrong number.
struct Watcher : base::Object {
    void Heard() { ++count; }
    int count = 0;
};

TEST(CinematicDef, ReadsItsSequences)
{
    constexpr std::string_view record = R"({"id": 3, "details": [{"type": "later", "sequence": [{"type": "show_quest"},
        {"type": "action"}]}, {"type": "end", "sequence": [{"text": "Bye", "name": "Bert", "hero_id": -1}]}]})";
    const auto cinematic = New<CinematicDef>();
    const auto journal = New<CinematicDef>(true);
    // Reading the same record twice must leave two sequences, not four.
    for (int time = 0; time < 2; ++time)
        cinematic->ReadData(Json::Parse(record).value());
    journal->ReadData(Json::Parse(record).value());
    ASSERT_EQ(cinematic->Sequences.size(), 2u);
    // "later" is no known sequence type, and such a sequence falls back to Start.
    EXPECT_EQ(cinematic->Sequences[0]->Type, CinematicSequenceType::Start);
    // The same items count as dialogue only in the definition made with true, since neither has
    // text of its own.
    EXPECT_TRUE(!cinematic->Sequences[0]->HasDialogue() && journal->Sequences[0]->HasDialogue());
    EXPECT_EQ(cinematic->Sequences[1]->SequenceItems[0]->Name, "Bert");

    const auto own = cinematic->Copy();
    own->PlayedSequence(CinematicSequenceType::End);
    EXPECT_TRUE(own->HasSequencePlayed(CinematicSequenceType::End));
    EXPECT_FALSE(own->HasSequencePlayed(CinematicSequenceType::Start));
    EXPECT_FALSE(cinematic->HasSequencePlayed(CinematicSequenceType::End));
    // What has been played belongs to one object: it reaches neither the source nor a further
    // copy.
    EXPECT_FALSE(own->Copy()->HasSequencePlayed(CinematicSequenceType::End));
}

TEST(LayoutDef, ReadsNestedElements)
{
    const auto layout = New<LayoutDef>();
    layout->ReadData(Json::Parse(R"({"pause_controller": true, "new_game_pause_controller": false, "elements": [
        {"type": "progress_bar", "scale": 2, "scale_x": 3, "background_graphic": "1234", "bar_graphic": "Bar",
            "elements": [{"elements": [{"type": "button", "action": "close", "actions": [{"delay": 2}]}]}]},
        {"on_hover_chest_card": {"type": "moon", "id": 1}}]})")
            .value());
    // The new_game_pause_controller key wins over pause_controller when both are given.
    EXPECT_FALSE(layout->PauseController);
    const LayoutElementData& bar = *layout->Elements[0];
    // The plain scale of 2 sets both axes, even over the scale_x of 3. A graphic written as digits
    // becomes an id, while any other text, like "Bar" here, is kept as a name and leaves the id at
    // 0.
    EXPECT_TRUE(bar.ScaleX == 2 && bar.ScaleY == 2 && bar.BackgroundGraphicID == 1234 && bar.BarGraphicID == 0);
    EXPECT_EQ(bar.BarGraphicName, "Bar");
    const LayoutElementData& button = *bar.Elements[0]->Elements[0];
    EXPECT_TRUE(button.Type == LayoutElementType::Button && button.Action->Action == "close"_sym);
    EXPECT_EQ(button.Actions[0]->Delay, 2);
    // An unknown card type is logged and does not stop the rest of the layout from loading.
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre("LayoutDef: Couldn't load ChestCardDef for type 'moon'"));
}

}

TEST_F(BattleParty, CinematicActionsAlwaysCallBack)
{
    Begin({.heroes = {{.id = 1001}}});
    const auto cinematic = New<CinematicDef>();
    cinematic->ReadData(Json::Parse(R"({"details": [{"sequence": [{"actions": [{"action": "flash", "time": 2},
        {"action": "screen_shake", "time": 0.4}, {"action": "dance"}, {"action": "drop_debris", "pieces": 2},
        {"action": "drop_debris", "pieces": 0}]}]}]})")
            .value());
    CinematicSequenceItem& item = *cinematic->Sequences[0]->SequenceItems[0];
    const auto watcher = New<Watcher>();
    item.DoActions(*Party().Controller(), CinematicWhen::Pre, Bind<&Watcher::Heard>(watcher));
    // None of the actions belongs to Pre, so the callback comes at once, without any Run.
    EXPECT_EQ(watcher->count, 1) << "nothing to do before the text";
    item.DoActions(*Party().Controller(), CinematicWhen::Post, Bind<&Watcher::Heard>(watcher));
    // The flash lasts 2 seconds, so at 1.8 the callback is still owed although the 0.4 second
    // shake is over. At 2.3 it has come, once for the whole group. The unknown "dance" and the
    // debris with no pieces must not hold it up.
    Run(1.8f);
    EXPECT_EQ(watcher->count, 1);
    Run(0.5f);
    EXPECT_EQ(watcher->count, 2) << "when the longest is done";
}
