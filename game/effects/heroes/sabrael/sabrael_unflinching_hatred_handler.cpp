/*
 * Switches other keys of its own effect on and off, found by indexes from the data. A hit by
 * Sabrael can start the embodiment buff, and a monster reported by SabraelOrdersDemandHandlerV2
 * can start the demand buff; both go through StartBuff, which checks the monster's tag. The
 * favored foe key follows his place in the formation instead. Whether a buff runs is asked of its
 * key and not stored here. After a change, BuffsChanged refreshes the description and tells the
 * other handler, which reads both buffs back.
 */
#include "game/effects/heroes/sabrael/sabrael_unflinching_hatred_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/sabrael/sabrael_orders_demand_handler_v2.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Puts the word in braces with a color after it, green for yes and red for no.
std::string YesOrNo(bool yes)
{
    return yes ? base::Concat("{", Text("YES_TEXT"_sym, "Yes"), "}#00FF00")
               : base::Concat("{", Text("NO_TEXT"_sym, "No"), "}#FF0000");
}

}

void SabraelUnflinchingHatredHandler::AddEffect()
{
    using H = SabraelUnflinchingHatredHandler;
    if (!hero)
        return;
    // If he has no slot yet, HeroMoved applies the key once he gets one.
    if (EffectKeyHandler* const foe = FavoredFoe(); foe && hero->Slot())
        foe->ApplyEffect();
    listen(campaignEvents->HeroAttackSingleHit, Bind<&H::SingleHit>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::HeroMoved>(this));
}

void SabraelUnflinchingHatredHandler::RemoveEffect()
{
    EndBuffs(UnapplyReason::Removed);
    if (EffectKeyHandler* const foe = FavoredFoe())
        foe->UnapplyEffect(UnapplyReason::Removed);
}

void SabraelUnflinchingHatredHandler::HeroMoved(ActiveCampaignData&, Hero& moved, FormationSlot*, FormationSlot* to)
{
    // For other heroes foe stays null, so neither branch below runs. Without a new slot he has
    // left the formation, and the key is taken off until he returns.
    EffectKeyHandler* const foe = &moved == hero ? FavoredFoe() : nullptr;
    if (foe && to)
        foe->ApplyEffect();
    else if (foe)
        foe->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- Its buffs

EffectKeyHandler* SabraelUnflinchingHatredHandler::EmbodimentBuff() const
{
    // This and the next two getters may return null, so their callers check the result.
    return KeyAt("embodiment_buff_key_index"_sym, 1);
}

EffectKeyHandler* SabraelUnflinchingHatredHandler::DemandBuff() const
{
    return KeyAt("orders_demand_buff_key_index"_sym, 2);
}

EffectKeyHandler* SabraelUnflinchingHatredHandler::FavoredFoe() const
{
    return KeyAt("favored_foe_key_index"_sym, 3);
}

bool SabraelUnflinchingHatredHandler::EmbodimentOfTheLawBuffActive() const
{
    const EffectKeyHandler* const buff = EmbodimentBuff();
    return buff && buff->IsApplied();
}

bool SabraelUnflinchingHatredHandler::OrdersDemandBuffActive() const
{
    const EffectKeyHandler* const buff = DemandBuff();
    return buff && buff->IsApplied();
}

void SabraelUnflinchingHatredHandler::SingleHit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    // A target may have no monster, and hits by other heroes don't count.
    if (const Monster* const monster = target.GetMonster(); monster && attack.GetHero() == hero)
        StartBuff(EmbodimentBuff(), *monster);
}

void SabraelUnflinchingHatredHandler::MonsterTurnedAway(const Monster& monster)
{
    // This is called directly by the other handler rather than by an event, so it has to check for
    // itself that the ability is active.
    if (Active())
        StartBuff(DemandBuff(), monster);
}

void SabraelUnflinchingHatredHandler::StartBuff(EffectKeyHandler* buff, const Monster& monster)
{
    // A buff that already runs is neither applied again nor reported. The tag is looked up in the
    // monster's definition and is fiend unless the data name another.
    if (!buff || buff->IsApplied() || !monster.Def().HasTag(SafeRead::GetSymbol(Data(), "tag"_sym, "fiend"_sym)))
        return;
    buff->ApplyEffect();
    BuffsChanged();
}

void SabraelUnflinchingHatredHandler::EndBuffs(UnapplyReason reason)
{
    for (EffectKeyHandler* const buff : {EmbodimentBuff(), DemandBuff()})
        if (buff)
            buff->UnapplyEffect(reason);
    // Called once after both buffs have ended, so that the other handler doesn't see one of them
    // still running.
    BuffsChanged();
}

// Must follow the change itself, since HatredChanged asks this handler at once which buffs are
// applied.
void SabraelUnflinchingHatredHandler::BuffsChanged()
{
    effect->FireDescriptionUpdated();
    if (auto* const demand = GetHandler<SabraelOrdersDemandHandlerV2>(hero))
        demand->HatredChanged();
}

// Describes the handler found on the given hero, and is empty if he has none.
std::string SabraelUnflinchingHatredHandler::GetDescription(Hero* of)
{
    const auto* const hatred = GetHandler<SabraelUnflinchingHatredHandler>(of);
    if (!hatred)
        return "";
    return base::Concat(Text("unflinching_hatred_v2_desc_1"_sym, "Embodiment of the Law buff active:"), " ",
        YesOrNo(hatred->EmbodimentOfTheLawBuffActive()), "\n",
        Text("unflinching_hatred_v2_desc_2"_sym, "Order's Demand buff active:"), " ",
        YesOrNo(hatred->OrdersDemandBuffActive()));
}

}
