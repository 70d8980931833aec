/*
 * Applies the buff while a monster of the imitated name is on screen, and takes it off 15 seconds
 * after the last was found missing. Spawns, kills and deactivations lead to MonstersChanged, as
 * does each report of an imitation. SetBuff is the one place that turns the buff on or off, and
 * isOn remembers which.
 */
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_target_alive_buff_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t longestAway = 15; // seconds

}

VarrathonPerfectImitationTargetAliveBuffHandler::VarrathonPerfectImitationTargetAliveBuffHandler()
{
    away.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void VarrathonPerfectImitationTargetAliveBuffHandler::AddEffect()
{
    using H = VarrathonPerfectImitationTargetAliveBuffHandler;
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonstersChanged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonstersChanged>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonstersChanged>(this));
    VarrathonImitationAbility::AddEffect();
}

void VarrathonPerfectImitationTargetAliveBuffHandler::RemoveEffect()
{
    imitated.reset();
    SetBuff(false);
}

void VarrathonPerfectImitationTargetAliveBuffHandler::Imitates(const std::optional<std::string>& monster)
{
    // Imitating the same kind anew keeps the buff and its countdown; another kind or the end drops
    // both at once.
    if (std::exchange(imitated, monster) != monster) {
        away.Stop();
        SetBuff(false);
    }
    MonstersChanged();
}

void VarrathonPerfectImitationTargetAliveBuffHandler::MonstersChanged()
{
    if (!imitated)
        return;
    const bool isThere = std::ranges::any_of(controller->GetArea().ActiveMonsters(),
        [this](const Ref<Monster>& monster) { return monster->IsOnScreen() && monster->Def().Name == imitated; });
    // The countdown starts once and isn't prolonged by later events. If the last one goes at 0
    // seconds and something else spawns at 10, the buff still ends at 15.
    if (isThere) {
        away.Stop();
        SetBuff(true);
    } else if (isOn && !away.Active())
        StartTimer(away, longestAway, Bind(this, [this] { SetBuff(false); }));
}

void VarrathonPerfectImitationTargetAliveBuffHandler::SetBuff(bool to)
{
    EffectKeyHandler* const buff = Buff();
    // Keeps ApplyEffect and UnapplyEffect in turn, however often the same state is asked for.
    if (std::exchange(isOn, to) == to || !buff)
        return;
    if (to)
        buff->ApplyEffect();
    else
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    effect->FireDescriptionUpdated();
}

std::int32_t VarrathonPerfectImitationTargetAliveBuffHandler::GetPerfectImitationTargetAliveTimer(Hero* of)
{
    const auto* const handler = GetHandler<VarrathonPerfectImitationTargetAliveBuffHandler>(of);
    // With 11 seconds left on the countdown this gives 4.
    return handler ? longestAway - handler->away.TimeSecondsLeft() : 0;
}

}
