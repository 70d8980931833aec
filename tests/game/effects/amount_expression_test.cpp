/*
 * Evaluates formulas against one effect with the amount 7.5 and a bonus factor of 1.25, including
 * the faulty ones.
 */
#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/amount_expression_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

TEST_F(BattleWorld, ComputesAmountsByFormula)
{
    LoadDefinitions({"effect_key_defines"_sym});
    const Ref<QuellaneGameInstance> party = New<QuellaneGameInstance>();
    const Ref<OstvarsGameController> controller = New<OstvarsGameController>(*party);
    const Ref<Effect> effect
        = New<Effect>(controller, nullptr, EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,7.5"));
    effect->SetStaticBonusMult(1.25);
    const auto compute = [&](std::string_view formula) {
        const Ref<AmountExpressionHandler> handler = New<AmountExpressionHandler>();
        handler->Init(*controller, effect->BaseEffectKey(), formula);
        return static_cast<double>(handler->GetValue());
    };
    EXPECT_EQ(compute("2 + 3 * 4"), 20); // from left to right
    EXPECT_EQ(compute("2 + (3 * 4)"), 14);
    // The amount enters without the bonus: -10 + -7.5.
    EXPECT_EQ(compute("-5 * 2 + -amount"), -17.5);
    // An unknown name counts as 0.
    EXPECT_EQ(compute("missing + 1e2"), 100);
    // Three stacks of 10 percent compound: 1.1 * 1.1 * 1.1 = 1.331.
    EXPECT_NEAR(compute("mult_stack_percent(10, 1 + 2)"), 33.1, 1e-9);
    // No stacks leave the factor 1, and the bonus of 1.25 reads as 25 percent.
    EXPECT_NEAR(compute("mult_stack(10, 0) + bonus() + bonus_mult()"), 1 + 25 + 1.25, 1e-9);

    // A faulty formula comes to 0 as a whole, even if its beginning could be computed; minus is no
    // operator between two numbers.
    for (const std::string_view fault : {"10 - 2", "2 +", "mult_stack(1)", "nothing(1)", "upgrade_amount(x)"})
        EXPECT_EQ(compute(fault), 0) << fault;
    EXPECT_EQ(base::Log::TakeWarnings().size(), 5);
}
