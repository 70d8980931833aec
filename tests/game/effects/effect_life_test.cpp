/*
 * Checks that effects end once, tell of it once, and leave no keys behind. The smaller tests count
 * calls to OnUnapplied or read the party's time scale around single ends and returns. The long
 * random test combines keys, targets and settings from the tables below, while a Meddler bound to
 * campaign events interferes from inside the callbacks. Meddler and test share one vector of
 * effects, so whatever is about to end for good is taken out of it first.
 */
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;
using engine::Utils::GetRandom;

namespace
{

constexpr const char* keys[] = {"hero_dps_multiplier_mult,50", "health_mult,20", "time_scale,1.1", "heal,5",
    "transfer_dps,50,20", "receive_all_formation_abilities,50", "observance,30", "disable_hero_properties,1"};
constexpr const char* targets[]
    = {"all", "adj", "self", "heroes", "active_campaign", "monsters", "by_tags", "highest_dps", "random", "col"};
// Merged with a key and a target chosen independently of them, so a combination need not make
// sense. It only has to go away completely.
constexpr const char* settings[] = {"{}", R"({"stacks_on_trigger": "on_timer,1", "stack_duration": 2.5})",
    R"({"on_trigger": "on_timer,1", "for_time": 2.5})",
    R"({"on_trigger": "owner_attack", "for_time": 2, "sticks_to_target": false})",
    R"({"on_timer": 1, "for_time": 0.5})", R"({"for_random": 2})", R"({"for_time": 3})",
    R"({"sticks_to_target": true, "for_time": 2})", R"({"split": true})", R"({"remove_on_hero_death": true})",
    R"({"filter_targets": [{"type": "tags", "tags": "female"}]})",
    R"({"amount_tweens": [{"from": 0, "to": 10, "time": 3}], "repeat_tween": true})",
    R"({"amount_updated_listeners": ["slot_changed", "effect_key_changed", "hero_killed"]})",
    R"({"apply_manually": true, "manual_stacking": true, "max_stacks": 3})",
    R"({"stacks_on_trigger": "owner_attack", "stacks_multiply": true,
        "more_triggers": [{"trigger": "on_timer,1", "action": {"type": "reduce", "stacks": 1}}]})",
    R"({"stacks_on_trigger": "on_timer,1", "max_stacks": 3, "reset_on_max_stacks": true,
        "on_max_stacks": [{"add_effect": {"effect_string": "health_mult,5", "for_time": 2}}]})",
    R"({"on_trigger": "monster_killed", "for_time": 2, "time_stack_type": "time_add"})",
    R"({"stacks_on_trigger": "on_timer,1", "stack_across_effects": true, "for_time": 2})"};

// The array's size is deduced, so the tables can grow without a change here. The last index is N -
// 1.
template <std::size_t N>
const char* OneOf(const char* const (&texts)[N])
{
    return texts[GetRandom(0, N)];
}

class EffectLife : public BattleParty
{
protected:
    EffectLife()
    {
        // The definitions have to be in place before the party begins.
        Define(R"({"effect_key_defines": [
            {"effect_key_id": 9, "key": "transfer_dps", "owner": "auto", "param_names": "transfer,buff"},
            {"effect_key_id": 10, "key": "time_scale", "owner": "auto", "param_names": "mult"}]})");
        Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}});
    }
    // One of 1001 to 1003, since the upper bound is excluded.
    Hero& AnyHero() { return GetHero(GetRandom(1001, 1004)); }
    Formation& GetFormation() { return Party().Controller()->GetFormation(); }
};

// Ends and changes effects in the middle of what happens to them and to others.
struct Meddler : base::Object {
    // The random test adds to and removes from this very vector through a reference.
    std::vector<Ref<Effect>> effects;
    std::int32_t depth = 0;

    void Meddle()
    {
        // The actions below can raise the same events that call Meddle, so nesting is cut off at
        // three calls deep. Of the remaining calls about one in eight does something.
        if (depth > 2 || effects.empty() || GetRandom(0, 8) > 0)
            return;
        const base::Scoped deeper(depth, depth + 1);
        // A counted reference keeps the effect alive through whatever the action sets off.
        const Ref<Effect> effect = effects[GetRandom(0, effects.size())];
        switch (GetRandom(0, 5)) {
        case 0:
            effect->UnApplyDestroy();
            break;
        case 1:
            Reapply(*effect);
            break;
        case 2:
            effect->BaseEffectKey().RetargetEffects();
            break;
        case 3:
            effect->BaseEffectKey().ApplyEffect(ApplyReason::New); // as handlers do with keys that are applied manually
            break;
        default:
            effect->BaseEffectKey().SetEffectAmount(GetRandom(1, 90));
        }
    }
    // MayReturn marks this as a pause and not an end, so the effect can be applied again right
    // after it.
    static void Reapply(Effect& effect)
    {
        effect.UnApply(UnapplyReason::MayReturn);
        effect.CheckRequirementsAndApply();
    }
};

}

// The end takes its last key away, which would end it, too.
TEST_F(EffectLife, EndsOnce)
{
    struct Counter : base::Object {
        void Unapplied() { ++times; }
        void End()
        {
            // The member is emptied before the effect ends, so a further key change raised by that
            // end finds nothing to do.
            if (const Ref<Effect> ended = std::exchange(toEnd, nullptr))
                ended->UnApplyDestroy();
        }
        int times = 0;
        Ref<Effect> toEnd;
    };
    const Ref<Counter> counter = New<Counter>();
    const Ref<Effect> effect = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "health_mult,10"})"));
    effect->OnUnapplied.Add(Bind<&Counter::Unapplied>(counter));
    effect->RemoveOnFinish();
    effect->UnApplyDestroy();
    EXPECT_EQ(counter->times, 1);

    // Likewise when a listener ends it while it is being applied.
    const Ref<Effect> next = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "health_mult,10"})"));
    // Taken off before the counter listens, so this pause isn't counted and the application below
    // really starts anew.
    next->UnApply(UnapplyReason::MayReturn);
    next->RemoveOnFinish();
    next->OnUnapplied.Add(Bind<&Counter::Unapplied>(counter));
    base::Subscriptions listen;
    listen(Party().GetActiveCampaignData().EventDispatcher().EffectKeyChanged, Bind<&Counter::End>(counter));
    // Set only now, because End does nothing while it is null. The next key change, which comes
    // from the application below, then ends the effect halfway.
    counter->toEnd = next;
    next->CheckRequirementsAndApply();
    // One from the first effect and one from this one.
    EXPECT_EQ(counter->times, 2);
}

TEST_F(EffectLife, TellsOnceThatItIsUnapplied)
{
    struct Counter : base::Object {
        void Unapplied() { ++times; }
        int times = 0;
    };
    // Eight cases: two reasons, applied or already taken off, and keys that go at once or stick to
    // the target for two seconds.
    for (const UnapplyReason reason : {UnapplyReason::MayReturn, UnapplyReason::Removed})
        for (const bool applied : {true, false})
            for (const char* const settings : {"{}", R"({"sticks_to_target": true, "for_time": 2})"}) {
                const Ref<Counter> counter = New<Counter>();
                Json definition = *Json::Parse(settings);
                definition.Set("effect_string"_sym, "health_mult,10");
                const Ref<Effect> effect = Apply(GetHero(1001), definition);
                effect->RemoveOnFinish();
                // Happens before the counter is added, so the one call expected below must come
                // from the second UnApply even though no application lies between them.
                if (!applied)
                    effect->UnApply(UnapplyReason::MayReturn);
                effect->OnUnapplied.Add(Bind<&Counter::Unapplied>(counter));
                effect->UnApply(reason);
                Run(3); // until its key is gone
                EXPECT_EQ(counter->times, 1) << (reason == UnapplyReason::MayReturn) << applied << settings;
            }
}

TEST_F(EffectLife, ReturnsWithItsBonus)
{
    const Ref<Effect> effect = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "time_scale,2"})"));
    effect->SetStaticBonusMult(2);
    // A scale of 2 with a bonus of 2 gives 4. After the return, 2 would mean a lost bonus and 8
    // one that was counted twice.
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 4);
    Meddler::Reapply(*effect);
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 4);
    effect->UnApplyDestroy();
}

// A source speeds the party up only once.
TEST_F(EffectLife, LeavesTheSpeedOfAnotherWithTheSameSource)
{
    const Ref<Effect> first = Apply(GetHero(1001), "time_scale,2");
    const Ref<Effect> second = Apply(GetHero(1001), "time_scale,3");
    // The second effect shares its source with the first, so taking it off must not take the first
    // one's factor of 2 away.
    second->UnApplyDestroy();
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 2);
    first->UnApplyDestroy();
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 1);
}

// However effects come and go, no key of theirs may be left on anybody.
TEST_F(EffectLife, LeavesNothingBehind)
{
    const Ref<Meddler> meddler = New<Meddler>();
    std::vector<Ref<Effect>>& effects = meddler->effects;
    ActiveCampaignEventDispatcher& events = Party().GetActiveCampaignData().EventDispatcher();
    // These four events reach into the middle of key changes, stack changes, triggers and moves of
    // heroes, which is where the Meddler then ends or reapplies effects.
    events.EffectKeyChanged.Add(Bind<&Meddler::Meddle>(meddler));
    events.EffectStacksChanged.Add(Bind<&Meddler::Meddle>(meddler));
    events.EffectTriggerTriggered.Add(Bind<&Meddler::Meddle>(meddler));
    events.HeroSlotChanged.Add(Bind<&Meddler::Meddle>(meddler));

    // The party may have keys of its own, so the count is compared with this one and not with
    // zero.
    const auto before = EffectKeyCollection::DebugNumEffectKeys();
    for (int round = 0; round < 200; ++round) {
        // Eight equally likely values: two of them add an effect, two let time pass, and the other
        // four each have an action of their own.
        for (int step = 0; step < 100; ++step)
            switch (GetRandom(0, 8)) {
            case 0:
            case 1:
                if (effects.size() < 12) {
                    Json effect = *Json::Parse(OneOf(settings));
                    effect.Set("effect_string"_sym, OneOf(keys));
                    // Hero ids and tags are written for each target type, whether or not it has a
                    // use for them, so one pattern serves the whole table.
                    effect.Set("targets"_sym,
                        *Json::Parse(base::Concat(
                            R"([{"hero_ids": [1002, 1003], "tags": "female", "type": ")", OneOf(targets), "\"}]")));
                    effects.push_back(Apply(AnyHero(), effect));
                }
                break;
            case 2:
                if (!effects.empty()) {
                    // Removed from the vector before it ends, so the Meddler can't pick it during
                    // its own end, while the local reference keeps it alive.
                    const Ref<Effect> ended = effects.back();
                    effects.pop_back();
                    ended->UnApplyDestroy();
                }
                break;
            case 3:
                // A placed hero is benched. A benched one goes to a random slot among the first
                // ten, but only if that slot is empty, so nobody is pushed out.
                if (Hero& hero = AnyHero(); hero.Slot())
                    hero.Slot()->Init(nullptr);
                else if (FormationSlot& slot = *GetFormation().Slots()[GetRandom(0, 10)]; !slot.HasHero())
                    slot.Init(&hero);
                break;
            case 4:
                if (Hero& hero = AnyHero(); hero.Slot())
                    hero.SetHealth(hero.Alive() ? 0 : hero.MaxHealth());
                break;
            case 5:
                // The temporary Ref lasts until Reapply has returned, which protects the effect
                // while listeners run.
                if (!effects.empty())
                    Meddler::Reapply(*Ref<Effect>(effects[GetRandom(0, effects.size())]));
                break;
            default:
                Run(0.1 * GetRandom(1, 12));
            }
        // The shared vector is empty before the first effect ends, so Meddle returns at once and
        // can't apply any of them again.
        for (const Ref<Effect>& effect : std::exchange(effects, {}))
            effect->UnApplyDestroy();
        // Longer than the greatest for_time in the settings, which is 3.
        Run(4); // keys that stick to their targets
        ASSERT_EQ(EffectKeyCollection::DebugNumEffectKeys(), before) << "in round " << round;
    }
}
