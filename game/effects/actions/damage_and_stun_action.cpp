/*
 * Hits monsters with a share of the source hero's damage and stuns them, or stuns them without
 * damage. Both entry points gather their numbers and monsters and hand them to the free Strike,
 * which packs them into one Blow. Without a falling visual the Blow lands at once; with one, a
 * FallEffect for each monster carries a copy and delivers it on landing. The monster may be gone
 * by then, so the fall holds a MonsterTarget and asks it for the monster at the end.
 */
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game::InstantActions
{

namespace
{

// Held by value, so that a FallEffect can keep its own copy after the action has returned; the Ref
// holds on to the source meanwhile.
struct Blow {
    Ref<IEffectSource> Source;
    Quad Damage;
    float StunTime;
    std::int32_t StunGraphic;

    void Strike(Monster& monster) const
    {
        // A source that is not a hero counts as one unique hit.
        const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source);
        monster.DamageMonster(Damage, MonsterDamageCategory::Other, Source,
            {.NumUniqueHits = hero ? hero->GetBuffedNumUniqueHits(1) : 1, .PopDamage = true});
        monster.Stun(StunTime, StunGraphic, true, Source, true);
    }
};

// Falls onto a monster, wherever that goes, and then strikes it.
class FallEffect : public engine::Drawable
{
public:
    FallEffect(OstvarsGameController& controller, MonsterTarget& target, std::int32_t graphic, Blow blow)
        : engine::Drawable(graphic),
          controller(controller),
          target(&target),
          blow(std::move(blow))
    {
        // Waits up to 0.35 seconds, so that monsters struck together are not all hit in step.
        delay.Start(engine::Utils::RandomFloat() * 0.35f, Bind<&FallEffect::Fall>(this));
    }

private:
    void Fall()
    {
        using engine::Utils::RandomFloat;
        engine::Drawable& layer = controller.GameScreen().CharacterLayer();
        const Vector2 end = layer.LocalToGlobal(target->Position());
        start = layer.GlobalToLocal({end.x - 120 - 140 * RandomFloat(), -end.y - 40 - 40 * RandomFloat()});
        layer.addChild(Ref<Drawable>(this));
        fall.Init(Bind<&FallEffect::Move>(this), &engine::SimpleTween::QuadEaseIn, 0, 1, RandomFloat() * 0.2f + 0.3f);
        fall.OnFinish = Bind<&FallEffect::Land>(this);
        Move(0);
    }
    void Move(float part)
    {
        // The target is read again at every step, so the path bends after a moving monster: at
        // part 0.5 the place is midway between start and where the monster is now.
        const Vector2 end = target->Position();
        const Vector2 place = start * (1 - part) + end * part;
        SetXYUnrounded(place);
        SetRotation(std::atan2(end.y - place.y, end.x - place.x) * -180 / std::numbers::pi_v<float>);
        SetZ(end.y + 1);
    }
    void Land()
    {
        ShowVisual(controller, "EffectSmoke", Position() + Vector2{0, 1}, 1);
        RemoveFromParent();
        // With no monster left there is no blow, though the smoke has been shown.
        if (Monster* const monster = target->GetMonster())
            blow.Strike(*monster);
    }

    OstvarsGameController& controller;
    const Ref<MonsterTarget> target;
    const Blow blow;
    Vector2 start;
    engine::SimpleTimer delay;
    engine::SimpleTween fall;
};

// Without a hero the damage is 0, and the stun still follows. With one, an attack that is itself
// the source counts first, then the hero's base attack, then plain DPS.
Quad BaseDamage(const ActionCall& call)
{
    const Hero* const hero = call.SourceHero();
    if (!hero)
        return 0;
    AttackDef* attack = OstvarsObjects::GetThisAs<AttackDef>(call.Source());
    if (!attack)
        attack = hero->BaseAttack();
    return attack ? hero->AttackDamage(*attack) : hero->DPS();
}

void Strike(const ActionCall& call, double damagePercent, double seconds, const MonsterList& monsters)
{
    const Json& data = call.Data();
    if (!call.Source())
        return;
    // A percentage of the base damage: 150 on a base of 200 gives 300. Zero skips BaseDamage
    // altogether, which is how Stun asks for no damage.
    const Blow blow{call.Source(), damagePercent == 0 ? Quad() : BaseDamage(call) * damagePercent / 100,
        static_cast<float>(seconds), SafeRead::Int(data, "stun_graphic"_sym)};
    const bool falls = SafeRead::GetString(data, "visual"_sym) == "fall";
    for (Monster* const monster : monsters) {
        if (!monster->IsAlive() || monster->Transitioning())
            continue;
        if (falls)
            New<FallEffect>(
                call.Controller, monster->TargetReference(), SafeRead::Int(data, "visual_graphic"_sym, 1), blow);
        else
            blow.Strike(*monster);
    }
}

}

void DamageAndStun(const ActionCall& call)
{
    const double damage = call.Real(1);
    const double seconds = call.Real(2);
    Area& area = call.Controller.GetArea();
    const ActiveMonstersLoop loop(area);
    Strike(call, damage, seconds, {area.ActiveMonsters().begin(), area.ActiveMonsters().end()});
}

void Stun(const ActionCall& call)
{
    Strike(call, 0, call.SampleAmount(), call.TargetMonsters());
}

}
