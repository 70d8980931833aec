/*
 * Sends the hero to a spot before the party after his strike, where he retches and leaves a pool
 * of acid. StartJumpBack picks the spot and jumps there, Retch starts the animation and a timer,
 * and whichever comes first makes Spit create the pool. From then on the pool runs by itself: it
 * grows in Draw and bubbles in Bubble, while its base class is told once which area hurts.
 */
#include "game/visuals/characters/heroes/vostrag_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::LooksJitter;
using engine::LooksPart;

void FormationCharacterAnimationVostragUltimate::Start(const AttackRun& run)
{
    // Reset before the base class starts, or a second run would find the flag still set and spit
    // nothing.
    hasSpat = false;
    FormationCharacterAnimationJumpAttack::Start(run);
}

// He goes back 55 to 295 units from where he stands, but no further than 80 behind the foremost
// hero's slot. At speed 10 with no attackers near, room is 12 - 4 + 30 = 38, so he goes back 55 +
// 240 * 38 / 42, about 272; with attackers there room is 8 and he goes back about 101.
float FormationCharacterAnimationVostragUltimate::WhereToSpitFrom() const
{
    const OstvarsGameController& party = character->GameController();
    const Formation& formation = party.GetFormation();
    float front = 0;
    for (const FormationSlot* const slot : formation.Slots())
        if (slot->HasHero())
            front = std::max(front, slot->SlotBasePosition().x);
    // The sooner the pool will reach the party, the less he goes back.
    float room = 12 - 0.4f * party.GetArea().GetParalaxBackground().Speed();
    if (!formation.AttackingMonstersReached() && formation.NumRangedAttackingMonsters() == 0)
        room += 30;
    return std::max(front - 80, character->X() - 55 - 240 * std::clamp(room / 42, 0.f, 1.f));
}

void FormationCharacterAnimationVostragUltimate::StartJumpBack()
{
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    startLoc = {WhereToSpitFrom(), field.y + field.height / 2};
    JumpTo(startLoc, 10000, 100, {.OnArrived = WhileRunning([this] { Retch(); })});
}

void FormationCharacterAnimationVostragUltimate::Retch()
{
    // The timer and the end of the animation both call Spit. If the animation is shorter than 1.6
    // seconds, the acid still comes before Complete.
    StartTimer(1.6f, Bind<&FormationCharacterAnimationVostragUltimate::Spit>(this));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) {
        Spit();
        Complete();
    }));
}

void FormationCharacterAnimationVostragUltimate::Spit()
{
    // The exchange sets the flag and tells whether it was set already, so the second caller leaves
    // here.
    if (!attackInstance || std::exchange(hasSpat, true))
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    New<AcidVomitPool>(*attackInstance, character->Position() + Vector2{120, 0},
        AcidVomitPool::Acid{dmg * SafeRead::Double(data, "damage_per_second_modifier"_sym),
            SafeRead::Float(data, "pool_time"_sym), SafeRead::Float(data, "pool_interval"_sym)})
        ->Begin(0);
}

// --- The pool

namespace
{

// Each row of the pool is 325 - 270 * 0.36 = 227.8 wide at scale 1; the slant moves the rows
// sideways and makes up the rest of the width.
constexpr Vector2 size{325, 270}; // of the pool at scale 1, which is a slanted parallelogram
constexpr float slant = 0.36f;
constexpr float growTime = 0.7f; // seconds

// Slow at both ends. The halves meet at 0.5, where both give 0.5; 0.25 gives 0.125, and 1 gives 1.
float Ease(float part)
{
    return part < 0.5f ? 2 * part * part : 1 - std::pow(2 - 2 * part, 1.6f) / 2;
}

// The scale at which the pool takes up nine tenths of the field's height: a height of 600 gives
// 540 / 270 = 2.
float GrownScale(const OstvarsGameController& party)
{
    return std::max(0.1f, party.PlayAreaRect().PlayArea().height * 0.9f / size.y);
}

}

// The base class gets the area at its full size from the start; only the picture grows. The scale
// is worked out from the attack's controller, as the base is not built yet at this point.
AcidVomitPool::AcidVomitPool(HeroAttackInstance& attack, Vector2 center, const Acid& acid)
    : AcidPool(attack, center, acid,
          {Vector2{size.x - size.y * slant, size.y} * GrownScale(attack.Controller()), slant}, "vostrag"_sym)
{
    // No bubbles before the pool has grown.
    untilBubble = growTime;
    if (!IsDrawn())
        return;
    const auto puddle = New<engine::Drawable>("Effect_Vostrag_VomitPool");
    puddle->gotoAndPlay(0);
    puddle->SetZ(-999999); // below all else on the ground
    ShowPicture(puddle);
}

void AcidVomitPool::Draw()
{
    AcidPool::Draw();
    const float grown = Ease(std::min(1.f, passed / growTime));
    if (passed <= growTime)
        picture->SetAlpha(grown + 0.1f * std::sin(6 * passed));
    // Grows from 0.6 to the full scale, with a slight wobble that goes on afterwards.
    const float scale = std::max(0.1f, std::lerp(0.6f, GrownScale(Party()), grown) + 0.005f * std::sin(5 * passed));
    const float width = picture->OriginalWidth(), height = picture->OriginalHeight();
    // At scale 2 the pool is 650 wide, so a picture of 325 is scaled by 2 and one of 650 by 1. A
    // size of zero is not divided by.
    picture->SetScaleX(width > 0 ? scale * size.x / width : scale); // it covers what hurts, whatever its own size
    picture->SetScaleY(height > 0 ? scale * size.y / height : scale);
}

void AcidVomitPool::Bubble(float elapsed)
{
    if ((untilBubble -= elapsed) <= 0) {
        // Three quarters of the pool's area, to keep bubbles off the rim.
        const Vector2 area = Vector2{size.x - size.y * slant, size.y} * (GrownScale(Party()) * 0.75f);
        const float y = LooksJitter(area.y);
        // A bubble's x follows the slant of its row, or it could lie outside the parallelogram.
        AddBubble(center + Vector2{y * slant + LooksJitter(area.x), y});
    }
    if (acid.Seconds <= growTime)
        return;
    // Each monster in the pool raises about nine bubbles a second whatever the frame rate: at 60
    // frames a second the chance is 9 / 60 = 0.15 in each.
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (!monster->NoMonsterActiveEffects() && Contains(monster->Position(), 0.85f) && LooksPart() < 9 * elapsed) {
            // A random point on a flattened ring around the monster, 30 to 40 units out.
            const float angle = LooksPart() * 2 * std::numbers::pi_v<float>, radius = 30 + 10 * LooksPart();
            AddBubble(monster->Position() + Vector2{radius * std::cos(angle) - 15, 0.6f * radius * std::sin(angle)});
        }
}

}
