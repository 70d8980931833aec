/*
 * Computes the amount of a damage buff as a base plus two bonuses and writes it to the buff's key
 * and to the descriptions. One bonus counts heroes in the formation who match an upgrade's tag
 * expression; the other is set by the ultimate and lasts until its timer ends. Each event that can
 * change a part calls Update(), which works out the whole sum anew, so no part is ever added
 * twice.
 */
#include "game/effects/heroes/gelvanna/gelvanna_blessed_hammer_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/upgrade_effect_watcher.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void GelvannaBlessedHammerHandler::AddEffect()
{
    using H = GelvannaBlessedHammerHandler;
    ultimateBonus = 0;
    lawWatcher = New<UpgradeEffectWatcher>(controller, LawUpgrade());
    lawWatcher->Activate(false);
    listen(lawWatcher->OnUpgradeAvailableChanged, Bind<&H::Update>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::HeroSlotChanged>(this));
    Update();
}

void GelvannaBlessedHammerHandler::RemoveEffect()
{
    lawWatcher->Deactivate();
}

void GelvannaBlessedHammerHandler::UltimateAttackActivated(Quad bonus, std::int32_t seconds)
{
    // A further ultimate replaces the bonus and does not add to it.
    ultimateBonus = bonus;
    StartTimer(ultimateTimer, static_cast<float>(seconds), Bind<&GelvannaBlessedHammerHandler::UltimateEnded>(this));
    ultimateTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller); // between areas, too
    Update();
}

void GelvannaBlessedHammerHandler::UltimateEnded()
{
    ultimateBonus = 0;
    Update();
}

void GelvannaBlessedHammerHandler::HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to)
{
    // Only a hero who joins or leaves has a null slot at one end. A move within the formation
    // leaves the count as it was.
    if ((!from || !to) && hero && hero->IsUpgradePurchased(LawUpgrade()))
        Update();
}

std::int32_t GelvannaBlessedHammerHandler::LawUpgrade() const
{
    return SafeRead::Int(Data(), "hammer_of_the_law_upg_id"_sym, 10691);
}

Quad GelvannaBlessedHammerHandler::LawBonus() const
{
    // Without the purchased upgrade, or without a key for it, there is no bonus.
    const EffectKeyHandler* const law
        = hero && hero->IsUpgradePurchased(LawUpgrade()) ? hero->GetUpgradeEffectKeyHandler(LawUpgrade()) : nullptr;
    if (!law)
        return 0;
    const std::string wanted = SafeRead::GetString(law->EffectData(), "count_hero_tag_expr"_sym);
    const auto count = std::ranges::count_if(
        formation->GetHeroes(), [&](const Hero* one) { return one->ParseTagExpression(wanted, false, false); });
    // With 100 per stack and three matching heroes this gives 300.
    return Quad(SafeRead::Int(law->EffectData(), "amount_per_stack"_sym)) * count;
}

void GelvannaBlessedHammerHandler::Update()
{
    EffectKeyHandler* const buff = KeyAt("dps_buff_effect_key_index"_sym);
    if (!buff)
        return;
    // The parts are added, not multiplied: a base of 400, 300 from the upgrade and 200 from the
    // ultimate make 900.
    const Quad amount = SafeRead::Quad(Data(), "base_dps_buff_amount"_sym, 400) + LawBonus() + ultimateBonus;
    buff->SetEffectAmount(amount);
    effect->CustomDescriptionData().Set("amount"_sym, amount.ToString());
    effect->Def().DescriptionData.Set("amount"_sym, amount.ToString()); // for the upgrade's text
    effect->FireDescriptionUpdated();
}

}
