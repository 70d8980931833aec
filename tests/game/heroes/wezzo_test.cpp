/*
 * Plays one hero through a live party and checks the gold he banks, the change of area while he is
 * busy, and the wall he puts up. The fixture starts from an account that already holds a deposit
 * of 7. The tests grant an effect or strike, then fire party events or let time run, and read the
 * result from effect stacks, monsters and account statistics. Stacks start from the deposit, and
 * the deposit is read back once the effect has been removed.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/wezzo/wezzo_offshore_accounting_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Wezzo : HeroArena {
    Wezzo()
        : HeroArena("wezzo",
              {.heroes = {{1001, 5}, {1002}, {1003}},
                  .watched = true,
                  .account = R"({"stats": {"resets": 0, "forced_tutorial_done": 1, "wezzo_deposit": 7}})"})
    {
    }
    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
    int Deposit() const { return UserData::Instance().StatHandler().WezzoDeposit; }
};

}

TEST_F(Wezzo, BanksThePartysGold)
{
    const Ref<Effect> effect = Grant(90851);
    const auto stacks = [&] { return static_cast<int>(effect->GetEffectKeyAtIndex(1)->GetStackCount()); };
    EXPECT_EQ(stacks(), 7);
    // Completing an area empties the party's gold whether or not stacks are gained, so the check
    // for 0 sits in the helper and holds for both outcomes.
    const auto bank = [this](Quad gold) {
        Campaign().SetGold(gold);
        Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
        EXPECT_EQ(Campaign().Gold(), 0);
    };
    bank(3.5e12);
    EXPECT_EQ(stacks(), 7) << "the adventure has just begun, which takes nothing away";
    Campaign().SetHighestAvailableAreaLevel(51);
    // With 51 as the highest area the same sum now counts: 7 + 12 = 19, where 12 is the exponent
    // of 3.5e12.
    bank(3.5e12);
    EXPECT_EQ(stacks(), 19);
    Party().Events().FireDevrinnaUltimateUsed();
    Party().Events().FireDevrinnaUltimateEnded();
    EXPECT_EQ(stacks(), 20);
    Campaign().SetGold(1000);
    ActiveEffectKeyHandler::GetHandler<WezzoOffshoreAccountingHandler>(&hero)->CatchUp({Campaign(), 1, 11, 0, 0});
    EXPECT_EQ(stacks(), 50);
    // A sum this large meets the limit: the stacks go from 50 to 100, which is twice the 50 areas
    // below area 51.
    bank(1e60);
    EXPECT_EQ(stacks(), 100) << "two for each area";
    effect->UnApplyDestroy();
    EXPECT_EQ(Deposit(), 100);
}

TEST_F(Wezzo, CarriesTheGoldOffBeforeTheNextArea)
{
    const Ref<Effect> effect = Grant(90851);
    Monster& last = Come({1000, 500});
    // The attack is begun by hand so that he is busy when the area is completed. The change of
    // area has to end it and still arrive at area 2.
    Place().HeroGraphic().Attack(hero, *hero.OwnAttack(3001), true);
    last.KillMonster({.ForceKillNow = true});
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    Campaign().SetHighestAvailableAreaLevel(2);
    EXPECT_TRUE(Party().Controller()->SetActiveAreaByID(2, true));
    Run(0.5);
    EXPECT_TRUE(Party().Controller()->Transitioning());
    EXPECT_FALSE(hero.Attacking());
    Run(20);
    EXPECT_FALSE(Party().Controller()->Transitioning());
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 2);
    effect->UnApplyDestroy();
}

TEST_F(Wezzo, WallHurtsWhoStandsThere)
{
    Monster& near = Come({950, 500});
    Monster& far = Come({1150, 500});
    Strike(90852, 3);
    EXPECT_EQ(1e9 - near.Health(), Damage(90852) / 2) << "struck before the wall made it stronger";
    EXPECT_EQ(far.Health(), 1e9);
    EXPECT_TRUE(GetArea().GetParalaxBackground().CheckEffectPause());
    near.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(UserData::Instance().StatHandler().WezzoEnemiesKilledWhileWallActive, 1);
    // The background stays paused for as long as the wall stands, so its release shows that the
    // wall is gone.
    Run(13);
    EXPECT_FALSE(GetArea().GetParalaxBackground().CheckEffectPause());
    EXPECT_FALSE(hero.Attacking());
}
