/*
 * Fills the queue of collected potions with more kinds than it can show, then uses and clears them
 * with its two buttons. The queue counts what was added without regard to what the account holds;
 * the inventory sets the limit when the potions are activated. Init takes one callback for each
 * button, and counters check that they are called once.
 */
#include "game/dialogs/buff_item_queue.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

TEST_F(BattleParty, UsesCollectedPotionsTogether)
{
    Logs = false;
    std::string defines, held;
    for (std::int32_t id = 1; id <= 12; ++id) {
        defines += base::Concat(id > 1 ? "," : "", R"({"name": "Tea", "rarity": 1, "duration": 90, "id": )", id,
            R"(, "effect": "global_dps_multiplier_mult,50"})");
        held += base::Concat(id > 1 ? "," : "", R"({"inventory_amount": 2, "buff_id": )", id, "}");
    }
    Define(base::Concat(R"({"buff_defines": [)", defines, "]}"));
    Begin({.heroes = {{.id = 1001}}});
    UserBuffHandler& buffs = UserData::Instance().BuffHandler();
    buffs.ReadData(*Json::Parse(base::Concat(R"({"buffs": [)", held, "]}")));
    const auto queue = New<BuffItemQueue>();
    root->addChild(queue);
    std::int32_t activated = 0, cleared = 0;
    queue->Init(*Party().Controller(), Bind(queue, [&] { ++activated; }), Bind(queue, [&] { ++cleared; }));
    for (std::int32_t id = 1; id <= 12; ++id)
        queue->Add(*buffs.GetInventoryBuff(id));
    EXPECT_TRUE(Shows(*queue, "+3")); // nine have a place
    for (std::int32_t more = 0; more < 2; ++more)
        queue->Add(*buffs.GetInventoryBuff(1));
    // Potion 12 is among the hidden ones. The overflow counts potions and not kinds, so 10, 11 and
    // twice 12 make "+4".
    queue->Add(*buffs.GetInventoryBuff(12));
    EXPECT_TRUE(Shows(*queue, "x3"));
    EXPECT_TRUE(Shows(*queue, "+4"));

    // Uses the smaller of queued and held: potion 1 has 3 queued but 2 held, potion 2 has 1 of 2.
    // Potion 12 has both used up, although it had no place on the screen.
    FindButton(*queue, "ACTIVATE!")->OnClick();
    EXPECT_EQ(buffs.GetInventoryAmount(1), 0); // there were only two
    EXPECT_EQ(buffs.GetInventoryAmount(2), 1);
    EXPECT_EQ(buffs.GetInventoryAmount(12), 0);
    EXPECT_EQ(activated, 1);
    FindButton(*queue, "CLEAR")->OnClick();
    EXPECT_FALSE(Shows(*queue, "x1"));
    EXPECT_EQ(cleared, 1);
}
