/*
 * Gives instant actions checked access to their parameters and to the battle objects around the
 * effect that triggered them. The number readers go through Text, so a missing parameter and an
 * unreadable one both end in an exception that names the key. The object getters go through
 * Handler to its effect and narrow what they find to heroes, monsters or slots, giving null or a
 * shorter list when the type doesn't fit. Apply goes the other way and starts a new effect.
 */
#include "game/effects/actions/action_call.h"

#include "base/number.h"
#include "base/text.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

const std::string& ActionCall::Text(std::size_t parameter) const
{
    if (!Has(parameter))
        throw std::invalid_argument(base::Concat("\"", Key, "\" lacks parameter ", parameter));
    // Parameter 1 is element 0, so callers must not pass 0.
    return Parameters[parameter - 1];
}

std::int32_t ActionCall::Whole(std::size_t parameter) const
{
    // The number is parsed first and then checked against 32 bits, so "3000000000" throws instead
    // of wrapping around.
    const auto number = base::ParseInteger(Text(parameter));
    if (!number || !std::in_range<std::int32_t>(*number))
        throw std::invalid_argument(
            base::Concat("\"", Key, "\" has \"", Text(parameter), "\" where a whole number belongs"));
    return static_cast<std::int32_t>(*number);
}

double ActionCall::Real(std::size_t parameter) const
{
    if (const auto number = base::ParseReal(Text(parameter)))
        return *number;
    throw std::invalid_argument(base::Concat("\"", Key, "\" has \"", Text(parameter), "\" where a number belongs"));
}

float ActionCall::Real(std::size_t parameter, float fallback) const
{
    // The fallback stands in for a missing parameter only; one that is present but no number still
    // throws.
    return Has(parameter) ? static_cast<float>(Real(parameter)) : fallback;
}

std::optional<std::int32_t> ActionCall::Graphic(std::size_t parameter) const
{
    return Has(parameter) ? std::optional(Whole(parameter)) : std::nullopt;
}

Effect& ActionCall::GetEffect() const
{
    // Handler must be set here, and so for every getter below that reaches the effect, its data or
    // the targets.
    return Handler->Parent();
}

const Json& ActionCall::Data() const
{
    return Handler->EffectData();
}

double ActionCall::SampleAmount() const
{
    return static_cast<double>(Handler->GetSampleEffectAmount());
}

Hero* ActionCall::Owner() const
{
    return GetEffect().Owner();
}

IEffectSource* ActionCall::Source() const
{
    return GetEffect().Source();
}

Hero* ActionCall::SourceHero() const
{
    return OstvarsObjects::GetThisAs<Hero>(Source());
}

Monster* ActionCall::SourceMonster() const
{
    return OstvarsObjects::GetThisAs<Monster>(Source());
}

Hero* ActionCall::TargetHero() const
{
    return OstvarsObjects::GetThisAs<Hero>(GetEffect().DefaultTarget());
}

Monster* ActionCall::TargetMonster() const
{
    return OstvarsObjects::GetThisAs<Monster>(GetEffect().DefaultTarget());
}

std::vector<IEffectOwner*> ActionCall::Targets() const
{
    return Handler->GetTargets();
}

MonsterList ActionCall::TargetMonsters() const
{
    MonsterList monsters;
    // Targets of other kinds are left out without an error, so the list may be empty; the order
    // stays that of the key.
    for (IEffectOwner* const target : Targets())
        if (Monster* const monster = OstvarsObjects::GetThisAs<Monster>(target))
            monsters.push_back(monster);
    return monsters;
}

std::vector<FormationSlot*> ActionCall::TargetSlots() const
{
    std::vector<FormationSlot*> slots;
    for (IEffectOwner* const target : Targets())
        if (FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target);
            slot && Handler->DoesEffectAllowTarget(*slot))
            slots.push_back(slot);
    return slots;
}

std::vector<FormationSlot*> ActionCall::TargetSlotsWithLivingHeroes() const
{
    std::vector<FormationSlot*> slots = TargetSlots();
    // An empty slot has no hero, so that is tested before asking whether the hero lives.
    std::erase_if(slots, [](const FormationSlot* slot) { return !slot->GetHero() || !slot->GetHero()->Alive(); });
    return slots;
}

Ref<Effect> ActionCall::Apply(
    Ref<EffectDef> def, IEffectSource* source, IEffectOwner* target, Hero* owner, bool userAction) const
{
    const Ref<Effect> effect = New<Effect>(&Controller, source, def, target, userAction);
    // Owner and removal are settled before the effect is applied, so that they already hold if it
    // finishes during that call. The effect is returned whatever the requirements decide, so a
    // result doesn't prove that it took hold.
    effect->SetOwner(owner);
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    return effect;
}

}
