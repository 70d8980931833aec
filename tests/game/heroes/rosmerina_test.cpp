/*
 * Tests a hero who strengthens what reaches her and a friend, counts the abilities that affect
 * her, and has a strike that stuns and slows those nearby. GiveAbility lets hero 1002 be the
 * giver, so the effects come from outside. The source passed with them matters, since upgrades and
 * other effects are strengthened through separate keys. The tests then watch keys on slots, stack
 * counts and overlays as effects come and go.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/number_overlay.h"
#include "game/battle/heroes/overlay.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Rosmerina : HeroArena {
    Rosmerina() : HeroArena("rosmerina") { }

    // An ability of another hero that reaches her and others.
    Ref<Effect> GiveAbility(std::int32_t id, IEffectSource* source)
    {
        Hero& giver = GetHero(1002);
        const auto ability = New<Effect>(
            Party().Controller(), source, OstvarsGameDataSet::Instance().GetEffectDefByID(id), giver.Slot());
        ability->SetOwner(&giver);
        ability->CheckRequirementsAndApply();
        Run(0.2);
        return ability;
    }
    UpgradeDef* Upgrade() const { return OstvarsGameDataSet::Instance().GetUpgradeDefByID(92321); }
};

}

TEST_F(Rosmerina, StrengthensWhatReachesHerAndHerFriends)
{
    FormationSlot &friendly = *GetHero(1003).Slot(), &other = *GetHero(1002).Slot();
    // Looks only at keys placed on the slot itself; with parents included, a key from further up
    // could pass as its own.
    const auto strengthens
        = [](FormationSlot& on, Symbol key) { return on.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents); };
    const Ref<Effect> ability = GiveAbility(92322, Upgrade()), effect = GiveAbility(803, &GetHero(1002));
    const auto onFriend = [&] { return double(ability->BaseEffectKey().GetOutputValueForTarget(GetHero(1003))); };
    EXPECT_EQ(onFriend(), 100);
    const Ref<Effect> socialite = Grant(92320);
    Run(1);
    // The same ability is worth half as much again to the friend, 100 becoming 150.
    EXPECT_EQ(onFriend(), 150);
    for (const Symbol key : {"buff_incoming_upgrade"_sym, "buff_incoming_effect"_sym}) {
        EXPECT_TRUE(strengthens(Place(), key) && strengthens(friendly, key));
        // Slot of hero 1002, the giver, who isn't strengthened.
        EXPECT_FALSE(strengthens(other, key));
    }
    // Once the friend's slot is empty it has to lose the key, while the source of the
    // strengthening remains applied.
    friendly.Init(nullptr);
    Run(1);
    EXPECT_FALSE(strengthens(friendly, "buff_incoming_upgrade"_sym));
    socialite->UnApplyDestroy();
    EXPECT_FALSE(strengthens(Place(), "buff_incoming_upgrade"_sym));
    ability->UnApplyDestroy();
    effect->UnApplyDestroy();
}

TEST_F(Rosmerina, IsTheCenterOfAttention)
{
    // A reference, so the later check sees the current value of the account stat.
    const std::int32_t& record = UserData::Instance().StatHandler().RosmerinaCenterOfAttention;
    const Ref<Effect> first = GiveAbility(92322, Upgrade()), quabrek = Grant(92323);
    const EffectKeyHandler& damage = *quabrek->GetEffectKeyAtIndex(1);
    EXPECT_EQ(damage.Amount(), 100);
    // The ability given beforehand counts as well, so the stacks start at 1.
    EXPECT_EQ(damage.Stacks()->StackCount(), 1);
    OverlayDef look;
    look.ManualGraphic = "rosmerina_quabrek";
    const auto showsNumber = [&] {
        Overlay* const overlay = hero.Slot()->GetOverlay(look);
        return overlay && dynamic_cast<NumberOverlay*>(&overlay->Graphic());
    };
    EXPECT_TRUE(showsNumber());
    // Emptying and refilling the slot must not lose the number overlay.
    Place().Init(nullptr);
    Place().Init(&hero);
    EXPECT_TRUE(showsNumber());
    const Ref<Effect> second = GiveAbility(803, &GetHero(1002));
    EXPECT_EQ(damage.Stacks()->StackCount(), 2);
    // The stack count falls back to 1 at once, while the account record keeps the highest value,
    // 2.
    second->UnApplyDestroy();
    EXPECT_EQ(damage.Stacks()->StackCount(), 1);
    EXPECT_EQ(record, 2);
    quabrek->UnApplyDestroy();
    EXPECT_EQ(damage.Stacks()->StackCount(), 0);
    first->UnApplyDestroy();
}

TEST_F(Rosmerina, StrikesAllAround)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        Monster &first = Come({1000, 500}), &beside = Come({1200, 500}), &far = Come({1500, 500});
        Strike(92324, 0.8);
        EXPECT_TRUE(first.Stunned() && beside.Stunned());
        // At 0.8 the monsters are stunned and the background stands still, but damage comes only
        // in the following second.
        EXPECT_EQ(first.Health(), 1e9);
        EXPECT_TRUE(GetArea().GetParalaxBackground().Paused());
        Run(1);
        for (Monster* const monster : {&first, &beside}) {
            EXPECT_EQ(1e9 - monster->Health(), Damage(92324));
            EXPECT_TRUE(monster->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
        }
        // 1500 is out of reach; 1000 and 1200 are within it.
        EXPECT_EQ(far.Health(), 1e9);
        Run(4);
        // Stun, slowing and the paused background must all be undone, or they would carry over
        // into the next round.
        EXPECT_FALSE(hero.Attacking() || first.Stunned() || GetArea().GetParalaxBackground().Paused());
        EXPECT_FALSE(first.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
        GetArea().KillAllMonsters();
    }
    // The field was cleared by the last round, so without a target the attack has to end early
    // instead of leaving her attacking.
    Strike(92324, 1);
    EXPECT_FALSE(hero.Attacking()) << "there is nobody";
}
