/*
 * Passes an effect from hero to hero and remembers in a map who got it. Attacks by listed monsters
 * bring in the first ones, and a looping timer lets Spread hand it on to adjoining slots; both go
 * through Infect, which keeps out duplicates. CureAll empties the map and destroys the effects
 * when the area changes or this effect is removed.
 */
#include "game/effects/generic/spread_effect_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void SpreadEffectHandler::AddEffect()
{
    StartTimer(
        timer, SafeRead::Float(Data(), "time"_sym), Bind<&SpreadEffectHandler::Spread>(this), engine::Repeat::Loop);
    listen(campaignEvents->HeroAttacked, Bind<&SpreadEffectHandler::HeroAttacked>(this));
    listen(campaignEvents->AreaChanged, Bind<&SpreadEffectHandler::CureAll>(this));
}

void SpreadEffectHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked, Monster& monster)
{
    if (SafeRead::Lists(Data(), "monster_ids"_sym, monster.Def().ID))
        Infect(attacked, monster.Def().Name);
}

void SpreadEffectHandler::Infect(Hero& one, std::string_view by)
{
    // Entries stay until CureAll, so a hero isn't given the effect again before then, even if it
    // has left him.
    if (infected.Contains(&one))
        return;
    const Ref<Effect> disease
        = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "effect_id"_sym)), one,
            {.IsUserAction = true});
    // If no effect began, the hero isn't recorded, and the next contact tries again.
    if (!disease)
        return;
    disease->OverrideOwnerName(by);
    infected[&one] = disease;
}

// Newly affected heroes pass the effect on at the next tick.
void SpreadEffectHandler::Spread()
{
    // Walks a copy, because Infect adds to the map. In a row of three with the first affected, the
    // second gets it at this tick and the third at the next.
    for (const auto& [from, disease] : Dictionary(infected)) {
        const FormationSlot* const slot = from ? from->Slot() : nullptr;
        if (!slot)
            continue;
        for (const FormationSlot* const neighbour : slot->Neighbors())
            if (Hero* const next = neighbour->GetHero())
                Infect(*next, from->Def().Name());
    }
}

// It doesn't matter who gave it to them.
void SpreadEffectHandler::CureAll()
{
    // The same effect can turn up in the map and again through several of its keys; the set has it
    // destroyed once. Destruction waits until all are gathered, so the key collections don't
    // change while they are read.
    Set<Ref<Effect>> cured;
    for (const auto& [hero, disease] : std::exchange(infected, {})) {
        cured.Add(disease);
        if (hero)
            for (const EffectKey* const key :
                hero->EffectKeys().GetEffectKeysFromEffectDef(disease->Def(), ParentMode::IncludeParents))
                cured.Add(&key->ParentEffect());
    }
    for (const Ref<Effect>& disease : cured)
        disease->UnApplyDestroy();
}

}
