/*
 * Gives the whole formation a damage bonus that gains a stack every second and loses part of its
 * stacks whenever a hero is attacked. Start creates the effect and plays the opening, BeginBuff
 * applies it and starts the duration, and Close, called by the timer or by a hit on too few
 * stacks, removes it and plays the closing sequence. The beam is decoration and missing in
 * headless parties. It widens and narrows in step with the opening and closing sequences, and in
 * between it reads its brightness from the effect's stacks.
 */
#include "game/visuals/characters/heroes/sabrael_ultimate.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;

// A wide line of light between two faint ones, with rising sparks and a glow at its foot. It is a child of the figure,
// behind it.
class FormationCharacterAnimationSabraelUltimate::Beam : public Drawable
{
public:
    Beam(FormationCharacter&, double seconds); // with a stack for each it is brightest
    void Widen(float seconds) { Tween(0, 1, seconds); }
    void Narrow(float seconds);
    void Burn(const Effect&); // from now on it is as bright as the effect has stacks
    void End();

private:
    void Tween(float from, float to, float seconds);
    void SetOpen(float part);
    void Update(float elapsed);

    static constexpr float width = 140, apart = 10, glowWidth = 400;
    // The sixth power keeps the change for the end: after half the time only 1/64 of it is done.
    // The beam therefore opens late and suddenly, and closes in the same way.
    static float Swell(float t, float b, float c, float d) { return b + c * std::pow(t / d, 6.f); }

    QuellaneGameInstance& party;
    const Ref<BlurLine> middle = New<BlurLine>(), left = New<BlurLine>(), right = New<BlurLine>();
    const Ref<ParticleSystem> sparks = New<ParticleSystem>();
    const Ref<Drawable> foot = New<Drawable>(), underGlow = New<Drawable>("MagicMissleBall"),
                        overGlow = New<Drawable>("RadialGlow");
    engine::SimpleTween tween;
    base::Subscriptions listen;
    // Empty before Burn and after Narrow. Update then leaves the lines alone, and they belong to
    // the tween.
    Weak<const Effect> effect;
    const float fullStacks;
    float passed = 0; // seconds
    float intensity; // to 1
};

void FormationCharacterAnimationSabraelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    seconds = SafeRead::Double(info.AllData, "duration"_sym, 30);
    partLeft = SafeRead::Double(info.AllData, "reduction_modifier"_sym, 0.5);
    // Only created here. It is applied in BeginBuff, when the opening has been played.
    buff = MakeBuff();
    if (!character->GameController().GameInstance().IsHeadless())
        beam = New<Beam>(*character, seconds);
    New<engine::SimpleTimer>(1, WhileRunning([this] {
        listen(character->GameController().ActiveCampaign().EventDispatcher().HeroAttackedPreDamage,
            Bind<&FormationCharacterAnimationSabraelUltimate::HeroAttacked>(this));
    }));
    const std::int32_t opening
        = DoAnimationSequence(info.GetAttackFrameSequence(0, false), WhileRunning([this] { BeginBuff(); }));
    // The beam takes as long to widen as the opening sequence lasts.
    if (beam)
        beam->Widen(SecondsOf(opening));
}

float FormationCharacterAnimationSabraelUltimate::SecondsOf(std::int32_t sequence) const
{
    // 45 frames at 30 a second give 1.5 seconds. The lower limit prevents a division by zero.
    return static_cast<float>(Graphic().GetSequenceLength(sequence)) / std::max(1.f, Graphic().Framerate());
}

Ref<Effect> FormationCharacterAnimationSabraelUltimate::MakeBuff() const
{
    const double amount = SafeRead::Double(attackDef->AnimationInfo()->AllData, "amount"_sym, 25);
    // Parsed once and shared by later calls. The stacks multiply: with an amount of 25, three of
    // them make 1.25 * 1.25 * 1.25, or about 95% more damage.
    static const Json growing = *Json::Parse(R"({"stacks_on_trigger": "on_timer,1", "start_stacks": 1,
        "stacks_multiply": true, "targets": ["all_slots"], "bonus_desc_with_stack_count": true, "show_bonus": true})");
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(base::Concat("hero_dps_multiplier_mult,", amount), growing);
    def->IsFormationAbility = true;
    def->UseOutgoingDescriptionAlways = true;
    def->Description = Text("increases_partys_damage_by_bonus"_sym,
        "Increases the party's damage by $bonus% per second, stacking multiplicatively. Stacks are reduced by "
        "$modifier% when anyone in the formation is attacked. The ability ends if the stacks are reduced below 1.",
        {{"$bonus", amount}, {"$modifier", partLeft * 100}});
    Hero* const hero = attackInstance->GetHero();
    const auto made = New<Effect>(&character->GameController(), hero, def, hero, true);
    made->SetOwner(hero);
    made->SetName(attackDef->Name);
    return made;
}

void FormationCharacterAnimationSabraelUltimate::BeginBuff()
{
    OstvarsGameController& party = character->GameController();
    // Set before the effect is applied, so that it counts from the first moment. Without such an
    // effect key on the hero the factor is 1 and changes nothing.
    if (Hero* const hero = attackInstance->GetHero())
        buff->SetStaticBonusMult(hero->EffectKeys().GetEffectKeyValue("buff_sabrael_ultimate"_sym, "amount"_sym, 1,
            EffectKeyCombineMode::Multiplicative, party.ControllerQueryParams()));
    buff->CheckRequirementsAndApply();
    // The longest the buff can last. Hits may close it sooner.
    StartTimer(duration, static_cast<float>(seconds), Bind(this, [this] { Close(); }));
    if (beam)
        beam->Burn(*buff);
    DoAnimationSequence(attackDef->AnimationInfo()->GetAttackFrameSequence(1, false), {}, true);
}

void FormationCharacterAnimationSabraelUltimate::HeroAttacked()
{
    // An active duration also means that buff is there: BeginBuff starts it with the effect in
    // place, and EndBuff stops it before letting go of the effect. Hits during the opening or
    // closing sequence are ignored.
    EffectStacks* const stacks = duration.Active() ? buff->BaseEffectKey().Stacks() : nullptr;
    if (!stacks)
        return;
    // A single stack can't be reduced any further, so the hit ends the ability.
    if (stacks->StackCount() < 2)
        Close();
    else
        stacks->SetStackCount(std::round(partLeft * static_cast<double>(stacks->StackCount())));
}

void FormationCharacterAnimationSabraelUltimate::EndBuff()
{
    duration.Stop();
    listen.Clear();
    // Close and Deactivate both come here. The member is emptied first, so a second call finds
    // nothing and the effect isn't destroyed twice.
    if (const Ref<Effect> ended = std::exchange(buff, nullptr))
        ended->UnApplyDestroy();
}

void FormationCharacterAnimationSabraelUltimate::Close()
{
    // Removed before the closing sequence, during which the party no longer has the bonus.
    EndBuff();
    const std::int32_t closing = DoAnimationSequence(
        attackDef->AnimationInfo()->GetAttackFrameSequence(2, false), WhileRunning([this] { Complete(); }));
    if (beam)
        beam->Narrow(SecondsOf(closing));
}

void FormationCharacterAnimationSabraelUltimate::Deactivate(bool finished)
{
    // Needed as well as in Close, because the attack can be ended at any time, even before the
    // buff was applied.
    EndBuff();
    if (const Ref<Beam> ended = std::exchange(beam, nullptr))
        ended->End();
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The beam

FormationCharacterAnimationSabraelUltimate::Beam::Beam(FormationCharacter& figure, double seconds)
    : party(figure.GameController().GameInstance()),
      fullStacks(std::max(1.f, static_cast<float>(seconds))),
      intensity(1 / fullStacks)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    const auto height = static_cast<float>(engine::EngineSettings::Instance().ScreenHeight);
    // Half the figure's height below its origin, where the lines have their lower ends.
    const float ground = figure.Height() / 2;
    addChild(foot);
    foot->addChild(underGlow);
    underGlow->SetAlpha(0.4f);
    underGlow->SetWidth(glowWidth);
    underGlow->SetHeight(glowWidth);
    // The order of adding is the order of drawing: the middle line lies over the side lines, and
    // the glow added after the loop lies over all three.
    for (const Ref<BlurLine>& line : {right, left, middle}) {
        const bool isSide = line != middle;
        line->SetNineRect(DefaultNineRect);
        line->Init("GlowCircle20", 1, std::int32_t(width), true);
        // As long as the screen is high, so that the light runs up past its top from wherever the
        // figure stands.
        line->SetLine({0, -height});
        line->SetY(isSide ? ground - apart : ground);
        line->SetAlpha(isSide ? 0.1f : 0.3f);
        addChild(line);
    }
    middle->SetTint({1, 0.9f, 0.4f, 1});
    addChild(overGlow);

    sparks->SetParticleGraphic("Effect_Rain");
    sparks->AlphaLerp.Add(0, 0);
    sparks->AlphaLerp.Add(0.8f, 0.5f);
    sparks->AlphaLerp.Add(0, 1);
    sparks->TintLerp.Add({0.1f, 0.1f, 1, 0.5f}, 0);
    sparks->SetBaseScale(0.75f);
    sparks->ScaleJitter = 0.5f;
    sparks->SetTimeToLive(2);
    sparks->InitialVelocity = {0, -20};
    sparks->SpawnShape = ParticleSystem::GetBoxSpawnShape({0, 0, 100, height});
    sparks->SpawnRate = 100;
    sparks->SetPosition({-50, -height});
    sparks->ParticleLayer().SetAdditive(true);
    addChild(&sparks->ParticleLayer());
    addChild(sparks);

    // Closed until Widen is called.
    SetOpen(0);
    // The first place among the figure's children puts the beam behind the others.
    figure.addChildAt(this, 0);
    listen(engine::EnterFrameManager::Instance(), Bind<&Beam::Update>(this));
}

void FormationCharacterAnimationSabraelUltimate::Beam::Tween(float from, float to, float time)
{
    tween.Init(Bind<&Beam::SetOpen>(this), &Swell, from, to, time);
}

void FormationCharacterAnimationSabraelUltimate::Beam::Narrow(float time)
{
    // Update sets the scale and place of the side lines too. Without this it would overwrite what
    // the tween does while the beam closes.
    effect = nullptr;
    sparks->Deactivate();
    Tween(1, 0, time);
}

void FormationCharacterAnimationSabraelUltimate::Beam::SetOpen(float part)
{
    for (const Ref<BlurLine>& line : {right, left, middle})
        line->SetScaleX(part);
    // The lines are placed by their left edge, so they must move as they widen to stay centred: at
    // half width the middle one is 70 wide and begins at -35.
    middle->SetX(-width / 2 * part);
    left->SetX(-width / 2 * part - apart);
    right->SetX(-width / 2 * part + apart);
    foot->SetScaleX(part);
    foot->SetScaleY(part * 2 / 3); // seen from the side
    overGlow->SetWidth(glowWidth * part);
    overGlow->SetHeight(glowWidth * part * 2 / 3);
}

void FormationCharacterAnimationSabraelUltimate::Beam::Burn(const Effect& buff)
{
    effect = &buff;
    // The sparks begin with the buff, not with the opening.
    sparks->Activate(&party);
}

void FormationCharacterAnimationSabraelUltimate::Beam::Update(float elapsed)
{
    constexpr float adapting = 0.2f, flicker = 0.15f; // seconds
    passed += elapsed;
    underGlow->SetRotation(underGlow->Rotation() + elapsed * 80 * intensity);
    if (!effect)
        return;
    // With a duration of 30 seconds, 15 stacks aim at half the full brightness.
    const float target = static_cast<float>(effect->BaseEffectKey().GetStackCount()) / fullStacks;
    // Approaches the target gradually, so a hit dims the beam softly. An update of 0.05 seconds
    // closes a quarter of the gap, and the limit of 1 keeps a long one from overshooting.
    intensity += (target - intensity) * std::min(1.f, elapsed / adapting);
    // The side lines swell and shrink by 1% in a cycle of 0.15 seconds.
    const float wide = 1 + 0.01f * std::sin(2 * std::numbers::pi_v<float> * passed / flicker);
    for (const Ref<BlurLine>& line : {left, right}) {
        line->SetScaleX(wide);
        line->SetX(-width / 2 * wide + (line == left ? -apart : apart));
        line->SetAlpha(0.1f + 0.3f * intensity);
    }
    middle->SetAlpha(0.3f + 0.3f * intensity);
    underGlow->SetAlpha(0.4f + 0.2f * intensity);
    // From 80 sparks a second up to 300 at full brightness.
    sparks->SpawnRate = 80 + 220 * intensity;
}

void FormationCharacterAnimationSabraelUltimate::Beam::End()
{
    // Updates and tween are stopped before the beam leaves the figure, so neither changes it
    // afterwards.
    listen.Clear();
    tween.Stop();
    sparks->Deactivate();
    RemoveFromParent();
}

}
