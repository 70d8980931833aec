/*
 * Checks two abilities of the hero "zolgrath": a buff that counts help given to a neighbour in the
 * formation and shows a number on his slot, and a state that follows his attack and wears off.
 * Results are read from effect keys, the overlay, the user's statistics and the hero.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/number_overlay.h"
#include "game/battle/heroes/overlay.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zolgrath : HeroArena {
    Zolgrath() : HeroArena("zolgrath") { }
};

}

TEST_F(Zolgrath, IsDrawnToPower)
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    const Ref<Effect> ability = Grant(91290);
    const EffectKeyHandler& buff = *ability->GetEffectKeyAtIndex(1);
    EXPECT_EQ(buff.Amount(), 40);
    EXPECT_EQ(buff.GetStackCount(), 0);
    // The graphic's name alone is enough to find the overlay on his slot.
    OverlayDef look;
    look.ManualGraphic = "zolgrath_drawn_to_power";
    const Overlay* const overlay = Place().GetOverlay(look);
    EXPECT_TRUE(overlay && dynamic_cast<const NumberOverlay*>(&overlay->Graphic()));
    const std::vector<FormationSlot*> neighbors = Place().Neighbors();
    const auto friendly = std::ranges::find_if(neighbors, [](const FormationSlot* slot) { return slot->GetHero(); });
    ASSERT_NE(friendly, neighbors.end());
    const Ref<Effect> help = Grant(*(*friendly)->GetHero(), 91292);
    EXPECT_EQ(buff.GetStackCount(), 1);
    help->UnApplyDestroy();
    EXPECT_EQ(buff.GetStackCount(), 0);
    // The statistic still holds the one stack reached, though the buff is back at 0.
    EXPECT_EQ(stats.ZolgrathChaoticConclusion, 1);
    ability->UnApplyDestroy();
}

TEST_F(Zolgrath, HisSwordBurnsAfterTheUltimate)
{
    const auto isLit = [this] { return hero.CheckHasEffect("strength"_sym, false) && hero.HeroGraphic() == 20012; };
    const Ref<Effect> ability = Grant(91291);
    Come({900, 450});
    Strike(91290, 1);
    EXPECT_TRUE(hero.Attacking());
    EXPECT_FALSE(isLit());
    while (hero.Attacking())
        Run(0.1);
    EXPECT_TRUE(isLit());
    // Counted from the end of the attack, the state must end between 4.5 and 5.5 seconds.
    Run(4.5);
    EXPECT_TRUE(isLit());
    Run(1);
    EXPECT_FALSE(isLit());
    ability->UnApplyDestroy();
}
