/*
 * Checks a hero's scavenging ability and his three weather spells. The scavenging test opens a
 * boss sack, picks up what drops and then feeds component events to the handler, whose description
 * text shows the counts. The spell test is driven by a table of Spell rows: it casts on three
 * monsters spread over the area and checks damage, lasting effect and weather about six seconds
 * after the cast.
 */
#include "base/text.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/defs/battle/area_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// One row of the table: the attack to cast, the key of the effect it must leave on each monster,
// the weather it must bring, and whether the battle is watched. The damage expected is that of the
// attack multiplied by times.
struct Spell {
    std::int32_t attack;
    const char* effect;
    WeatherType weather;
    bool watched;
    int times = 1; // the tornado's effect comes before its damage
};

struct BazzoonInArena : HeroArena {
    BazzoonInArena() : HeroArena("bazzoon") { }
};

struct Bazzoon : HeroArena, testing::WithParamInterface<Spell> {
    Bazzoon() : HeroArena("bazzoon", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam().watched}) { }
};

}

TEST_F(BazzoonInArena, ScavengesComponents)
{
    const Ref<Effect> ability = Grant(92020);
    UserData& user = UserData::Instance();
    const std::int32_t before = user.TikkorHandler().TikkorComponentPieces;
    const auto two = New<ChestLootDetails>(), five = New<ChestLootDetails>(), none = New<ChestLootDetails>();
    two->AddTikkorCraftPieceAmount = 2;
    five->AddTikkorCraftPieceAmount = 5;
    // Three finds of 2, 0 and 5 pieces. The ability adds one for each find that has pieces, so the
    // gain is 2 and not 7; the empty one brings nothing.
    GetArea().OnBossSackOpened(*New<Goober>(), {two, none, five});
    Party().Controller()->GetGooberManager().PickupAllActiveGoobers();
    Run(5);
    EXPECT_EQ(user.TikkorHandler().TikkorComponentPieces, before + 2) << "one for each find";

    // Compares the whole description, so the line breaks and the maximum of 2000 are checked along
    // with both counts.
    const auto counts = [this](std::int32_t thisAdventure, std::int32_t total) {
        EXPECT_EQ(BazzoonComponentScavengerHandler::GetDescription(&hero),
            base::Concat("Components Scavenged This Adventure: ", thisAdventure, "\nComponents Scavenged: ", total,
                "\nTikkor Component Max: 2000"));
    };
    user.EventDispatcher().FireBazzoonComponentsChanged(7, 7, 7);
    // Must leave both counts at 7, although it names a larger total of 30.
    user.EventDispatcher().FireBazzoonComponentsChanged(2, 30, 9); // of another party
    counts(7, 7);
    EXPECT_EQ(user.StatHandler().BazzoonTikkorComponentsCollected, 7);
    // A reset starts the count of the adventure again but keeps the total: the text goes from 7
    // and 7 to 0 and 7, and the next event makes it 1 and 8.
    Party().Events().FireAdventureReset(*Party().ResetHandler().GenerateCurrentResetInfo());
    counts(0, 7);
    user.EventDispatcher().FireBazzoonComponentsChanged(1, 8, 1);
    counts(1, 8);
    ability->UnApplyDestroy();
}

TEST_P(Bazzoon, CastsASpellOnAllMonsters)
{
    const auto& [attack, effect, weather, watched, times] = GetParam();
    std::vector<Monster*> monsters;
    for (const float x : {700.f, 1100.f, 1500.f})
        monsters.push_back(&Come({x, 500}));
    Strike(attack, 1);
    // After the first second the spell has been cast but hasn't hurt anyone yet, so the area can
    // be changed below before the damage arrives.
    for (const Monster* const monster : monsters)
        EXPECT_EQ(monster->Health(), 1e9);
    Run(0.6);
    if (weather != WeatherType::SnowingOnly) // the others go on in the next area
        Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    Run(5.4);
    for (Monster* const monster : monsters) {
        // The rows with 2 expect double damage because the effect placed first already raises the
        // damage that follows it.
        EXPECT_EQ(1e9 - monster->Health(), Damage(attack) * times);
        EXPECT_TRUE(monster->EffectKeys().HasEffect(base::Symbol(effect), ParentMode::DontIncludeParents));
    }
    EXPECT_EQ(Party().Controller()->GetWeatherType(), weather);
    EXPECT_FALSE(hero.Attacking());
}

// Each spell appears twice, watched and unwatched, and the outcome has to be the same.
INSTANTIATE_TEST_SUITE_P(Spells, Bazzoon,
    testing::Values(Spell{92022, "monster_speed_reduce", WeatherType::SnowingOnly, true},
        Spell{92022, "monster_speed_reduce", WeatherType::SnowingOnly, false},
        Spell{92023, "weakness", WeatherType::Fog, true}, Spell{92023, "weakness", WeatherType::Fog, false},
        Spell{92024, "increase_monster_damage", WeatherType::Rain, true, 2},
        Spell{92024, "increase_monster_damage", WeatherType::Rain, false, 2}));
