/*
 * Makes targeted heroes drop bombs that hurt the slots around the place where they land. A looping
 * timer calls Tick, which sends each suitable target slot to DropBomb, where another slot is
 * picked at random. From there a ButterBomb lives on its own: Roll fixes the landing point, and
 * two timers in a row lead to Light and Explode. The pictures run beside this and are left out in
 * headless games, where the damage still falls.
 */
#include "game/effects/heroes/tuppard/tuppard_butter_finger_bombs_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/mini_expr.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::DrawableAnimator;

namespace
{

// Shared by the timers and the pictures, so that both stay in step. Without a pause a bomb
// explodes 0.25 + 1 + 0.5 = 1.75 seconds after the drop.
constexpr float fallTime = 0.25f, rollTime = 1, fuseTime = 0.5f; // seconds

// Explodes also when the ability has ended meanwhile.
class ButterBomb : public base::Object
{
public:
    // Radius and formulas are copied out of the data here, since the bomb may outlast the ability.
    ButterBomb(FormationSlot& from, IEffectSource* source, const Json& data)
        : from(from),
          party(from.ParentFormation().GameController()),
          runs(Bind<&OstvarsGameController::ShouldGameTimersRun>(&party)),
          source(source),
          radius(SafeRead::Float(data, "aoe_radius"_sym)),
          least(SafeRead::GetString(data, "min_damage_expr"_sym)),
          most(SafeRead::GetString(data, "max_damage_expr"_sym))
    {
    }

    void Roll(Vector2 towards)
    {
        const float angle = 2 * std::numbers::pi_v<float> * engine::Utils::RandomFloat();
        // A random direction and a random part of the radius: with a radius of 100 and draws of
        // 0.25 and 0.5 the bomb lands 50 beside the slot along y. As the distance is drawn evenly,
        // landing places crowd towards the middle.
        landing = towards + Vector2{std::cos(angle), std::sin(angle)} * (engine::Utils::RandomFloat() * radius);
        // Only the fuse waits while the party walks or the game is paused. The closures keep the bomb alive.
        New<engine::SimpleTimer>(fallTime + rollTime, Bind(this, [self = Ref(this)] { self->Light(); }));
        if (!party.GameInstance().IsHeadless())
            Show();
    }

private:
    void Light()
    {
        const auto fuse = New<engine::SimpleTimer>(fuseTime, Bind(this, [self = Ref(this)] { self->Explode(); }));
        fuse->PlayCondition = runs;
    }

    void Show()
    {
        // Smaller y is higher up, so the hand is 50 above the ground, and the hop below is
        // subtracted too.
        const Vector2 ground = from.SlotPosition(), hand = ground - Vector2{0, 50}, end = landing;
        const auto put = [](Drawable& bomb, Vector2 place, float rotation) {
            bomb.SetXYUnrounded(place);
            bomb.SetZ(place.y);
            bomb.SetRotation(rotation);
        };
        const auto bomb = New<DrawableAnimator>();
        bomb->AppendActionLoadGraphic(16115);
        bomb->AppendActionSetPosition(hand, true);
        bomb->AppendActionSetParent(&party.GameScreen().CharacterLayer());
        bomb->AppendActionTween(
            Bind(bomb, [=](Drawable& node, float t) { put(node, Lerp(hand, ground, t), 180 * t); }), fallTime);
        bomb->AppendActionTween(
            Bind(bomb,
                [=](Drawable& node, float t) {
                    // The sine is 0 at every fifth of the way, which makes five hops, and the
                    // exponential lowers each to about two thirds of the one before. Over a
                    // distance of 200 the first rises about 0.3 * 0.82 * 200 = 49; at the end the
                    // bomb is on the ground.
                    const float hop = std::abs(std::exp(-2 * t) * std::sin(5 * std::numbers::pi_v<float> * t));
                    put(node, Lerp(ground, end, t) - Vector2{0, 0.3f * hop * (end - ground).Length()}, 360 * t);
                }),
            rollTime);
        bomb->AppendActionWaitDelay(fuseTime);
        bomb->StartAnimation(runs);
    }

    float Evaluate(const std::string& formula, std::int32_t otherwise) const
    {
        if (formula.empty())
            return static_cast<float>(otherwise);
        // Asked for at the explosion, so the level is that of the area the party is in by then;
        // without a level the formula sees 0.
        const AreaLevel* const level = party.GetArea().GetAreaLevel();
        engine::MiniContext context;
        context.Write("current_area"_sym, level ? level->Level() : 0);
        return static_cast<float>(engine::MiniEval::Eval<std::int32_t>(formula, context));
    }

    void Explode()
    {
        if (!party.GameInstance().IsHeadless()) {
            const auto blast = New<DrawableAnimator>();
            blast->AppendActionLoadGraphic(750);
            blast->AppendActionSetPosition(landing, true);
            blast->AppendActionSetParent(&party.GameScreen().CharacterLayer());
            blast->AppendActionPlayAnimationSeq(0, DrawableAnimator::PlayMode::Once);
            blast->StartAnimation(runs);
        }
        // The slot that dropped the bomb is spared even if it lies within the radius, whose edge
        // counts as inside.
        for (FormationSlot* const slot : from.ParentFormation().Slots())
            if (slot != &from && (slot->SlotPosition() - landing).Length() <= radius) {
                // Worked out anew for each slot, so slots hit by the same blast can take different
                // damage. Without formulas the range is 0 to 1.
                const float lower = Evaluate(least, 0), upper = Evaluate(most, 1); // a formula may be random
                slot->DamageHero(engine::Utils::RandomFloatInRange(lower, upper), source, HeroDamageType::Other,
                    {.HeroPopDamage = true});
            }
    }

    // Members are initialised in the order of declaration, and this one must stay first: party is
    // taken from it, and runs is bound to party.
    FormationSlot& from;
    OstvarsGameController& party;
    const Callback<bool()> runs; // false once the party is gone
    const Ref<IEffectSource> source;
    const float radius;
    const std::string least, most; // damage
    Vector2 landing;
};

}

void TuppardButterFingerBombsHandler::AddEffect()
{
    StartTimer(timer, SafeRead::Float(Data(), "tick_rate"_sym, 1), Bind<&TuppardButterFingerBombsHandler::Tick>(this),
        engine::Repeat::Loop);
}

void TuppardButterFingerBombsHandler::Tick()
{
    // Targets that aren't slots, empty slots and escorts drop nothing.
    for (IEffectOwner* const target : EffectTargets())
        if (FormationSlot* const slot = target->AsFormationSlot();
            slot && slot->GetHero() && !slot->GetHero()->IsEscort())
            DropBomb(*slot);
}

void TuppardButterFingerBombsHandler::DropBomb(FormationSlot& slot)
{
    // A copy, because the dropping slot is erased from it and the formation's own list must stay
    // whole. Empty slots remain possible goals; if no other slot exists, no bomb is made.
    std::vector<FormationSlot*> others = formation->Slots();
    std::erase(others, &slot);
    if (const auto towards = engine::Utils::GetRandom(others))
        New<ButterBomb>(slot, EffectSource(), Data())->Roll((*towards)->SlotPosition());
}

}
