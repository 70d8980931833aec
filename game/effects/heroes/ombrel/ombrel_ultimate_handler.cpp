/*
 * Runs a hero's temporary form: AddEffect starts the variant's effect, its optional timer and the
 * count of attacks, and may call a companion who leaps in. Callers that need the finished
 * transformation wait through WhenTransformed until that leap is over. The form ends by
 * FinishAttack or by another removal of the effect; RemoveEffect then releases those still
 * waiting, sends the companion away and leaves the way back to an OmbrelReturn, which works
 * without this handler.
 */
#include "game/effects/heroes/ombrel/ombrel_ultimate_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ombrel/ombrel_return.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

constexpr float companionSpeed = 3000;
const LeapOptions companionLeap{
    .JumpSequence = 0, .FollowAnimation = 2, .ShowBlur = true, .ShowDust = true, .Delay = 0.5f};

Vector2 Away(const FormationSlot& slot)
{
    // Left of x 0 and 250 above the slot: a slot at y 400 gives (-150, 150).
    return {-150, slot.SlotBasePosition().y - 250};
}

}

void OmbrelUltimateHandler::AddEffect()
{
    if (!hero)
        return;
    isTransformed = returnsPlaying = false;
    const Json& variant = Variant();
    Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(variant, "effect_id"_sym)), *hero,
        {.Owner = hero, .Source = hero});
    if (variant.Has("duration"_sym))
        StartTimer(static_cast<float>(SafeRead::Int(variant, "duration"_sym)),
            Bind<&OmbrelUltimateHandler::FinishAttack>(this));
    const bool isAccompanied // by either name
        = SafeRead::Bool(variant, "spawn_pomble"_sym) || SafeRead::Bool(variant, "spawn_duvezoz"_sym);
    hasCompanion = isAccompanied && CallCompanion();
    // Without a companion there is no leap to wait for.
    if (!hasCompanion)
        Transformed();
    attacksLeft = SafeRead::Int(variant, "num_attacks"_sym);
    listen(hero->OnAttackEnded, Bind<&OmbrelUltimateHandler::AttackDone>(this));
    campaignEvents->FireThingsTransformed(1);
}

void OmbrelUltimateHandler::RemoveEffect()
{
    if (!hero)
        return;
    constexpr float companionLeaves = 0.7f; // seconds
    Transformed(); // calls those that wait for the transformation
    FormationCharacter* const companion = hasCompanion ? Companion() : nullptr;
    if (companion) {
        auto* const leap = companion->GetAnimation<FormationCharacterAnimationLeap>();
        companion->SetAnimation(leap);
        // The callback uses only the companion, since this handler's effect is already over when
        // the leap ends.
        leap->Start(Away(*hero->Slot()), companionSpeed, 0,
            Bind(companion, [companion](bool) { RestoreCompanion(*companion); }), companionLeap);
    }
    // OmbrelReturn dereferences the controller, so without one there is no return and the
    // callbacks aren't called. The exchange empties the list, so a later removal doesn't call them
    // again.
    if (hero->Controller())
        New<OmbrelReturn>(*hero, returnsPlaying ? OmbrelReturn::Way::Playing : OmbrelReturn::Way::AtOnce,
            std::exchange(OnReturnedFromUltimate, {}))
            ->Begin(companion ? companionLeaves : 0);
}

const Json& OmbrelUltimateHandler::Variant() const
{
    return Data()["variant"_sym];
}

void OmbrelUltimateHandler::WhenTransformed(Callback<void()> then)
{
    if (isTransformed)
        then();
    else
        whenTransformed.Add(std::move(then));
}

void OmbrelUltimateHandler::Transformed()
{
    isTransformed = true;
    // The list is emptied before the calls, so each callback runs once even though RemoveEffect
    // calls Transformed again.
    const auto waiting = std::exchange(whenTransformed, {});
    waiting();
}

void OmbrelUltimateHandler::FinishAttack()
{
    // Set before the removal, because RemoveEffect picks the way back by it.
    returnsPlaying = true;
    effect->UnApplyDestroy();
}

void OmbrelUltimateHandler::AttackDone(HeroAttackInstance& attack)
{
    if (attack.IsUltimate())
        return;
    Begin(
        EffectDef::GetEffectDefFromJSONObject(Variant()["attack_effect"_sym]), *hero, {.Owner = hero, .Source = hero});
    // With 3, the third attack that isn't an ultimate ends the form; 0 from the start means no
    // limit by attacks.
    if (attacksLeft > 0 && --attacksLeft == 0)
        FinishAttack();
}

// --- Her companion

bool OmbrelUltimateHandler::CallCompanion()
{
    FormationCharacter* const companion = Companion();
    if (!companion || !companion->HasGraphic())
        return false;
    listen(campaignEvents->HeroSlotChanged, Bind<&OmbrelUltimateHandler::HeroSlotChanged>(this));
    const FormationSlot& slot = *hero->Slot();
    ShowCompanion(*companion, CompanionWay::AtOnce);
    companion->SetHeroPos(Away(slot), true);
    auto* const leap = companion->GetAnimation<FormationCharacterAnimationLeap>();
    companion->SetAnimation(leap);
    leap->Start(slot.SlotBasePosition() + Vector2{50, 70}, companionSpeed, 0,
        Bind(this,
            [this, companion](bool came) {
                if (came)
                    companion->SetNormalGraphicState();
                // Called whatever the leap's result, or those waiting would hang until the effect
                // is removed.
                Transformed();
            }),
        companionLeap);
    return true;
}

void OmbrelUltimateHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero && Companion())
        ShowCompanion(*Companion(), CompanionWay::AtOnce);
}

}
