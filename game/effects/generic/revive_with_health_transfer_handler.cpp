/*
 * Shortly before a hero is killed, a listener here can give him health back and let the source
 * hero pay for it. AddEffect registers that listener and a frame update; HeroDies checks the
 * conditions, moves the health and, if a waiting time is given, starts a cooldown. timeLeft blocks
 * further rescues while it runs, and it also decides how long the cooldown effects rest on the
 * saved hero: Update counts it down and ends them on the frame after it reaches zero.
 */
#include "game/effects/generic/revive_with_health_transfer_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/revive_show.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

// No value means no cooldown: HeroDies then leaves timeLeft at zero and can save the next hero at
// once.
std::optional<double> ReviveWithHealthTransferHandler::WaitingTime() const
{
    return Data().Has("wait_time"_sym) ? std::optional(SafeRead::Double(Data(), "wait_time"_sym)) : std::nullopt;
}

void ReviveWithHealthTransferHandler::AddEffect()
{
    source = OstvarsObjects::GetThisAs<Hero>(EffectSource());
    timeLeft = 0;
    // Kept in a field because RemoveEffect must hand over the same number and the same binding to
    // take the listener off.
    priority = SafeRead::Int(Data(), "pre_kill_priority"_sym, 100);
    listen(engine::EnterFrameManager::Instance(), Bind<&ReviveWithHealthTransferHandler::Update>(this));
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&ReviveWithHealthTransferHandler::HeroDies>(this));
}

void ReviveWithHealthTransferHandler::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&ReviveWithHealthTransferHandler::HeroDies>(this));
    EndCooldownEffects();
}

// Without custom_targets the targets cached by the key handler decide. Otherwise they are worked
// out at each call from the slot where the source stands now, and a source without a slot protects
// nobody.
bool ReviveWithHealthTransferHandler::Protects(const FormationSlot& slot) const
{
    const Json& custom = Data()["custom_targets"_sym];
    if (custom.IsNothing())
        return std::ranges::any_of(parentEffectKeyHandler->GetAllCachedTargets(),
            [&slot](IEffectOwner* target) { return target->AsFormationSlot() == &slot; });
    const EffectTargetParams params(custom);
    return source->Slot()
        && engine::Utils::Contains(
            formation->ProcessTargetsFromKey(effect, params.TargetName(), source->Slot(), custom, true, true), &slot);
}

void ReviveWithHealthTransferHandler::HeroDies(ActiveCampaignData&, Hero& dying)
{
    const double price = SafeRead::Double(Data(), "lose_percent"_sym) / 100;
    const double share = SafeRead::Double(Data(), "gain_percent"_sym) / 100;
    FormationSlot* const slot = dying.Slot();
    // The greatest health is tested before it is used as a divisor. The source must own more than
    // the price: at a lose_percent of 25, 250 of 1000 health is not enough. The blacklist matters
    // only for heroes who should appear dead.
    if (!slot || timeLeft > 0 || source->MaxHealth() <= 0 || source->Health() / source->MaxHealth() <= price
        || !Protects(*slot)
        || (dying.ShouldAppearDead() && SafeRead::Lists(Data(), "appear_dead_blacklist"_sym, dying.Def().ID)))
        return;
    // A hero who should appear dead gets no health here, yet the source pays and the cooldown
    // starts all the same.
    if (!dying.ShouldAppearDead())
        dying.SetHealth(dying.GetMaxHealthIfAlive() * share);
    // The payment leaves the source at least 1 health: with a price of 250 and 250.5 health left,
    // 249.5 is taken.
    source->ChangeHealthBy(-std::min(source->Health() - 1, source->MaxHealth() * price), false, nullptr, false, true);
    activeCampaign->DisplayValuesUpdated();
    effect->FireDescriptionUpdated();
    ShowRevival(*controller, *slot);
    if (WaitingTime())
        StartCooldown(dying);
    campaignEvents->FireHeroRevivedWithHealthTransfer(*source, dying);
}

// Needs a waiting time, which HeroDies has checked. Effects of an earlier cooldown end first, so
// the list holds those of one rescue.
void ReviveWithHealthTransferHandler::StartCooldown(Hero& revived)
{
    timeLeft = static_cast<float>(*WaitingTime());
    EndCooldownEffects();
    // The buffs of the source multiply each other: amounts of 20 and 50 make 1.2 * 1.5 = 1.8.
    Quad factor = 1;
    for (const EffectKey* const buff : source->EffectKeys().GetEffectsByKey("buff_health_transfer_cooldown_effect"_sym,
             ParentMode::IncludeParents, &controller->ControllerQueryParams()))
        factor *= buff->GetDefaultComputedAmount() / 100 + 1;
    for (const Ref<EffectDef>& def :
        EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(Data(), "cooldown_effects"_sym))) {
        if (!def)
            continue;
        // The saved hero is both source and target. The amounts are scaled before the effect is
        // applied, so it starts at its final strength.
        const auto added = New<Effect>(controller, &revived, def, &revived);
        for (const Ref<EffectKeyHandler>& key : std::vector(added->EffectKeyHandlers()))
            key->SetEffectAmount(key->Amount() * factor);
        added->CheckRequirementsAndApply();
        cooldownEffects.push_back(added);
    }
}

void ReviveWithHealthTransferHandler::EndCooldownEffects()
{
    // The list is emptied before the first effect is destroyed, so a call that comes back here in
    // the meantime finds nothing to destroy twice.
    for (const Ref<Effect>& ended : std::exchange(cooldownEffects, {}))
        ended->UnApplyDestroy();
}

void ReviveWithHealthTransferHandler::Update(float elapsed)
{
    if (timeLeft > 0)
        timeLeft = std::max(0.f, timeLeft - elapsed);
    else
        EndCooldownEffects();
}

}
