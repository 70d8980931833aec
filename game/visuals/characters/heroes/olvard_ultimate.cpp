/*
 * Plays the ultimate sequence and hangs two events on its frames: Blow, which scatters gusts for
 * show, and then Shoot, which fires the projectile. The end of the sequence completes the run.
 * Blow does nothing in headless games, while Shoot fires in them too. Deactivate removes the
 * events again, whether the run finished or not.
 */
#include "game/visuals/characters/heroes/olvard_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/utils_drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

#include <numbers>

namespace game
{

using engine::LooksPart;

namespace
{

constexpr std::int32_t windFrame = 20, shootFrame = 40;

void AddGust(engine::Drawable& layer, Vector2 place)
{
    constexpr float way = 1000;
    const float opacity = 0.25f + 0.5f * LooksPart();
    const auto gust = New<engine::DrawableAnimator>();
    gust->AppendActionLoadGraphic(15116);
    // The gust is set up in full before it gets a parent, so it appears neither at the wrong place
    // nor at full strength. The random wait spreads the starts.
    gust->AppendActionSetScale(1 + LooksPart());
    gust->AppendActionSetPosition(place, true);
    gust->AppendActionSetAlpha(0);
    gust->AppendActionWaitDelay(LooksPart());
    gust->AppendActionSetParent(&layer);
    // Stopped, because the tween below picks the frame itself and so fits the sequence to the
    // random duration.
    gust->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Stopped);
    // Place and opacity are captured by value, since the tween goes on after AddGust has returned.
    // At t = 0.5 the gust is 500 to the right and at its strongest, and at both ends it is
    // invisible.
    gust->AppendActionTween(Bind(gust,
                                [=](engine::Drawable& node, float t) {
                                    node.gotoAndStopByPercentOfSequence(t);
                                    node.SetAlpha(std::sin(t * std::numbers::pi_v<float>) * opacity);
                                    node.SetXYUnrounded(place.x + t * way, place.y);
                                }),
        0.75f + 0.75f * LooksPart());
    gust->StartAnimation();
}

}

void FormationCharacterAnimationOlvardUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Events left on the graphic would otherwise fire along with the new ones.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), windFrame, WhileRunning([this] { Blow(); }));
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), shootFrame, WhileRunning([this] { Shoot(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

// From left to right, since those that begin beyond the left edge arrive last.
void FormationCharacterAnimationOlvardUltimate::Blow()
{
    const OstvarsGameController& party = character->GameController();
    if (party.GameInstance().IsHeadless())
        return;
    const Rect field = party.PlayAreaRect().PlayArea();
    const Vector2 cell{field.width / 10, field.height / 5};
    // Fifteen columns of five rows, with five columns left of the field. In a field 1000 wide from
    // 0, a gust in the middle of column -5 starts at -450 and ends at 550.
    for (int column = -5; column < 10; ++column)
        for (int row = 0; row < 5; ++row)
            if (LooksPart() > 0.5f)
                AddGust(party.GameScreen().CharacterLayer(),
                    {field.x + (float(column) + LooksPart()) * cell.x, field.y + (float(row) + LooksPart()) * cell.y});
}

void FormationCharacterAnimationOlvardUltimate::Shoot()
{
    const OstvarsGameController& party = character->GameController();
    engine::Drawable& layer = party.GameScreen().CharacterLayer();
    // The point is given in the graphic's own coordinates, so it moves with her position and
    // scale; the projectile needs it in those of the layer.
    const Vector2 hand = engine::Utils::TransformPoint(Graphic(), layer, {60, -100});
    ProjectileManager::Instance().FireProjectile(character->GameController(), "pd_generic_projectile"_sym, hand, layer,
        *New<Target>(Vector2{party.PlayAreaRect().PlayArea().Right(), hand.y}),
        {.Details = attackDef->AnimationInfo()->AllData["projectile_details"_sym]});
}

void FormationCharacterAnimationOlvardUltimate::Deactivate(bool finished)
{
    // The graphic outlives the run, and its next use of this sequence must not meet these events.
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
