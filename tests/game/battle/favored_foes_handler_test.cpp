/*
 * Checks that a monster carries the favored foe mark as long as at least one hero's effect names a
 * tag it has. Effects are added and removed one by one, and the area's answer is compared with the
 * key on the monster itself.
 */
#include "game/battle/heroes/favored_foes_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// Two keys name crabs: their mark stays until both are gone.
TEST_F(BattleParty, MarksTheFavoredFoesOfItsHeroes)
{
    Define(R"({"effect_defines": [{"id": 1322, "effect_keys": [{"effect_string": "favored_foe_mark"}]}]})");
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    Area& area = Party().Controller()->GetArea();
    // Needs a monster in the area right after Begin, since front() of an empty list is undefined.
    Monster& monster = *area.ActiveMonsters().front();
    // Parents are left out, so only a key held by the monster itself counts.
    const auto marked
        = [&] { return monster.EffectKeys().HasEffect("favored_foe_mark"_sym, ParentMode::DontIncludeParents); };
    const Json beasts = *Json::Parse(R"({"effect_string": "favored_foe", "targets": ["area"], "tag": "beast"})");
    const Json ghosts = *Json::Parse(R"({"effect_string": "favored_foe", "targets": ["area"], "tag": "ghost"})");

    const Ref<Effect> first = Apply(GetHero(1001), beasts), second = Apply(GetHero(1002), beasts);
    const Ref<Effect> third = Apply(GetHero(1002), ghosts);
    EXPECT_TRUE(area.IsMonsterFavoredFoe(monster) && marked());
    // Three effects are active, but the monster is no ghost yet, so only the two for beasts are
    // its sources.
    EXPECT_EQ(area.GetMonsterFavoredFoeSources(monster.Def()).size(), 2u);
    // Ivo's two effects name different tags, beast and ghost, so both are counted.
    EXPECT_EQ(area.GetHeroesFavoredFoeTags(GetHero(1002)).Count(), 2u);
    first->UnApplyDestroy();
    EXPECT_TRUE(marked());
    second->UnApplyDestroy();
    EXPECT_FALSE(area.IsMonsterFavoredFoe(monster) || marked());
    // The ghost effect has been active all along. A tag gained later must bring the mark without a
    // new effect being applied.
    monster.AddDynamicTag("ghost"_sym, area);
    EXPECT_TRUE(marked());
    third->UnApplyDestroy();
}
