/*
 * Moves the character over the field in two tweened flights: off to the right while he breathes
 * lightning, then in again from the left to his place. Start lays the first path and FlyOff runs
 * on each step of the tween; the place on the path gives the frame, and the frame says whether he
 * breathes. ShowBreath draws trails and flashes, which a headless party doesn't have, while
 * Breathe strikes monsters either way. Return reuses the path and the tween for the second flight,
 * whose end completes the attack.
 */
#include "game/visuals/characters/heroes/trevask_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/one_time_clip.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

#include <numbers>

namespace game
{

using engine::LooksPart;

namespace
{

constexpr float flyOffTime = 2, flyOnTime = 0.5f; // seconds
constexpr std::int32_t firstBreath = 25;
// The place of the mouth in each frame, from firstBreath on
constexpr Vector2 mouths[]
    = {{150, -80}, {155, -80}, {155, -80}, {156, -79}, {157, -78}, {158, -77}, {159, -76}, {160, -75}, {160, -73},
        {160, -72}, {160, -70}, {159, -69}, {158, -68}, {157, -67}, {156, -66}, {155, -65}, {155, -62}, {155, -60},
        {155, -58}, {155, -56}, {155, -55}, {155, -57}, {156, -59}, {158, -61}, {159, -63}, {160, -65}};
constexpr Vector2 breath{200, 175}; // from the mouth to its end

}

// A lightning that flickers in waves, with a picture at each end.
class FormationCharacterAnimationTrevaskUltimate::Trail : public engine::Drawable
{
public:
    Trail()
        : line(New<SplineLine>(std::vector<std::int32_t>{10109, 10110, 10111}, 0, true)),
          start(New<Drawable>(10127)),
          end(New<Drawable>(18187))
    {
        start->SetAlpha(0.3f);
        for (const Ref<Drawable>& part : {start, Ref<Drawable>(line), end}) {
            part->SetMouseEnabled(false);
            addChild(part);
        }
        for (const Ref<Drawable>& cap : {start, end})
            cap->gotoAndPlayByPercentOfSequence(LooksPart()); // so that the trails flicker apart
        // SetLine overwrites points by index, so the path needs its three from the beginning.
        for (int i = 0; i < 3; ++i)
            path.Add({});
    }

    void SetLine(Vector2 from, Vector2 to, float offset)
    {
        constexpr float pi = std::numbers::pi_v<float>, height = 100, gap = 50;
        // The second vector has length 1 and lies across the way, so from and to must differ.
        const Vector2 way = to - from, aside = Vector2{-way.y, way.x} / way.Length();
        for (std::size_t i = 0; i < 2; ++i) {
            const float part = 0.5f * static_cast<float>(i);
            // The first point has no swing and stays at the mouth; the middle one swings up to 71
            // to either side, as 100 times the sine of 45 degrees.
            path.Set(i,
                from + way * part
                    + aside * (height * std::sin(part * pi / 2) * std::sin(offset * 10 + part * pi * waves + phase)));
        }
        // The tip jumps about anew on each call, within a third of the length: about 89 for the
        // breath used here.
        const Vector2 tip = to + engine::LooksInCircle(way.Length() / 3);
        last = tip;
        path.Set(2, tip);
        line->SetPath(path);
        const Vector2 back = tip - from;
        // Sits 50 along the line, or at the tip if the line is shorter. The small minimum avoids a
        // division by zero.
        start->SetPosition(from + back * std::min(1.f, gap / std::max(back.Length(), 1e-5f)));
        start->SetRotation(std::atan2(-back.y, back.x) * 180 / pi);
        end->SetPosition(tip);
    }
    std::optional<Vector2> End() const { return last; } // none before he breathes

private:
    const Ref<SplineLine> line;
    const Ref<Drawable> start, end;
    engine::SplinePath path{5};
    // Fixed for each trail, so the trails swing out of step with one another.
    const float phase = 100 * LooksPart(), waves = 1 + 4 * LooksPart();
    std::optional<Vector2> last;
};

void FormationCharacterAnimationTrevaskUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const OstvarsGameController& party = character->GameController();
    field = party.PlayAreaRect().PlayArea();
    // No width yet: Breathe carries on from its right edge, which is where he stands now.
    below = {character->X(), field.y, 0, field.height};
    struck.Clear();
    if (!party.GameInstance().IsHeadless())
        MakeTrails();
    const float height = field.Center().y - 150;
    way.Clear();
    way.Add(character->Position());
    way.Add(party.GetFormation().FormationBounds().Right(), height);
    way.Add(field.Right() + 300, height);
    Graphic().ClearFrameEvents();
    Graphic().SetSequence(sequencesDef->Ultimate());
    jumpTween.Init(Bind<&FormationCharacterAnimationTrevaskUltimate::FlyOff>(this), engine::SimpleTween::EaseLinear, 0,
        1, flyOffTime);
    jumpTween.OnFinish = WhileRunning([this] { Return(); });
}

void FormationCharacterAnimationTrevaskUltimate::Deactivate(bool finished)
{
    // Stopped first so that no further step moves him or shows the trails again.
    jumpTween.Stop();
    RemoveTrails();
    trails.clear();
    if (const Ref<LightningEffect> shown = std::exchange(flashes, nullptr))
        character->GameController().GameScreen().GameWorldLayer().RemoveLiveEffect(shown);
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The flight

std::int32_t FormationCharacterAnimationTrevaskUltimate::FrameAt(float x) const
{
    const float edge = character->GameController().GetFormation().FormationBounds().Right() - 500;
    // Up to the edge the frames run from 0 to 24, past it from 25 to 49. With a field from 0 to
    // 1200 and the edge at 400, an x of 200 gives frame 12 and 800 gives 37. If the edge isn't
    // right of the field's start, the first range is empty and the second serves throughout.
    const float frame = x <= edge && edge > field.x ? engine::Utils::MapFromToRange(x, field.x, edge, 0, 24)
                                                    : engine::Utils::MapFromToRange(x, edge, field.Right(), 25, 49);
    return static_cast<std::int32_t>(std::nearbyint(frame));
}

void FormationCharacterAnimationTrevaskUltimate::FlyOff(float part)
{
    const Vector2 at = way.GetPositionAlongPath_Accurate(part);
    character->SetHeroPos(at, true);
    const std::int32_t frame = FrameAt(at.x);
    Graphic().gotoAndStop(frame);
    const std::int32_t breathing = frame - firstBreath;
    if (breathing < 0 || breathing >= std::ssize(mouths))
        return RemoveTrails();
    const Vector2 mouth = at + mouths[breathing];
    ShowBreath(mouth, breathing);
    Breathe(mouth);
}

void FormationCharacterAnimationTrevaskUltimate::Return()
{
    // The first flight can end on a breathing frame, and FlyOn doesn't take the trails down.
    RemoveTrails();
    way.Clear();
    way.Add(field.x - 300, field.Center().y);
    way.Add(field.x - 100, field.Center().y);
    way.Add(character->DefaultPosition);
    Graphic().SetSequence(sequencesDef->Idle());
    jumpTween.Init(Bind<&FormationCharacterAnimationTrevaskUltimate::FlyOn>(this), engine::SimpleTween::EaseLinear, 0,
        1, flyOnTime);
    jumpTween.OnFinish = WhileRunning([this] { Complete(); });
}

void FormationCharacterAnimationTrevaskUltimate::FlyOn(float part)
{
    character->SetHeroPos(way.GetPositionAlongPath_Accurate(part), true);
    Graphic().gotoAndStopByPercentOfSequence(part);
}

// --- The breath

void FormationCharacterAnimationTrevaskUltimate::Breathe(Vector2 mouth)
{
    constexpr float overlap = 100;
    // The strip starts 100 before the end of the last one, so that no monster slips through
    // between two steps. If the last ended at 600 and the mouth is at 450, it runs from 500 to
    // 650.
    const float left = below.Right() - overlap;
    below.x = left;
    below.width = std::max(0.f, mouth.x + breath.x - left);
    // Strips overlap, so struck makes sure that a monster is hit once. The attack is tested each
    // time, as a strike may end it.
    for (Monster* const monster : character->GetArea()->GetActiveMonstersInArea(below))
        if (attackInstance && struck.Add(&monster->TargetReference()))
            Strike(*monster);
}

void FormationCharacterAnimationTrevaskUltimate::Strike(Monster& monster)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // By default a sixth of the field's width: 200 for 1200.
    const float push = SafeRead::Float(info.AllData, "push_back_percent"_sym, 1 / 6.f) * field.width;
    const std::int32_t stunGraphic = SafeRead::Int(info.AllData, "stun_graphic"_sym, -1);
    const Ref<AttackSource> source = attackInstance->Source();
    if (push > 0)
        monster.PushBack(push);
    if (info.StunOnHit > 0)
        monster.Stun(info.StunOnHit, stunGraphic >= 0 ? std::optional(stunGraphic) : std::nullopt, true, source, true);
    monster.DamageMonster(dmg, MonsterDamageCategory::Other, source, {.PopDamage = true, .IgnoreDebuffs = true});
}

void FormationCharacterAnimationTrevaskUltimate::MakeTrails()
{
    for (int i = 0; i < 5; ++i)
        trails.push_back(New<Trail>());
    flashes = New<LightningEffect>();
    flashes->ApplyPercent = 0;
    character->GameController().GameScreen().GameWorldLayer().AddLiveEffect(flashes);
    // Each trail has its own timer of 0.15 to 0.3 seconds, so the thunder comes unevenly. It does
    // nothing until SetLine has set an end.
    for (const Ref<Trail>& trail : trails)
        StartTimer(*New<engine::SimpleTimer>(), 0.15f + 0.15f * LooksPart(),
            Bind(this,
                [this, trail] {
                    if (!trail->End())
                        return;
                    PlayOneTimeClip(10108, *trail->End(), *character->CharacterLayer(), {.Rotation = 90});
                    PlaySound(57); // also after the breath: the thunder fades while he returns
                }),
            engine::Repeat::Loop);
}

void FormationCharacterAnimationTrevaskUltimate::ShowBreath(Vector2 mouth, std::int32_t frame)
{
    for (const Ref<Trail>& trail : trails) {
        trail->SetLine(mouth, mouth + breath, static_cast<float>(frame) / 24);
        character->CharacterLayer()->addChild(trail);
    }
    // Players who turn flashing off still see the trails but get neither flash nor shake. Without
    // trails there are no flashes to set.
    if (trails.empty() || UserOptions::Instance().DisableFlashingEffects)
        return;
    flashes->ApplyPercent = 0.1f * LooksPart();
    ShakeScreen(3, 0.1f);
}

void FormationCharacterAnimationTrevaskUltimate::RemoveTrails()
{
    // The trails stay in the list, and ShowBreath can put them back; Deactivate empties it.
    for (const Ref<Trail>& trail : trails)
        trail->RemoveFromParent();
    if (flashes)
        flashes->ApplyPercent = 0;
}

}
