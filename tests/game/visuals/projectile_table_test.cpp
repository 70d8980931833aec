/*
 * Builds a projectile from each entry of the projectile table and checks how JSON descriptions are
 * parsed. Parsed details are kept in a static cache under their "hash", so a second text with the
 * same hash yields the details of the first until the cache is cleared.
 */
#include "game/visuals/projectiles/projectile_table.h"

#include "game/visuals/projectiles/pd_generic_projectile.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

class Projectiles : public BattleWorld
{
};

TEST_F(Projectiles, EachNameMakesOne)
{
    for (const auto& [name, make] : ProjectileTable::All())
        EXPECT_TRUE(make()) << name.Text();
    EXPECT_FALSE(ProjectileTable::Find("no_such_projectile"_sym));
}

TEST_F(Projectiles, DescriptionsAreSharedByTheirHash)
{
    const auto graphicOf = [](std::string_view details) {
        return PD_GenericProjectile::GetParsedDetails(*Json::Parse(details)).ProjectileGraphicId;
    };
    EXPECT_EQ(graphicOf(R"({"hash": "a", "projectile_graphic_id": 20301})"), 20301);
    EXPECT_EQ(graphicOf(R"({"hash": "a", "projectile_graphic_id": 20302})"), 20301);
    // Without a hash the id in the text has no effect.
    EXPECT_EQ(graphicOf(R"({"projectile_graphic_id": 20302})"), -1);
    PD_GenericProjectile::ClearDetailsCache();
    EXPECT_EQ(graphicOf(R"({"hash": "a", "projectile_graphic_id": 20302})"), 20302);
}

TEST_F(Projectiles, TintsOfATrailStandAtTheirPlaces)
{
    const auto& details = PD_GenericProjectile::GetParsedDetails(*Json::Parse(
        R"({"hash": "b", "trail": {"tint_lerp": [[1, 0, 0], [0, 0, 1]], "scale_lerp": {"0.5": [2, 3]}}})"));
    // Two tints in a plain list take the places 0 and 1.
    EXPECT_EQ(details.Trail.Tint.Get(0), (base::Color{1, 0, 0, 1}));
    EXPECT_EQ(details.Trail.Tint.Get(1), (base::Color{0, 0, 1, 1}));
    // A lone key at 0.5 also gives the value at 0.
    EXPECT_EQ(details.Trail.Scale.Get(0), (base::Vector2{2, 3}));
}
