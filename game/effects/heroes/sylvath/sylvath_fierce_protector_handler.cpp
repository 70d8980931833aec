/*
 * Gives the hero a timed effect when a monster dies that matches a tag expression, and announces
 * the death to other abilities. The expression comes from another key on the hero if there is one,
 * otherwise from its own data. KeyChanged only refreshes the text, since MonsterKilled asks for
 * the tag anew.
 */
#include "game/effects/heroes/sylvath/sylvath_fierce_protector_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

bool NamesTag(const EffectKey& key)
{
    // A search within the string, so a key whose effect_string holds parameters besides the name
    // is found as well.
    return SafeRead::GetString(key.Data(), "effect_string"_sym).find("sylvath_fierce_protector_tag")
        != std::string::npos;
}

}

void SylvathFierceProtectorHandler::AddEffect()
{
    using H = SylvathFierceProtectorHandler;
    if (!hero)
        return;
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::KeyChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::KeyChanged>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
}

std::string SylvathFierceProtectorHandler::ProtectedTag() const
{
    const EffectKey* const other
        = hero ? hero->EffectKeys().FindEffectKey(ParentMode::IncludeParents, NamesTag) : nullptr;
    return other ? SafeRead::GetString(other->Data(), "tag"_sym) : SafeRead::GetString(Data(), "protected_tag"_sym);
}

void SylvathFierceProtectorHandler::KeyChanged(EffectKeyCollection&, EffectKey& key)
{
    if (!NamesTag(key))
        return;
    effect->CustomDescriptionData().Set("protected_tag"_sym, ProtectedTag());
    effect->FireDescriptionUpdated();
}

void SylvathFierceProtectorHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // While she is dead or has no slot, nobody counts as protected.
    if (!hero->Slot() || !hero->Alive() || !monster.Def().ParseTagExpression(ProtectedTag()))
        return;
    campaignEvents->FireSylvathProtectedKilled();
    // A further death keeps the running effect and only restarts its time: with a time of 10
    // seconds, a death at second 6 moves the end to second 16.
    if (!anger)
        anger = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "effect_id"_sym)), *hero);
    CountDown(SafeRead::Float(Data(), "time"_sym), Bind(this, [this] { End(anger); }));
}

}
