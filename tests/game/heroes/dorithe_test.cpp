/*
 * Tests a dash that damages monsters near its path and two effects that strengthen the hero. One
 * effect looks at what lies on her enemies when she attacks, so those tests put an effect on a
 * monster first and then let a strike play out. The other keeps a count fed by party events, which
 * are fired here directly.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/dorithe/dorithe_channel_divinity_controller_hander.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Dorithe : HeroArena {
    Dorithe() : HeroArena("dorithe") { }
    void Debuff(Monster& monster, std::int32_t id)
    {
        // The hero is passed along with the monster, so the effect on it is hers.
        const auto effect
            = New<Effect>(Party().Controller(), &hero, OstvarsGameDataSet::Instance().GetEffectDefByID(id), &monster);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    void StrikeToTheEnd()
    {
        // Stops within a tenth of a second after the attack ends, so that a buff started by it can
        // be read before it has run down.
        Strike(90924, 0.1);
        while (hero.Attacking())
            Run(0.1);
    }
};

}

TEST_F(Dorithe, DashStrikesAllNearTheWay)
{
    Monster& first = Come({700, Place().SlotBasePosition().y});
    // All three differ only in their distance from her row: 50 off is still hit, 250 off is not.
    Monster& behind = Come({1500, Place().SlotBasePosition().y + 50});
    Monster& aside = Come({1500, Place().SlotBasePosition().y + 250});
    Strike(90924, 5);
    EXPECT_EQ(1e9 - first.Health(), Damage(90924));
    EXPECT_EQ(1e9 - behind.Health(), Damage(90924));
    EXPECT_EQ(aside.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking());
}

TEST_F(Dorithe, AttacksStrengthenHer)
{
    const Ref<Effect> effect = Grant(90920);
    const auto has = [&](int index) { return effect->GetEffectKeyAtIndex(index)->IsApplied(); };
    Debuff(Come({700, 500}), 90922);
    StrikeToTheEnd();
    EXPECT_TRUE(has(1));
    EXPECT_FALSE(has(2)) << "that effect doesn't count";
    // The two seconds haven't begun to run when they are read, and the three that follow outlast
    // them.
    EXPECT_EQ(DoritheChannelDivinityControllerHander::GetBuffTimeRemaining(&hero), 2);
    Run(3);
    EXPECT_FALSE(has(1));
    effect->UnApplyDestroy();
}

TEST_F(Dorithe, EffectsOnHerEnemiesStrengthenHerMore)
{
    const Ref<Effect> effect = Grant(90920);
    // With 90923 on the monster key 2 is applied, which 90922 did not bring about.
    Debuff(Come({700, 500}), 90923);
    StrikeToTheEnd();
    EXPECT_TRUE(effect->GetEffectKeyAtIndex(2)->IsApplied());
    effect->UnApplyDestroy();
    EXPECT_FALSE(effect->GetEffectKeyAtIndex(2)->IsApplied());
}

TEST_F(Dorithe, RemembersTheMostAttackers)
{
    const Ref<Effect> effect = Grant(90921);
    const auto stacks = [&] { return static_cast<int>(effect->GetEffectKeyAtIndex(1)->GetStackCount()); };
    const auto attack = [this](int count) {
        Party().Events().FireNumAttackersChanged(&hero, Place(), count, AttackingMonsterChangeType{});
    };
    // The later, smaller count must not lower the stacks.
    attack(3);
    attack(1);
    EXPECT_EQ(stacks(), 3);
    Come({900, 500}).SetBossPowerBoostStacks(2);
    Party().Events().FirePowerBoostHappened();
    Run(0.1);
    // The 3 attackers remembered and the boss's 2 boost stacks make 5.
    EXPECT_EQ(stacks(), 5);
    effect->UnApplyDestroy();
}
