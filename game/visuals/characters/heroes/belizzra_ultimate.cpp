/*
 * Steps the character to the middle of the free field, picks monsters there and sends them off one
 * by one, then steps her home. Each step of the attack sets up the next through At, which waits
 * for a frame or, if the sequence is too short, goes on at once. ShiftDue hands each chosen
 * monster to an EnemyShift of its own, which runs on its own clock: it draws the beam, lifts and
 * fades the monster, and takes it out of the area.
 */
#include "game/visuals/characters/heroes/belizzra_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/segmented_line.h"

namespace game
{

using engine::Drawable;
using engine::Utils::RandomFloat;

namespace
{

constexpr std::int32_t centerFrame = 16, beamFrame = 22, homeFrame = 54, stackedUpgrade = 1656;

// Raises the stacks of each active effect of this upgrade to their maximum. Effects without
// stacks, without a maximum or with one below 1 keep what they have.
void FillStacks(const UserInstanceHeroHandler& heroes)
{
    for (Effect* const effect : heroes.GetActiveUpgradeEffects(stackedUpgrade))
        if (EffectStacks* const stacks = effect->BaseEffectKey().Stacks())
            if (const std::int64_t most = stacks->MaxStacks().value_or(0); most >= 1)
                stacks->SetStackCount(static_cast<double>(most));
}

}

void FormationCharacterAnimationBelizzraUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimation::Start(run);
    attack = HeldAttack(run.Attack);
    sequence = run.Sequences->Ultimate();
    const Json& data = run.Attack->GetAttackDef()->AnimationInfo()->AllData;
    maxMonsters = SafeRead::Int(data, "max_monsters"_sym, maxMonsters);
    if (GameSettings::Instance().OtherRebalanceTech)
        FillStacks(character->GameController().GameInstance().HeroHandler());
    Graphic().ClearFrameEvents();
    // A shorter sequence ends at home.
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool finished) {
        // A sequence that runs out before homeFrame doesn't complete the attack here; StepHome
        // does so after its pause.
        if (!finished || HasFrame(homeFrame))
            Complete();
    }));
    At(centerFrame, &FormationCharacterAnimationBelizzraUltimate::StepToCenter);
}

// Frames count from 0, so a sequence of 54 frames lacks frame 54. A graphic that isn't loaded is
// taken to have the frame, and the step then waits for its event.
bool FormationCharacterAnimationBelizzraUltimate::HasFrame(std::int32_t frame) const
{
    return !Graphic().Loaded() || Graphic().GetSequenceLength(sequence) > frame;
}

// With a sequence of 20 frames, StepToCenter runs at frame 16, and then ChooseMonsters and
// StepHome follow within the same call, as frames 22 and 54 don't exist.
void FormationCharacterAnimationBelizzraUltimate::At(std::int32_t frame, Step step)
{
    if (HasFrame(frame))
        Graphic().SetFrameEvent(sequence, frame, WhileRunning([this, step] { (this->*step)(); }));
    else if (Active())
        (this->*step)();
}

void FormationCharacterAnimationBelizzraUltimate::StepToCenter()
{
    const OstvarsGameController& party = character->GameController();
    float front = 0;
    for (const FormationSlot* const slot : party.GetFormation().Slots())
        front = std::max(front, slot->SlotBasePosition().x);
    const Rect field = party.PlayAreaRect().PlayArea();
    // Halfway between the foremost slot and the field's right edge: slots up to x 400 and an edge
    // at 1200 put her at 800.
    character->SetHeroPos({(front + field.Right()) / 2, field.Center().y}, true);
    At(beamFrame, &FormationCharacterAnimationBelizzraUltimate::ChooseMonsters);
}

void FormationCharacterAnimationBelizzraUltimate::ChooseMonsters()
{
    MonsterList found = character->GetArea()->GetActiveMonstersWhere(
        [](Monster& monster) { return monster.CanBeTakenAway() && !monster.Indestructable(); });
    // Monsters nearest to the corner behind the party come first
    std::ranges::stable_sort(found, {}, [](const Monster* monster) { return monster->Position().Length(); });
    // The inner max keeps a negative limit from turning into a huge size; the min keeps resize
    // from adding null monsters.
    found.resize(std::min(found.size(), static_cast<std::size_t>(std::max(0, maxMonsters))));
    // After the cut, so that chance decides the order but not which monsters are taken.
    engine::Utils::Shuffle(found);
    chosen.assign(found.begin(), found.end());
    untilNext = 0;
    whileShifting(
        engine::EnterFrameManager::Instance(), Bind<&FormationCharacterAnimationBelizzraUltimate::ShiftDue>(this));
    At(homeFrame, &FormationCharacterAnimationBelizzraUltimate::StepHome);
}

// A long frame catches up: with 0.01 left, 0.05 elapsed and gaps of 0.03, the time goes to -0.04,
// -0.01 and 0.02, and two monsters are sent. The attack is looked up again before each one, as it
// may have ended.
void FormationCharacterAnimationBelizzraUltimate::ShiftDue(float elapsed)
{
    for (untilNext -= elapsed; untilNext <= 0 && !chosen.empty() && attack.Get(); untilNext += 0.04f * RandomFloat()) {
        Monster* const next = chosen.back();
        chosen.pop_back();
        // A chosen monster may have gone or left the screen while it waited; its turn is then used
        // up without a shift.
        if (next && next->IsOnScreen())
            New<EnemyShift>(*attack, *character, *next)->Go();
    }
}

void FormationCharacterAnimationBelizzraUltimate::StepHome()
{
    Graphic().stop();
    if (const FormationSlot* const slot = character->ParentSlot())
        character->SetHeroPos(slot->SlotBasePosition(), true);
    // The figure stands still for 0.8 seconds and then plays on to its end, which completes the
    // attack. A short sequence has no such rest to play, so it completes here.
    StartTimer(0.8f, Bind(this, [this] {
        if (HasFrame(homeFrame))
            Graphic().play();
        else
            Complete();
    }));
}

void FormationCharacterAnimationBelizzraUltimate::Deactivate(bool finished)
{
    // Monsters still waiting in the list are spared from here on.
    whileShifting.Clear();
    attack.LetGo();
    Graphic().ClearFrameEvents();
    // An interruption may find her in the middle of the field, before StepHome has run.
    if (!finished)
        character->RestoreDefaultPosition();
    FormationCharacterAnimation::Deactivate(finished);
}

// --- One monster

EnemyShift::EnemyShift(HeroAttackInstance& attack, const FormationCharacter& from, Monster& monster)
    : Aftermath(attack),
      monster(&monster),
      beamStart(from.Position() + Vector2{20, -118}),
      beamSeconds((0.3f + 0.2f * RandomFloat()) / 2),
      delay(0.2f + 0.1f * RandomFloat()),
      shiftSeconds(0.65f + 0.12f * RandomFloat())
{
    if (!IsDrawn())
        return;
    static const std::string ray = "Effect_BelizzraPlaneShift_Projectile";
    beam = New<SegmentedLine>();
    beam->Init({&ray, 1});
    beam->DistanceAdjustment = -15;
    beam->MinDistanceKludge = 30;
    beam->SetPosition(beamStart);
    beam->SetZ(from.Z() + 10);
    Aftermath::Show(*beam, Party().GameScreen().CharacterLayer());
}

void EnemyShift::Go()
{
    constexpr float glowSeconds = 0.8f;
    // The time outlasts the shift, which takes 0.65 seconds plus at most 0.12 after the same
    // delay.
    Begin(delay + glowSeconds);
    monster->SetAnimation("idle"_sym, true);
    if (!monster)
        return; // a fatal hit ended with the pose
    monster->StopPushBack(false);
    monster->RemoveCurrentAttackTarget();
    monster->Pause();
    Show(0, 0);
}

void EnemyShift::Update(float elapsed)
{
    constexpr float rests = 0.55f; // part of the time in which the monster doesn't move yet
    passed += elapsed;
    // The monster has been dealt with, and the time that remains belongs to the glow.
    if (gone)
        return;
    if (!monster || !monster->IsAlive())
        return End();
    const float part = std::clamp((passed - delay) / shiftSeconds, 0.f, 1.f);
    // The monster rests for the first 55 percent and then goes ever faster: at part 0.775 the base
    // is 0.5, and its power of 3.6 gives about 0.08, a lift of 5 out of 60.
    Show(std::min(passed / beamSeconds, 1.f), std::pow(std::max(0.f, (part - rests) / (1 - rests)), 3.6f));
    if (part >= 1)
        TakeAway();
}

void EnemyShift::Show(float grown, float shifted)
{
    monster->UpdateMonsterGraphicOffset({0, -60 * shifted});
    monster->SetAlpha(1 - shifted);
    if (!beam)
        return;
    // Includes the lift just set, so that beam and glow rise with the monster.
    const Vector2 middle = monster->Position() + Vector2{0, monster->MonsterGraphicOffsetY()};
    beam->SetAlpha(0.7f * (1 - shifted));
    beam->SetLine((middle - Vector2{0, 60} - beamStart) * grown);
    if (passed < delay)
        return;
    if (!glow) {
        glow = New<Drawable>("Effect_BelizzraPlaneshift_Glow");
        glow->SetMouseEnabled(false);
        if (glow->TotalFrames() > 1)
            glow->SetFramerate(static_cast<float>(glow->TotalFrames()) * 1.25f);
        glow->SetScaleX(
            std::max(0.5f, 1.3f * std::max(1.f, glow->Height()) / std::max(1.f, monster->MonsterGraphic().Height())));
        glow->SetStopAtEnd(true);
        glow->gotoAndPlay(0);
        Aftermath::Show(*glow, Party().GameScreen().CharacterLayer());
    }
    glow->SetPosition(middle + Vector2{0, 15});
    glow->SetZ(monster->Z() + 10);
    glow->SetAlpha(0.45f + 0.55f * (1 - shifted));
}

void EnemyShift::TakeAway()
{
    // The flag is set even if the monster is gone, so this takes effect at most once.
    if (std::exchange(gone, true) || !monster || !monster->Active())
        return;
    // Undoes what Show has changed before the monster leaves the area or goes on.
    monster->UpdateMonsterGraphicOffset({});
    monster->SetAlpha(1);
    if (monster->IsAlive())
        Party().GetArea().DeactivateMonster(*monster, {.PerformKillPass = true});
    else
        monster->Resume(); // others have killed it
}

}
