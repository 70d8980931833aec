/*
 * Checks how the key collections of heroes, slots and the campaign combine values, tell listeners
 * of names that come or go, and keep computed values up to date. Apply builds a definition and an
 * effect, puts the effect on a target and stores both in the fixture, so that TearDown can end
 * what a test leaves in place. Value asks a collection for the result of a chain, by default with
 * the controller's own query. The last test changes effects, heroes and slots at random and
 * compares kept answers with fresh ones after each step.
 */
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_permanent_effect.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

// Effects on a party of two.
class EffectKeyCollectionTest : public BattleParty
{
protected:
    void SetUp() override { Begin({.heroes = {{.id = 1001}, {.id = 1002}}}); }
    // The hero passed as from is both source and owner of the effect, while on is what carries its
    // keys. The returned reference survives growth of the vector, because the vector holds Refs
    // and not the effects themselves.
    Effect& Apply(std::string_view text, IEffectOwner& on, Hero& from, const Json& data = {})
    {
        defs.push_back(EffectDef::GetEffectDefFromString(text, data));
        effects.push_back(New<Effect>(Party().Controller(), &from, defs.back(), &on));
        effects.back()->SetOwner(&from);
        effects.back()->CheckRequirementsAndApply();
        return *effects.back();
    }
    // Without a query the controller's own object is passed by reference, not a copy of it, and
    // the last test depends on that difference.
    double Value(IEffectOwner& owner, Symbol chain, double input, const EffectKeyQueryParams* query = nullptr)
    {
        return static_cast<double>(owner.EffectKeys().GetEffectChainValue(
            chain, input, query ? *query : Party().Controller()->ControllerQueryParams()));
    }
    void TearDown() override
    {
        // The effects were made with the party's controller, so they end before the base class is
        // torn down.
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
        effects.clear();
        BattleParty::TearDown();
    }

    std::vector<Ref<EffectDef>> defs;
    std::vector<Ref<Effect>> effects;
};

TEST_F(EffectKeyCollectionTest, CombinesWhatAHeroSees)
{
    Hero& hero = GetHero(1001);
    const double before = Value(hero, "hero_dps_mod"_sym, 10);
    Apply("hero_dps_multiplier_add,100", hero, hero);
    Apply("hero_dps_multiplier_mult,50", *hero.Slot(), hero);
    // Plus 100 percent gives a factor of 2 and the multiplier of 50 percent gives 1.5, together 3.
    // The second key lies on the slot and reaches the hero through its parent.
    EXPECT_NEAR(Value(hero, "hero_dps_mod"_sym, 10), before * 3, 1e-9);
    EXPECT_NEAR(Value(GetHero(1002), "hero_dps_mod"_sym, 10), before, 1e-9);

    EXPECT_TRUE(hero.EffectKeys().HasEffect("hero_dps_multiplier_mult"_sym, ParentMode::IncludeParents));
    EXPECT_FALSE(hero.EffectKeys().HasEffect("hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents));
}

TEST_F(EffectKeyCollectionTest, WhatAHeroAlwaysHasGrowsWithBonusesForTheParty)
{
    Hero& hero = GetHero(1001);
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,50");
    const Ref<HeroPermanentEffect> permanent = New<HeroPermanentEffect>(1001, "", def);
    // Built by hand because Apply takes only a Hero as the source, and here the source is the
    // permanent effect.
    effects.push_back(New<Effect>(Party().Controller(), permanent, def, &hero));
    Effect& always = *effects.back();
    always.SetOwner(&hero);
    always.CheckRequirementsAndApply();
    const double before = Value(hero, "hero_dps_mod"_sym, 10);
    Apply("buff_upgrade,100", Party().GetActiveCampaignData(), hero);
    // The bonus doubles 50 to 100 percent, so the factor goes from 1.5 to 2. Dividing by 1.5 first
    // takes the old factor out of the earlier value.
    EXPECT_NEAR(Value(hero, "hero_dps_mod"_sym, 10), before / 1.5 * 2, 1e-9);
}

TEST_F(EffectKeyCollectionTest, TellsOfEachNameOnceWhenAHeroMoves)
{
    struct Counter : base::Object {
        int calls = 0;
        void Count() { ++calls; }
    };
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();
    // Three keys of one name, so that telling of each key would count 3 where telling of each name
    // counts 1.
    for (int i = 0; i < 3; ++i)
        Apply("hero_dps_multiplier_mult,50", slot, GetHero(1002));
    const auto counter = New<Counter>();
    hero.EffectKeys().AddCallback("hero_dps_multiplier_mult"_sym, Bind<&Counter::Count>(counter));
    // Leaving the slot takes the three keys out of the hero's sight in one call, and coming back
    // adds one more call.
    slot.Init(nullptr);
    EXPECT_EQ(counter->calls, 1);
    slot.Init(&hero);
    EXPECT_EQ(counter->calls, 2);
}

// Whoever hears that a key has gone may put another on the new parent.
TEST_F(EffectKeyCollectionTest, TellsOfKeysThatComeWhileItsParentChanges)
{
    struct Listener : base::Object {
        Callback<void()> OnGone;
        int come = 0;
        void Gone() { OnGone(); }
        void Come() { ++come; }
    };
    Hero& hero = GetHero(1001);
    EffectKeyCollection &from = hero.Slot()->EffectKeys(), &to = GetHero(1002).Slot()->EffectKeys();
    Apply("hero_dps_multiplier_mult,50", *hero.Slot(), hero);
    const auto keys = New<EffectKeyCollection>(&Party().GetActiveCampaignData(), &hero, &from);
    const auto listener = New<Listener>();
    // Runs in the middle of SetParent and puts a new key on the parent that is just being taken
    // over.
    listener->OnGone = Bind(listener, [&] { Apply("hero_dps_multiplier_mult,20", *GetHero(1002).Slot(), hero); });
    keys->EffectKeyRemoved.Add(Bind<&Listener::Gone>(listener));
    keys->EffectKeyAdded.Add(Bind<&Listener::Come>(listener));
    keys->SetParent(&to);
    // Exactly one: 0 would mean the new key was missed, and 2 that it was told both on its own
    // arrival and again with the change of parent.
    EXPECT_EQ(listener->come, 1);
    keys->Remove();
}

// Kept values must be what a fresh question gives, whatever has happened to keys and heroes. A copy of the usual query
// is always answered anew.
TEST_F(EffectKeyCollectionTest, KeepsNoValueThatHasChanged)
{
    using engine::Utils::GetRandom;
    constexpr const char* keys[] = {"hero_dps_multiplier_mult", "hero_dps_multiplier_add", "global_dps_multiplier_mult",
        "global_dps_multiplier_add", "add_hero_percent_dps", "health_mult", "health_add", "healing_mult"};
    Hero& hero = GetHero(1001);
    Hero& other = GetHero(1002);
    FormationSlot& slot = *hero.Slot();
    // The slot is the parent of the first hero's collection while he stands there, so a change to
    // one owner can alter what another one sees.
    IEffectOwner* const owners[] = {&hero, &other, &slot, &Party().GetActiveCampaignData()};
    const EffectKeyQueryParams fresh = Party().Controller()->ControllerQueryParams();
    for (int step = 0; step < 5000; ++step) {
        // Null while there are no effects, since a random index needs at least one element. The
        // upper bound of GetRandom is exclusive.
        Effect* const effect = effects.empty() ? nullptr : effects[GetRandom(0, effects.size())].Get();
        switch (GetRandom(0, 8)) {
        case 0:
            if (effects.size() < 40) {
                Json data;
                if (GetRandom(0, 4) == 0)
                    data = *Json::Parse(R"({"amount_func": "per_dead_valdrun"})");
                Apply(base::Concat(keys[GetRandom(0, std::size(keys))], ",", GetRandom(1, 60)),
                    *owners[GetRandom(0, std::size(owners))], GetRandom(0, 2) ? hero : other, data);
            }
            break;
        case 1:
            if (effect) {
                // Ended before it is erased: the vector may hold the last reference, after which
                // the raw pointer must not be used.
                effect->UnApplyDestroy();
                std::erase(effects, effect);
            }
            break;
        case 2:
            // About half of these changes are made without telling listeners, and a kept value has
            // to be right after those as well.
            if (effect)
                effect->BaseEffectKey().SetEffectAmount(
                    GetRandom(1, 60), GetRandom(0, 2) ? Tell::Listeners : Tell::Nobody);
            break;
        case 3:
            if (effect)
                effect->SetCount(GetRandom(1, 4));
            break;
        case 4:
            other.SetHealth(other.Alive() ? 0 : other.MaxHealth());
            break;
        case 5:
            slot.Init(slot.HasHero() ? nullptr : &hero);
            break;
        case 6:
            slot.EffectKeys().SetActive(!slot.EffectKeys().Active());
            break;
        default:
            break;
        }
        // The quotient is compared with 1, which makes the tolerance relative and independent of
        // how large the values have grown. The assertion stops at the first step that differs, as
        // later ones would only follow from it.
        for (IEffectOwner* const owner : owners)
            for (const Symbol chain : {"hero_dps_mod"_sym, "max_health_mod"_sym, "healing_mod"_sym})
                ASSERT_NEAR(Value(*owner, chain, 100) / Value(*owner, chain, 100, &fresh), 1, 1e-12)
                    << chain.Text() << " in step " << step;
    }
}

}
