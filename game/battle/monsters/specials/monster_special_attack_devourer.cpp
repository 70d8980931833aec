/*
 * Runs a countdown during which a monster holds a hero, updated through the frame manager.
 * Activation pauses the monster's attacks while heroes are alive and, unless the game is headless,
 * shows a bar and a portrait of the hero in the monster's belly. The portrait follows the
 * monster's skeletal animation through listeners on its graphic. When time runs out the monster is
 * healed and the hero killed. Finish undoes the display, the listeners and the pause, and clears
 * both fighters.
 */
#include "game/battle/monsters/specials/monster_special_attack_devourer.h"

#include "base/number.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/rules/game_rules.h"

#include <numbers>
#include <ranges>

namespace game
{

namespace
{

constexpr float barWidth = 200;
constexpr float fadeInTime = 0.6f;
constexpr float fadeOutTime = 3;

// The belly, behind which the portrait is shown, is the piece of this size.
bool IsBelly(const engine::SkeletalAnimationPieceSequenceData& piece)
{
    const engine::PieceBitmapInfo* const bitmap = piece.Piece.Bitmap;
    return bitmap && bitmap->Width == 79 && bitmap->Height == 122;
}

}

bool MonsterSpecialAttackDevourer::ActivateRanged(const Json& details, Projectile&)
{
    if (!HasFighters() || target->IsEscort()) {
        CallOnDone();
        return true;
    }
    timeRemaining = DevourTime(details);
    if (controller->GetFormation().NumAliveHeroes() > 0) {
        source->SetPauseAttacks(true);
        source->SetAnimation("idle"_sym, true);
        if (!source)
            return true; // a fatal hit ended with the pose
        source->SetManuallyMovingMonster("Devourer"_sym, true);
    }
    if (!controller->GameInstance().IsHeadless()) {
        progressBar.Show(*controller, controller->GameScreen().CharacterLayer(), timeRemaining, barWidth);
        ShowPortrait();
    }
    engine::EnterFrameManager::Instance().Add(this, Bind<&MonsterSpecialAttackDevourer::Update>(this));
    return false;
}

float MonsterSpecialAttackDevourer::DevourTime(const Json& details) const
{
    // A value from the current rules wins over the attack's details and is rounded, while the one
    // from the details is used as it is. Without either, the time is 10.
    const GameRules* const rules = controller->CurrentRules();
    if (const Json* const byRules
        = rules ? rules->GetSpecialAttackHandlerOverride("devourer"_sym, "devour_time"_sym) : nullptr)
        return float(base::RoundEven(byRules->To<double>(10)));
    return SafeRead::Float(details, "devour_time"_sym, 10);
}

void MonsterSpecialAttackDevourer::ShowPortrait()
{
    // The drawables are built once and attached again on later activations. The ready listener is
    // added before LoadFromGraphicID, so the first load is reported too.
    if (!portrait) {
        devourerOverlay = New<engine::Drawable>("Monster_Fiend_DevourerOverlay");
        const auto background = New<engine::Drawable>("Devourer_InnerPortrait_BG");
        background->SetPosition({-2, 10});
        portrait = New<engine::Drawable>();
        portrait->SetScale(0.75f);
        portrait->SetPosition({5, 45});
        portrait->OnGraphicReady.Add(Bind<&MonsterSpecialAttackDevourer::PortraitReady>(this));
        portrait->SetMaskedBy(background);
        portraitHolder = New<engine::Drawable>();
        portraitHolder->SetFlattenedAlpha(true);
        portraitHolder->addChild(background);
        portraitHolder->addChild(portrait);
    }
    FadePortrait(0, 1, fadeInTime);
    portrait->LoadFromGraphicID(target->HeroGraphic());
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.addChild(portraitHolder);
    graphic.addChild(devourerOverlay);
    // Finish must remove these two again, or the monster's graphic would go on calling this
    // handler.
    graphic.OnSequenceChanged.Add(Bind<&MonsterSpecialAttackDevourer::FollowMonsterFrame>(this));
    graphic.OnFrameChanged.Add(Bind<&MonsterSpecialAttackDevourer::FollowMonsterFrame>(this));
}

void MonsterSpecialAttackDevourer::PortraitReady()
{
    // The graphic may become ready after the attack has ended, when there is no target to take the
    // pose from.
    if (target) {
        portrait->SetStopAtEnd(false);
        portrait->SetSequence(target->AnimationFrames().KOed());
        portrait->gotoAndPlay(0);
    }
    // Replaces the Y of 45 set in ShowPortrait: a portrait 200 high goes to 66.
    portrait->SetY(std::floor(portrait->Height() / 3));
}

void MonsterSpecialAttackDevourer::FadePortrait(float from, float to, float seconds)
{
    portraitHolder->SetAlpha(from);
    alphaTween.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller); // like the countdown
    alphaTween.Init(
        Bind<&engine::Drawable::SetAlpha>(portraitHolder.Get()), engine::SimpleTween::EaseLinear, from, to, seconds);
}

void MonsterSpecialAttackDevourer::FollowMonsterFrame()
{
    if (!source)
        return;
    const engine::Drawable& graphic = source->MonsterGraphic();
    const std::int32_t frame = graphic.CurrentFrame();
    const engine::SkeletalAnimationControllerBase* const moving = graphic.GetSkelAnim();
    if (!moving)
        return;
    if (const engine::SkeletalAnimationSequenceData* const sequence = moving->CurrentSequence()) {
        // The search starts at the last piece, so if several have the belly's size the last one
        // counts. Without a belly, or a pose for this frame, the portrait keeps its former place.
        const auto lastFirst = std::views::reverse(sequence->Pieces);
        if (const auto belly = std::ranges::find_if(lastFirst, IsBelly);
            belly != lastFirst.end() && frame >= 0 && std::size_t(frame) < belly->Frames.size())
            if (const auto& pose = belly->Frames[std::size_t(frame)]) {
                portraitHolder->SetXYUnrounded(pose->Position());
                portraitHolder->SetScaleX(float(pose->ScaleX));
                portraitHolder->SetScaleY(float(pose->ScaleY));
                // From radians to degrees with the direction reversed: a quarter turn of pi / 2
                // becomes -90.
                portraitHolder->SetRotation(float(pose->Rotation * -180 / std::numbers::pi));
            }
    }
    // The overlay doesn't play by itself; it is set to the monster's sequence and frame whenever
    // they change.
    devourerOverlay->SetSequence(graphic.GetSequence());
    devourerOverlay->gotoAndStop(frame);
}

void MonsterSpecialAttackDevourer::Update(float elapsed)
{
    if (controller->ShouldGameTimersRun()) // nobody can save the hero while the shop is open
        timeRemaining -= elapsed;
    if (!HasFighters())
        return Finish();
    if (timeRemaining <= 0) {
        // Healing comes before the kill, because the hero's death can take the monster away.
        source->HealMonster(source->MaxHealth(), true, false);
        target->KillHero(true, source.Get());
        if (!source)
            return; // with the last hero the battle is over
        Finish();
        return CallOnDone();
    }
    // Starts once, since alpha drops below 1 as the fade runs. The fade lasts as long as the time
    // that is left, so both end together: with 10 seconds in all it starts at about 3, and with 2
    // it waits for the 0.6 of the fade-in and takes about 1.4.
    if (portraitHolder && timeRemaining <= fadeOutTime && !alphaTween.Active() && portraitHolder->Alpha() >= 1)
        FadePortrait(1, 0, timeRemaining);
    progressBar.Update(timeRemaining, source->Position() + Vector2{10, -200}, source->Z() + 1);
}

void MonsterSpecialAttackDevourer::Finish()
{
    engine::EnterFrameManager::Instance().Remove(this);
    progressBar.Hide();
    alphaTween.Stop();
    // The portrait doesn't exist if the handler has run only headless.
    if (portraitHolder) {
        portraitHolder->RemoveFromParent();
        devourerOverlay->RemoveFromParent();
    }
    if (source) {
        engine::Drawable& graphic = source->MonsterGraphic();
        graphic.OnSequenceChanged.Remove(Bind<&MonsterSpecialAttackDevourer::FollowMonsterFrame>(this));
        graphic.OnFrameChanged.Remove(Bind<&MonsterSpecialAttackDevourer::FollowMonsterFrame>(this));
        source->SetPauseAttacks(false);
        source->SetManuallyMovingMonster("Devourer"_sym, false);
    }
    source = nullptr;
    target = nullptr;
}

}
