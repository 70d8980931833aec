/*
 * Times volleys of fireworks and one round of damage on a single clock, and shows a title that can
 * play once or hover until dismissed. Go starts the clock, and Update adds the fireworks, reports
 * the last volley and hurts the monsters. Headless parties skip the drawing but keep the timing
 * and the damage. Title and fireworks both measure from the formation's right edge.
 */
#include "game/visuals/characters/heroes/pobbin_fireworks.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

#include <numbers>

namespace game
{

using engine::LooksPart;
using engine::PlayWithCallback;

namespace
{

constexpr std::int32_t count = 5; // of volleys after the first firework
constexpr float firstVolley = 0.25f, betweenVolleys = 0.3f, burnTime = 1; // seconds

float Front(const OstvarsGameController& party)
{
    return party.GetFormation().FormationBounds().Right();
}

}

PobbinFireworks::PobbinFireworks(
    HeroAttackInstance& attack, std::int32_t graphic, std::optional<Quad> damage, Callback<void()> onLastVolley)
    : Aftermath(attack),
      graphic(graphic),
      damage(damage),
      source(attack.GetSourcePostAttack()),
      onLastVolley(std::move(onLastVolley))
{
}

void PobbinFireworks::Go(float delay)
{
    // The clock starts below zero by the delay, so that 0 is the moment of the first firework.
    passed = -delay;
    // Without a delay this lasts 0.25 + 0.3 * 5 + 1 = 2.75 seconds. The last volley comes at 0.25
    // + 0.3 * 4 = 1.45.
    Begin(delay + firstVolley + betweenVolleys * count + burnTime, AftermathLimit::Adventure);
}

void PobbinFireworks::Update(float elapsed)
{
    // True only in the step that crosses zero, so the first firework comes once. A step of no
    // length leaves it for the next.
    if (passed <= 0 && passed + elapsed > 0)
        AddFirework();
    passed += elapsed;
    // A long step catches up on all volleys that are due: a jump to 0.9 seconds sets off those of
    // 0.25, 0.55 and 0.85.
    for (; volleys < count && passed >= firstVolley + betweenVolleys * float(volleys); ++volleys) {
        if (volleys == count - 1)
            onLastVolley(); // its title is behind them
        for (int i = 0; i < 3; ++i)
            AddFirework();
    }
    // Before burnTime the exchange isn't reached, so hasHurt stays false. The first step after it
    // sets the flag and goes on to the damage, while two volleys are normally still to come.
    if (passed < burnTime || std::exchange(hasHurt, true))
        return;
    // Worked out once, so that every monster is dealt the same amount.
    const Quad dealt = damage ? *damage : Attack().GetHero()->AttackDamage(*Attack().GetAttackDef());
    for (Monster* const monster : Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::Other))
        monster->DamageMonster(dealt, MonsterDamageCategory::Other, source, {.PopDamage = true});
}

void PobbinFireworks::AddFirework()
{
    if (!IsDrawn())
        return;
    const Rect field = Party().PlayAreaRect().PlayArea();
    const float half = (field.x + field.width - Front(Party())) / 2;
    // Fireworks take turns between the two halves of the free field, the far one first. With the
    // party's edge at 400 and the field's at 1000, half is 300: the first lands between 700 and
    // 1000, the next between 400 and 700.
    const float left = Front(Party()) + (std::exchange(isNear, !isNear) ? 0 : half);
    const auto firework = New<engine::DrawableAnimator>();
    firework->AppendActionLoadGraphic(graphic);
    firework->AppendActionSetPosition({left + half * LooksPart(), field.y + field.height * LooksPart()});
    firework->AppendActionSetScale(2 + 2 * LooksPart());
    firework->AppendActionSetFramerate(20);
    firework->AppendActionSetParent(&Party().GameScreen().AreaForegroundLayer());
    firework->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    firework->StartAnimation();
}

// --- The title

namespace
{

// Hover stops at this frame and Leave goes on from it, so the two parts join without a gap.
constexpr std::int32_t written = 20; // frame
constexpr float size = 1.2f;

}

PobbinTitle::PobbinTitle(OstvarsGameController& party, std::int32_t graphic) : Drawable(graphic)
{
    const Rect field = party.PlayAreaRect().PlayArea();
    // With the party's edge at 400 and a field from 0 to 1000, x is 700.
    place = {(Front(party) + field.x + field.width) / 2, field.y + field.height / 2};
    SetMouseEnabled(false);
    SetPosition(place);
    SetScale(size);
    tween.UseRealTime = true;
    party.GameScreen().AreaForegroundLayer().addChild(this);
}

void PobbinTitle::PlayOnce()
{
    PlayWithCallback::Play(*this, 0, Bind(this, [this](bool) { RemoveFromParent(); }));
}

void PobbinTitle::Hover()
{
    constexpr float period = 6; // in which both movements end
    const auto hover = [this](bool finished) {
        // If the writing is broken off, for example by Leave, the floating must not begin.
        if (!finished)
            return;
        tween.Loop = true;
        tween.Init(Bind<&PobbinTitle::Float>(this), engine::SimpleTween::EaseLinear, 0, period, period);
    };
    UseRealTime = true;
    PlayWithCallback::Play(*this, 0, Bind(this, hover), PlayMode::Forwards, 0, written);
}

void PobbinTitle::Float(float seconds)
{
    // Goes from 0 to 1 and back in twice the given time. At 2 seconds, swing(1.5) has a part of
    // 1.33, which is turned into 0.67 on the way back. The rise thus repeats every 3 seconds and
    // the scale every 2, so both are at 0 after 6 and the loop doesn't jump.
    const auto swing = [seconds](float time) {
        const float part = std::fmod(seconds / time, 2.f); // there, then back
        return engine::SimpleTween::QuadEaseInOut(part < 1 ? part : 2 - part, 0, 1, 1);
    };
    SetXYUnrounded(place - Vector2{0, 15 * swing(1.5f)});
    SetScale(size - 0.05f * swing(1));
}

void PobbinTitle::Leave()
{
    // Float would otherwise go on moving the title while it plays its end.
    tween.Stop();
    PlayWithCallback::Play(*this, 0, Bind(this, [this](bool) { RemoveFromParent(); }), PlayMode::Forwards, written);
}

void PobbinTitle::Vanish()
{
    tween.Stop();
    RemoveFromParent();
}

}
