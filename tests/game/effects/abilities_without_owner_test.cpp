/*
 * Builds an effect for each key in ActiveEffectKeyHandlerTable, once owned by the campaign and
 * once by a monster, and checks that applying, running and removing it logs no exception. No hero
 * owns these effects, so handlers that look for one have to cope with finding none.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/active_effect_key_handler_table.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

// Rules and monsters may give any hero's ability to everybody. It needn't do anything then.
TEST_F(BattleParty, OutlivesAbilitiesThatNoHeroOwns)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
    OstvarsGameController& controller = *Party().Controller();
    // One monster owns effects through the whole loop, so it gets enough health to outlast them.
    Monster& monster = CallMonster(Party(), {.Health = 1e12, .Stands = true});
    for (const auto& row : ActiveEffectKeyHandlerTable::Rows()) {
        SCOPED_TRACE(row.Key.Text());
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*base::Json::Parse(
            base::Concat(R"({"effect_string": ")", row.Key.Text(), R"(,100", "targets": ["all"]})")));
        const auto ofRules = New<Effect>(&controller, &controller.ActiveCampaign(), def, &controller.ActiveCampaign());
        const auto ofMonster = New<Effect>(&controller, &monster, def, &monster);
        for (const Ref<Effect>& effect : {ofRules, ofMonster})
            effect->CheckRequirementsAndApply();
        // Gives handlers that act over time a chance to do so while both effects are applied.
        Run(3);
        for (const Ref<Effect>& effect : {ofRules, ofMonster})
            effect->UnApplyDestroy();
        // Emptying the log for each row ties a warning to the key named in the trace.
        for (const std::string& warning : base::Log::TakeWarnings()) // some lack their data
            EXPECT_EQ(warning.find("exception"), std::string::npos) << warning;
    }
}
