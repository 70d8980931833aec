/*
 * Plays Yembra's call of the tigers and completes when two things are over: her own sequence,
 * noted in played, and the leaps counted in leaping. Start first destroys the effects of an
 * earlier ultimate and, if one of them has a handler, waits for its return before Play. The tigers
 * are called by visual effects of the sequence, or all together when the attack is stopped.
 * Deactivate takes the mask off again if the attack didn't finish.
 */
#include "game/visuals/characters/heroes/yembra_tigers.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/yembra/yembra_form.h"
#include "game/effects/heroes/yembra/yembra_ultimate_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

void FormationCharacterAnimationYembraTigers::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    waits = played = false;
    leaping = 0;
    bool mustWait = false;
    SetExpectingHeroGraphicChange(true); // the effects may take off her mask, which changes her graphic
    // Goes over a copy, as destroying the effects can change the collection.
    for (EffectKey* const key : engine::Utils::ToList(attackInstance->GetHero()->EffectKeys().GetEffectsByKey(
             "yembra_ultimate"_sym, ParentMode::DontIncludeParents))) {
        if (auto* const before = key->GetActiveEffectKeyHandler<YembraUltimateHandler>(); before && !mustWait) {
            waits = mustWait = true;
            // Added before the effect is destroyed, since the return may be reported within
            // UnApplyDestroy. Play then clears waits at once, and the local mustWait is what keeps
            // Start from playing a second time.
            before->OnReturnedFromUltimate.Add(WhileRunning([this] { Play(); }));
        }
        key->ParentEffect().UnApplyDestroy();
    }
    if (!mustWait)
        Play();
}

void FormationCharacterAnimationYembraTigers::Play()
{
    waits = false;
    SetExpectingHeroGraphicChange(false);
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), Bind(this, [this] { Played(); }));
}

void FormationCharacterAnimationYembraTigers::Played()
{
    played = true;
    SetMasked(true);
    StandStill();
    CheckFinished();
}

void FormationCharacterAnimationYembraTigers::SetMasked(bool to)
{
    SetExpectingHeroGraphicChange(true);
    if (Hero* const yembra = attackInstance ? attackInstance->GetHero() : nullptr)
        YembraForm::Of(character->GameController()).SetMasked(*yembra, to);
    SetExpectingHeroGraphicChange(false);
}

void FormationCharacterAnimationYembraTigers::CheckFinished()
{
    // Asked after the sequence and after each leap; whichever comes last completes the attack.
    if (played && leaping == 0)
        Complete();
}

// --- The tigers

void FormationCharacterAnimationYembraTigers::ApplyVisualEffectInternal(
    Symbol effect, const Json& details, Monster* monster)
{
    if (effect == "spawn_tiger"_sym)
        CallTiger(SafeRead::Int(details, "index"_sym));
    else
        FormationCharacterAnimationAttack::ApplyVisualEffectInternal(effect, details, monster);
}

void FormationCharacterAnimationYembraTigers::CallTiger(std::int32_t index)
{
    FormationSlot* const slot = character->ParentSlot();
    FormationCharacter* const tiger = slot ? slot->GetCompanion(index) : nullptr;
    const HeroDef* const def = slot ? slot->GetHeroDef() : nullptr;
    // Leaves before leaping goes up, so a tiger that can't come doesn't hold up the attack.
    if (!tiger || !tiger->HasGraphic() || !def || index >= std::ssize(def->CompanionGraphics))
        return;
    const Companion& place = def->CompanionGraphics[std::size_t(index)];
    const Vector2 end = slot->SlotBasePosition() + Vector2{place.OffsetX, place.OffsetY};
    ++leaping;
    const Callback<void()> arrived = WhileRunning([this] {
        --leaping;
        CheckFinished();
    });
    tiger->StopAnimation(); // the tiger may still be leaving, and is hidden then
    tiger->DefaultVisible = true;
    tiger->SetShouldBeVisible(true);
    // For a place at 400, 500 the tiger sets off from -150, 300.
    tiger->SetHeroPos({-150, end.y - 200}, true);
    Leap(*tiger, end, Bind(tiger, [tiger, arrived](bool finished) {
        if (finished)
            tiger->SetNormalGraphicState();
        // Also after an interrupted leap, or leaping would stay above 0 and the attack wouldn't
        // complete.
        arrived();
    }));
}

void FormationCharacterAnimationYembraTigers::Leap(
    FormationCharacter& tiger, Vector2 to, Callback<void(bool finished)> done)
{
    auto* const leap = tiger.GetAnimation<FormationCharacterAnimationLeap>();
    tiger.SetAnimation(leap);
    leap->Start(to, 3000, 0, std::move(done),
        {.JumpSequence = 0, .FollowAnimation = 2, .ShowBlur = true, .ShowDust = true, .Delay = 0.5f});
}

// An interruption doesn't keep the tigers back.
void FormationCharacterAnimationYembraTigers::StopInternal()
{
    StandStill();
    // Asks for each companion anew, even one that has already landed. This raises leaping again,
    // and Start sets it back to 0 for the next attack.
    if (const FormationSlot* const slot = character->ParentSlot())
        for (std::int32_t index = 0; index < std::ssize(slot->CompanionGraphics()); ++index)
            CallTiger(index);
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationYembraTigers::Deactivate(bool finished)
{
    waits = false;
    // The exchange makes this happen once: a second Deactivate finds played false and leaves the
    // mask alone.
    if (std::exchange(played, false) && !finished)
        SetMasked(false); // the ultimate doesn't begin
    // The attack may be stopped while it still waits for the return, before Play could clear what
    // Start had set.
    SetExpectingHeroGraphicChange(false);
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
