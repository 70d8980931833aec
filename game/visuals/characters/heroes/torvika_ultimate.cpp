/*
 * Throws things over the field and, once they have landed, lets fog rise that hurts monsters and
 * makes them miss. The animation creates the fog at its shoot frame and then idles until the fog's
 * callback completes the run. The fog follows its own clock in Update: flight until the arrival,
 * Rise once, Strike with falling strength for the duration, then Clear. The things are only for
 * show and no time depends on them, so a party that isn't drawn goes through the same steps.
 */
#include "game/visuals/characters/heroes/torvika_ultimate.h"

#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/fog_effect.h"

namespace game
{

void FormationCharacterAnimationTorvikaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    // The end of the sequence leads to idling and not to Complete, because the fog decides when
    // the run is over.
    PlayAndShoot(frames, GetShootFrame(frames), Bind<&FormationCharacterAnimationTorvikaUltimate::Throw>(this),
        Bind(this, [this] { Idle(); }));
}

void FormationCharacterAnimationTorvikaUltimate::Throw()
{
    if (!attackInstance)
        return;
    const AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    const Vector2 offset{static_cast<float>(frames.ShootOffsetX), static_cast<float>(frames.ShootOffsetY)};
    // The callback is tied to the run, as the fog may clear after the run has been stopped.
    New<TorvikaFog>(*attackInstance, character->Position() + offset, dmg, WhileRunning([this] {
        Complete();
    }))->Begin(0, AftermathLimit::Adventure);
}

// --- What she throws

namespace
{

constexpr float flightSpeed = 4000, shortest = 0.5f, jitter = 0.3f; // of the flight, in seconds
constexpr float lingering = 8, shrinking = 2; // seconds

Vector2 Corner(const OstvarsGameController& party) // the farthest
{
    const Rect field = party.PlayAreaRect().PlayArea();
    return {field.Right(), field.y};
}

}

// Has no clock of its own: the fog passes in the time, and position and size follow from it.
class TorvikaFog::Thing : public engine::Drawable
{
public:
    Thing(std::int32_t graphic, Vector2 start, Vector2 end)
        : Drawable(graphic),
          start(start),
          end(end),
          flight((end - start).Length() / flightSpeed + shortest + jitter * engine::LooksPart())
    {
        SetMouseEnabled(false);
        SetPosition(start);
    }

    void Fly(float passed)
    {
        const Vector2 above = (end - start) * 0.5f - Vector2{0, 10};
        // The part is capped at 1, so a thing that lands early waits at its end until the last has
        // arrived.
        SetXYUnrounded(engine::Utils::Bezier(start, above, end, std::min(1.f, passed / flight)));
    }
    void Shrink(float passed)
    {
        // The square makes it slow at first. With a shrinkTime of 1.5 seconds, after 0.75 the part
        // is 0.5 and the scale 0.75.
        const float part = std::min(1.f, passed / shrinkTime);
        SetScale(1 - part * part);
    }

private:
    const Vector2 start, end;
    const float flight; // seconds
    // At most the 2 seconds that the fog allows for shrinking before it ends, so no thing is cut
    // off halfway.
    const float shrinkTime = 1 + engine::LooksPart();
};

// The arrival is reckoned for the longest way with the full jitter, so that all things have landed
// by then. For a way of 2000 it is 0.5 + 0.5 + 0.3 = 1.3 seconds.
TorvikaFog::TorvikaFog(HeroAttackInstance& attack, Vector2 start, Quad damage, Callback<void()> cleared)
    : Aftermath(attack),
      damage(damage),
      arrival((Corner(Party()) - start).Length() / flightSpeed + shortest + jitter),
      duration(SafeRead::Float(attack.GetAttackDef()->AnimationInfo()->AllData, "duration"_sym, 10)),
      cleared(std::move(cleared))
{
    const std::vector<std::int32_t> graphics = Graphics();
    if (!IsDrawn() || graphics.empty())
        return;
    Rect zone = Party().PlayAreaRect().PlayArea();
    // Taken before x is moved, because the right edge depends on x. With a field from 0 to 1200
    // and a formation that ends at 300, the zone starts at 300 and is 900 wide.
    const float right = zone.Right();
    zone.x = Party().GetFormation().FormationBounds().Right();
    zone.width = right - zone.x;
    constexpr float margin = 50; // at the top, as for monsters
    zone.y += margin;
    // Reduced by as much as the top was lowered, so the bottom edge stays where it was.
    zone.height -= margin;
    for (std::size_t i = 0; i < 50; ++i) {
        const Vector2 end{zone.x + zone.width * engine::LooksPart(), zone.y + zone.height * engine::LooksPart()};
        things.push_back(New<Thing>(graphics[i % graphics.size()], start, end));
        Show(*things.back(), Party().GameScreen().AreaBackgroundLayer());
    }
}

std::vector<std::int32_t> TorvikaFog::Graphics() const
{
    const Hero* const hero = Attack().GetHero();
    const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr;
    // A list in the skin replaces the attack's even if it is empty; then no things are shown.
    if (skin && skin->Properties.Has("ult_projectile_ids"_sym))
        return SafeRead::ListInt(skin->Properties, "ult_projectile_ids"_sym);
    return SafeRead::ListInt(Attack().GetAttackDef()->AnimationInfo()->AllData, "projectile_ids"_sym);
}

void TorvikaFog::Update(float elapsed)
{
    passed += elapsed;
    if (passed < arrival) {
        for (const Ref<Thing>& thing : things)
            thing->Fly(passed);
        return;
    }
    // The first pass at or after the arrival raises the fog, and the flag keeps later ones from
    // applying the effects again.
    if (!std::exchange(hasRisen, true))
        Rise();
    const float since = passed - arrival;
    Area& area = Party().GetArea();
    for (const Ref<Thing>& thing : things) {
        // Moves the landed things along with the background, so that they seem to lie on the
        // ground.
        if (area.Active())
            thing->SetXYUnrounded(thing->Position() - Vector2{area.GetParalaxBackground().Speed() * elapsed, 0});
        thing->Shrink(std::max(0.f, since - lingering));
    }
    // With a duration of 10, 4 seconds after the rise 0.6 of the damage is left. Past the duration
    // Clear is called in each pass, and so it must bear being repeated.
    if (since < duration)
        Strike((duration - since) / duration);
    else
        Clear();
    // Waits for the later of the two: fog of 6 seconds is cleared after 6, but the things need 10
    // to vanish. The strikes or the callback may already have ended this, hence the first check.
    if (Running() && since >= std::max(duration, lingering + shrinking))
        End();
}

// --- The fog

void TorvikaFog::Rise()
{
    // Burning ends with the fog. Damage of other attacks keeps its duration.
    if (AttackAnimationInfo* const own = Attack().GetAttackDef()->OwnAnimationInfo(); own && own->DoT)
        own->DoT = New<DamageOverTimeData>(*own->DoT);
    const Json& data = Attack().GetAttackDef()->AnimationInfo()->AllData;
    const Ref<EffectDef> miss = EffectDef::GetEffectDefFromString(
        base::Concat("attack_miss_chance,", SafeRead::Double(data, "monster_miss_chance"_sym, 50)));
    misses = Apply(miss, Party().GetArea(), {.Source = New<SimpleEffectSource>("Torvika Ult")});
    // Remembers whether the fog on the screen comes from here. Fog that was there before is
    // neither added again nor removed by Clear.
    bringsFog = IsDrawn() && !Party().GetFullScreenEffect<FogEffect>();
    if (bringsFog)
        Party().AddFullScreenEffect<FogEffect>(*Json::Parse(R"({"tint_strength": 0})"));
}

void TorvikaFog::Strike(double part)
{
    // Sets the burn to what is left of the fog: at a part of 0.6 and a duration of 10 it lasts 6
    // seconds.
    if (DamageOverTimeData* const burn = Attack().GetAttackDef()->AnimationInfo()->DoT)
        burn->Time = static_cast<float>(part) * duration;
    for (Monster* const monster : Party().GetArea().GetTargetableMonsters()) {
        const Ref<MonsterTarget> target = &monster->TargetReference();
        // Only a hit puts the monster into struck, so one that was missed is tried again in the
        // next pass, for a little less damage. Running is asked for each monster, in case damage
        // to an earlier one has ended the fog.
        if (Running() && !struck.Contains(target) && monster->Attackable() && monster->IsAlive()
            && Attack().DamageMonsterTarget(target, damage * part, hits.Count(Attack(), *target)).Hit)
            struck.Add(target);
    }
}

void TorvikaFog::Clear()
{
    // The reference, the flag and the callback are each used up by the first call, so later ones
    // from Update and the one from Ended change nothing.
    if (misses)
        std::exchange(misses, nullptr)->UnApplyDestroy();
    if (std::exchange(bringsFog, false) && Party().GetWeatherType() != WeatherType::Fog) // the next area's own stays
        Party().RemoveFullScreenEffect<FogEffect>();
    cleared.CallOnce();
}

void TorvikaFog::Ended()
{
    // Needed for an end before the duration is over, when Update hasn't cleared yet.
    Clear();
}

}
