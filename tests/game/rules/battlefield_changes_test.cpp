/*
 * Checks three rule changes that act on the battlefield over time: a boss whose armor a dragon
 * breaks, a darkness laid over the monsters' side, and an effect amount that moves between two
 * values. The fixture starts a party and lets the first monster walk in. The tests then apply a
 * change, drive it with events or battle time, and finally confirm that removing it leaves nothing
 * behind.
 */
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/rules/active/gradient_darkness_overlay_game_change.h"
#include "game/rules/active/invincible_boss_dragon_ally.h"
#include "game/rules/active/random_effect_tween.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class BattlefieldChanges : public BattleParty
{
protected:
    // The definitions come before Begin, which builds the party from them. The area asks for one
    // monster per spawn at long intervals, so the tests can take the front monster as the one they
    // mean.
    void SetUp() override
    {
        Logs = false;
        Define(R"({"effect_key_defines": [{"effect_key_id": 3, "key": "monster_armor", "owner": "monster"},
                {"effect_key_id": 4, "key": "global_gold", "owner": "global"}],
            "effect_defines": [{"id": 560, "effect_keys": [{"effect_string": "monster_armor,5"}]}],
            "adventure_area_defines": [{"id": 6001, "monsters": [2001],
                "properties": {"spawn_time": 1000, "min_spawns": 1, "max_spawns": 1}}],
            "graphic_defines": [{"id": 7187, "graphic": "sleep", "type": 1, "v": 1}]})");
        Begin({});
        Run(5); // the first monster has walked in
    }
    OstvarsGameController& Controller() const { return *Party().Controller(); }
};

}

// The boss gets its armor when it spawns. Three finished attacks leave it on, and the fourth sets
// off the dragon, which has broken it three seconds later. The help comes once: after the dragon
// is asleep, four more attacks change nothing.
TEST_F(BattlefieldChanges, DragonBreaksTheBossesArmor)
{
    const auto change = New<InvincibleBossDragonAlly>(*Json::Parse(R"({
        "dragon": {"graphic_id": 20003, "chomp_attack": 3101, "fire_attack": 3003, "x_position": 400, "y_position": 300},
        "boss": {"id": 2001, "globe_width": 100, "globe_height": 150}})"));
    change->ApplyEffects(Controller());
    ActiveCampaignEventDispatcher& events = Party().GetActiveCampaignData().EventDispatcher();
    Monster& boss = *Controller().GetArea().ActiveMonsters().front();
    boss.SetManuallyMovingMonster("test"_sym, true);
    // Parents are left out, so only armor placed on the boss itself counts.
    const auto invincible
        = [&] { return boss.EffectKeys().HasEffect("monster_armor"_sym, ParentMode::DontIncludeParents); };
    const auto attack = New<AttackDef>();
    events.FireMonsterSpawned(boss);
    for (int i = 0; i < 3; ++i)
        events.FireMonsterAttackEnded(boss, *attack);
    Run(1);
    EXPECT_TRUE(invincible());
    events.FireMonsterAttackEnded(boss, *attack);
    Run(3);
    EXPECT_FALSE(invincible());
    Run(5); // meanwhile it has put the dragon to sleep
    EXPECT_FALSE(boss.Indestructable());
    // The same monster is announced again, which starts the rule over with new armor.
    events.FireMonsterSpawned(boss);
    for (int i = 0; i < 4; ++i)
        events.FireMonsterAttackEnded(boss, *attack);
    Run(3);
    EXPECT_TRUE(invincible()) << "nobody helps the party any more";
    change->RemoveEffects();
    // The rule is ended while the armor is still on, so removal itself has to take it off.
    EXPECT_FALSE(invincible() || boss.Indestructable());
}

TEST_F(BattlefieldChanges, DarknessCoversTheFarPart)
{
    const auto change = New<GradientDarknessOverlayGameChange>(
        *Json::Parse(R"({"percent_of_monster_area": 50, "percent_gradient": 25, "alpha": 80})"));
    change->ApplyEffects(Controller());
    const engine::Drawable& layer = Controller().GameScreen().AreaForegroundLayer();
    // This must stop the test on failure, since the children at 1 and 2 are used right after.
    ASSERT_EQ(layer.NumChildren(), 3); // the first is the scenery's
    const engine::Drawable& dark = *layer.getChildAt(1);
    const engine::Drawable& gradient = *layer.getChildAt(2);
    const Rect party = Controller().GetFormation().FormationBounds();
    const auto right = static_cast<float>(Controller().PlayAreaRect().PlayAreaRight());
    // The area runs from the formation's right edge to the end of the play area, brought into the
    // layer's own scale.
    const float area = (right - party.x - party.width) / Controller().GameScreen().PlayAreaScale();
    // Half of the area is covered, and the gradient takes a quarter of that half. Of 800, 400 are
    // covered: 100 by the gradient and 300 by the solid part.
    EXPECT_NEAR(dark.Width(), area * 3 / 8, 1);
    EXPECT_NEAR(gradient.Width(), area / 8, 1);
    EXPECT_NEAR(dark.X() + dark.Width(), right, 1);
    // The gradient ends where the solid part begins, so there is neither gap nor overlap.
    EXPECT_NEAR(gradient.X() + gradient.Width(), dark.X(), 1);
    EXPECT_FLOAT_EQ(dark.Alpha(), 0.8f);
    change->RemoveEffects();
    EXPECT_EQ(layer.NumChildren(), 1);
}

TEST_F(BattlefieldChanges, AmountsGlideAndRest)
{
    // The raw string needs its own delimiter because the text contains a closing parenthesis
    // followed by a quote, which would end a plain one.
    const auto change
        = New<RandomEffectTween>(*Json::Parse(R"json({"effect_string": "global_gold,$(amount)", "tween": 30,
        "tween_start_value": 10, "tween_time": 2, "tween_hold": 3})json"));
    change->ApplyEffects(Controller());
    const auto amount = [&] {
        return static_cast<double>(Party().GetActiveCampaignData().EffectKeys().GetEffectKeyValue(
            "global_gold"_sym, {}, 0, EffectKeyCombineMode::Additive, Controller().ControllerQueryParams()));
    };
    EXPECT_EQ(amount(), 10);
    Run(2.5);
    EXPECT_EQ(amount(), 10) << "it rests first";
    // 5.5 seconds have passed by now: 3 of rest and 2 of gliding, so the amount has arrived at 30
    // and rests there.
    Run(3);
    EXPECT_EQ(amount(), 30);
    // A new area starts the cycle over at once, from the start value and without gliding back.
    change->HandleAreaChanged(2);
    EXPECT_EQ(amount(), 10);
    change->RemoveEffects();
    EXPECT_EQ(amount(), 0);
}
