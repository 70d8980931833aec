/*
 * Checks how an effect string such as "spend_gold,25" becomes an action: which keys are known,
 * which may act without an effect key, and what running one does to the campaign. GetAction gives
 * an empty result where no action can be made, and the work is done only by Execute.
 */
#include "game/effects/actions/effect_action_parser.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/actions/game_action.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

TEST(EffectActionParser, KnowsItsActions)
{
    for (const Symbol key : {"stun"_sym, "gain_gold"_sym, "seconds_worth_of_gold"_sym, "seconds_worth_of_tea"_sym})
        EXPECT_TRUE(EffectActionParser::IsAction(key)) << key.Text();
    // Only the exact bare key counts: other case or arguments behind it make it unknown.
    for (const Symbol key : {"Stun"_sym, "stun,5"_sym, "hero_dps_mult"_sym, ""_sym})
        EXPECT_FALSE(EffectActionParser::IsAction(key)) << key.Text();
}

// Most actions belong to an effect key.
TEST(EffectActionParser, ActsWithoutAKeyOnlyWhereThatMakesSense)
{
    EXPECT_TRUE(EffectActionParser("spend_gold,25", nullptr).GetAction(nullptr));
    EXPECT_FALSE(EffectActionParser("stun,5", nullptr).GetAction(nullptr));
    EXPECT_FALSE(EffectActionParser("hero_dps_mult,5", nullptr).GetAction(nullptr));
}

TEST_F(BattleWorld, SpendsGoldByAnEffectString)
{
    const Ref<QuellaneGameInstance> party = New<QuellaneGameInstance>();
    const Ref<OstvarsGameController> controller = New<OstvarsGameController>(*party);
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    campaign.SetGold(1000);
    // The amount is a percentage of the gold at hand: 25 of 1000 takes 250 and leaves 750.
    EffectActionParser("spend_gold,25", nullptr).GetAction(&campaign)->Execute(*controller, false);
    EXPECT_EQ(campaign.Gold(), 750);
    // An amount that isn't a number doesn't stop GetAction; the exception comes from Execute, so a
    // caller has to expect it there.
    const Ref<GameAction> faulty = EffectActionParser("spend_gold,much", nullptr).GetAction(&campaign);
    EXPECT_THROW(faulty->Execute(*controller, false), std::invalid_argument);
}
