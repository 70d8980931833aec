/*
 * Plays the ultimate and starts a march that has its own updates and doesn't wait for the
 * animation. Each update sends the tikkors that are due by then, moves those under way from left
 * to right, and strikes the monsters along the stretch just covered. The damage is shared out over
 * the planned number of tikkors beforehand. The march ends when all have been sent and none is
 * still walking.
 */
#include "game/visuals/characters/heroes/tekvar_ultimate.h"

#include "base/number.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float offScreen = 150;
// Used twice: the strike is centred this far ahead of the tikkor, and it catches monsters up to
// this far from that line.
constexpr float reach = 50;

std::int32_t CountTikkors(const Json& data)
{
    // The share can only lower the amount. A quarter of 150 is 37.5 and becomes 38, while half of
    // 45 is 22.5 and becomes 22, as halves go to the even number.
    const double share = std::clamp(SafeRead::Double(data, "mobile_spawn_modifier"_sym, 1), 0., 1.);
    return base::ToInt32(base::RoundEven(share * std::max(0, SafeRead::Count(data, "spawn_amount"_sym, 150))));
}

// Most are Gelkiths, and very few Zalkiths.
const MonsterDef* ChooseLook()
{
    // Of 100 rolls about 60 take the first group, 35 the second and 5 the last.
    const float luck = 100 * engine::LooksPart();
    const std::int32_t id = luck < 60 ? engine::LooksRandom().Next(635, 638)
        : luck < 95                   ? engine::LooksRandom().Next(638, 641)
                                      : 641;
    return OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
}

void Loop(Drawable& node, std::int32_t sequence)
{
    node.SetStopAtEnd(false);
    node.SetSequence(sequence);
    node.gotoAndPlay(0);
}

}

void FormationCharacterAnimationTekvarUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    New<TikkorMarch>(*attackInstance, dmg)->Begin(0);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

// --- The march

struct TikkorMarch::Tikkor : base::Object {
    float duration = 0;
    float passed = 0;
    float y = 0;
    Set<Weak<Monster>> struck;
    Ref<Drawable> node; // none in headless parties
    const MonsterDef* look = nullptr;
    bool attacks = false; // shows it
};

TikkorMarch::TikkorMarch(HeroAttackInstance& attack, Quad damage)
    : Aftermath(attack),
      data(attack.GetAttackDef()->AnimationInfo()->AllData),
      count(CountTikkors(data)),
      damage(count > 0 ? damage / count : 0)
{
}

void TikkorMarch::Update(float elapsed)
{
    passed += elapsed;
    const float duration = SafeRead::Float(data, "spawn_duration"_sym, 15);
    // With 150 tikkors in 15 seconds, 10 are due after one second, and a step of two seconds sends
    // 20 at once. Capped at 1, so that the last one is sent and no more. A duration of 0 sends all
    // at once.
    const float part = passed < duration ? passed / duration : 1;
    for (const auto due = static_cast<std::int32_t>(part * static_cast<float>(count)); sent < due; ++sent)
        Send();
    for (const Ref<Tikkor>& tikkor : std::vector(tikkors)) // a death may end the march
        if (Running())
            Walk(*tikkor, elapsed);
    std::erase_if(tikkors, [](const Ref<Tikkor>& tikkor) { return tikkor->passed >= tikkor->duration; });
    if (sent >= count && tikkors.empty())
        End();
}

void TikkorMarch::Send()
{
    const MonsterDef* const look = ChooseLook();
    // Update counts this one as sent all the same, so a missing look can't keep the march from
    // ending.
    if (!look)
        return;
    const auto [least, most] = SafeRead::IntRangeNoTag(data, "lifetime_range"_sym, 5);
    const Rect& field = Party().PlayAreaRect().PlayArea();
    const auto tikkor = New<Tikkor>();
    tikkor->look = look;
    // The lower limit keeps Walk from dividing by zero.
    tikkor->duration
        = std::max(0.1f, engine::Utils::RandomFloatInRange(static_cast<float>(least), static_cast<float>(most)));
    tikkor->y = engine::Utils::RandomFloatInRange(field.y, field.y + field.height);
    if (IsDrawn())
        Show(*tikkor);
    tikkors.push_back(tikkor);
}

void TikkorMarch::Walk(Tikkor& tikkor, float elapsed)
{
    const Rect& field = Party().PlayAreaRect().PlayArea();
    // On a field from 0 to 1000 it goes from -150 to 1150 and is at 500 at half time. Called
    // before and after the time is added, it gives both ends of the stretch walked.
    const auto place = [&] {
        const float part = std::min(1.f, tikkor.passed / tikkor.duration);
        return std::lerp(field.x - offScreen, field.Right() + offScreen, part);
    };
    const float before = place();
    tikkor.passed += elapsed;
    const float x = place();
    const MonsterList met = MonstersOnWay({before + reach, tikkor.y}, {x + reach, tikkor.y});
    for (Monster* const monster : met)
        if (Running() && tikkor.struck.Add(monster))
            Strike(*monster);
    if (!tikkor.node)
        return;
    tikkor.node->SetXYUnrounded(x, tikkor.y);
    if (tikkor.passed >= tikkor.duration) {
        tikkor.node->RemoveFromParent();
        return;
    }
    const std::int32_t attack = tikkor.look->AnimationFrames.GetAnimation("attack"_sym);
    // The exchange comes last, so the flag is set only when an attack really starts. While it is
    // set, further monsters don't restart the animation.
    if (met.empty() || attack < 0 || std::exchange(tikkor.attacks, true))
        return;
    engine::PlayWithCallback::Play(*tikkor.node, attack, Bind(&tikkor, [&tikkor] {
        tikkor.attacks = false;
        Loop(*tikkor.node, tikkor.look->AnimationFrames.Walk());
    }));
}

// In a catch-up they take long steps.
MonsterList TikkorMarch::MonstersOnWay(Vector2 from, Vector2 to) const
{
    // First takes a circle round the whole stretch, then drops those too far from the line. From x
    // 100 to 300 the circle has its centre at 200 and a radius of 150, so a monster 120 below the
    // centre is found, but is dropped as 120 is more than 50.
    MonsterList met
        = Party().GetArea().GetActiveMonstersInArea((from + to) * 0.5f, reach + (to - from).Length() / 2, {1, 1});
    std::erase_if(met, [&](const Monster* monster) {
        return engine::Utils::DistanceToLine(from, to, monster->Position(), true) > reach;
    });
    return met;
}

void TikkorMarch::Strike(Monster& monster)
{
    monster.DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true});
    monster.PushBack(SafeRead::Float(data, "pushback_amount"_sym, 100), true, {}, "hit"_sym);
    monster.FlashMonster();
}

void TikkorMarch::Show(Tikkor& tikkor)
{
    const Rect& field = Party().PlayAreaRect().PlayArea();
    const auto node = New<Drawable>(tikkor.look->Graphic);
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(field.x - offScreen, tikkor.y);
    node->SetZ(tikkor.y);
    // Its steps keep pace with the ground.
    const float way = field.width + 2 * offScreen;
    node->SetFramerate((way / tikkor.duration + Party().GetArea().ScrollSpeed()) * 0.18571429f);
    Loop(*node, tikkor.look->AnimationFrames.Walk());
    const auto dust = New<Drawable>("Effect_MonsterDust");
    dust->SetMouseEnabled(false);
    dust->SetX(-30);
    // The quicker the tikkor, the bigger the dust: 2 for a walk of 5 seconds, 0.5 for one of 20.
    dust->SetScale(10 / std::max(tikkor.duration, 1.f));
    dust->SetScaleX(-dust->ScaleX());
    Loop(*dust, 0);
    // As a child of the node it moves along, and goes when Walk removes the node.
    node->addChild(dust);
    Aftermath::Show(*node, Party().GameScreen().CharacterLayer());
    tikkor.node = node;
}

}
