/*
 * Tests a spyglass that marks a favored foe when the party enters a new area. The mark and its
 * damage bonus are effect keys of the area, not of the hero, so the tests look them up there. The
 * main scenario goes from granting to a new area, to undoing, and then to progress made while the
 * player was away; it runs watched and unwatched. Another test checks that looking out interrupts
 * an attack in progress.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/wexo/wexo_starfarers_spyglass_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Wexo : HeroArena {
    explicit Wexo(bool watched = true) : HeroArena("wexo", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void GoTo(std::int32_t level)
    {
        // Completion is reported before the move, in the order in which a real change of area
        // would happen.
        Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
        Party().Controller()->SetActiveAreaByID(level, true);
        Run(6);
        // A failed ASSERT leaves this function alone; the caller goes on with its next step.
        ASSERT_EQ(GetArea().GetAreaLevel()->Level(), level);
    }
    const EffectKey* Favored() const
    {
        return GetArea()
            .EffectKeys()
            .GetEffectsByKey("favored_foe"_sym, ParentMode::DontIncludeParents)
            .FirstOrDefault();
    }
    void Spot()
    {
        Ref<Effect> spyglass = Grant(93240);
        // A reference, so the later comparison sees the value as it is after the change of area.
        const std::int32_t& seen = UserData::Instance().StatHandler().WexoNumStarfarersSpyglassTypes;
        // Granting the effect is not enough: a foe is marked on arrival in an area.
        EXPECT_FALSE(Favored());
        GoTo(2);
        ASSERT_TRUE(Favored());
        EXPECT_EQ(seen, 1);
        const EffectKey* const damage
            = GetArea()
                  .EffectKeys()
                  .GetEffectsByKey("monster_with_tag_more_damage"_sym, ParentMode::DontIncludeParents)
                  .FirstOrDefault();
        ASSERT_TRUE(damage);
        EXPECT_EQ(damage->GetBaseAmount(), 50);
        EXPECT_TRUE(WexoStarfarersSpyglassHandler::GetDescription(&hero).starts_with("Wexo has spotted: "));
        spyglass->UnApplyDestroy();
        EXPECT_FALSE(Favored());

        spyglass = Grant(93240);
        EXPECT_FALSE(Favored());
        // Fetched anew, as the handler belongs to the effect that was just granted; it isn't used
        // once that effect is undone.
        auto* const handler = ActiveEffectKeyHandler::GetHandler<WexoStarfarersSpyglassHandler>(&hero);
        handler->CatchUp({Party().GetActiveCampaignData(), 2, 4, 0, 0});
        spyglass->UnApplyDestroy();
        // What was found during the catch-up has to outlast the effect, so the mark appears as
        // soon as the ability is granted again, without another change of area.
        spyglass = Grant(93240);
        EXPECT_TRUE(Favored()) << "found while he was away";
        spyglass->UnApplyDestroy();
    }
};

struct UnseenWexo : Wexo {
    UnseenWexo() : Wexo(false) { }
};

}

TEST_F(Wexo, SpotsATypeInEachNewArea)
{
    Spot();
}

TEST_F(Wexo, EndsHisAttackToLookOut)
{
    const Ref<Effect> spyglass = Grant(93240);
    Monster& last = Come({1000, 500});
    // Starts the attack directly, so that it is surely under way when the area is completed.
    Place().HeroGraphic().Attack(hero, *hero.OwnAttack(3001), true);
    last.KillMonster({.ForceKillNow = true});
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    Party().Controller()->SetActiveAreaByID(2, true);
    Run(0.5);
    // Half a second is still within the transition, so the attack was ended by the looking out and
    // not by the arrival.
    EXPECT_TRUE(Party().Controller()->Transitioning());
    EXPECT_FALSE(hero.Attacking());
    spyglass->UnApplyDestroy();
}

TEST_F(UnseenWexo, SpotsATypeInEachNewArea)
{
    Spot();
}
