/*
 * Checks that gems dropped in the game and totals told by the server add up without counting a gem
 * twice.
 */
#include "game/user/features/corrupted_gem_info.h"

#include "game/user/features/special_event_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// The server knows of three gems, and has awarded 40. It tells so after each purchase.
TEST_F(BattleParty, CorruptedGemsAddUpHoweverOftenTheServerCountsThem)
{
    UseDemoContent();
    Begin(TenHeroes(1));
    const auto event = New<SpecialEventHandler>();
    const auto gems = New<CorruptedGemInfo>(*event, Json(), Json());
    gems->ConfirmDroppedAmount(3);
    Json save;
    gems->AddSaveData(save);
    // These 2 gems came after the save, so the server's 43 lacks them: 43 + 2 = 45, at each
    // repetition.
    gems->ConfirmDroppedAmount(2);
    for (int purchase = 0; purchase < 3; ++purchase) {
        gems->ReadAction(*Json::Parse(R"({"owned": 43, "earned": 43})"));
        EXPECT_EQ(gems->InventoryCount(), 45);
        EXPECT_EQ(gems->CorruptedGemsEarnedFromThisEvent, 45) << "the next save would lack some";
        EXPECT_EQ(CorruptedGemInfo::EventIndependent().InventoryCount(), 43);
    }

    const Json award = *Json::Parse(R"({"owned": 83, "earned": 83})");
    // The 2 gems are now in a save under way. As it fails, they stay the game's own: 83 + 2 = 85.
    gems->AddSaveData(save);
    gems->ReadAction(award);
    gems->SaveFailed();
    gems->ReadAction(award);
    EXPECT_EQ(gems->InventoryCount(), 85);
}
