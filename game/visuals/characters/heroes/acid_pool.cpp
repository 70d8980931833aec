/*
 * Ages a pool of acid: each update advances `passed`, deals the hits that are due, moves the pool
 * with the scenery, draws it and ends it when its time is up. `passed` drives both the end and the
 * fading, so Drift can cut the pool short by moving it ahead. The scenery is paused under the key
 * `hero`, and Ended releases it.
 */
#include "game/visuals/characters/heroes/acid_pool.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

using engine::LooksPart;

namespace
{

constexpr float fadeTime = 0.4f; // seconds

}

// untilHurt starts at a full interval, so the first hit comes one interval after the pool appears.
AcidPool::AcidPool(HeroAttackInstance& attack, Vector2 center, const Acid& acid, const Shape& shape, Symbol hero)
    : Aftermath(attack),
      acid(acid),
      center(center),
      source(attack.GetSourcePostAttack()),
      shape(shape),
      hero(hero),
      untilHurt(acid.Interval)
{
}

bool AcidPool::Contains(Vector2 point, float part) const
{
    // The area is a box whose middle shifts with y. With size {200, 100} and slant 0.5, a point 40
    // below the centre is inside for x from -80 to 120. The edge itself is outside.
    const Vector2 way = point - center, half = shape.Size * (part / 2);
    return std::abs(way.x - way.y * shape.Slant) < half.x && std::abs(way.y) < half.y;
}

void AcidPool::Update(float elapsed)
{
    // Time beyond the end of the pool is cut off, so a long last frame brings no extra hits.
    const float step = std::min(elapsed, acid.Seconds - passed);
    passed += step;
    constexpr float rounding = 0.001f; // the last hit may be due when the pool ends
    // One long frame can bring several hits: with an interval of 0.5, a first step of 1.2 hits
    // twice and leaves 0.3. An interval of 0 must stay out, as the loop would not advance.
    if (acid.Interval > 0)
        for (untilHurt -= step; untilHurt <= rounding && Running(); untilHurt += acid.Interval)
            Hurt();
    if (!Running())
        return; // a death has ended the area: the scenery must not be paused again
    if (Party().GetArea().Active())
        Drift(step);
    if (picture) {
        Draw();
        Bubble(step);
    }
    if (passed >= acid.Seconds)
        End();
}

void AcidPool::Drift(float elapsed)
{
    ParalaxBackground& scenery = Party().GetArea().GetParalaxBackground();
    center.x -= scenery.Speed() * elapsed;
    // Near the left edge the pool skips to its fading: with 5 seconds, `passed` becomes 4.6. The
    // max keeps a pool that is already fading from going back.
    if (center.x < 100)
        passed = std::max(passed, acid.Seconds - fadeTime);
    if (center.x <= Party().GetFormation().FormationBounds().Right())
        scenery.Pause(hero);
}

Vector2 AcidPool::PlaceOf(const Monster& monster) const
{
    return monster.Position();
}

void AcidPool::Hurt()
{
    // Scaled by the interval, so the damage per second stays the same: 10 per second at 0.5 gives
    // hits of 5.
    const Quad damage = acid.DamagePerSecond * acid.Interval;
    for (Monster* const monster : Party().GetArea().GetTargetableMonsters())
        if (Running() && monster->IsAlive() && monster->Active() && Contains(PlaceOf(*monster))) {
            monster->DoMonsterHitEffect(damage, false);
            monster->DamageMonster(damage, MonsterDamageCategory::Other, source, {.PopDamage = true});
        }
}

void AcidPool::Ended()
{
    Party().GetArea().GetParalaxBackground().Resume(hero);
}

// --- Appearance

void AcidPool::ShowPicture(Ref<engine::Drawable> shown)
{
    picture = std::move(shown);
    picture->SetMouseEnabled(false);
    Show(*picture, Party().GameScreen().AreaBackgroundLayer());
    Draw();
}

float AcidPool::Fading() const
{
    // Stays 1 until 0.4 seconds are left, then falls evenly: 0.25 with 0.1 seconds left.
    return std::clamp((acid.Seconds - passed) / fadeTime, 0.f, 1.f);
}

void AcidPool::Draw()
{
    picture->SetXYUnrounded(center);
    picture->SetAlpha(Fading() + 0.1f * std::sin(6 * passed));
}

void AcidPool::AddBubble(Vector2 place)
{
    untilBubble = 0.2f + 0.5f * LooksPart();
    const float scale = 0.7f + 0.6f * LooksPart();
    const auto bubble = New<engine::DrawableAnimator>();
    bubble->AppendActionLoadGraphic("Effect_Vostrag_VomitPoolBubble");
    // The bubble is a child of the picture and takes on its scale, so place and size are divided
    // by it. At a picture scale of 2, a place 60 to the right becomes 30. The picture must be set
    // and its scale must not be 0.
    bubble->AppendActionSetPosition(
        {(place.x - center.x) / picture->ScaleX(), (place.y - center.y) / picture->ScaleY()});
    bubble->AppendActionSetScale({scale / picture->ScaleX(), scale / picture->ScaleY()});
    bubble->AppendActionSetParent(picture);
    bubble->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    bubble->StartAnimation();
}

}
