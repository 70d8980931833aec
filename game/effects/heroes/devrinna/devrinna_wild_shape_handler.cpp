/*
 * Changes her between her own figure and the beast. Areas, crowds and her death ask Change for a
 * shape; it stores the wish and plays a sequence, at whose end HasChanged switches graphic,
 * cooldown and attack and fires ThingsTransformed. Between the two, isWild is already the new
 * shape while wasWild is still the old one.
 */
#include "game/effects/heroes/devrinna/devrinna_wild_shape_handler.h"

#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t purrinnaUpgrade = 7999, intoWildShape = 7, outOfWildShape = 8; // an upgrade and two sequences

// Her last shape, which the party keeps: when the ability begins again it goes on with it.
struct LastShape : base::Object {
    bool IsWild = false;
};

}

void DevrinnaWildShapeHandler::AddEffect()
{
    using H = DevrinnaWildShapeHandler;
    if (!hero)
        return;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->NumMonstersChanged, Bind<&H::NumMonstersChanged>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
    listen(campaignEvents->HeroAttackChanged, Bind<&H::AttackChanged>(this));
    listen(campaignEvents->UpgradePurchased, Bind<&H::UpdateCooldown>(this));
    isWild = controller->GetSimContext().Get<LastShape>().IsWild;
    // She is put into the stored shape at once, without a sequence. The start is otherwise in her
    // own figure, where only the cooldown needs a look.
    if (isWild)
        HasChanged();
    UpdateCooldown();
}

void DevrinnaWildShapeHandler::RemoveEffect()
{
    UseOwnAttack(false);
    const bool changes = isWild || wasWild; // a change that hasn't ended does so now
    // LastShape is left as it is, because AddEffect reads it when the ability begins again.
    isWild = wasWild = false;
    if (EffectKeyHandler* const hurry = effect->GetEffectKeyByKey("reduce_attack_cooldown"_sym))
        hurry->UnapplyEffect(UnapplyReason::MayReturn);
    if (changes)
        campaignEvents->FireThingsTransformed(1);
}

// --- When she changes

void DevrinnaWildShapeHandler::AreaChanged(ActiveCampaignData&, AreaLevel&, AreaLevel& to)
{
    Change(!to.IsBossArea());
}

void DevrinnaWildShapeHandler::NumMonstersChanged()
{
    // A crowd only turns her back. When it thins out she keeps her own shape, until an area that
    // isn't a boss area makes her wild again.
    if (controller->GetArea().NumMonstersOnScreen() >= SafeRead::Int(Data(), "monster_limit"_sym))
        Change(false);
}

void DevrinnaWildShapeHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed == hero)
        Change(false);
}

void DevrinnaWildShapeHandler::Change(bool toWild)
{
    controller->GetSimContext().Get<LastShape>().IsWild = toWild;
    // Further monsters over the limit ask for the same shape again and again, and only the first
    // request may start a sequence.
    if (std::exchange(isWild, toWild) == toWild)
        return;
    const auto begin = [this, toWild] {
        // The wish may have turned round between the request and this call. The form is then left
        // alone.
        if (isWild != toWild)
            return false;
        LeaveForm(); // both sequences are of her own figure
        return true;
    };
    PlayAnimation(
        toWild ? intoWildShape : outOfWildShape, Bind(this, begin), Bind<&DevrinnaWildShapeHandler::HasChanged>(this));
}

void DevrinnaWildShapeHandler::HasChanged()
{
    wasWild = isWild;
    if (isWild)
        TakeForm("wild_shape_graphic_id"_sym, 1);
    else
        LeaveForm();
    if (Character())
        Character()->SetNormalGraphicState();
    UpdateCooldown();
    UseOwnAttack(isWild);
    campaignEvents->FireThingsTransformed(1);
}

// --- What she gains

void DevrinnaWildShapeHandler::UpdateCooldown()
{
    EffectKeyHandler* const hurry = effect->GetEffectKeyByKey("reduce_attack_cooldown"_sym);
    if (!hurry)
        return;
    // With this upgrade the key stays applied in both shapes, which is why a purchase also leads
    // here.
    if (isWild || hero->IsUpgradePurchased(purrinnaUpgrade))
        hurry->ApplyEffect();
    else
        hurry->UnapplyEffect(UnapplyReason::MayReturn);
}

void DevrinnaWildShapeHandler::UseOwnAttack(bool on)
{
    EffectKeyHandler* const own = effect->GetEffectKeyByKey("change_base_attack"_sym);
    if (!own)
        return;
    // Applying or removing the key can itself report a changed attack. The flag makes
    // AttackChanged ignore that, as it would otherwise call this method again.
    const base::Scoped changing(isChangingAttack, true);
    if (on)
        own->ApplyEffect();
    else
        own->UnapplyEffect(UnapplyReason::MayReturn);
}

// The attack of the beast comes before those that other effects give her.
void DevrinnaWildShapeHandler::AttackChanged(ActiveCampaignData&, Hero& changed, AttackDef* attack)
{
    const EffectKeyHandler* const own = effect->GetEffectKeyByKey("change_base_attack"_sym);
    // Nothing is to be done if the attack is already the beast's, or if its key isn't applied
    // because she is in her own shape.
    if (&changed != hero || isChangingAttack || !own || !own->IsApplied() || !hero->Slot() || !attack
        || attack->ID == SafeRead::Int(own->EffectData(), "attack_id"_sym))
        return;
    // Taking the key away and applying it anew makes its attack the latest one, so it prevails
    // over the one just given.
    UseOwnAttack(false);
    UseOwnAttack(true);
}

}
