/*
 * Lets the figure breathe over all targetable monsters, after a jump towards the leftmost one if
 * the data asks for it. Start chooses between breathing on the spot and the chain of jump, breath
 * and jump home; both end in Complete. Breathe hangs the whole course on frames of the ultimate:
 * the cone appears, Sweep moves it along the mouth, Strike deals the damage once, and EndBreath
 * clears up. The cone doubles as the sign that there is something to draw, so it stays null in
 * headless parties while the damage still happens.
 */
#include "game/visuals/characters/heroes/sodrek_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/utils_drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"

#include <numbers>

namespace game
{

namespace
{

// Ten mouth positions from firstFrame on put the sweeps on frames 10 to 19 and the end of the
// breath on frame 20.
constexpr std::int32_t firstFrame = 10, strikeFrame = 15, coneGraphic = 10441, breathSound = 57;
constexpr float usualFramerate = 30, breathFramerate = 20;
// His mouth in each frame of the breath, seen from the figure's origin
constexpr Vector2 mouth[] = {{76.75f, -85.7f}, {83.95f, -92.4f}, {106.5f, -106.25f}, {106.5f, -106.25f},
    {109.85f, -108.1f}, {105.9f, -114.7f}, {99.1f, -118.3f}, {96.8f, -130.65f}, {89.9f, -141.95f}, {83.5f, -152.7f}};

}

void FormationCharacterAnimationSodrekUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const std::optional<Vector2> point = FindJumpPoint();
    if (!point)
        return Breathe(Bind(this, [this] { Complete(); }));
    // The same ending serves after the breath only if he jumped; otherwise he is already at home.
    const auto goHome = [this] { JumpToDefault(WhileRunning([this] { Complete(); })); };
    JumpTo(*point, 10000, 0,
        {.ShowBlur = true, .OnArrived = WhileRunning([this, goHome] { Breathe(Bind(this, goHome)); })});
}

std::optional<Vector2> FormationCharacterAnimationSodrekUltimate::FindJumpPoint() const
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const MonsterList monsters = character->GameController().GetArea().GetTargetableMonsters();
    // An empty list must leave here, because the smallest element is dereferenced below.
    if (monsters.empty() || !SafeRead::Bool(data, "jump_to_target"_sym))
        return {};
    const Monster* const nearest = *std::ranges::min_element(monsters, {}, &Monster::X);
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Screen size in the play area's units: 1920 by 1080 at a scale of 2 gives 960 by 540. A
    // monster at x 900 with an offset of 100 would put him at 1000, and the clamp keeps him at
    // 960.
    const Vector2 corner = Vector2{static_cast<float>(settings.ScreenWidth), static_cast<float>(settings.ScreenHeight)}
        / character->GameController().GameScreen().PlayAreaScale();
    return Vector2{std::clamp(nearest->X() + SafeRead::Float(data, "target_offset_x"_sym), 0.f, corner.x),
        std::clamp(nearest->Y() + SafeRead::Float(data, "target_offset_y"_sym), 0.f, corner.y)};
}

void FormationCharacterAnimationSodrekUltimate::Breathe(Callback<void()> done)
{
    const auto at = [this](std::int32_t frame, const auto& action) {
        Graphic().SetFrameEvent(sequencesDef->Ultimate(), frame, WhileRunning(action), true);
    };
    Graphic().ClearFrameEvents();
    // Set before the first Sweep, which shares this frame and does nothing until the cone exists.
    at(firstFrame, [this] { BeginBreath(); });
    for (std::size_t step = 0; step < std::size(mouth); ++step)
        at(firstFrame + static_cast<std::int32_t>(step), [this, step] { Sweep(step); });
    for (const std::int32_t frame : {13, 14, 15, 16})
        at(frame, [this] { FlashSome(); });
    at(strikeFrame, [this] { Strike(); });
    at(firstFrame + static_cast<std::int32_t>(std::size(mouth)), [this] { EndBreath(); });
    // The sequence starts only after its events are set. The callback is called at its end, so the
    // caller decides what follows the breath.
    PlayWithManagedCallback(
        Graphic(), sequencesDef->Ultimate(), Bind(this, [done = std::move(done)](bool) { done(); }));
}

void FormationCharacterAnimationSodrekUltimate::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    // The run can be cut short before the frame that ends the breath. After a normal end this
    // second call finds both members empty and only sets the framerate again.
    EndBreath();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationSodrekUltimate::Strike()
{
    constexpr std::int32_t many = 6;
    if (!attackInstance)
        return;
    // Held locally, so the loop does not depend on attackInstance once monsters begin to die.
    const Ref<AttackSource> source = attackInstance->Source();
    std::int32_t struck = 0;
    for (Monster* const monster : character->GameController().GetArea().GetTargetableMonsters()) {
        if (!monster->IsOnScreen()) // the death of another one may have killed it
            continue;
        ++struck;
        monster->FlashMonster();
        monster->DamageMonster(dmg, MonsterDamageCategory::Other, source, {.PopDamage = true});
    }
    // Counts monsters that were on screen when their turn came, whether or not they survived: 5
    // leave the mood alone, 6 change it.
    const FormationSlot* const slot = character->ParentSlot();
    if (auto* const mood = ActiveEffectKeyHandler::GetHandler<SodrekGrumpyHandler>(slot ? slot->GetHero() : nullptr);
        mood && struck >= many)
        mood->StartLightningBreathEffect();
}

// --- Appearance

void FormationCharacterAnimationSodrekUltimate::BeginBreath()
{
    PlaySound(breathSound);
    // Done before the headless test, since it also sets the time of the frame events: ten frames
    // at 20 per second last half a second with or without pictures.
    Graphic().SetFramerate(breathFramerate);
    OstvarsGameController& party = character->GameController();
    if (party.GameInstance().IsHeadless())
        return;
    cone = New<engine::Drawable>(coneGraphic);
    cone->SetMouseEnabled(false);
    cone->SetScale(3.25f);
    cone->gotoAndPlay(0);
    party.GameScreen().CharacterLayer().addChild(cone);
    flicker = New<LightningEffect>();
    party.GameScreen().GameWorldLayer().AddLiveEffect(flicker);
}

void FormationCharacterAnimationSodrekUltimate::EndBreath()
{
    Graphic().SetFramerate(usualFramerate);
    // Emptying the member first makes Sweep and FlashSome do nothing from here on.
    if (const Ref<engine::Drawable> ended = std::exchange(cone, nullptr))
        ended->RemoveFromParent();
    if (const Ref<LightningEffect> ended = std::exchange(flicker, nullptr))
        character->GameController().GameScreen().GameWorldLayer().RemoveLiveEffect(ended);
}

void FormationCharacterAnimationSodrekUltimate::Sweep(std::size_t step)
{
    constexpr float down = -90, range = 130, pi = std::numbers::pi_v<float>;
    if (!cone)
        return;
    // Runs from 0 at the first step to 1 at the last, so the cone turns from -90 to 40 degrees;
    // step 3 gives a third, about -47.
    const float part = static_cast<float>(step) / static_cast<float>(std::size(mouth) - 1);
    // Soon full, and so for most of the time
    const float strength = std::clamp(std::sin(std::sin(std::sin(part * pi) * pi / 2) * pi / 2), 0.f, 1.f);
    // The mouth is given in the figure's space but the cone lies in the character layer, so the
    // point is converted at each step.
    cone->SetXYUnrounded(engine::Utils::TransformPoint(
        Graphic(), character->GameController().GameScreen().CharacterLayer(), mouth[step]));
    cone->SetZ(character->Y() + 1);
    cone->SetRotation(down + range * part);
    cone->SetAlpha(strength);
    // Needs no test of its own, as the flicker is made and dropped together with the cone.
    flicker->ApplyPercent = strength * engine::LooksPart() * 0.1f;
}

void FormationCharacterAnimationSodrekUltimate::FlashSome()
{
    // Only for show: each monster draws its own chance, and Strike alone deals damage.
    if (cone)
        for (Monster* const monster : character->GameController().GetArea().GetTargetableMonsters())
            if (engine::LooksPart() > 0.25f)
                monster->FlashMonster();
}

}
