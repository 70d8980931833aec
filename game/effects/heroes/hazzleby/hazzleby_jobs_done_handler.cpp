/*
 * Builds the definition of a timed buff in Init and, once an area is complete, begins an effect
 * from it on the hero or gives the running one its full time again. Changes of the area,
 * completions and kills all ask the area level whether it is complete. AddEffect asks once as
 * well, so an area that was completed earlier counts too.
 */
#include "game/effects/heroes/hazzleby/hazzleby_jobs_done_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

// The buff has the picture and text of the ability that brings it.
void HazzlebyJobsDoneHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    Json data;
    // Limits the buff's time from its start; BeginAnew later sets the same duration again.
    data.Set("for_time"_sym, SafeRead::Double(Data(), "duration"_sym));
    def = EffectDef::GetEffectDefFromString(
        base::Concat("buff_upgrade,", SafeRead::Double(Data(), "amount"_sym), ",", SafeRead::Int(Data(), "id"_sym)),
        data);
    def->GraphicId = effect->Def().GraphicId;
    def->Description = effect->Def().Description;
    def->DescriptionData = effect->Def().DescriptionData;
    def->ShowIncomingDescription = false;
    def->UseOutgoingDescriptionAlways = true;
    def->IsFormationAbility = true;
}

void HazzlebyJobsDoneHandler::AddEffect()
{
    using H = HazzlebyJobsDoneHandler;
    if (!hero)
        return;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
    AreaChanged();
}

bool HazzlebyJobsDoneHandler::IsAreaComplete() const
{
    // The controller may not be initialized yet when AddEffect asks; no area counts as complete
    // then.
    const AreaLevel* const area = controller->Inited() ? controller->GetArea().GetAreaLevel() : nullptr;
    return area && area->IsComplete();
}

void HazzlebyJobsDoneHandler::AreaChanged()
{
    if (!IsAreaComplete())
        return;
    if (bonus && bonus->EffectActive())
        return BeginAnew();
    bonus = Begin(def, *hero, {.Owner = hero});
    bonus->SetName(effect->Name());
    effect->FireDescriptionUpdated();
}

void HazzlebyJobsDoneHandler::MonsterKilled()
{
    // A kill only renews a buff that is still active. One that has run out begins again in
    // AreaChanged.
    if (bonus && bonus->EffectActive() && IsAreaComplete())
        BeginAnew();
}

void HazzlebyJobsDoneHandler::BeginAnew()
{
    // The time belongs to the single key handlers, so each of them is set back: with a duration of
    // 30 and 5 seconds left, all have 30 again.
    for (const Ref<EffectKeyHandler>& key : bonus->EffectKeyHandlers()) {
        key->SetEffectKeyTime(SafeRead::Double(Data(), "duration"_sym));
        key->UpdateEffectKeyTimer();
    }
    effect->FireDescriptionUpdated();
}

}
