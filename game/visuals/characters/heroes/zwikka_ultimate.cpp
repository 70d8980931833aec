/*
 * Runs an ultimate whose damage comes from its animation sequence, while a tinted veil and falling
 * feathers decorate the battlefield. Start sets up the decoration and then the sequence, which
 * gets the target list and completes the attack at its end. Deactivate only begins to fade the
 * veil out, so the veil and its tween outlive the run and may still be busy when the next one
 * starts. A headless game has neither veil nor feathers.
 */
#include "game/visuals/characters/heroes/zwikka_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr float veilAlpha = 0.5f;

}

void FormationCharacterAnimationZwikkaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    if (!character->GameController().GameInstance().IsHeadless()) {
        // The option only keeps the veil away; the feathers fall in either case.
        if (!UserOptions::Instance().DisableFlashingEffects)
            ShowVeil();
        DropFeathers();
    }
    DoAnimationSequence(
        attackDef->AnimationInfo()->GetAttackFrameSequence(0, false), WhileRunning([this] { Complete(); }), &targets);
}

void FormationCharacterAnimationZwikkaUltimate::ShowVeil()
{
    const OstvarsGameScreen& screen = character->GameController().GameScreen();
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Turns a screen length into one of the scaled play area, rounded up so that no strip stays
    // uncovered: 1280 at a scale of 0.5 gives 2560.
    const auto inField = [&](auto length) { return std::int32_t(std::ceil(float(length) / screen.PlayAreaScale())); };
    if (!veil) {
        veil = New<Drawable>();
        veil->SetMouseEnabled(false);
    }
    veil->Sprite().SetAsBox(
        inField(settings.ScreenWidth), inField(settings.ScreenHeight), {200 / 255.f, 162 / 255.f, 200 / 255.f, 1});
    veil->SetAlpha(0);
    screen.GameWorldLayer().addChild(veil);
    // The same tween does both fades. If a run starts within the two seconds of the last fade-out,
    // a kept OnFinish would take the new veil away after 0.2 seconds.
    fade.Init(Bind<&Drawable::SetAlpha>(veil.Get()), SimpleTween::EaseLinear, 0, veilAlpha, 0.2f);
    fade.OnFinish = nullptr; // the veil of the ultimate before may still be fading
}

void FormationCharacterAnimationZwikkaUltimate::DropFeathers() const
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    Drawable& layer = character->GameController().GameScreen().FullScreenEffectLayer();
    const float middle = static_cast<float>(settings.ScreenWidth) / 2;
    // A target without a monster, made only to give the feathers a point to fall to: the middle of
    // the screen at nine tenths of its height, so about 972 of 1080.
    const auto ground = New<MonsterTarget>();
    ground->SetPosition(layer.GlobalToLocal({middle, static_cast<float>(settings.ScreenHeight) * 0.9f}));
    ProjectileManager::Instance().FireProjectile(
        character->GameController(), "falling_feathers"_sym, layer.GlobalToLocal({middle, 0}), layer, *ground);
}

void FormationCharacterAnimationZwikkaUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
}

void FormationCharacterAnimationZwikkaUltimate::Deactivate(bool finished)
{
    // There is no veil in its parent if it was never shown, as in a headless game. The fade starts
    // from the present alpha, so a run that ends halfway through the fade-in goes down from 0.25
    // without a jump.
    if (veil && veil->HasParent()) {
        fade.Init(Bind<&Drawable::SetAlpha>(veil.Get()), SimpleTween::EaseLinear, veil->Alpha(), 0, 2);
        fade.OnFinish = Bind<&Drawable::RemoveFromParent>(veil.Get());
    }
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
