/*
 * Checks a count of slain beasts that outlasts the ability, and a lesson given to monsters that
 * decides whom the ultimate attack strikes. In a watched party the count reaches the account's
 * statistics during play. In an unwatched one it is kept aside under the party's id until it is
 * either saved or forgotten, which is why one test runs without a watcher.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// The account starts with 7 threats, so a count that was carried over can be told from one that
// began at zero.
struct Vassilora : HeroArena {
    explicit Vassilora(bool watched = true)
        : HeroArena("vassilora",
              {.heroes = {{1001, 5}, {1002}, {1003}},
                  .watched = watched,
                  .account = R"({"stats": {"resets": 0, "forced_tutorial_done": 1, "vassilora_threat_tracking": 7}})"})
    {
    }
    static std::int32_t Saved() { return UserData::Instance().StatHandler().VassiloraThreatTracking; }
};

struct UnseenVassilora : Vassilora {
    UnseenVassilora() : Vassilora(false) { }
};

}

TEST_F(Vassilora, CountsBeasts)
{
    const Ref<Effect> effect = Grant(90911);
    const auto threats = [&] { return static_cast<int>(effect->GetEffectKeyAtIndex(1)->GetStackCount()); };
    const auto kill = [this] { Come({900, 500}).KillMonster({.ForceKillNow = true}); };
    EXPECT_EQ(threats(), 7);
    kill();
    EXPECT_EQ(threats(), 8);
    // With her slot emptied she is on the bench, and the kill must not count.
    Place().Init(nullptr);
    kill();
    EXPECT_EQ(threats(), 8) << "on the bench";
    EXPECT_EQ(Saved(), 8);
    Place().Init(&hero);
    effect->UnApplyDestroy();
    EXPECT_EQ(Saved(), 8) << "for the next time";
    const Ref<Effect> next = Grant(90911);
    EXPECT_EQ(next->GetEffectKeyAtIndex(1)->GetStackCount(), 8);
    next->UnApplyDestroy();
}

TEST_F(Vassilora, TeachesMonstersAndAimsAtTheBestTaught)
{
    const Ref<Effect> effect = Grant(90912);
    const auto has = [](Monster& monster, Symbol key) {
        return monster.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
    };
    Monster& first = Come({700, 500});
    Monster& second = Come({900, 500});
    EXPECT_FALSE(has(first, "monster_speed_reduce"_sym));
    EXPECT_TRUE(has(second, "monster_speed_reduce"_sym));
    // Just the second monster was taught, so the strike has to pick it and leave the first alone.
    Strike(90913, 1.5);
    EXPECT_FALSE(has(first, "increase_monster_damage_taken"_sym));
    EXPECT_TRUE(has(second, "increase_monster_damage_taken"_sym)) << "struck";
    EXPECT_EQ(UserData::Instance().StatHandler().VassiloraMasterTracker, 1);
    effect->UnApplyDestroy();
}

TEST_F(UnseenVassilora, ForgetsBeastsOfALostRun)
{
    const std::int32_t party = Party().GameInstanceId();
    const auto threatsAfterAKill = [this] {
        const Ref<Effect> effect = Grant(90911);
        Come({900, 500}).KillMonster({.ForceKillNow = true});
        // The count is read before the effect that holds it is destroyed.
        const auto threats = effect->GetEffectKeyAtIndex(1)->GetStackCount();
        effect->UnApplyDestroy();
        return threats;
    };
    EXPECT_EQ(threatsAfterAKill(), 8);
    // The second kill builds on the first, though the ability was removed in between, while the
    // account still says 7. Forgetting leads back to 7 + 1 = 8, and only saving writes that 8.
    EXPECT_EQ(threatsAfterAKill(), 9);
    EXPECT_EQ(Saved(), 7);
    StacksDataBinderHandler::ForgetBGStacksOfGameInstance(party);
    EXPECT_EQ(threatsAfterAKill(), 8);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(party);
    EXPECT_EQ(Saved(), 8);
}
