/*
 * Covers a hero with an inner circle of party members, one of whom is her partner, and her way to
 * a second form. The circle is a list of hero ids kept with the party: one fixture lets it be
 * drawn, the other presets it so that the partner is known. The crown effect gathers progress from
 * kills, level and ultimates until she changes form, and the fool effect then looks at that form
 * and at the partner's place. Most steps are driven by killing monsters, emptying slots or firing
 * party events.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/drusemara/drusemara_dispose_of_the_fool_handler.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/effects/heroes/drusemara/drusemara_search_for_the_crown_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// Marta plays her part; Ivo is her partner.
struct Drusemara : HeroArena {
    // The order of the ids matters: the first, 1002, becomes the partner, and the keys with a
    // number count along this list.
    Drusemara()
        : HeroArena("drusemara",
              {.heroes = {{1001, 4}, {1002}, {1003}},
                  .watched = true,
                  .party = R"({"adventure_specific_data": {"drusemara_inner_circle_hero_ids": [1002, 1003, 104]}})"})
    {
    }

    struct Counter : base::Object {
        std::int32_t count = 0;
        void Count() { ++count; }
    };
};
struct DrusemarasParty : HeroArena {
    // Presets no circle, so the party has to draw one.
    DrusemarasParty() : HeroArena("drusemara") { }
};

}

TEST_F(DrusemarasParty, DrawsAnInnerCircle)
{
    std::vector<std::int32_t> circle = Party().ObjectiveHandler().InnerCircleHeroIds();
    ASSERT_EQ(circle.size(), 3u);
    EXPECT_EQ(circle.back(), 104) << "there are only two of other seats";
    // The two other members may come in either order, so the list is sorted before it is compared,
    // after 104 has been checked to be last.
    std::ranges::sort(circle);
    EXPECT_EQ(circle, (std::vector<std::int32_t>{104, 1002, 1003}));
}

TEST_F(Drusemara, HasAPartner)
{
    using H = DrusemaraInnerCircleHandler;
    // The number in the key counts from zero, so 1 gives the second id, 1003. A number past the
    // end, a suffix that is no number and an unrelated key all give null.
    EXPECT_EQ(H::GetInnerCircleHeroByGameInstanceAndKey(Party(), "drusemara_inner_circle_1"_sym), &GetHero(1003));
    for (const Symbol key : {"drusemara_inner_circle_3"_sym, "drusemara_inner_circle_x"_sym, "other"_sym})
        EXPECT_FALSE(H::GetInnerCircleHeroByGameInstanceAndKey(Party(), key));
    // There is no partner until the circle effect is granted, though the list of ids is already
    // there.
    EXPECT_EQ(H::GetInnerCircleHeroId(hero), -1);
    Hero& partner = GetHero(1002);
    const Ref<Effect> circle = Grant(92450);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<H>(&hero);
    EXPECT_EQ(H::GetInnerCircleHeroId(hero), 1002);
    EXPECT_EQ(handler.GetCustomSpecHintString(), "Ivo");
    EXPECT_EQ(handler.GetTargetCount(false), 2);
    EXPECT_TRUE(partner.HasTag("darklords_friend"_sym));
    EXPECT_EQ(partner.OverlayGraphics().size(), 1u);
    // The effect's own definition takes on the partner's portrait, so its graphic depends on who
    // was drawn.
    EXPECT_EQ(circle->Def().GraphicId, partner.Def().PortraitGraphic);
    circle->UnApplyDestroy();
    EXPECT_FALSE(partner.HasTag("darklords_friend"_sym));
    EXPECT_TRUE(partner.OverlayGraphics().empty());
}

TEST_F(Drusemara, CalculatesOnceForAllChanges)
{
    const Ref<Effect> puppet = Grant(92451);
    const EffectKey& buff = *hero.EffectKeys()
                                 .GetEffectsByKey("hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents)
                                 .FirstOrDefault();
    EXPECT_EQ(buff.GetDefaultComputedAmount(), 15);
    // Lets the calculation started by the grant finish, so that the counter hears only of later
    // ones.
    Run(0.2);
    const auto counter = New<Counter>();
    buff.ParentEffectKeyHandler().OnAbilityEffectAmountUpdated.Add(Bind<&Counter::Count>(counter.Get()));
    for (const std::int32_t id : {1001, 1002, 1003})
        Party().Events().FireHeroSlotChanged(GetHero(id), nullptr, GetHero(id).Slot());
    // Three slot changes in a row start no calculation on the spot; within 0.3 seconds they lead
    // to a single one.
    EXPECT_EQ(counter->count, 0);
    Run(0.3);
    EXPECT_EQ(counter->count, 1);
    puppet->UnApplyDestroy();
}

TEST_F(Drusemara, BecomesADarklord)
{
    using Crown = DrusemaraSearchForTheCrownHandler;
    using Fool = DrusemaraDisposeOfTheFoolHandler;
    const std::int32_t usual = hero.HeroGraphic(), attack = hero.BaseAttack()->ID;
    const Ref<Effect> circle = Grant(92450), fool = Grant(92454);
    Ref<Effect> crown = Grant(92453);
    const auto kill = [this] { Come({1200, 500}, 1).KillMonster({.ForceKillNow = true}); };
    // The overlay's sequence shows how many of the crown's conditions are met: 1 after the kills,
    // 2 after the level.
    const auto met = [this] { return hero.OverlayGraphics().front()->Properties.Sequence; };
    kill();
    EXPECT_EQ(Crown::GetEnemiesProg(&hero), " (1/2)");
    // The slot is held by reference because it is emptied and later filled again with the same
    // partner.
    FormationSlot& place = *GetHero(1002).Slot();
    Hero& partner = GetHero(1002);
    place.Init(nullptr);
    kill();
    EXPECT_EQ(Crown::GetEnemiesProg(&hero), " (1/2)") << "her partner isn't there";
    place.Init(&partner);
    // The kill without the partner didn't count, so this one is the second of two.
    kill();
    EXPECT_EQ(Crown::GetEnemiesProg(&hero), " (Complete)");
    EXPECT_EQ(met(), 1);
    Party().Events().FireHeroLevelChanged(hero, 5);
    EXPECT_EQ(met(), 2);
    EXPECT_EQ(Fool::GetDarklordFormState(&hero), "No");
    Come({1200, 500});
    // The ultimate meets the last condition, and within these 12 seconds she takes the new graphic
    // and base attack.
    Strike(3002, 12);
    EXPECT_EQ(Crown::GetUltsProg(&hero), " (Complete)");
    EXPECT_EQ(hero.HeroGraphic(), 15571);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_EQ(UserData::Instance().StatHandler().DrusemaraForVendraskel, 1);
    // The three answers joined are form yes, partner in the formation yes, buff no. The buff needs
    // both the form and the partner's absence, so emptying his slot turns it on, and losing the
    // form turns it off again.
    EXPECT_EQ(Fool::GetDarklordFormState(&hero) + Fool::GetInnerCircleInFormationState(&hero)
            + Fool::GetBuffEnabledState(&hero),
        "YesYesNo");
    place.Init(nullptr);
    EXPECT_EQ(Fool::GetBuffEnabledState(&hero), "Yes");
    crown->UnApplyDestroy();
    EXPECT_EQ(Fool::GetBuffEnabledState(&hero), "No");
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_EQ(hero.BaseAttack()->ID, attack);
    // Her level is set before the crown is granted again. The kills and ultimates gathered earlier
    // still count, so she changes without a further strike.
    hero.SetLevel(5);
    crown = Grant(92453);
    EXPECT_EQ(hero.HeroGraphic(), 15571) << "at once";
    // The second change into the form doesn't add to the stat.
    EXPECT_EQ(UserData::Instance().StatHandler().DrusemaraForVendraskel, 1);
    for (const Ref<Effect>& effect : {crown, fool, circle})
        effect->UnApplyDestroy();
}

TEST_F(Drusemara, GainsKillsWhileNobodyPlays)
{
    const Ref<Effect> circle = Grant(92450), crown = Grant(92453);
    auto& handler = *ActiveEffectKeyHandler::GetHandler<DrusemaraSearchForTheCrownHandler>(&hero);
    const std::int32_t& kills = Party().StatHandler().DrusemaraSearchForTheCrownNumEnemies;
    handler.CatchUp({.Campaign = Party().Controller()->ActiveCampaign(), .IdleSeconds = 11});
    // The count runs on past the 2 kills that the crown asks for.
    EXPECT_EQ(kills, 4);
    crown->UnApplyDestroy();
    circle->UnApplyDestroy();
}

TEST_F(Drusemara, PinsAndStrikesAll)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const std::int32_t usual = hero.HeroGraphic();
        // The near monster starts 30 to the left of this line and must end more than 200 to its
        // right, so it is pushed by over 230.
        const float line = Party().Controller()->GetFormation().FormationBounds().Right() + 25;
        Monster &near = Come({line - 30, 500}), &far = Come({line + 900, 500});
        Strike(92455, 1.5);
        EXPECT_GT(near.X(), line + 200);
        EXPECT_TRUE(near.Stunned() && far.Stunned());
        EXPECT_EQ(hero.HeroGraphic(), 15571);
        EXPECT_TRUE(GetArea().GetParalaxBackground().Paused());
        // At 1.5 seconds the monsters are pushed and stunned but unhurt; the damage comes in the
        // next 1.5 seconds, once for each.
        EXPECT_EQ(near.Health(), 1e9);
        Run(1.5);
        for (Monster* const monster : {&near, &far}) {
            EXPECT_EQ(1e9 - monster->Health(), Damage(92455));
            EXPECT_TRUE(monster->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
        }
        Run(6);
        EXPECT_FALSE(hero.Attacking() || GetArea().GetParalaxBackground().Paused());
        EXPECT_EQ(hero.HeroGraphic(), usual);
        // Her graphic must end exactly where it belongs, whatever the attack did with it.
        EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
        // Clears the field so that the second pass meets only its own two monsters.
        GetArea().KillAllMonsters();
    }
}
