/*
 * Checks a hero who takes on a monster's shape with his ultimate attack, and the stacks and
 * statistics that this leaves behind. The fixture grants six abilities on construction and removes
 * them on destruction; tests reach them by their position in the list. One scenario runs the whole
 * course from attack to return, in a watched and in an unwatched party, while the other tests call
 * the handler directly or change the saved count.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

using Imitation = VarrathonPerfectImitationHandler;

struct Varrathon : HeroArena {
    explicit Varrathon(bool watched = true)
        : HeroArena("varrathon", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
        // The order matters, since Stacks() and the tests use positions: Stacks(3) reads ability
        // 91343.
        for (const std::int32_t id : {91340, 91341, 91342, 91343, 91344, 91345})
            effects.push_back(Grant(id));
    }
    ~Varrathon() override
    {
        // A test may have removed an ability already, in which case this is its second removal.
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }

    std::int32_t Stacks(std::size_t ability) const
    {
        return static_cast<std::int32_t>(effects[ability]->GetEffectKeyAtIndex(1)->GetStackCount());
    }
    bool CountsTarget() const { return effects[1]->GetEffectKeyAtIndex(1)->IsApplied(); }
    void Imitates();

    std::vector<Ref<Effect>> effects;
};

// Another ability, which ends with the party.
struct Raiser : base::Object {
    // Not owned: the ability with these stacks has to outlive the party's end, when End() is
    // called.
    EffectStacks* Stacks;
    void End() const { Stacks->SetBaseMaxStacks(20); }
};

struct VarrathonUnseen : Varrathon {
    VarrathonUnseen() : Varrathon(false) { }
};

}

void Varrathon::Imitates()
{
    Monster& crab = Come({900, 450});
    Strike(91340, 2);
    hero.PauseAttacks(AttacksPausedFlags::Ultimate);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Imitation::GetPerfectImitationTargetName(&hero), "Crab");
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    EXPECT_TRUE(hero.BaseAttacksPaused() && CountsTarget());
    EXPECT_TRUE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));
    // The statistic is a set of bits, and the crab sets bit 1. The ghoul in a later test sets bits
    // 8 and 5.
    EXPECT_EQ(UserData::Instance().StatHandler().VarrathonMonsterMash, 2);
    EXPECT_EQ(Party().StatHandler().VarrathonRepeatedImitationStacks, 1);

    crab.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(Stacks(2), 1);
    EXPECT_EQ(Stacks(4), 0);
    Monster& boss = Come({900, 450}, 1e9, true);
    // Three whole units fit into 3.5, and each brought a stack while the boss stood alone.
    Run(3.5);
    EXPECT_EQ(Stacks(4), 3) << "only a boss is there";
    EXPECT_TRUE(CountsTarget());
    boss.KillMonster({.ForceKillNow = true});
    Run(16);
    EXPECT_FALSE(CountsTarget());

    Run(60);
    LetAttack(1001);
    EXPECT_FALSE(Imitation::IsPerfectImitationActive(&hero) || hero.BaseAttacksPaused());
    EXPECT_EQ(hero.HeroGraphic(), 20001);
    EXPECT_FALSE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));
    EXPECT_EQ(Stacks(2) + Stacks(4), 0);
    // The stacks of this imitation are gone, but the count of imitations stays.
    EXPECT_EQ(Stacks(3), 1);
}

TEST_F(Varrathon, ImitatesAMonster)
{
    Imitates();
}

TEST_F(VarrathonUnseen, ImitatesAMonster)
{
    Imitates();
}

TEST_F(Varrathon, RemembersKinds)
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    const auto ghoul = New<MonsterDef>();
    // The test reads a definition of its own, so that it can change the frames and the name.
    ghoul->ReadData(Definition("monster_defines"_sym, 91340));
    auto& imitation = *ActiveEffectKeyHandler::GetHandler<Imitation>(&hero);
    const std::int32_t idle = hero.AnimationFrames().Idle();
    ghoul->AnimationFrames.SetIdle(6);
    imitation.Imitate(*ghoul);
    EXPECT_EQ(stats.VarrathonMonsterMash, 1 << 8 | 1 << 5);
    EXPECT_EQ(hero.AnimationFrames().Idle(), 6);
    ghoul->Name.clear(); // the imitation must end all the same
    imitation.Imitate(*ghoul);
    EXPECT_EQ(Stacks(3), 2);
    effects.front()->UnApplyDestroy();
    EXPECT_EQ(hero.AnimationFrames().Idle(), idle);
    const Ref<MonsterDef> chosen = imitation.ChooseMonster();
    EXPECT_TRUE(chosen && !chosen->Boss) << "from the adventure";
}

TEST_F(Varrathon, RemembersHowOftenHeImitated)
{
    std::int32_t& saved = Party().StatHandler().VarrathonRepeatedImitationStacks;
    effects[3]->UnApplyDestroy();
    // The count is read when the ability is granted, so it is changed while the ability is off. Of
    // the 30 saved, 20 show under the usual maximum and all 30 once it is 50.
    saved = 30;
    effects[3] = Grant(91343);
    EXPECT_EQ(Stacks(3), 20);
    EffectStacks& stacks = *effects[3]->GetEffectKeyAtIndex(1)->Stacks();
    stacks.SetBaseMaxStacks(50);
    EXPECT_EQ(Stacks(3), 30) << "another ability has raised the maximum";
    const auto raiser = New<Raiser>();
    raiser->Stacks = &stacks;
    Party().Events().GameControllerPreDeactivate.Add(Bind<&Raiser::End>(raiser.Get()));
    Party().Controller()->Clear();
    EXPECT_EQ(Stacks(3), 20) << "and has ended with the party";
    // Lowering the maximum cuts what is shown, and must not overwrite what is saved.
    EXPECT_EQ(saved, 30);
}
