/*
 * Covers the play area with a dark box, scatters tentacles before the party and strikes the
 * targets. Start sets off a timer and the figure's animation side by side, and a count of two
 * waits ends the attack when the slower one is done. The box and the tentacles are for show and
 * are skipped in headless parties, while damage and waiting go on there just the same. Deactivate
 * drops the waits and fades the box out.
 */
#include "game/visuals/characters/heroes/vosmari_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::DrawableAnimator;
using engine::LooksPart;
using engine::SimpleTween;

namespace
{

// Together 2.3 seconds, the shortest time a run that isn't cut short can take.
constexpr float longestDelay = 0.3f, tentacleTime = 2; // seconds, until they are gone
// Seconds for each fade, and the alpha of the box between them.
constexpr float fadeTime = 0.2f, dark = 0.75f;

}

// The box is made once and kept for all runs; Darken puts it into the scene and the end of the
// fade-out takes it off again.
FormationCharacterAnimationVosmariUltimate::FormationCharacterAnimationVosmariUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      darkness(New<engine::Drawable>())
{
    darkness->SetMouseEnabled(false);
}

void FormationCharacterAnimationVosmariUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    running.Init(WhileRunning([this] { Complete(); }));
    // One wait for the timer and one for the animation. Both callbacks must call WaitDone once, or
    // the attack would not complete.
    running.WaitMany(2);
    if (!character->GameController().GameInstance().IsHeadless()) {
        Darken();
        SpawnTentacles();
    }
    StartTimer(longestDelay + tentacleTime, Bind<&engine::CountWaiter::WaitDone>(&running));
    // Reads the first frame sequence without a check, so the attack's definition must have at
    // least one.
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(),
        Bind(this, [this] { running.WaitDone(); }), &targets);
}

void FormationCharacterAnimationVosmariUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
    // Dealing damage can end the attack, hence the second look at attackInstance.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationVosmariUltimate::Deactivate(bool finished)
{
    // Drops the waits first, so that a run cut short isn't completed by them later.
    running.Clear();
    // Without a parent the box was never shown, as in headless parties, and there is nothing to
    // fade.
    if (darkness->HasParent()) {
        fading.Init(Bind<&engine::Drawable::SetAlpha>(darkness.Get()), SimpleTween::EaseLinear, dark, 0, fadeTime);
        fading.OnFinish = Bind(this, [this] { darkness->RemoveFromParent(); });
    }
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Appearance

void FormationCharacterAnimationVosmariUltimate::Darken()
{
    const OstvarsGameScreen& screen = character->GameController().GameScreen();
    const auto size = [&](std::int32_t pixels) {
        // From screen pixels to units of the play area, rounded up, plus 50 for a margin of 25 on
        // each side. At scale 1.5, 1920 pixels become 1280 + 50 = 1330, reaching from -25 to 1305.
        return static_cast<std::int32_t>(std::ceil(static_cast<float>(pixels) / screen.PlayAreaScale())) + 50;
    };
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    darkness->Sprite().SetAsBox(size(settings.ScreenWidth), size(settings.ScreenHeight), Color::Black);
    darkness->SetPosition({-25, -25}); // also when the screen shakes
    // Index 0 puts the box behind whatever else is in this layer.
    screen.GooberLayer().addChildAt(darkness, 0);
    fading.Init(Bind<&engine::Drawable::SetAlpha>(darkness.Get()), SimpleTween::EaseLinear, 0, dark, fadeTime);
    fading.ForceUpdateCall(); // a new box is opaque
    fading.OnFinish = nullptr; // of the last run
}

void FormationCharacterAnimationVosmariUltimate::SpawnTentacles() const
{
    constexpr std::int32_t usual = 4778, count = 50;
    constexpr float horizon = 50; // above it nobody stands
    const OstvarsGameController& party = character->GameController();
    const Hero* const hero = attackInstance->GetHero();
    const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr;
    // A skin can bring its own tentacles; without a hero, a skin or the property it is the usual
    // graphic.
    const std::int32_t graphic = skin ? SafeRead::Int(skin->Properties, "tentacle_graphic_id"_sym, usual) : usual;
    const Rect field = party.PlayAreaRect().PlayArea();
    // Tentacles come up only to the right of the formation.
    const float left = party.GetFormation().FormationBounds().Right();
    for (std::int32_t i = 0; i < count; ++i) {
        const auto tentacle = New<DrawableAnimator>();
        // The actions run in the order they are appended. The random wait of up to 0.3 seconds
        // keeps the tentacles from rising all at once, and the position is set before the parent,
        // so none shows up in the wrong place.
        tentacle->AppendActionWaitDelay(longestDelay * LooksPart());
        tentacle->AppendActionLoadGraphic(graphic);
        tentacle->AppendActionSetPosition(
            {std::lerp(left, field.Right(), LooksPart()), std::lerp(field.y + horizon, field.Bottom(), LooksPart())},
            true);
        tentacle->AppendActionSetParent(character->CharacterLayer());
        tentacle->AppendActionPlayAnimationSeq(0, DrawableAnimator::PlayMode::Once);
        // The same sequence backwards lets the tentacle sink into the ground again.
        tentacle->AppendActionPlayAnimationSeq(0, DrawableAnimator::PlayMode::Once_Reverse);
        tentacle->StartAnimation();
    }
}

}
