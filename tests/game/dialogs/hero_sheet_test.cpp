/*
 * Checks the texts and sums on the hero sheet: health and shield, merged upgrades, abilities
 * exchanged between heroes, and the list of formation buffs. The widgets and generators are built
 * directly on the heroes of a started battle, without a dialog around them. Where demo content is
 * used, it is loaded before the battle begins, and the results are compared loosely because they
 * depend on that content.
 */
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"
#include "game/dialogs/hero/formation_ability_description_content_generator.h"
#include "game/dialogs/hero/formation_description_box.h"
#include "game/dialogs/hero/hero_info_health_box.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

using HeroSheet = BattleParty;
using Generator = FormationAbilityDescriptionContentGenerator;

bool ShowsText(engine::Drawable& in)
{
    // A hidden node counts as showing nothing, whatever its children hold. Otherwise its own text
    // or that of any descendant is enough, and the search stops at the first one found.
    return in.Visible() && (!in.Text().empty() || std::ranges::any_of(in.GetAllChildren(), [](engine::Drawable* child) {
        return ShowsText(*child);
    }));
}

TEST_F(HeroSheet, TellsHealthAndShield)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Hero& hero = GetHero(1001);
    const auto box = New<HeroInfoHealthBox>();
    box->Init(&hero);
    const std::string health = box->ShownText();
    EXPECT_TRUE(health.ends_with(" HP")) << health;
    // A shield of 0.2 is shown as 1, so a small remainder does not read as none. The health part
    // of the text must not change with it.
    hero.ActivateTemporaryHP(0.2, nullptr);
    box->Init(&hero);
    EXPECT_EQ(box->ShownText(), health + " +1 Shield");
    box->Init(nullptr);
    // Initialising without a hero leaves the previous text standing.
    EXPECT_EQ(box->ShownText(), health + " +1 Shield");
}

TEST_F(HeroSheet, AddsUpLikeUpgrades)
{
    Begin({.heroes = {{.id = 1001}}});
    const auto make = [](std::string_view effect, bool isBought) {
        const auto upgrade = New<UpgradeDef>();
        upgrade->ReadData(*Json::Parse(base::Concat(R"({"id": 1, "hero_id": 1001, "effect": ")", effect, R"("})")));
        upgrade->AllDataLoaded();
        upgrade->IsPurchased = isBought;
        return upgrade;
    };
    const auto first = make("hero_dps_multiplier_mult,100", true);
    ValdrunInfoGroupUpgrade group(*first);
    // Constructing the group takes over the first upgrade's own amount but does not count it: the
    // total is 3 after the three Add calls that follow, not 4.
    EXPECT_EQ(group.DescriptionData.front()["amount"_sym].To<double>(0), 100) << "before any is bought";
    group.Add(*first, true);
    group.Add(*make("hero_dps_multiplier_mult,50", true), true);
    group.Add(*make("hero_dps_multiplier_mult,900", false), false);
    EXPECT_EQ(group.Owned, 2);
    EXPECT_EQ(group.Unlocked, 2);
    EXPECT_EQ(group.Total, 3);
    // Bonuses multiply as they do in battle: 100 percent more is a factor of 2 and 50 percent more
    // is 1.5, together 3, or 200 percent more. Plain addition would give 150, and the 900 that was
    // not bought must stay out.
    EXPECT_EQ(group.DescriptionData.front()["amount"_sym].To<double>(0), 200);
}

TEST_F(HeroSheet, TellsWhatComesFromOthers)
{
    UseDemoContent();
    Begin({.heroes = {{.id = 1001, .level = 50, .upgrades = {4002}}, {.id = 1002, .level = 50, .upgrades = {4022}},
               {.id = 1003}}});
    // Counted over all three heroes, because who gives to whom is up to the demo content. At least
    // one ability must be given and one received, and whatever is received needs a description for
    // its hero.
    std::size_t given = 0, received = 0;
    for (const std::int32_t id : {1001, 1002, 1003}) {
        Hero& hero = GetHero(id);
        const auto generator = New<Generator>();
        generator->Init(*hero.Controller(), hero);
        generator->GenerateItems();
        EXPECT_FALSE(generator->AreItemsDirty());
        given += generator->GetSortedItems(Generator::CategoryType::Outgoing).size();
        for (const Generator::EffectGroup& group : generator->GetSortedItems(Generator::CategoryType::Incoming)) {
            ++received;
            EXPECT_FALSE(group.front()->GetActiveDescriptionForHero(hero, false).empty());
        }
        generator->Clear();
        EXPECT_TRUE(generator->GetSortedItems(Generator::CategoryType::Outgoing).empty());
    }
    EXPECT_GT(given, 0u);
    EXPECT_GT(received, 0u);
}

TEST_F(HeroSheet, ShowsWhatIsLeftOfFormationBuffs)
{
    UseDemoContent();
    Begin(TenHeroes(200));
    Hero& hero = GetHero(1001);
    const auto box = New<FormationDescriptionBox>();
    box->Init(hero, *hero.Controller(), 300, 30);
    for (engine::Drawable* const child : box->GetAllChildren())
        if (auto* const list = dynamic_cast<engine::ScrollWindowBase*>(child))
            list->SetScrollPercent(1, true);
    const std::vector<Effect*> received = hero.IncomingFormationAbilities().Sources();
    ASSERT_GT(received.size(), 1u);
    // Removing one effect may destroy others in the list. The weak copies turn false in that case,
    // where the plain pointers would dangle, so effects already gone are skipped.
    for (const Weak<Effect>& effect : std::vector<Weak<Effect>>(received.begin(), received.end()))
        if (effect)
            effect->UnApplyDestroy();
    Run(0.2);
    // After a short run the box must have caught up and still show some text, though the scroll
    // position belonged to a longer list.
    EXPECT_TRUE(ShowsText(*box));
    box->Hide();
}

}
