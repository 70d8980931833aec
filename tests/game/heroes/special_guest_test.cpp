/*
 * Tests how a guest is chosen for a party whose adventure allows only some heroes, and what the
 * guest may do. The choice depends on the heroes the account owns, on the seats, on a random seed
 * and on the guest chosen before, which is kept in the party's stats. Tests therefore claim heroes
 * first, then call GuestOf and, for a fresh choice, set the stored id to 0.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/ds1.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// The adventure allows only 1001. The first seat is his and 1004's, the second 1002's, the third 1003's.
struct SpecialGuest : BattleParty {
    SpecialGuest()
    {
        // The definitions must be in place before Begin, which sets up the party from them.
        Define(platform::ReadFile("tests/game/heroes/special_guest.json").value());
        Define(
            R"({"adventure_defines": [{"id": 9001, "game_changes": [{"type": "only_allow_ostvars", "by_ids": {"ids": [1001]}}]}],
            "hero_defines": [{"id": 1004, "name": "Ada", "seat_id": 1, "base_cost": 10, "base_damage": 10,
                "base_health": 100, "base_attack_id": 3001, "cost_curves": {"1": 1}, "health_curves": {"1": 1}}]})");
        Begin({.heroes = {{1001}}});
    }
    static void Claim(std::int32_t hero) { UserData::Instance().HeroHandler().AddHero(hero); }
    // Leaves the stored guest as it is, so a valid one is kept whatever the seed.
    std::int32_t GuestOf(std::int32_t seed) const
    {
        Party().StatHandler().StaticRandomSeed = seed;
        DS1::InitSpecialGuestValdrunsForGameInstance(Party());
        return Party().StatHandler().DSpec1HeroId;
    }
};

}

TEST_F(SpecialGuest, ComesFromASeatThatIsShutOut)
{
    // The account owns none of the possible guests yet.
    EXPECT_EQ(GuestOf(1), 0);
    EXPECT_EQ(DS1::GetSpecialGuestHeroByGameInstance(Party()), nullptr);
    Claim(1004);
    // Her seat is also that of 1001, who may play, so it is not shut out. She is taken because
    // nobody else is there.
    EXPECT_EQ(GuestOf(1), 1004) << "there is no better seat";
    Claim(1002);
    Claim(1003);
    // Better seats are available now, but a guest who was already chosen is not replaced.
    EXPECT_EQ(GuestOf(2), 1004) << "stays";
    std::int32_t guests[2] = {};
    for (std::int32_t seed = 0; seed < 20; ++seed) {
        Party().StatHandler().DSpec1HeroId = 0;
        const std::int32_t guest = GuestOf(seed);
        // Must stop the test on failure, since the id becomes an index below: 1002 counts in
        // guests[0], 1003 in guests[1].
        ASSERT_TRUE(guest == 1002 || guest == 1003) << guest;
        ++guests[guest - 1002];
    }
    // Twenty seeds must bring both, or the choice would not depend on the seed.
    EXPECT_TRUE(guests[0] > 0 && guests[1] > 0);
    const Ref<Effect> letIn
        = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "force_allow_hero", "hero_ids": [1002]})"));
    for (std::int32_t seed = 0; seed < 20; ++seed) {
        Party().StatHandler().DSpec1HeroId = 0;
        EXPECT_EQ(GuestOf(seed), 1003) << "the other may play anyway";
    }
    letIn->UnApplyDestroy();
    // A stored guest whom the adventure allows anyway is not kept, unlike 1004 above.
    Party().StatHandler().DSpec1HeroId = 1001;
    EXPECT_NE(GuestOf(1), 1001) << "needs no invitation";
}

TEST_F(SpecialGuest, MayPlayWhileTheAbilityLasts)
{
    Claim(1002);
    ASSERT_EQ(GuestOf(1), 1002);
    EffectDef& def = *OstvarsGameDataSet::Instance().GetEffectDefByID(92770);
    const Ref<Effect> ability = Apply(GetHero(1001), def);
    EXPECT_TRUE(Party().HeroHandler().CanPurchaseHero(1002, true));
    // The ability writes the guest's portrait into the shared definition, so undoing it has to put
    // back the 0.
    EXPECT_EQ(def.GraphicId, GetHero(1002).Def().PortraitGraphic);
    EXPECT_EQ(GuestOf(2), 1002);
    // Counted while the ability lasts; afterwards there must be fewer.
    const std::size_t overlays = GetHero(1002).OverlayGraphics().size();
    ability->UnApplyDestroy();
    EXPECT_FALSE(Party().HeroHandler().CanPurchaseHero(1002, true));
    EXPECT_EQ(def.GraphicId, 0);
    EXPECT_LT(GetHero(1002).OverlayGraphics().size(), overlays);
}
