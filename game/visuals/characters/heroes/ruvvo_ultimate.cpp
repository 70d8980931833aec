/*
 * Flies the hero over the field once, hitting and pushing back monsters on his way. One tween
 * counts frames and drives both the picture shown and the position, so the two can't drift apart.
 * Start prepares the two paths and plays the change, TakeOff starts the tween, Fly follows it, and
 * Land plays the change back and completes. Monsters are struck on the way off only, each at most
 * once per run. Deactivate puts the hero back in his place from any point of the flight.
 */
#include "game/visuals/characters/heroes/ruvvo_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// Frames of the flight, at 30 a second. A shorter sequence is played more slowly.
constexpr float offFrom = 30, offTo = 66, backTo = 103;

}

void FormationCharacterAnimationRuvvoUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // What a former run left behind is reset here, since the flight's state is kept in members.
    flight.Stop();
    struck.Clear();
    isBack = false;
    // The first strip to be struck begins near where he stands now.
    reached = character->X();
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    const float right = field.x + field.width, y = field.y + field.height / 2;
    wayOff.Clear();
    for (const Vector2 point :
        {character->DefaultPosition, Vector2{field.x + field.width / 2, y}, Vector2{right + 100, y}})
        wayOff.Add(point);
    // It begins 100 left of the field, while the way off ends 100 right of it, so the jump between
    // them happens beyond its edges.
    wayBack.Clear();
    for (const Vector2 point : {Vector2{field.x - 100, y}, Vector2{field.x, y}, character->DefaultPosition})
        wayBack.Add(point);
    Graphic().ClearFrameEvents();
    PlayWithManagedCallback(
        Graphic(), SafeRead::Int(Sequences(), "start"_sym, 8), Bind(this, [this](bool) { TakeOff(); }));
}

Json FormationCharacterAnimationRuvvoUltimate::Sequences() const
{
    return attackDef->AnimationInfo()->AllData["seqs"_sym];
}

void FormationCharacterAnimationRuvvoUltimate::Changes()
{
    // Reported twice in a full run: on taking off and after landing.
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void FormationCharacterAnimationRuvvoUltimate::TakeOff()
{
    const std::int32_t sequence = SafeRead::Int(Sequences(), "attack"_sym, 5);
    Graphic().SetSequence(sequence);
    Graphic().gotoAndStop(0);
    Changes();
    // At least 104 frames, so that the tween reaches backTo at 103. A sequence of 60 pictures is
    // stretched over them: frame 51 shows it at about half.
    const float frames = std::max(static_cast<float>(Graphic().GetSequenceLength(sequence)), backTo + 1);
    flight.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&character->GameController());
    flight.Init(Bind<&FormationCharacterAnimationRuvvoUltimate::Fly>(this), engine::SimpleTween::EaseLinear, 0,
        frames - 1, frames / 30 - 1);
    flight.OnFinish = WhileRunning([this] { Land(); });
}

void FormationCharacterAnimationRuvvoUltimate::Fly(float at)
{
    const float frame = std::floor(at); // he moves with his pictures
    Graphic().gotoAndStopByPercentOfSequence(frame / std::max(flight.EndValue(), 1.f));
    // The first frame past offTo still counts as the way off. If the tween goes from 64 straight
    // to 68, the part is capped at 1 and the rest of the field is struck before isBack shuts this
    // branch.
    if (frame >= offFrom && !isBack) {
        isBack = frame > offTo;
        FlyOver(std::min(1.f, (frame - offFrom) / (offTo - offFrom)));
    }
    // The hits in FlyOver may have ended the attack and put him back, and he must not be moved
    // again then.
    if (frame > offTo && Active())
        character->SetXYUnrounded(
            wayBack.GetPositionAlongPath_Accurate(std::min(1.f, (frame - offTo) / (backTo - offTo))));
}

void FormationCharacterAnimationRuvvoUltimate::FlyOver(float part)
{
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    character->SetXYUnrounded(wayOff.GetPositionAlongPath_Accurate(part));
    // The strip reaches from 100 behind the last position to the new one: going from 500 to 560 it
    // covers 400 to 560. Monsters in the overlap aren't struck twice, because struck remembers
    // them.
    const float from = std::exchange(reached, character->X()) - 100;
    const float push = static_cast<float>(SafeRead::Int(attackDef->AnimationInfo()->AllData, "pushback"_sym, 10));
    for (Monster* const monster :
        character->GetArea()->GetActiveMonstersInArea({from, field.y, reached - from, field.height}))
        if (attackInstance && struck.Add(&monster->TargetReference())) {
            monster->PushBack(push);
            monster->DamageMonster(dmg, MonsterDamageCategory::Other, attackInstance->Source(),
                {.PopDamage = true, .IgnoreDebuffs = true});
        }
}

void FormationCharacterAnimationRuvvoUltimate::Land()
{
    PlayWithManagedCallback(Graphic(), SafeRead::Int(Sequences(), "finish"_sym, 9), Bind(this, [this](bool) {
        Changes();
        Complete();
    }));
}

void FormationCharacterAnimationRuvvoUltimate::Deactivate(bool finished)
{
    // Stopped before he is put back, or the next step of the flight would carry him off again.
    flight.Stop();
    character->SetHeroPos(character->DefaultPosition, true);
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
