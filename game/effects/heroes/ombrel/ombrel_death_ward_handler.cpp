/*
 * Adds up haunted deaths for the party and hands effects to heroes revived by certain revivers.
 * HeroRevived keeps those effects by hero, so that a further revival can end the former ones
 * before it begins new ones. The cooldown itself is not kept here: Update and the static methods
 * read it from the revive handler on the effect's own key, and Update notes only the last whole
 * second.
 */
#include "game/effects/heroes/ombrel/ombrel_death_ward_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/revive_with_health_transfer_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

void OmbrelDeathWardHandler::AddEffect()
{
    using H = OmbrelDeathWardHandler;
    listen(campaignEvents->HeroAppearsDeadChanged, Bind<&H::AppearsDeadChanged>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::AreaSeconds>(this));
    listen(campaignEvents->HeroRevivedWithHealthTransfer, Bind<&H::HeroRevived>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void OmbrelDeathWardHandler::RemoveEffect()
{
    given.Clear();
}

// --- Haunted deaths

void OmbrelDeathWardHandler::Count(std::int32_t deaths)
{
    StatHandlerInstanced().AddToStatValue("OmbrelHauntedDeaths"_sym, deaths);
}

void OmbrelDeathWardHandler::AreaSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    const bool goesOn = controller->GetFamiliarDisplay().GetAssignedFamiliar(AssignmentType::AutoProgress, 0);
    // With a familiar assigned, each full 30 seconds count 5. The division comes first and drops
    // the rest, so 100 seconds give 15 and 29 give none. Without a familiar the area counts 1.
    Count(goesOn ? seconds / 30 * 5 : 1);
}

void OmbrelDeathWardHandler::HeroRevived(ActiveCampaignData&, Hero& reviver, Hero& revived)
{
    // Ids of hero definitions. A revival by another hero counts nothing here and gives no effects.
    constexpr std::int32_t ombrels[] = {23, 132};
    if (std::ranges::find(ombrels, reviver.Def().ID) == std::end(ombrels))
        return;
    StatHandlerInstanced().OmbrelRevived = true;
    Count(5);
    // Without this, a hero revived twice would hold both sets of effects at once.
    for (Ref<Effect>& former : std::exchange(given[&revived], {}))
        End(former);
    for (const Json& entry : Data()["effects_on_revive"_sym].Items())
        if (const Ref<Effect> effect
            = Begin(EffectDef::GetEffectDefFromJSONObject(entry), revived, {.Owner = &revived, .Source = &reviver}))
            given[&revived].push_back(effect);
}

// --- The cooldown

const ReviveWithHealthTransferHandler* OmbrelDeathWardHandler::Revival() const
{
    return effect->BaseEffectKey().GetActiveEffectKeyHandler<ReviveWithHealthTransferHandler>();
}

const ReviveWithHealthTransferHandler* OmbrelDeathWardHandler::FindRevival(Hero* hero)
{
    const auto* const handler = GetHandler<OmbrelDeathWardHandler>(hero);
    return handler ? handler->Revival() : nullptr;
}

void OmbrelDeathWardHandler::Update()
{
    const auto* const revival = Revival();
    const auto seconds = revival ? static_cast<std::int32_t>(revival->TimeLeft()) : 0;
    // Compares whole seconds, so the description is renewed when the number changes and not each
    // frame: 4.9 and 4.1 are both 4.
    if (std::exchange(shownSeconds, seconds) != seconds)
        effect->FireDescriptionUpdated();
}

std::optional<float> OmbrelDeathWardHandler::GetTotalCooldownTime(Hero* hero)
{
    const auto* const revival = FindRevival(hero);
    const std::optional<double> seconds = revival ? revival->WaitingTime() : std::nullopt;
    return seconds ? std::optional(static_cast<float>(*seconds)) : std::nullopt;
}

std::string OmbrelDeathWardHandler::GetCurrentCooldownDescription(Hero* hero)
{
    const auto* const revival = FindRevival(hero);
    // Half a second before the end this still shows 0. The ready text comes when no time is left,
    // and also for a hero without such a handler.
    return revival && revival->TimeLeft() > 0
        ? base::Concat(Text("cooldown"_sym, "Cooldown"), ": ", static_cast<std::int32_t>(revival->TimeLeft()))
        : Text("ready_exclamation"_sym, "Ready!");
}

}
