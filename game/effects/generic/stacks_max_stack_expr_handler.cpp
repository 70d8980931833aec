/*
 * Sets the maximum stack count of one key from a formula in this key's data. Init compiles the
 * formula, finds the target key and binds the stack functions that the formula names. AddEffect
 * listens only to events tied to the names it reads; each leads to Update, which refreshes the
 * context, evaluates the formula and hands the result to SetMax. Removing the effect sets the
 * maximum to 0.
 */
#include "game/effects/generic/stacks_max_stack_expr_handler.h"

#include "base/text.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void StacksMaxStackExprHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    std::string text = SafeRead::GetString(Data(), "expr"_sym);
    const std::string rounding = SafeRead::GetString(Data(), "rounding_mode"_sym);
    // Wraps the whole formula, so "ceil" turns a result of 2.4 into 3. Another mode leaves the
    // text as it is.
    if (rounding == "floor" || rounding == "ceil" || rounding == "round")
        text = base::Concat(rounding, "(", text, ")");
    formula = engine::MiniEval::Compile(text);
    target = KeyAt("index"_sym);
    // Init may run again with another formula, and names bound for the old one must not linger.
    context.Clear();
    countsStacks = false;
    for (const Symbol name : formula->Ids())
        if (EffectKeyCollection::GetStackFunctionByName(name)) {
            countsStacks = true;
            // Bound as a function, so the count is taken when the formula runs and not now.
            context.Write(name, engine::MiniFunc(Bind(this, [this, name] { return Count(name); })));
        }
    Update();
}

engine::MiniValue StacksMaxStackExprHandler::Count(Symbol stackFunction) const
{
    if (!hero)
        return 0;
    const Quad count = EffectKeyCollection::GetStackFunctionByName(stackFunction)(
        effectKey.Get(), controller->ControllerQueryParams(), hero, 0, activeCampaign);
    // NaN has no integer to convert to and counts as none.
    return Quad::IsNaN(count) ? 0 : static_cast<std::int32_t>(static_cast<std::int64_t>(count));
}

void StacksMaxStackExprHandler::AddEffect()
{
    const auto reads = [this](Symbol name) { return formula->Ids().Contains(name); };
    const bool readsHighest = reads("highest_available_area"_sym);
    const auto update = Bind<&StacksMaxStackExprHandler::Update>(this);
    if (reads("current_area"_sym))
        listen(campaignEvents->AreaChanged, update);
    // One condition for both names, so a formula that reads both subscribes once.
    if (reads("current_area"_sym) || readsHighest)
        listen(campaignEvents->AreaCompleted, update);
    if (readsHighest)
        listen(campaignEvents->BonusHighestAreaLevels, update);
    if (countsStacks)
        listen(campaignEvents->EffectStacksChanged, update);
    // Catches up with what changed between Init and the first event.
    Update();
}

void StacksMaxStackExprHandler::RemoveEffect()
{
    SetMax(0);
}

void StacksMaxStackExprHandler::Update()
{
    const AreaLevel* const level = controller->GetArea().GetAreaLevel();
    context.Write("current_area"_sym, level ? level->Level() : 0);
    context.Write("highest_available_area"_sym, activeCampaign->HighestAvailableAreaLevel());
    SetMax(static_cast<std::int32_t>(formula->Invoke(context)));
}

void StacksMaxStackExprHandler::SetMax(std::int32_t most)
{
    // Both values are compared: the stacks are left alone only if neither the maximum nor its base
    // differs.
    EffectStacks* const stacks = target ? target->Stacks() : nullptr;
    if (stacks && (stacks->Info().MaxStacks != most || stacks->Info().BaseMaxStacks != most))
        stacks->SetBaseMaxStacks(most);
}

}
