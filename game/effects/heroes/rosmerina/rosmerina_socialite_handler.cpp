/*
 * Reacts when the set of abilities on the hero, or the slots they spread to, changes. A change of
 * abilities or of any hero's slot makes all formation effects choose their targets again. When an
 * ability reports the slots it has spread to, AbilitySpread works out how it is to be addressed,
 * and Strengthen replaces the buffs from the last report with one on each of the new slots.
 */
#include "game/effects/heroes/rosmerina/rosmerina_socialite_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_faithful_friends_underlay_handler.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void RosmerinaSocialiteHandler::AddEffect()
{
    using H = RosmerinaSocialiteHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Retarget>(this));
    listen(campaignEvents->ActivePositionalAbilityAdded, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->ActivePositionalAbilityRemoved, Bind<&H::AbilitiesChanged>(this));
    listen(campaignEvents->RosmerinaSocialiteBuffTargetsChanged, Bind<&H::AbilitySpread>(this));
    // Abilities that reached her before this effect began won't be announced as added, so they are
    // told here to choose their targets again, and their underlays are redrawn.
    for (Effect* const ability : hero->ActivePositionalFormationAbilities()) {
        ability->ReceiveAllFormationAbilitiesRequestsRetarget();
        for (const Ref<EffectKeyHandler>& key : ability->EffectKeyHandlers())
            if (auto* const marks = key->GetActiveEffectKeyHandler<ZhelvannaFaithfulFriendsUnderlayHandler>())
                marks->RefreshOverlays();
    }
}

void RosmerinaSocialiteHandler::Retarget()
{
    Hero::RetargetAllFormationEffects(*controller);
}

void RosmerinaSocialiteHandler::AbilitiesChanged(ActiveCampaignData&, Hero& receiver)
{
    if (&receiver == hero)
        Retarget();
}

void RosmerinaSocialiteHandler::AbilitySpread(
    ActiveCampaignData&, EffectKeyHandler& key, const std::vector<FormationSlot*>& on)
{
    constexpr std::int32_t strengthenedEffect = 803; // an effect without an upgrade
    const Effect& ability = key.Parent();
    // An ability that comes from an upgrade is addressed by the upgrade's ID, the one listed
    // effect by its own. Others are not strengthened.
    if (const auto* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(ability.Source()))
        Strengthen("buff_incoming_upgrade"_sym, upgrade->ID, on);
    else if (ability.Def().ID == strengthenedEffect)
        Strengthen("buff_incoming_effect"_sym, ability.Def().ID, on);
}

void RosmerinaSocialiteHandler::Strengthen(Symbol how, std::int32_t ability, const std::vector<FormationSlot*>& on)
{
    Strengthened& strengthened = abilities[{how, ability}];
    // An amount of 50 and upgrade 1234 give "buff_incoming_upgrade,50,1234".
    if (!strengthened.Def)
        strengthened.Def = EffectDef::GetEffectDefFromString(
            base::Concat(how, ",", SafeRead::Int(Data(), "amount"_sym), ",", ability));
    // Ending and beginning buffs can set off events that lead back here and add entries to the
    // dictionary. So the definition is held by a reference of its own, the old buffs are taken out
    // before the first one ends, and the entry is looked up anew at the end instead of using
    // strengthened again.
    const Ref<EffectDef> def = strengthened.Def;
    for (Ref<Effect>& buff : std::exchange(strengthened.Buffs, {}))
        End(buff);
    std::vector<Ref<Effect>> buffs;
    for (FormationSlot* const slot : on)
        buffs.push_back(Begin(def, *slot, {.Owner = hero}));
    abilities[{how, ability}].Buffs = std::move(buffs);
}

}
