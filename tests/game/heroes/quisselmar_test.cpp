/*
 * Tests an aura whose range and strength depend on other effects and on neighbours in the
 * formation, the updates of its description, and an attack that marks undead monsters. The aura is
 * checked through its description text, read from the handler after a short run so that changes
 * have taken effect. Effects are granted and taken away one at a time, which lets each text be
 * traced to a single cause.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/quisselmar/quisselmar_tarsel_state_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Quisselmar : HeroArena {
    Quisselmar() : HeroArena("quisselmar") { }
};

// Counts how often a description update is announced. It lives on the test's stack and is bound by
// address, so the effects are unapplied before the test ends.
struct Reader : base::Object {
    int texts = 0;
    void Read() { ++texts; }
};

}

TEST_F(Quisselmar, ScentsStrengthenHisAura)
{
    const Ref<Effect> aura = Grant(90830);
    auto* const ability = ActiveEffectKeyHandler::GetHandler<QuisselmarTarselStateHandler>(&hero, "tarsel_state"_sym);
    const auto text = [&] {
        Run(1);
        return ability->GetEffectDescription(false);
    };
    EXPECT_EQ(text(), "Quisselmar increases the damage of Valdruns within 1 slot by 100%");
    // Widens the range from 1 slot to 3 and lifts 100% to 130%. It is removed again before the
    // next effect, so the two bonuses never mix.
    const Ref<Effect> scents = Grant(90831);
    EXPECT_EQ(text(), "Quisselmar increases the damage of Valdruns within 3 slots by 130%");
    scents->UnApplyDestroy();
    const Ref<Effect> sauce = Grant(90832); // one supporter beside him
    EXPECT_EQ(text(), "Quisselmar increases the damage of Valdruns within 1 slot by 150%");
    EXPECT_EQ(ability->GetMeatSauceEffectDescription(true), "\n\nTotal Bonus: 50%");
    // With his slot empty there is no bonus to describe, and the text is empty rather than 0%.
    Place().Init(nullptr);
    EXPECT_EQ(ability->GetMeatSauceEffectDescription(true), "");
    // Removes the neighbours before he returns, so the sauce, though still applied, adds nothing
    // and the aura is back at 100%.
    for (const std::int32_t id : {1002, 1003})
        GetHero(id).Slot()->Init(nullptr);
    Place().Init(&hero);
    EXPECT_EQ(text(), "Quisselmar increases the damage of Valdruns within 1 slot by 100%") << "his friend has gone";
    sauce->UnApplyDestroy();
    aura->UnApplyDestroy();
}

TEST_F(Quisselmar, TextsFollowTheNumberOfAttackers)
{
    const Ref<Effect> aura = Grant(90830);
    const Ref<Effect> scent = Apply(hero, *Json::Parse(R"({"effect_string": "scent_roasted_vegetables_attacking,20",
        "amount_func": "per_attacking_monster", "start_at_count": 0})"));
    Run(1);
    Reader reader;
    // Added only after the first run, so updates caused by applying the effects aren't counted.
    // What is counted comes from the new attacker, on whose number the scent's amount depends.
    aura->OnDescriptionUpdated.Add(Bind<&Reader::Read>(&reader));
    Place().AddAttacker(Come({700, 500}));
    Run(1);
    EXPECT_GT(reader.texts, 0);
    scent->UnApplyDestroy();
    aura->UnApplyDestroy();
}

TEST_F(Quisselmar, ArcStrikesWhoeverWasThere)
{
    Monster& monster = Come({700, 500});
    Monster& undead = Come({1200, 500});
    // The tag is set before the strike: both monsters take the same single hit, but only the
    // tagged one may receive the damage increase.
    undead.AddDynamicTag("undead"_sym, undead);
    Strike(90833, 5);
    EXPECT_EQ(1e9 - monster.Health(), Damage(90833));
    EXPECT_EQ(1e9 - undead.Health(), Damage(90833));
    EXPECT_FALSE(monster.EffectKeys().HasEffect("increase_monster_damage_taken"_sym, ParentMode::DontIncludeParents));
    EXPECT_TRUE(undead.EffectKeys().HasEffect("increase_monster_damage_taken"_sym, ParentMode::DontIncludeParents));
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(hero.Slot()->HeroGraphic().Position(), hero.Slot()->HeroGraphic().DefaultPosition);
}
