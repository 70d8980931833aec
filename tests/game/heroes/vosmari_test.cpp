/*
 * Tests tentacles that strike monsters and a demon summoned after enough coins have been
 * collected. Both scenarios are fixture functions, run for a watched and an unwatched party with
 * the same expectations. The coin scenario drops real coins, waits for them to be gathered and
 * follows the countdown through the ability's description. One more test checks that the darkening
 * of the field begins fully transparent.
 */
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/heroes/vosmari/vosmari_hordes_person_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vosmari : HeroArena {
    explicit Vosmari(bool watched = true)
        : HeroArena("vosmari", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void SummonTentacles()
    {
        const Monster* const monsters[] = {&Come({900, 450}), &Come({1300, 500})};
        const Quad damage = Damage(93262);
        Strike(93262, 8);
        EXPECT_FALSE(hero.Attacking());
        for (const Monster* const monster : monsters)
            EXPECT_EQ(1e9 - monster->Health(), damage);
    }
    void CollectCoins()
    {
        const Ref<Effect> ability = Grant(93260);
        const auto& handler = *ActiveEffectKeyHandler::GetHandler<VosmariHordesPersonHandler>(&hero);
        const auto drop = [this](std::int32_t count) {
            Party().Controller()->GetGooberManager().AddGoldGoobers(100, {1200, 500}, count);
            Run(25);
        };
        EXPECT_EQ(handler.GetDescription(), "Summoning Demon in: 2 Coins");
        // Two coins meet the need of 2, and the count starts anew, so the text is the same as
        // before; one more coin then leaves 1.
        drop(2);
        EXPECT_EQ(handler.GetDescription(), "Summoning Demon in: 2 Coins");
        drop(1);
        EXPECT_EQ(handler.GetDescription(), "Summoning Demon in: 1 Coin");
        // Lowers the need from 2 to 1. The coin already held covers it, but the demon waits for
        // the next coin to arrive.
        const Ref<Effect> fewer = Grant(93261);
        EXPECT_EQ(handler.GetDescription(), "Summoning Demon in: 0 Coins");
        EXPECT_FALSE(HasBuff());
        Party().Controller()->GetGooberManager().AddGoldGoobers(100, {1200, 500}, 3);
        // Looks every tenth of a second, for up to 25 seconds. The buff lasts less than the 25
        // seconds that drop lets pass, so the helper would miss it.
        for (int i = 0; i < 250 && !HasBuff(); ++i)
            Run(0.1);
        EXPECT_TRUE(HasBuff());
        EXPECT_EQ(handler.GetDescription(), "Summoning Demon in: 1 Coin");
        Run(6);
        EXPECT_FALSE(HasBuff());
        fewer->UnApplyDestroy();
        ability->UnApplyDestroy();
    }
    bool HasBuff() const
    {
        // Asks about all three heroes, so the scenario need not know who received the buff.
        return std::ranges::any_of(std::array{1001, 1002, 1003},
            [this](std::int32_t id) { return GetHero(id).CheckHasEffect("strength"_sym, false); });
    }
};

struct UnseenVosmari : Vosmari {
    UnseenVosmari() : Vosmari(false) { }
};

}

TEST_F(Vosmari, SummonsTentacles)
{
    SummonTentacles();
}

TEST_F(UnseenVosmari, SummonsTentacles)
{
    SummonTentacles();
}

TEST_F(Vosmari, DarkensTheFieldSlowly)
{
    Come({900, 450});
    const engine::Drawable& layer = Party().Controller()->GameScreen().GooberLayer();
    Strike(93262, 0);
    // Stops at the first step in which something is on the layer, since its alpha has to be read
    // before the fading in goes on.
    for (int i = 0; i < 60 && layer.NumChildren() == 0; ++i)
        Run(0.1);
    // Fatal on purpose: front() on an empty list would be undefined.
    ASSERT_GT(layer.NumChildren(), 0);
    EXPECT_EQ(layer.GetAllChildren().front()->Alpha(), 0);
}

TEST_F(Vosmari, CollectsCoinsForTheWeakest)
{
    CollectCoins();
}

TEST_F(UnseenVosmari, CollectsCoinsForTheWeakest)
{
    CollectCoins();
}
