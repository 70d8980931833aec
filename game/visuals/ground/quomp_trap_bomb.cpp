/*
 * Lays a bomb that scrolls with the ground and damages the monsters in range when its fuse is
 * over. Go starts three things side by side: the fuse, which leads to Explode, the listener for a
 * change of area, which leads straight to End, and Update, which scrolls the bomb and holds or
 * frees the scenery. With graphics, End follows the explosion sequence; headless, it follows the
 * damage at once.
 */
#include "game/visuals/ground/quomp_trap_bomb.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/play_with_callback.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t bombGraphic = 11508;
// The values are the numbers of the sequences in the graphic, so their order matters.
enum Sequence { Fuse, Explosion };

}

QuompTrapBomb::QuompTrapBomb(OstvarsGameController& controller, IEffectSource* owner, float radius, Quad damage)
    : controller(controller),
      owner(owner),
      radius(radius),
      damage(damage),
      pauseKey(controller.GetArea().GetParalaxBackground().NewPauseKey())
{
    SetMouseEnabled(false);
}

void QuompTrapBomb::Create(
    OstvarsGameController& party, IEffectSource* owner, Vector2 place, float radius, float fuseDelay, Quad damage)
{
    New<QuompTrapBomb>(party, owner, radius, damage)->Go(place, fuseDelay);
}

void QuompTrapBomb::Go(Vector2 place, float fuseDelay)
{
    if (!controller.GameInstance().IsHeadless()) {
        LoadFromGraphicID(bombGraphic);
        SetSequence(Fuse);
        gotoAndPlay(0);
    }
    // Headless too: Update and Explode go by the position.
    SetPosition(place);
    controller.GameScreen().AreaBackgroundLayer().addChild(this);
    // The fuse burns only while the game's timers run.
    fuse.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
    fuse.Start(fuseDelay, Bind<&QuompTrapBomb::Explode>(this));
    listen(controller.ActiveCampaign().EventDispatcher().AreaChanged, Bind<&QuompTrapBomb::End>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&QuompTrapBomb::Update>(this));
}

void QuompTrapBomb::Update(float elapsed)
{
    Area& area = controller.GetArea();
    if (!area.Active())
        return;
    ParalaxBackground& scenery = area.GetParalaxBackground();
    // Unrounded, or steps of less than a pixel would be lost or add up wrongly.
    SetXYUnrounded(X() - scenery.Speed() * elapsed, Y());
    // Asked anew in each frame, as the bounds of the formation can change. This goes on during the
    // explosion, so the scenery can stay paused until End.
    if (X() <= controller.GetFormation().FormationBounds().Right())
        scenery.Pause(pauseKey);
    else
        scenery.Resume(pauseKey);
}

void QuompTrapBomb::Explode()
{
    const bool headless = controller.GameInstance().IsHeadless();
    if (!headless) { // before the damage: it may change the level, which ends the bomb
        engine::PlayWithCallback::Play(*this, Explosion, Bind(this, [this] { End(); }));
        CreateSmoke(controller.GameScreen().AreaBackgroundLayer(), Position());
    }
    if (controller.GetArea().Active())
        for (Monster* const monster : controller.GetArea().GetMonstersInRange(Position(), radius))
            monster->DamageMonster(damage, MonsterDamageCategory::Other, owner, {.PopDamage = true});
    // No sequence plays here that could call End later.
    if (headless)
        End();
}

// Can run twice, for instance headless when the damage changes the level: first by the event, then
// by Explode. Each step has to bear that.
void QuompTrapBomb::End()
{
    controller.GetArea().GetParalaxBackground().Resume(pauseKey);
    fuse.Stop();
    listen.Clear();
    engine::EnterFrameManager::Instance().Remove(this);
    RemoveFromParent();
}

// The smoke is a pooled graphic in the layer, not a child of the bomb, so it plays to its end
// without it and then returns to the pool.
void QuompTrapBomb::CreateSmoke(Drawable& layer, Vector2 place)
{
    const Ref<Drawable> smoke = GetPoolDrawable();
    smoke->LoadFromGraphicName("Effect_Smoke_Bomb");
    smoke->SetMouseEnabled(false);
    smoke->SetPosition(place);
    layer.addChild(smoke);
    engine::PlayWithCallback::Play(*smoke, 0, Bind(smoke, [node = smoke.Get()] { ReturnPoolDrawable(node); }));
}

}
