/*
 * Follows the resolve of a hero whose effect strengthens the escort in the formation. The resolve
 * first comes from the highest available area, read when an area change is fired, and then grows
 * when a boss respawns in the frontier area. The test reads it back through the escort's health
 * and the damage in the effect's description, and at the end takes the effect away to see that the
 * escort is as before.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/feluvin/feluvins_resolve_handler.h"
#include "game/effects/keys/effect_key.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct Feluvin : BattleParty {
    Feluvin()
    {
        // The definitions must be in place before the party begins, since the adventure's game
        // change is what puts the 50 hp escort into slot 4.
        Define(platform::ReadFile("tests/game/heroes/feluvin.json").value());
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "adventure_defines": [{"id": 9001, "game_changes": [{"type": "slot_escort", "slot_id": 4, "graphic": 20001, "hp": 50}]}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
    }

    Hero& Escort() const
    {
        // The escort is known only by its flag. The exception makes a party without one fail
        // clearly instead of returning a bad reference.
        for (Hero* const hero : Party().Controller()->GetFormation().GetHeroes())
            if (hero->IsEscort())
                return *hero;
        throw std::logic_error("there is no escort");
    }
};

}

TEST_F(Feluvin, ResolveGrowsWithRespawns)
{
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    AreaLevel& area = *campaign.CurrentArea();
    const std::int32_t portrait = Escort().HeroPortraitGraphic();
    const Ref<Effect> ability = Apply(GetHero(1001), *OstvarsGameDataSet::Instance().GetEffectDefByID(92200));
    const auto& handler = *ability->AllOwnedEffectKeys().front()->GetActiveEffectKeyHandler<FeluvinsResolveHandler>();
    const auto enter = [&](std::int32_t highest) {
        // The highest area is set first because the event makes the effect look at it.
        campaign.SetHighestAvailableAreaLevel(highest);
        events.FireAreaChanged(area, area, true);
    };
    const struct {
        std::int32_t highest, health;
        std::string_view damage;
    } cases[] = {{50, 50, "25"}, {51, 70, "31.2"}, {151, 170, "95.3"}}; // the resolve is 0, 1 and 6
    // Health is 50 plus 20 for each resolve, so 6 gives 170. Damage is 25 times 1.25 for each
    // resolve: 1 gives 31.25 and 6 about 95.37. Only the leading digits are searched for, so
    // rounding of the last ones doesn't matter.
    for (const auto& [highest, health, damage] : cases) {
        SCOPED_TRACE(highest);
        enter(highest);
        EXPECT_EQ(Escort().MaxHealth(), health);
        EXPECT_NE(handler.GetEffectDescription().find(damage), std::string::npos) << handler.GetEffectDescription();
    }
    EXPECT_EQ(Escort().HeroPortraitGraphic(), 7104);

    Monster& boss
        = *Party().Controller()->GetArea().ActivateMonster(area.CreateMonsterDef(2001), nullptr, {1200, 500}, true);
    // Lowered so that the healing shows: the respawn fills the escort up to 170 but adds no
    // resolve.
    Escort().SetHealth(10);
    events.FireMonsterRespawned(boss, 1);
    EXPECT_EQ(Escort().Health(), 170) << "not at the frontier";
    // With 1 as the highest area, the current one is the frontier.
    campaign.SetHighestAvailableAreaLevel(1);
    // The repeated iteration counts once, so the resolve goes from 6 to 8 and the escort's health
    // to 210.
    for (const std::int32_t iteration : {1, 1, 2})
        events.FireMonsterRespawned(boss, iteration);
    EXPECT_EQ(Escort().MaxHealth(), 50 + 8 * 20);
    EXPECT_EQ(Escort().Health(), Escort().MaxHealth());

    ability->UnApplyDestroy();
    EXPECT_EQ(Escort().MaxHealth(), 50);
    // Health is cut down together with its maximum, from 210 to 50.
    EXPECT_EQ(Escort().Health(), 50);
    EXPECT_EQ(Escort().HeroPortraitGraphic(), portrait);
}
