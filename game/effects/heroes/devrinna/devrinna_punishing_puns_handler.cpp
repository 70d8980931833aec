/*
 * Switches the effect's "buff_upgrade" key off while she is in wild shape and on otherwise, and
 * records the most monsters seen on screen at once. Update runs at the beginning and after each
 * ThingsTransformed event, and asks the wild shape handler for the shape.
 */
#include "game/effects/heroes/devrinna/devrinna_punishing_puns_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/devrinna/devrinna_wild_shape_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void DevrinnaPunishingPunsHandler::AddEffect()
{
    using H = DevrinnaPunishingPunsHandler;
    listen(campaignEvents->ThingsTransformed, Bind<&H::Update>(this));
    listen(campaignEvents->NumMonstersChanged, Bind<&H::NumMonstersChanged>(this));
    // The event tells only of changes, so the shape she has now must be looked at once.
    Update();
}

void DevrinnaPunishingPunsHandler::RemoveEffect()
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym))
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

void DevrinnaPunishingPunsHandler::Update()
{
    EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    // The query includes benched and dead heroes, so her shape is found then too. If there is no
    // such handler, the buff applies.
    const auto* const shape = GetHandler<DevrinnaWildShapeHandler>(hero, "devrinna_wild_shape"_sym,
        ParentMode::DontIncludeParents, &controller->ControllerIncludeBenchedAndDeadHeroesQueryParams());
    if (buff && shape && shape->IsWildShape())
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    else if (buff)
        buff->ApplyEffect();
}

void DevrinnaPunishingPunsHandler::NumMonstersChanged()
{
    std::int32_t& most = StatHandler().DevrinnaAchieveMints;
    const std::int32_t now = controller->GetArea().NumMonstersOnScreen();
    // Only a new record passes: with 40 stored, 40 monsters are ignored and 41 are kept. "most"
    // refers to the stat itself, so assigning it changes the stat.
    if (!hero || hero->Benched() || now <= most)
        return;
    most = now;
    StatHandler().StatChanged("DevrinnaAchieveMints"_sym);
}

}
