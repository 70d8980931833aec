/*
 * Checks areas on the ground that put effects on the monsters inside them, and a bomb that deals
 * its damage after a delay. The fixture stands one paused monster on the very spot where the areas
 * and the bomb are laid. Each test then lets game time pass with Run and reads either the effect
 * keys on that monster or its health.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/ground/ground_effect_area.h"
#include "game/visuals/ground/quomp_trap_bomb.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

class Ground : public BattleParty
{
protected:
    Ground()
    {
        Define(R"({"effect_key_defines": [{"effect_key_id": 90, "key": "ground_test", "param_names": "amount"}]})");
        Begin({});
        monster = &CallMonster(Party(), {.Health = 1000, .At = place});
        monster->Pause(); // stays there
    }

    void Lay(Symbol key, float radius = 200)
    {
        const Ref<EffectDef> effect = EffectDef::GetEffectDefFromString("ground_test,5");
        // As attacks do: nobody else keeps the source.
        GroundEffectArea::Create(*Party().Controller(), New<AttackSource>(), key, place, radius, 2, {effect}, {});
    }
    // A key counts only while its source exists. Lay keeps no reference to its AttackSource, so an
    // area that let it go would show up here as 0.
    std::int32_t Effects() const
    {
        std::int32_t count = 0;
        for (const EffectKey* key :
            monster->EffectKeys().GetEffectsByKey("ground_test"_sym, ParentMode::DontIncludeParents))
            count += key->Source() != nullptr;
        return count;
    }

    const Vector2 place{1400, 550};
    Monster* monster = nullptr;
};

TEST_F(Ground, AreasOfOneKeyDontStack)
{
    Lay("oil"_sym);
    Lay("oil"_sym);
    // The effect is there before any Run, so an area acts as soon as it is laid.
    EXPECT_EQ(Effects(), 1);
    Lay({});
    Lay({});
    // Areas without a key don't replace each other: one from the oil and two from these make 3.
    EXPECT_EQ(Effects(), 3);
    Run(1);
    EXPECT_EQ(Effects(), 3);
    // Now 2.5 seconds have passed, more than the 2 given in Lay.
    Run(1.5);
    EXPECT_EQ(Effects(), 0);
}

TEST_F(Ground, AreasActOnlyOnThoseInside)
{
    Lay({}, 50);
    EXPECT_EQ(Effects(), 1);
    // 60 is beyond the radius of 50, and the effect has to go although the area still lies there.
    monster->SetX(place.x + 60);
    Run(0.6);
    EXPECT_EQ(Effects(), 0);
    monster->SetX(place.x - 20); // the ground scrolls
    Run(0.6);
    EXPECT_EQ(Effects(), 1);
}

// Also for a party that nobody sees.
TEST_F(Ground, BombsHurtWhenTheirFuseHasBurntDown)
{
    QuompTrapBomb::Create(*Party().Controller(), nullptr, place, 100, 1, 300);
    // The fuse is 1 second: nothing at 0.8, then 1000 - 300 = 700 at 1.3, and no second blast
    // later.
    Run(0.8);
    EXPECT_EQ(monster->Health(), Quad(1000));
    Run(0.5);
    EXPECT_EQ(monster->Health(), Quad(700));
    Run(2);
    EXPECT_EQ(monster->Health(), Quad(700));
}
