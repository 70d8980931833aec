/*
 * Raises a wall for a hero's attack and lets it act on the monsters that enter its ground. Wall
 * finds the place, ends the wall it raised before and makes a DescribedWall, which then stands by
 * its own timer and no longer needs the projectile. RaisedWall ties a region of the background to
 * this aftermath: it is added on construction and removed in Ended. The region reports a monster
 * to Entered, which may hurt, stun or disintegrate it or begin an effect on it.
 */
#include "game/visuals/projectiles/walls.h"

#include "base/random.h"
#include "engine/core/simple_timer.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

RaisedWall::RaisedWall(
    HeroAttackInstance& attack, Ref<BackgroundEffectRegion> ground, Vector2 place, bool relativeToBackground)
    : Aftermath(attack),
      region(std::move(ground))
{
    // The place is cut to whole numbers towards zero: 10.7 becomes 10, and -10.7 becomes -10.
    Party().GetArea().GetParalaxBackground().AddEffectRegion(
        {std::trunc(place.x), std::trunc(place.y)}, region, relativeToBackground);
}

void RaisedWall::Ended()
{
    // A subclass that overrides Ended must still call this one, or the region stays with the
    // background after the wall has gone.
    Party().GetArea().GetParalaxBackground().RemoveEffectRegion(*region);
}

namespace
{

constexpr float framesASecond = 30;

Ref<BackgroundEffectRegion> GroundOf(const Json& details, float scale)
{
    const auto def = New<BackgroundEffectRegionDef>();
    const Json& area = details["area_rect"_sym];
    // The scale applies to the offset as well as to the size, so the area keeps its place on a
    // scaled graphic: at scale 0.5, x -40 and width 80 become -20 and 40.
    const auto size = [&](Symbol key) { return SafeRead::Float(area, key) * scale; };
    def->Effect = "action"_sym;
    def->Region = {size("x"_sym), size("y"_sym), size("width"_sym), size("height"_sym)};
    def->PauseBackground = true;
    const auto region = New<BackgroundEffectRegion>(def);
    region->TriggerOnce = true;
    region->StaticPosition = true;
    return region;
}

class DescribedWall : public RaisedWall
{
public:
    DescribedWall(
        HeroAttackInstance& attack, const Json& details, Vector2 place, engine::Drawable& layer, bool disintegrates)
        : RaisedWall(attack, GroundOf(details, SafeRead::Float(details, "graphic_scale"_sym, 1)), place, true),
          details(details),
          enterEffect(EffectDef::GetEffectDefFromJSONObject(details["enter_effect"_sym])),
          disintegrates(disintegrates)
    {
        // The base constructor has already handed the region to the background. Both share the
        // object, so an action set now still reaches it.
        region->EnterAction = Bind<&DescribedWall::Entered>(this);
        if (IsDrawn())
            AddGraphic(place, layer);
        const Ref<Effect> activated = BegunEffects().Begin(Party(),
            EffectDef::GetEffectDefFromJSONObject(details["activate_effect"_sym]), attack.Source(), Party().GetArea());
        if (activated)
            activated->RemoveOnFinish();
        // It also collapses while a boss's chest waits for the player.
        stands.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&Party());
        // When this time runs out the wall ends with nothing left on the timer, and that is how
        // Ended tells a collapse from an early end.
        stands.Start(SafeRead::Float(details, "wall_time"_sym, 15), Bind<&DescribedWall::End>(this));
        Begin(0);
    }

private:
    void AddGraphic(Vector2 place, engine::Drawable& layer)
    {
        graphic = New<engine::Drawable>();
        graphic->LoadFromGraphicID(SafeRead::Int(details, "graphic_id"_sym));
        graphic->SetPosition(place);
        graphic->SetZ(place.y);
        graphic->SetScale(SafeRead::Float(details, "graphic_scale"_sym, 1));
        layer.addChild(graphic);
        // Three cases. Without a start the graphic rests on frame 0. With start 12 and end 30 it
        // plays from 0 to 30, and then from 12 to 30 again and again. With start 12 and no end,
        // the larger of 12 and -1 is 12, so it plays up to frame 12 and stops there.
        const std::int32_t loopStart = SafeRead::Int(details, "graphic_loop_start"_sym, -1);
        const std::int32_t loopEnd = SafeRead::Int(details, "graphic_loop_end"_sym, -1);
        if (loopStart < 0)
            return graphic->gotoAndStop(0);
        graphic->gotoAndPlay(0);
        graphic->SetFrameEvent(0, std::max(loopStart, loopEnd),
            Bind(graphic, [loopStart, loops = loopEnd > loopStart](engine::Drawable& wall) {
                if (loops)
                    wall.gotoAndPlay(loopStart);
                else
                    wall.stop();
            }));
    }

    // The wall collapses, unless the party has left it behind.
    void Ended() override
    {
        RaisedWall::Ended();
        // Read before the timer is stopped. If Wall::Go ends this wall to raise another, there is
        // still time left, and the graphic goes at once.
        const bool collapses = stands.TimeLeft() <= 0;
        stands.Stop();
        if (!graphic)
            return;
        // The collapse plays on from the current frame. With the event still set, a looping wall
        // would be sent back to its loop start on the way and never come to its end.
        graphic->ClearFrameEvents();
        if (collapses)
            engine::PlayWithCallback::Play(*graphic, 0,
                Bind(graphic, [wall = graphic.Get()] { wall->RemoveFromParent(); }),
                engine::Drawable::PlayMode::Forwards, graphic->CurrentFrame());
        else
            graphic->RemoveFromParent();
    }

    // Deals the base damage of the attack and returns whether this killed the monster. Entered and
    // Disintegrate both use it, so a disintegrating wall with damage_on_enter can hit a monster
    // twice as it enters.
    bool Hit(Monster& monster) const
    {
        return monster
            .DamageMonster(Attack().OriginalBaseAttackDamage(), MonsterDamageCategory::Other, Attack().Source(),
                {.PopDamage = true})
            .Killed;
    }

    void Entered(Monster& monster)
    {
        // Must be read before the hit, because the event for a killed monster tells a new stun
        // from an extended one.
        const bool wasStunned = monster.Stunned();
        const bool killed = SafeRead::Bool(details, "damage_on_enter"_sym) && Hit(monster);
        // A monster that the hit has killed is not stunned any more, but the event is still sent,
        // so that listeners learn of the stun. A survivor takes the other branch and is really
        // stunned.
        if (const float stunTime = SafeRead::Float(details, "stun_time_on_enter"_sym); stunTime > 0 && killed)
            Party().ActiveCampaign().EventDispatcher().FireMonsterStunnedChanged(monster, Attack().Source(),
                wasStunned ? MonsterStunState::ExtendedKilled : MonsterStunState::AddedKilled);
        else if (stunTime > 0)
            monster.Stun(stunTime, {}, true, Attack().Source(), true);
        if (killed)
            return;
        BegunEffects().Begin(Party(), enterEffect, Attack().Source(), monster);
        if (disintegrates)
            Disintegrate(monster);
    }

    void Disintegrate(Monster& monster)
    {
        const MonsterHealthType health = monster.CurrentHealthRange().HealthType;
        if ((health == MonsterHealthType::HitsBased && SafeRead::Bool(details, "no_hits_based_damaged"_sym))
            || (health == MonsterHealthType::ArmorBased && SafeRead::Bool(details, "no_armored_damage"_sym)))
            return;
        // Kept from before the hit, so that the share below rests on what was really lost.
        const Quad before = monster.Health();
        // The hit comes first in the condition and so lands in either case. The check of the
        // maximum then keeps the division below from dividing by zero.
        if (Hit(monster) || monster.MaxHealth() <= 0)
            return;
        // A share of the full health, not of what was left: a monster with a maximum of 4000 that
        // falls from 1000 to 700 has lost 0.075. The threshold is compared with this fraction, so
        // it is not in percent, whatever its key says.
        const auto lost = static_cast<double>((before - monster.Health()) / monster.MaxHealth());
        if (lost >= SafeRead::Double(details, "disintergrate_damage_percent_threshold"_sym)
            && base::SharedRandom().NextDouble() >= SafeRead::Double(details, "disintergrate_chance"_sym))
            monster.KillMonster({.PopDamage = true, .ForceKillNow = true});
    }

    const Json details;
    const Ref<EffectDef> enterEffect; // or none
    const bool disintegrates;
    engine::SimpleTimer stands;
    Ref<engine::Drawable> graphic; // none in headless parties
};

}

Wall::Wall()
{
    hasTrail = false;
    faceTarget = false;
}

void Wall::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    std::vector<Symbol> words = SafeRead::ListSymbol(details, "area_targets"_sym);
    // The single area_target goes ahead of the listed ones in the words that choose the place.
    words.insert(words.begin(), SafeRead::GetSymbol(details, "area_target"_sym));
    // Has to come before the wall is made, which takes its place from Position().
    SetPosition(Area::GetAreaTargetPosition(party, words));
    // The reference is weak, so it is empty if the last wall has already gone by itself.
    if (standing)
        standing->End();
    // A shot without a hero's attack raises nothing, but still runs its time and calls back.
    if (HeroAttackInstance* const attack = Shot().Attack)
        standing = New<DescribedWall>(*attack, details, Position(), parent, disintegrates);
    Projectile::Go(party, aim, parent, std::move(done));
    HideGraphic(); // the one of the hero's skin
}

float Wall::ComputeTimeToTarget(Vector2, Vector2)
{
    // The frames before the loop show the building, and the distance plays no part: a loop start
    // of 45 gives 45 / 30 = 1.5 seconds.
    return static_cast<float>(SafeRead::Count(details, "graphic_loop_start"_sym)) / framesASecond;
}

}
