/*
 * Checks a luck effect that marks monsters when blessed heroes hit them, and the statistic of
 * areas finished with everybody blessed. The fixture blesses its three heroes before each
 * parameterized test and takes the blessings off afterwards. HitBy fires the events of a blow in
 * any hero's name, and Amount reads the resulting key from the monster. The area test starts from
 * BattleParty instead and builds its own, larger party.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/overlay.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/luck_of_hobvessa_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/files/files.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Lindrow : HeroArena, testing::WithParamInterface<bool> {
    // The hero stands under the id 63 and not under the arena's usual 1001, so the id is also
    // passed as the last argument.
    Lindrow() : HeroArena("lindrow", {.heroes = {{63, 5}, {1002}, {1003}}, .watched = GetParam()}, 63)
    {
        for (const std::int32_t id : {63, 1002, 1003})
            blessings.push_back(Grant(GetHero(id), 92201));
    }
    ~Lindrow() override
    {
        for (const Ref<Effect>& blessing : blessings)
            blessing->UnApplyDestroy();
    }
    // The instance is the fixture hero's own, while the events name the hero with this id. No
    // damage is dealt, so even a monster with 5 life survives.
    void HitBy(std::int32_t id, Monster& monster)
    {
        HeroAttackInstance& blow = BeginAttack();
        Party().Events().FireAttemptingMonsterHit(GetHero(id), monster, blow, 1);
        Party().Events().FireHeroAttackEnded(GetHero(id), blow);
        blow.FinishedUse();
    }
    static double Amount(Monster& monster, Symbol key) // 0 without it
    {
        // Only the first key of that name is read, so a total spread over several keys would not
        // show here.
        const EffectKey* const found
            = monster.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault();
        return found ? static_cast<double>(found->GetDefaultComputedAmount()) : 0;
    }
    static double Opportunity(Monster& monster) { return Amount(monster, "increase_monster_damage"_sym); }

    std::vector<Ref<Effect>> blessings;
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Lindrow, testing::Bool());

}

TEST_P(Lindrow, LuckGrowsWithTheHeroesWhoGiveIt)
{
    const Ref<Effect> none = Grant(GetHero(1002), 92200), luck = Grant(92200);
    EXPECT_FALSE(ActiveEffectKeyHandler::GetHandler<LuckOfHobvessaHandler>(&GetHero(1002))) << "only Lindrow has it";
    none->UnApplyDestroy();
    Monster &monster = Come({1200, 500}), &weak = Come({1300, 500}, 5);
    HitBy(63, monster);
    EXPECT_NEAR(Opportunity(monster), 100, 1e-9);
    Run(10);
    // The second hit by 1002 adds nothing. The amount fits a doubling share for each different
    // hero: 100 + 200 + 400 = 700.
    HitBy(1002, monster);
    HitBy(1002, monster);
    HitBy(1003, monster);
    EXPECT_NEAR(Opportunity(monster), 700, 1e-9);
    if (GetParam()) {
        OverlayDef look;
        look.GraphicID = 7959;
        const Overlay* const shown = monster.GetOverlay(look, false);
        ASSERT_TRUE(shown);
        monster.UpdateOverlayCounts(); // as other abilities do
        EXPECT_EQ(shown->Graphic().CurrentFrame(), 2) << "three heroes";
    }
    const Ref<Effect> upgrade = Apply(hero, Json("lhb_opportunity_inc_post_stack,50"));
    // Hero 63 hit 16 seconds ago and the others 6, so two shares remain. They make 100 + 200 =
    // 300, and the upgrade's 50% lifts that to 450.
    Run(6);
    EXPECT_NEAR(Opportunity(monster), 450, 1e-9) << "the first has run out";
    HitBy(63, weak);
    EXPECT_GT(Opportunity(weak), 0);
    luck->UnApplyDestroy();
    // Without the luck effect a third hero no longer counts, else the amount would rise again.
    HitBy(63, monster);
    EXPECT_NEAR(Opportunity(monster), 450, 1e-9) << "lasts on, but doesn't grow";
    weak.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(Opportunity(weak), 0);
    Run(10);
    EXPECT_EQ(Opportunity(monster), 0);
    upgrade->UnApplyDestroy();
}

TEST_P(Lindrow, UltimateGivesAll)
{
    const Ref<Effect> luck = Grant(92200);
    Monster& monster = Come({1200, 500});
    Strike(92202, 3);
    // No hero has hit the monster through HitBy, so all four keys come from the ultimate. The
    // amounts are those that the description names in TellsOfItsLuck.
    for (const auto& [key, amount] :
        {std::pair("increase_monster_gold"_sym, 10.), {"reduce_attack_cooldown_when_hit"_sym, 0.1},
            {"increase_monster_damage"_sym, 100.}, {"monster_chance_stunned_when_hit"_sym, 2.}})
        EXPECT_NEAR(Amount(monster, key), amount, 1e-9) << key.Text();
    luck->UnApplyDestroy();
}

TEST_F(BattleParty, LindrowCountsAreasWhereAllAreBlessed)
{
    UseDemoContent();
    Define(platform::ReadFile("tests/game/heroes/lindrow.json").value());
    Start start = TenHeroes(40, 3);
    // Copies the record of the first hero under the id 63 and puts that id into the party. The
    // definition has to exist before Begin, which starts the party with it.
    Json record = *FindDefinition("hero_defines"_sym, start.heroes.front().id);
    record.Set("id"_sym, 63);
    Json tables;
    tables.Set("hero_defines"_sym, Json::List{record});
    Define(tables.Write());
    start.heroes.front().id = 63;
    start.watched = true;
    Begin(start);
    const auto grant = [this](std::int32_t to, std::int32_t effect) {
        return Apply(GetHero(to), *OstvarsGameDataSet::Instance().GetEffectDefByID(effect));
    };
    std::vector<Ref<Effect>> effects{grant(63, 92200)};
    const std::int32_t& areas = UserData::Instance().StatHandler().LindrowEveryoneLuckyAreas;
    Area& area = Party().Controller()->GetArea();
    // Each pass blesses one more hero and then finishes an area. The check at the top sees the
    // passes before it, so an area that counted while somebody was still unblessed would fail
    // there. Only the last pass may count.
    for (const Member& member : start.heroes) {
        EXPECT_EQ(areas, 0);
        effects.push_back(grant(member.id, 92201));
        Party().Events().FireAreaCompleted(*area.GetAreaLevel());
    }
    EXPECT_EQ(areas, 1);
    // Adds 12 areas at once to the one counted above, hence 13.
    ActiveEffectKeyHandler::GetHandler<LuckOfHobvessaHandler>(&GetHero(63))
        ->CatchUpAreas(Party().Controller()->ActiveCampaign(), 12);
    EXPECT_EQ(areas, 13);
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_P(Lindrow, TellsOfItsLuck)
{
    const Ref<Effect> luck = Grant(92200);
    const auto* const handler = ActiveEffectKeyHandler::GetHandler<LuckOfHobvessaHandler>(&hero);
    const std::string text = handler->GetEffectDescription(false);
    for (const std::string_view part :
        {"takes 100% more damage", "drops 10% more gold", "reduced by 0.1s per", "has 2% per"})
        EXPECT_NE(text.find(part), text.npos) << text;
    // No upgrade has been applied, and the text must not speak of anything additional.
    EXPECT_EQ(text.find("additional"), text.npos);
    luck->UnApplyDestroy();
}
