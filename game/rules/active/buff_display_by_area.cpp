/*
 * Shows a rule as a box in the bar of running buffs and replaces the box when its texts may have
 * changed. ApplyEffects waits for the interface; Begin then subscribes, and UpdateBox builds the
 * box from the entry that CurrentChange returns. A box is not edited in place: each update removes
 * the old one and adds another, so stack counts and descriptions are read anew. RemoveEffects must
 * clear the controller last, because Bar needs it to find the bar.
 */
#include "game/rules/active/buff_display_by_area.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

// A missing "present" counts as true, so an entry has to say false to have no box. In both
// descriptions "|" stands for a line break: "First|Second" becomes two lines.
BuffDisplayInfo::BuffDisplayInfo(const Json& details)
    : MinAreaChange(details),
      Present(SafeRead::Bool(details, "present"_sym, true)),
      BuffKey(SafeRead::GetSymbol(details, "buff_key"_sym, "game_change_buff_display_by_area"_sym)),
      Name(SafeRead::GetString(details, "name"_sym)),
      GraphicID(SafeRead::Int(details, "graphic_id"_sym)),
      Description(engine::Utils::Replace(SafeRead::GetString(details, "desc"_sym), "|", "\n")),
      Description2(engine::Utils::Replace(SafeRead::GetString(details, "desc2"_sym), "|", "\n")),
      StackedEffectUpdate(SafeRead::GetSymbol(details, "update_with_stacked_effect"_sym)),
      UseEffectKeyDesc(SafeRead::GetSymbol(details, "use_effect_key_desc"_sym)),
      Dynamic(SafeRead::Bool(details, "dynamic"_sym))
{
}

void BuffDisplayByArea::ApplyEffects(OstvarsGameController& party)
{
    // For an inactive party the controller stays null, so Bar finds no bar and RemoveEffects has
    // no box to remove.
    if (!party.GameInstance().IsActiveInstance())
        return;
    controller = &party;
    if (UIController* const interface = party.GameScreen().GetUIController())
        interface->CallbackOnInited(Bind<&BuffDisplayByArea::Begin>(this));
}

// Later than the rule itself, so that it finds the keys of all other rules.
void BuffDisplayByArea::Begin()
{
    const BuffDisplayInfo* const info = CurrentChange();
    // If Begin comes after RemoveEffects, the null controller stops it here. The test for an empty
    // listen keeps a second call from subscribing twice.
    if (controller && info && info->Present && listen.IsEmpty())
        ListenTo(*info);
    UpdateBox();
}

void BuffDisplayByArea::RemoveEffects()
{
    listen.Clear();
    RemoveBox();
    controller = nullptr;
}

void BuffDisplayByArea::ListenTo(const BuffDisplayInfo& info)
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    if (!info.StackedEffectUpdate.IsEmpty())
        listen(campaign.EventDispatcher().EffectStacksChanged, Bind<&BuffDisplayByArea::UpdateBox>(this));
    if (info.UseEffectKeyDesc.IsEmpty())
        return;
    listen(campaign.EffectKeys().EffectKeyAmountChanged, Bind<&BuffDisplayByArea::EffectKeyAmountChanged>(this));
    for (const EffectKey* key : DescribedKeys(info))
        listen(key->ParentEffect().OnDescriptionUpdated, Bind<&BuffDisplayByArea::UpdateBox>(this));
}

void BuffDisplayByArea::EffectKeyAmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // Other keys are ignored, so that their changes don't rebuild the box.
    if (const BuffDisplayInfo* const info = CurrentChange(); info && info->UseEffectKeyDesc == key.Key())
        UpdateBox();
}

// --- The box

ActiveBuffsBar2* BuffDisplayByArea::Bar() const
{
    UIController* const interface = controller ? controller->GameScreen().GetUIController() : nullptr;
    return interface ? &interface->GetTopBar().ActiveBuffBar() : nullptr;
}

void BuffDisplayByArea::RemoveBox()
{
    ActiveBuffsBar2* const bar = Bar();
    // The member is emptied even if there is no bar to remove the box from.
    if (ActiveBuffBox* const old = std::exchange(box, nullptr); old && bar)
        bar->RemoveBuffBox(old, this);
}

void BuffDisplayByArea::UpdateBox()
{
    // Has to be read before RemoveBox, which empties box. The new box is told of the mouse below,
    // or an open tooltip would vanish with each update.
    const bool tooltipShowed = box && box->TooltipShowing();
    RemoveBox();
    ActiveBuffsBar2* const bar = Bar();
    const BuffDisplayInfo* const info = CurrentChange();
    // Leaving only after RemoveBox means that an entry that is gone or not present takes its old
    // box with it.
    if (!bar || !info || !info->Present)
        return;
    box = &bar->AddBuffBox({BuffBoxType::GameRule, info->BuffKey}, {}, this);
    box->Init(info->GraphicID, info->Name, info->Description, {}, {}, GetSecondDescription(*info), false);
    if (tooltipShowed)
        box->OnMouseEnter();
}

// The keys of the campaign and the area, without those of upgrades.
std::vector<EffectKey*> BuffDisplayByArea::DescribedKeys(const BuffDisplayInfo& info) const
{
    std::vector<EffectKey*> keys;
    // The campaign comes first, so when GetSecondDescription lets the last key win, a key of the
    // area goes before one of the campaign.
    for (EffectKeyCollection* holder :
        {&controller->ActiveCampaign().EffectKeys(), &controller->GetArea().EffectKeys()})
        for (EffectKey* key : holder->GetEffectsByKey(info.UseEffectKeyDesc, ParentMode::DontIncludeParents))
            if (!OstvarsObjects::IsThis<UpgradeDef>(key->Source()))
                keys.push_back(key);
    return keys;
}

std::string BuffDisplayByArea::GetSecondDescription(const BuffDisplayInfo& info) const
{
    std::string text = info.Description2;
    // Later sources replace earlier ones: desc2, then the stack count, then an effect's
    // description. With 4 stacks and no effect key the default text is "Current Stacks: 4";
    // without a count it shows 0.
    if (!info.StackedEffectUpdate.IsEmpty())
        text = base::Concat(Text("current_stacks"_sym, "Current Stacks"), ": ",
            EffectStacks::GetGlobalEffectStackCount(controller, info.StackedEffectUpdate).value_or(0));
    if (info.UseEffectKeyDesc.IsEmpty())
        return text;
    for (EffectKey* key : DescribedKeys(info)) {
        Effect& effect = key->ParentEffect();
        // The amount must be in the data before GetDescription makes the text from them.
        if (info.Dynamic)
            effect.CustomDescriptionData().Set("amount"_sym, static_cast<double>(key->GetDefaultComputedAmount()));
        text = effect.GetDescription(); // the last one counts
    }
    return text;
}

}
