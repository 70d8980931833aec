/*
 * Tosses a coin for each monster that spawns while the hero stands in a slot. The winners get the
 * mark effect; in adventures listed in the effect's data the losers become indestructible, unless
 * they have to die. Those are remembered, so that the removal of the effect can make them
 * vulnerable again.
 */
#include "game/effects/heroes/ossel/ossel_righteous_determination_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

constexpr std::int32_t markID = 593;
const Symbol& unharmedKey = "osselwheatfromchaff"_sym;

}

void OsselRighteousDeterminationHandler::AddEffect()
{
    listen(campaignEvents->MonsterSpawned, Bind<&OsselRighteousDeterminationHandler::MonsterSpawned>(this));
}

void OsselRighteousDeterminationHandler::RemoveEffect()
{
    // The list is emptied before the loop, and weak references whose monster is gone are skipped.
    for (const Weak<Monster>& monster : std::exchange(unharmed, {}))
        if (monster)
            monster->SetIndestructable(unharmedKey, false);
}

void OsselRighteousDeterminationHandler::MonsterSpawned(ActiveCampaignData& campaign, Monster& monster)
{
    if (!hero || !hero->Slot())
        return;
    const Symbol adventures = "non_evil_invulnerable_adventures"_sym; // a list, or only one
    const AdventureDef* const adventure = campaign.CurrentObjective();
    const bool harmsOnlyEvil = adventure && SafeRead::Lists(Data(), adventures, adventure->ID, adventures);
    const AreaLevel* const area = campaign.CurrentArea();
    // Static monsters, bosses and whatever spawns in a boss area are never made indestructible
    // here.
    const bool mustDie = monster.IsStaticMonster() || monster.Def().Boss || (area && area->IsBossArea());
    const bool isEvil = engine::Utils::RandomDouble() >= 0.5;
    // In the listed adventures a monster that must die is marked even when it loses the toss. With
    // all_vulnerable_marked set to false such a loser gets neither the mark nor the protection.
    if (isEvil || (harmsOnlyEvil && mustDie && SafeRead::Bool(Data(), "all_vulnerable_marked"_sym, true))) {
        Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(markID), monster,
            {.Amount = effectKey->GetDefaultComputedAmount(), .Strengthened = false});
    } else if (harmsOnlyEvil && !mustDie) {
        monster.SetIndestructable(unharmedKey, true);
        // Drops the monsters that are gone, so that the list doesn't grow with every spawn.
        std::erase(unharmed, nullptr);
        unharmed.emplace_back(&monster);
    }
}

}
