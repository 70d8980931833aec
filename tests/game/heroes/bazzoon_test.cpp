#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/defs/battle/area_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Spell {
    std::int32_t attack;
    const char* effect;
    WeatherType weather;
    bool watched;
    int times = 1; // the tornado's effect comes before its damage
};

struct Bazzoon : HeroArena, testing::WithParamInterface<Spell> {
    Bazzoon() : HeroArena("bazzoon", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam().watched}) { }
};

}

TEST_P(Bazzoon, CastsASpellOnAllMonsters)
{
    const auto& [attack, effect, weather, watched, times] = GetParam();
    std::vector<Monster*> monsters;
    for (const float x : {700.f, 1100.f, 1500.f})
        monsters.push_back(&Come({x, 500}));
    Strike(attack, 1);
    for (const Monster* const monster : monsters)
        EXPECT_EQ(monster->Health(), 1e9);
    Run(0.6);
    if (weather != WeatherType::SnowingOnly) // the others go on in the next area
        Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    Run(5.4);
    for (Monster* const monster : monsters) {
        EXPECT_EQ(1e9 - monster->Health(), Damage(attack) * times);
        EXPECT_TRUE(monster->EffectKeys().HasEffect(base::Symbol(effect), ParentMode::DontIncludeParents));
    }
    EXPECT_EQ(Party().Controller()->GetWeatherType(), weather);
    EXPECT_FALSE(hero.Attacking());
}

INSTANTIATE_TEST_SUITE_P(Spells, Bazzoon,
    testing::Values(Spell{92022, "monster_speed_reduce", WeatherType::SnowingOnly, true},
        Spell{92022, "monster_speed_reduce", WeatherType::SnowingOnly, false},
        Spell{92023, "weakness", WeatherType::Fog, true}, Spell{92023, "weakness", WeatherType::Fog, false},
        Spell{92024, "increase_monster_damage", WeatherType::Rain, true, 2},
        Spell{92024, "increase_monster_damage", WeatherType::Rain, false, 2}));
