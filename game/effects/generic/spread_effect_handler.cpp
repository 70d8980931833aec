#include "game/effects/generic/spread_effect_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

void SpreadEffectHandler::AddEffect()
{
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer.Start(SafeRead::Float(Data(), "time"_sym), Bind<&SpreadEffectHandler::Spread>(this), engine::Repeat::Loop);
    listen(campaignEvents->HeroAttacked, Bind<&SpreadEffectHandler::HeroAttacked>(this));
    listen(campaignEvents->AreaChanged, Bind<&SpreadEffectHandler::CureAll>(this));
}

void SpreadEffectHandler::RemoveEffect()
{
    listen.Clear();
    timer.Stop();
    CureAll();
}

void SpreadEffectHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked, Monster& monster)
{
    if (engine::Utils::Contains(SafeRead::ListInt(Data(), "monster_ids"_sym), monster.Def().ID))
        Infect(attacked, monster.Def().Name);
}

void SpreadEffectHandler::Infect(Hero& one, std::string_view by)
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "effect_id"_sym));
    if (!def
        || std::ranges::find(infected, &one, [](const Infected& other) { return other.hero.Get(); }) != infected.end())
        return;
    const auto disease = New<Effect>(controller, EffectSource(), def, &one, true);
    infected.push_back({&one, disease});
    disease->OverrideOwnerName(by);
    disease->CheckRequirementsAndApply();
}

// Those who catch it now pass it on at the next tick.
void SpreadEffectHandler::Spread()
{
    for (const Infected& from : std::vector(infected)) {
        const FormationSlot* const slot = from.hero ? from.hero->Slot() : nullptr;
        if (!slot)
            continue;
        for (const FormationSlot* const neighbour : slot->Neighbors())
            if (Hero* const next = neighbour->GetHero())
                Infect(*next, from.hero->Def().Name());
    }
}

void SpreadEffectHandler::CureAll()
{
    for (const Infected& cured : std::exchange(infected, {}))
        cured.effect->UnApplyDestroy();
}

}
