/*
 * Keeps a set of campaign-wide effects in balance: a killed monster raises the effects that match
 * it, and each raise lowers the others. ApplyEffects restores the saved amounts, creates the
 * effects and starts to listen; from then on MonsterKilled calls Raise, which changes amounts,
 * effects and buff boxes together and saves the result. The boxes are only a display and may be
 * missing without harm to the amounts.
 */
#include "game/rules/active/persistent_balanced_global_effects.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

// The amounts are saved as a plain list under this key, matched to the effects by position alone.
const Symbol& savedAs = "balanced_effect_amounts"_sym;

}

PersistentBalancedGlobalEffects::PersistentBalancedGlobalEffects(const Json& details)
{
    // These three are defaults for members that don't set their own. With a shared increment of
    // 10, a member with 25 moves by 25 and the rest by 10.
    const double min = SafeRead::Double(details, "min"_sym);
    const double max = SafeRead::Double(details, "max"_sym, 100);
    const double increment = SafeRead::Double(details, "increment"_sym, 10);
    for (const Json& member : details["effects"_sym].Items()) {
        const Json& event = member["event"_sym];
        BalancedEffect effect{.Def = EffectDef::GetEffectDefFromJSONObject(member["effect"_sym]),
            .Event = SafeRead::GetSymbol(event, "type"_sym),
            .MonsterTags = SafeRead::FindString(event, "by_tags"_sym),
            .Increment = SafeRead::Double(member, "increment"_sym, increment),
            .Min = SafeRead::Double(member, "min"_sym, min),
            .Max = SafeRead::Double(member, "max"_sym, max),
            .BuffDetails = member["buff_details"_sym]};
        // Members without a definition are left out, so positions in the saved list count only the
        // kept ones.
        if (effect.Def)
            effects.push_back(std::move(effect));
    }
}

void PersistentBalancedGlobalEffects::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignData& campaign = to.ActiveCampaign();
    source = New<SimpleEffectSource>(campaign.CurrentObjective() ? campaign.CurrentObjective()->Name : "");
    // Needs the controller set above, and must come before the loop, which passes the restored
    // amounts to the effects.
    RestoreAmounts();
    for (BalancedEffect& one : effects) {
        // If the effect is still there from an earlier call, it is kept and only gets its amount
        // again.
        if (!one.Effect) {
            one.Effect = New<Effect>(&to, source, one.Def, &campaign);
            one.Effect->CheckRequirementsAndApply();
        }
        one.Effect->BaseEffectKey().SetEffectAmount(one.Amount);
    }
    listen(campaign.EventDispatcher().MonsterKilled, Bind<&PersistentBalancedGlobalEffects::MonsterKilled>(this));
    // Only the active party shows boxes. They are made in a callback, since the interface may not
    // be ready yet.
    if (to.GameInstance().IsActiveInstance())
        if (UIController* const ui = to.GameScreen().GetUIController())
            ui->CallbackOnInited(Bind<&PersistentBalancedGlobalEffects::ShowBuffBoxes>(this));
}

void PersistentBalancedGlobalEffects::RemoveEffects()
{
    // Listening ends first, because Raise uses each Effect without a check.
    listen.Clear();
    for (BalancedEffect& one : effects) {
        if (const Ref<Effect> ended = std::exchange(one.Effect, nullptr))
            ended->UnApplyDestroy();
        // The box is held weakly: if it is already gone, there is nothing to remove.
        if (ActiveBuffBox* const box = one.BuffBox)
            if (UIController* const ui = controller->GameScreen().GetUIController())
                ui->GetTopBar().ActiveBuffBar().RemoveBuffBox(box);
        one.BuffBox = nullptr;
    }
}

void PersistentBalancedGlobalEffects::RestoreAmounts()
{
    const Json saved = controller->GameInstance().ObjectiveHandler().AdventureSpecificData()[savedAs];
    // Saved amounts are brought into the present limits, which may differ from those at the time
    // of saving: 130 with a Max of 100 becomes 100. An effect beyond the end of the list starts at
    // 0.
    for (std::size_t i = 0; i < effects.size(); ++i)
        effects[i].Amount = i < saved.Items().size()
            ? std::max(effects[i].Min, std::min(effects[i].Max, saved.Items()[i].To<double>(0)))
            : 0;
}

void PersistentBalancedGlobalEffects::SaveAmounts()
{
    Json::List amounts;
    // Writes the amounts in the order in which RestoreAmounts reads them, including those that
    // didn't change.
    for (const BalancedEffect& one : effects)
        amounts.emplace_back(one.Amount);
    controller->GameInstance().ObjectiveHandler().AdventureSpecificData().Set(savedAs, std::move(amounts));
    controller->GameInstance().IsDirty = true;
}

void PersistentBalancedGlobalEffects::ShowBuffBoxes()
{
    UIController* const ui = controller->GameScreen().GetUIController();
    for (std::size_t i = 0; ui && i < effects.size(); ++i) {
        BalancedEffect& one = effects[i];
        // An effect may have been removed before the callback comes; no box is made for it then.
        if (!one.Effect || one.BuffDetails.IsNothing())
            continue;
        // A box that exists is used again, so a second call adds none. The index in the key tells
        // the boxes of this rule apart.
        if (!one.BuffBox)
            one.BuffBox = &ui->GetTopBar().ActiveBuffBar().AddBuffBox(
                {BuffBoxType::GameRule, Symbol(base::Concat("balanced_effects_", i))});
        UpdateBuffBox(one);
    }
}

void PersistentBalancedGlobalEffects::UpdateBuffBox(const BalancedEffect& one) const
{
    if (!one.BuffBox)
        return;
    // The text is made from the effect's present data, so it has to be built anew after each
    // change of the amount, and after the effect has received it.
    EffectDescription description(controller, source);
    description.TargetName = SafeRead::GetString(one.BuffDetails, "target"_sym);
    description.InitFromDescriptionString(one.Def->Description, one.Effect->BaseEffectKey().EffectData());
    one.BuffBox->Init(SafeRead::Int(one.BuffDetails, "graphic_id"_sym),
        SafeRead::GetString(one.BuffDetails, "name"_sym), SafeRead::GetString(one.BuffDetails, "desc"_sym), {}, {},
        description.GetDescription(), false);
}

void PersistentBalancedGlobalEffects::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // Matching effects are raised one after another, and each raise lowers the other matches as
    // well. Two matches at 50 with increments of 10 go to 60 and 40, then back to 50 and 50, while
    // a third effect without a match loses 20.
    for (const BalancedEffect& one : effects)
        if (one.Event == "monster_killed"_sym
            && (!one.MonsterTags || monster.Def().ParseTagExpression(*one.MonsterTags)))
            Raise(one);
}

void PersistentBalancedGlobalEffects::Raise(const BalancedEffect& raised)
{
    bool changed = false;
    for (BalancedEffect& one : effects) {
        // The raised effect is recognised by its address, so the argument must be an element of
        // effects, not a copy. The others fall by their own increment. With increments of 10 and
        // limits of 0 and 100, raising the first of 95, 5 and 40 gives 100, 0 and 30.
        const double step = &one == &raised ? one.Increment : -one.Increment;
        const double amount = std::max(one.Min, std::min(one.Max, one.Amount + step));
        // An effect already at its limit needs no update, and if none has moved, nothing is saved.
        if (amount == one.Amount)
            continue;
        one.Amount = amount;
        one.Effect->BaseEffectKey().SetEffectAmount(amount);
        UpdateBuffBox(one);
        changed = true;
    }
    if (changed)
        SaveAmounts();
}

}
