/*
 * Answers what the amount functions ask about the key at hand, its effect and its surroundings.
 * Each answer is worked out afresh from the pointers in the struct, so a question is cheap to copy
 * for another key or amount. Questions without a key are normal, and most answers then fall back
 * to none, false or zero instead of failing. Stacks() hands the whole context on to the key
 * collection, which finds out how often the key counts.
 */
#include "game/effects/amounts/amount_question.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

const Json& AmountQuestion::Data() const
{
    // A static empty value lets the method return a reference that stays valid even when there is
    // no key.
    static const Json none;
    return Key ? Key->Data() : none;
}

const Json& AmountQuestion::StackData() const
{
    const Json& own = Data()["stack_func_data"_sym];
    // Anything but a dictionary under that name is ignored, so the counting functions then read
    // their settings from the top level of the data.
    return own.AsDictionary() ? own : Data();
}

std::string_view AmountQuestion::Text(Symbol name) const
{
    return Data()[name].AsText().value_or(std::string_view());
}

Symbol AmountQuestion::NameOf(const Json& text) const
{
    if (text.IsNothing())
        return {};
    // A text that holds something needs a key here. Name() keeps to this, as without a key it
    // looks into empty data and leaves above.
    return Key->ParentEffectKeyHandler().WritableEffectData().GetName(text);
}

OstvarsGameController* AmountQuestion::RunningController() const
{
    return Query.Controller && Query.Controller->Inited() ? Query.Controller : nullptr;
}

OstvarsGameController* AmountQuestion::CampaignController() const
{
    // This can be another controller than the one in the query, which may be none while the
    // campaign has one.
    OstvarsGameController* const controller = Campaign ? Campaign->GameController() : nullptr;
    return controller && controller->Inited() ? controller : nullptr;
}

Area* AmountQuestion::GetArea() const
{
    return Query.Controller ? &Query.Controller->GetArea() : nullptr;
}

Monster* AmountQuestion::AskedMonster() const
{
    return OstvarsObjects::GetThisAs<Monster>(Owner);
}

IEffectOwner* AmountQuestion::Target() const
{
    return Key ? Key->Target() : nullptr;
}

Hero* AmountQuestion::TargetHero() const
{
    return OstvarsObjects::GetThisAs<Hero>(Target());
}

FormationSlot* AmountQuestion::TargetSlot() const
{
    return OstvarsObjects::GetThisAs<FormationSlot>(Target());
}

Hero* AmountQuestion::SourceHero() const
{
    return Key ? OstvarsObjects::GetThisAs<Hero>(Key->Source()) : nullptr;
}

Hero* AmountQuestion::EffectOwner() const
{
    return Key ? Key->ParentEffect().Owner() : nullptr;
}

FormationSlot* AmountQuestion::EffectOwnerSlot() const
{
    return Key ? Key->ParentEffect().GetOwnerFormationSlot() : nullptr;
}

bool AmountQuestion::IsNegative() const
{
    return Key && Key->ParentEffectKeyHandler().Def().Negative;
}

bool AmountQuestion::IsFunction(Symbol amountFunction) const
{
    return Key && Key->ParentEffectKeyHandler().AmountFuncName() == amountFunction;
}

bool AmountQuestion::LeavesOutOwner() const
{
    return Key && Key->ParentEffectKeyHandler().Def().ExcludeSelfTags;
}

bool AmountQuestion::IsOwnersKind(const Hero& hero) const
{
    const Hero* const owner = EffectOwner();
    return owner && owner->Def().ID == hero.Def().ID;
}

Quad AmountQuestion::Stacks() const
{
    return Key ? EffectKeyCollection::GetStackAmount(*Key, Query, Owner, Amount, Campaign) : Quad::Zero;
}

void AmountQuestion::ReportData(std::string_view problem) const
{
    static Set<Weak<EffectKeyParams>> reported;
    // Add tells whether the entry is new. The set lasts as long as the program and is keyed by the
    // parameters alone, so a second, different problem with the same parameters is not logged.
    if (Key && reported.Add(&Key->ParentEffectKeyHandler().GetEffectKeyParams()))
        base::Log::Error(
            base::Concat("effect key ", Key->Key(), " of effect ", Key->ParentEffect().Name(), ": ", problem));
}

}
