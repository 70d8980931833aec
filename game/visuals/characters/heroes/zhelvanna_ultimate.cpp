/*
 * Starts the figure's animation and, at the same moment, vines that live on as an Aftermath. In
 * each stroke the vines first free the monsters that have left their area, then hurt those inside
 * and put an effect on the ones that don't have it yet. After the last stroke the growth is played
 * backwards, and its end ends the vines. The attack itself completes with the figure's animation,
 * however long the vines stay.
 */
#include "game/visuals/characters/heroes/zhelvanna_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationZhelvannaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    LetVinesGrow();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationZhelvannaUltimate::LetVinesGrow()
{
    const OstvarsGameController& party = character->GameController();
    const Json& data = attackDef->AnimationInfo()->AllData;
    const auto number
        = [&data](Symbol name, std::int32_t usual = 0) { return static_cast<float>(SafeRead::Int(data, name, usual)); };
    const float jitter = number("random_offset_amount"_sym);
    const Rect field = party.PlayAreaRect().PlayArea();
    // Just before the formation and halfway down the field, shifted on both axes by up to the
    // jitter either way: with 20 and a random 0.75 the shift is 20 * 0.5 = 10.
    const Vector2 place{party.GetFormation().FormationBounds().Right() + number("offset_x"_sym)
            + jitter * (2 * engine::Utils::RandomFloat() - 1),
        field.y + field.height / 2 + number("offset_y"_sym) + jitter * (2 * engine::Utils::RandomFloat() - 1)};
    const float seconds = SafeRead::Float(data, "duration"_sym, 30),
                interval = SafeRead::Float(data, "tick_rate"_sym, 1);
    // The damage is divided by the unrounded number, which keeps dmg / seconds as the rate. 30
    // seconds at 1 make 30 strokes of dmg / 30; 10 seconds at 4 make 2.5, hence 3 strokes of dmg /
    // 2.5.
    const float strokes = interval > 0 ? std::max(1.f, seconds / interval) : 1;
    // Begin gets no duration, as the vines end through Withdraw.
    New<ZhelvannaVines>(*attackInstance, place, seconds,
        ZhelvannaVines::Strokes{interval, static_cast<std::int32_t>(std::ceil(strokes)), dmg / strokes},
        data.Has("area_effect"_sym) ? EffectDef::GetEffectDefFromString(SafeRead::GetString(data, "area_effect"_sym))
                                    : nullptr)
        ->Begin(0);
}

// --- The vines

ZhelvannaVines::ZhelvannaVines(
    HeroAttackInstance& attack, Vector2 place, float seconds, const Strokes& strokes, Ref<EffectDef> tangle)
    : Aftermath(attack),
      node(New<engine::Drawable>(13374)),
      seconds(seconds),
      strokes(strokes),
      tangle(std::move(tangle))
{
    node->SetMouseEnabled(false);
    node->SetPosition(place);
    Show(*node, Party().GameScreen().CharacterLayer()); // also in headless parties: its size counts
    engine::PlayWithCallback::Play(*node, 0);
    HoldScenery();
}

void ZhelvannaVines::Update(float elapsed)
{
    passed += elapsed;
    // Strokes fall at the end of their intervals, the first after one whole interval. A frame of
    // 2.5 seconds at an interval of 1 strikes twice, so slow frames lose no damage.
    while (
        strokes.Interval > 0 && struck < strokes.Count && passed >= strokes.Interval * static_cast<float>(struck + 1)) {
        ++struck;
        Strike();
    }
    // Without an interval there are no strokes to count, so the time decides. The flag keeps later
    // updates from starting the withdrawal again.
    if (!withdrawing && (strokes.Interval > 0 ? struck == strokes.Count : passed >= seconds))
        Withdraw();
}

// As much as the graphic shows, or a usual place until it is there.
Rect ZhelvannaVines::Covered() const
{
    const Vector2 drawn = node->Size(), size = drawn.x > 0 && drawn.y > 0 ? drawn : Vector2{300, 200};
    return {node->X() - size.x / 2, node->Y() - size.y / 2, size.x, size.y};
}

void ZhelvannaVines::Strike()
{
    const MonsterList caught = Party().GetArea().GetActiveMonstersInArea(Covered());
    // A monster that no longer exists isn't found in the list either, so its entry goes too.
    for (const auto& [monster, effect] : tangled)
        if (std::ranges::find(caught, monster.Get()) == caught.end()) {
            // Copied first, because the loop's reference points into the entry that Remove takes
            // away.
            const Ref<Effect> ended = effect;
            tangled.Remove(Weak<Monster>(monster));
            ended->UnApplyDestroy();
        }
    for (Monster* const monster : caught) {
        if (!Running())
            return; // a death has ended the area
        monster->DamageMonster(strokes.Damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true});
        // Entered only if an effect came of it. A monster with an entry doesn't get a second
        // effect while it stays.
        if (monster->IsAlive() && !tangled.Contains(monster))
            if (const Ref<Effect> effect = Apply(tangle, *monster))
                tangled[monster] = effect;
    }
}

void ZhelvannaVines::Withdraw()
{
    // Strokes are over by now, so nothing here takes effects off monsters that walk out during the
    // withdrawal.
    withdrawing = true;
    engine::PlayWithCallback::Play(*node, 0, Bind<&ZhelvannaVines::End>(this), engine::Drawable::PlayMode::Backwards);
}

}
