/*
 * Keeps a number of stacks and derives both the damage bonus and the look of the wings from it.
 * The end of the ultimate fills them, frame time takes them away, and a kill with the base attack
 * can fill them again. Changes go through SetStacks, which updates the buff and then the overlay;
 * just the removal of the effect clears them directly. During the ultimate the overlay stays in
 * full, whatever the stacks do.
 */
#include "game/effects/heroes/vyndra/vyndra_flaming_wings_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t scorchingRay = 367, radiantSoul = 368; // attacks
constexpr std::int32_t partnerID = 35, partnerUpgrade = 1656;

}

void VyndraFlamingWingsHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void VyndraFlamingWingsHandler::AddEffect()
{
    using H = VyndraFlamingWingsHandler;
    mayRefill = true;
    // There are no stacks yet, so this writes 0 into the damage key.
    UpdateBuff();
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::BurnDown>(this));
}

void VyndraFlamingWingsHandler::RemoveEffect()
{
    // Set directly, so no buff or overlay is touched while the effect goes away. The refills and
    // the time passed may keep old values: they matter only with stacks, and the ultimate that
    // brings those resets both.
    stacks = 0;
    inUltimate = false;
    wings = nullptr;
}

// --- Amounts

Quad VyndraFlamingWingsHandler::BuffBaseAmount() const
{
    return effectKey ? effectKey->GetDefaultComputedAmount("base_amount"_sym) : 0;
}

Quad VyndraFlamingWingsHandler::BuffStackAmount() const
{
    return effectKey ? effectKey->GetDefaultComputedAmount("stack_amount"_sym) : 0;
}

Quad VyndraFlamingWingsHandler::FlamingWingsBuffAmount() const
{
    // Without stacks the base amount is gone too. A base of 100 and 10 for each stack give 150 at
    // 5 stacks and 0 at none.
    return stacks > 0 ? BuffBaseAmount() + BuffStackAmount() * stacks : 0;
}

std::int32_t VyndraFlamingWingsHandler::FlamingWingsMaxStacks() const
{
    double factor = 1;
    // Just the first such key counts, and it can't lower the maximum: 50 makes 20 stacks 30, while
    // −50 leaves them at 20.
    if (const EffectKey* const longBurn
        = hero->EffectKeys().GetEffectsByKey("vyndra_long_burn"_sym, ParentMode::IncludeParents).FirstOrDefault())
        factor = std::max(1., 1 + static_cast<double>(longBurn->GetDefaultComputedAmount()) / 100);
    // The detour through float lifts a product that rounding left a hair short, such as
    // 29.999999999999996, to 30 before the fraction is cut off.
    return static_cast<std::int32_t>(static_cast<float>(factor * SafeRead::Int(Data(), "max_stacks"_sym)));
}

void VyndraFlamingWingsHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    if (&key == effectKey)
        UpdateBuff();
}

void VyndraFlamingWingsHandler::UpdateBuff() const
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym))
        buff->SetAmount(FlamingWingsBuffAmount());
}

// --- Stacks

void VyndraFlamingWingsHandler::SetStacks(std::int32_t to)
{
    // BurnDown comes here each frame that the wings burn, mostly with the same number; the buff
    // and the overlay are then left alone.
    if (std::exchange(stacks, to) == to)
        return;
    UpdateBuff();
    if (!inUltimate)
        ShowWings(PartLeft());
}

double VyndraFlamingWingsHandler::PartLeft() const
{
    // The lower limit of 1 avoids a division by zero.
    return static_cast<double>(stacks) / std::max(1, FlamingWingsMaxStacks());
}

void VyndraFlamingWingsHandler::AttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (&by != hero || !def)
        return;
    if (def->ID == scorchingRay)
        mayRefill = true;
    // Cleared before the stacks are set, since SetStacks leaves the overlay alone during the
    // ultimate.
    const bool wereSpread = std::exchange(inUltimate, false);
    if (def->ID == radiantSoul) {
        refills = 0;
        passed = 0;
        SetStacks(FlamingWingsMaxStacks());
    }
    // Still needed after SetStacks, which returns early if the stacks were already full. It also
    // brings the wings back to their true strength when another attack of hers ends.
    if (wereSpread)
        ShowWings(PartLeft());
}

float VyndraFlamingWingsHandler::SecondsPerStack() const
{
    // Each refill divides the time once more: with a rate of 2000 ms and a decay of 100, two
    // refills give 2 / 2² = 0.5 seconds for each stack.
    const double faster = 1 + SafeRead::Double(Data(), "decay_amount"_sym) / 100;
    return static_cast<float>(SafeRead::Int(Data(), "decay_tick_rate_ms"_sym) / 1000. / std::pow(faster, refills));
}

void VyndraFlamingWingsHandler::BurnDown(float elapsed)
{
    if (stacks < 1 || !controller->ShouldGameTimersRun())
        return;
    const float seconds = SecondsPerStack();
    if (!(seconds > 0)) // without a duration the wings burn until the next ultimate
        return;
    passed += elapsed;
    // One long frame can put out several stacks: 1.3 seconds at 0.5 for each take two and keep
    // 0.3. The limit keeps the stacks from falling below 0.
    const float burnt = std::min(std::floor(passed / seconds), static_cast<float>(stacks));
    passed -= burnt * seconds;
    SetStacks(stacks - static_cast<std::int32_t>(burnt));
}

void VyndraFlamingWingsHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    if (blow.Hero != hero)
        return;
    // The exchange stands last, so the permission is used up only by a kill that meets the other
    // conditions. Even if the stacks are still full the refill counts, and the wings burn faster.
    if (blow.AttackDef && blow.AttackDef->ID == scorchingRay && stacks > 0 && std::exchange(mayRefill, false)) {
        ++refills;
        SetStacks(FlamingWingsMaxStacks());
    }
    if (stacks > 0 && monster.Def().Boss)
        StatHandlerInstanced().CountForAccount("VyndraBossKillsWithFlamingWings"_sym);
    if (hero->CheckHasEffect("vyndra_fierce_connection"_sym, true))
        StrengthenPartner();
}

// Strengthens another hero's ability, unless that hero stands beside her.
void VyndraFlamingWingsHandler::StrengthenPartner() const
{
    const FormationSlot* const slot = formation->GetSlotByHeroID(partnerID);
    if (!slot || !hero->Slot() || engine::Utils::Contains(slot->Neighbors(), hero->Slot()))
        return;
    if (EffectStacks* const ability = slot->GetHero()->GetUpgradeEffectStacks(partnerUpgrade, 1))
        ability->TriggerHit(1);
}

// --- Looks

OverlayDef VyndraFlamingWingsHandler::WingsLook(double alpha)
{
    OverlayDef look;
    look.SortBottom = true;
    look.SyncAnimations = true;
    look.AlphaFromStackPercent = true;
    look.StackPercent = alpha;
    return look;
}

void VyndraFlamingWingsHandler::SpreadWings()
{
    inUltimate = true;
    HideOverlay(wings); // forgets the look of another skin
    ShowWings(1);
}

void VyndraFlamingWingsHandler::ShowWings(double alpha)
{
    // The event is fired only if wings were showing, so a repeated 0 reports nothing.
    if (alpha <= 0 && wings) {
        HideOverlay(wings);
        campaignEvents->FireThingsTransformed(1);
    }
    if (alpha <= 0 || !Active())
        return;
    // The overlay is made once and kept; later calls just change its strength.
    if (!wings)
        wings = &ShowOverlay(
            *hero, GetPropertyValue("flaming_wing_graphic_id"_sym, 9809), WingsLook(alpha), OverlayShowFlags::Slot);
    wings->Properties.StackPercent = alpha;
    hero->OverlayUpdated(*wings);
}

}
