/*
 * Turns hero levels into one stack count and gives it to two other keys of the effect, the buff
 * and the specialization. Changes of level or formation slot run UpdateStacks, which counts
 * everything afresh, so no running total can drift. For each hero a key reaches, CountedLevels
 * limits the level and ShareByDistance may scale it.
 */
#include "game/effects/heroes/zelka/zelka_crew_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void ZelkaCrewHandler::AddEffect()
{
    if (!hero)
        return;
    shares.clear();
    // Shares by distance are read only if the data names no specialization key. Otherwise the list
    // stays empty and each hero counts in full.
    if (SafeRead::Int(Data(), "spec_index"_sym, -1) < 0)
        shares = SafeRead::ListDouble(Data(), "distance_level_mults"_sym);
    listen(campaignEvents->HeroLevelChanged, Bind<&ZelkaCrewHandler::UpdateStacks>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&ZelkaCrewHandler::UpdateStacks>(this));
    UpdateStacks();
}

void ZelkaCrewHandler::UpdateStacks()
{
    const EffectKeyHandler* const buff = KeyAt("buff_index"_sym);
    const EffectKeyHandler* const specialization = KeyAt("spec_index"_sym, -1);
    // The fraction is dropped only from the sum: a multiplier of 0.5, 101 specialization levels
    // and 200 buff levels give 250.5, thus 250 stacks.
    const auto levels = static_cast<std::int64_t>(
        SafeRead::Double(Data(), "spec_level_mult"_sym) * static_cast<double>(CountLevels(specialization))
        + static_cast<double>(CountLevels(buff)));
    for (const EffectKeyHandler* const key : {buff, specialization})
        if (key && key->Stacks())
            key->Stacks()->SetStackCount(static_cast<double>(levels));
    const Symbol stat = "ZelkaCrewStacks"_sym;
    // The stat keeps the highest count reached, while the event below carries the present one,
    // which can be lower.
    StatHandler().SetStatValue(stat, Quad::Max(StatHandler().GetStatValue(stat), levels), gameInstance);
    UserEvents().FireSimpleEvent(*gameInstance, stat, levels);
}

std::int64_t ZelkaCrewHandler::CountLevels(const EffectKeyHandler* key) const
{
    std::int64_t sum = 0;
    if (key)
        for (IEffectOwner* const target : key->GetTargets())
            if (const Hero* const one = OstvarsObjects::GetThisAs<Hero>(target))
                sum += static_cast<std::int64_t>(std::ceil(ShareByDistance(*one) * CountedLevels(*one)));
    return sum;
}

std::int32_t ZelkaCrewHandler::CountedLevels(const Hero& one) const
{
    std::int32_t last = 0;
    // An upgrade whose required upgrade the hero lacks doesn't raise the limit. If the last one
    // that counts needs level 300 and the data allows 100 more, level 450 counts as 400 and level
    // 350 as 350.
    for (const UpgradeDef* const upgrade : one.GetAllUpgradesOrdered(*gameInstance))
        if (upgrade->RequiredUpgradeID < 1 || one.UpgradeById(*gameInstance, upgrade->RequiredUpgradeID))
            last = std::max(last, upgrade->RequiredLevel);
    return std::min(one.Level(), last + SafeRead::Int(Data(), "max_level_contribution_after_last_upgrade"_sym));
}

double ZelkaCrewHandler::ShareByDistance(const Hero& one) const
{
    if (shares.empty() || !hero->Slot() || !hero->Slot()->SlotDef())
        return 1;
    FormationSlotDef* const place = one.Slot() ? one.Slot()->SlotDef() : nullptr;
    // A hero without a slot, or with one missing from the table, gets distance 10. A distance past
    // the end of the list counts in full.
    const std::int32_t distance = formation->Def()->GetSlotDistances(*hero->Slot()->SlotDef()).Get(place, 10);
    return static_cast<std::size_t>(distance) < shares.size() ? shares[static_cast<std::size_t>(distance)] : 1;
}

}
