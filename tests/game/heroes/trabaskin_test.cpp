/*
 * Tests a hero who discovers favored foes by their tags and whose scan strikes every target.
 * Discoveries are announced through the party's events and stay in the account when the ability is
 * removed. The scan is checked in a watched and in an unwatched battle with the same shared body.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t scan = 91270;

struct Trabaskin : HeroArena {
    explicit Trabaskin(bool watched = true)
        : HeroArena("trabaskin", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    using Hunter = TrabaskinBountyHunterHandler;
    // The event carries the tags packed into bits, so they are packed with the same packer the
    // favored foes use.
    void Scan(std::initializer_list<Symbol> tags)
    {
        Party().Events().FireTrabaskinFavoredFoeScanned(
            FavoredFoesHandler::TagBitPacker().PackFlags(std::vector<Symbol>(tags)));
    }
    void Scans();
};

// TEST_F builds its fixture without arguments, so the unwatched arena needs a type of its own.
struct TrabaskinUnseen : Trabaskin {
    TrabaskinUnseen() : Trabaskin(false) { }
};

}

TEST_F(Trabaskin, DiscoversHisFavoredFoes)
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    const Monster& crab = Come({900, 450});
    EXPECT_FALSE(crab.IsFavoredFoe());
    Ref<Effect> ability = Grant(91270);
    EXPECT_TRUE(crab.IsFavoredFoe());
    EXPECT_EQ(Hunter::GetDiscoveredFavoredFoes(&hero), "Beast");
    EXPECT_EQ(Hunter::GetUndiscoveredFavoredFoes(&hero), "None");
    Scan({"beast"_sym, "crab"_sym});
    // Beast is known from the start and crab is no foe to be discovered, so nothing is new.
    EXPECT_EQ(stats.GetStatValue("trabaskin_new_targets_aquired"_sym), 0);
    Scan({"undead"_sym, "beast"_sym, "fiend"_sym});
    // Undead and fiend are new; beast is in the list again but isn't counted twice.
    EXPECT_EQ(stats.GetStatValue("trabaskin_new_targets_aquired"_sym), 2);
    ability->UnApplyDestroy();
    EXPECT_FALSE(crab.IsFavoredFoe());
    EXPECT_EQ(Hunter::GetFavoredFoeCount(&hero), 0);

    ability = Grant(91270);
    EXPECT_TRUE(crab.IsFavoredFoe());
    // The fresh effect finds the earlier discoveries again: beast and the two scanned ones. The
    // names are listed alphabetically, not in the order of discovery.
    EXPECT_EQ(Hunter::GetFavoredFoeCount(&hero), 3);
    EXPECT_EQ(Hunter::GetDiscoveredFavoredFoes(&hero), "Beast, Fiend, Undead");
    ability->UnApplyDestroy();
}

void Trabaskin::Scans()
{
    Monster &first = Come({900, 450}), &second = Come({1300, 550});
    Strike(scan, 10);
    EXPECT_FALSE(hero.Attacking());
    for (const Monster* const monster : {&first, &second})
        EXPECT_NEAR(double((1e9 - monster->Health()) / Damage(scan)), 1, 1e-9);
}

TEST_F(Trabaskin, ScansAllTargets)
{
    Scans();
}

TEST_F(TrabaskinUnseen, ScansAllTargets)
{
    Scans();
}
