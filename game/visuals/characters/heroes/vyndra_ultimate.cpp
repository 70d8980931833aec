/*
 * Spreads the hero's wings, then lets a ring of light burst from her at a certain frame of her
 * animation. Start runs the figure, and the end of the animation completes the attack. The ring
 * and the plain wings are aftermaths with an update and an end of their own, so they can go on
 * when the attack is over. Deactivate only starts the fading of the wings. Both spreading and
 * losing plain wings are announced as a transformation, and listeners to that may end the attack,
 * so the code checks Active() after it.
 */
#include "game/visuals/characters/heroes/vyndra_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/vyndra/vyndra_flaming_wings_handler.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/drawable_path.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t ringFrame = 16; // of the figure's ultimate
constexpr std::int32_t plainWings = 9808, sparkGraphic = 9823;
constexpr float ringTime = 2, wingFadeTime = 10;
// The ring's final radius. From any point on a screen of this size it reaches beyond every corner.
constexpr float screenDiagonal = 2202.9072f; // of 1920 by 1080
constexpr float turn = 2 * std::numbers::pi_v<float>;

// Tells the campaign's listeners of one transformation. They may act at once, so callers must look
// again at whether the attack still runs.
void Transformed(const OstvarsGameController& party)
{
    party.ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

}

// A ring of light that grows until it has left the field, and hurts each monster when it gets there.
class FormationCharacterAnimationVyndraUltimate::LightRing : public Aftermath
{
public:
    LightRing(HeroAttackInstance&, Vector2 center, Quad damage);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    // Hurts the monsters within the radius that this ring hasn't struck yet.
    void Strike();
    void Draw(float part);

    const Vector2 center;
    const Quad damage;
    float passed = 0; // seconds
    float radius = 0;
    // Set once the whole field lies inside the ring; from then on it strikes nobody.
    bool coversField = false;
    // Monsters already hurt. The ring searches its whole disc in each update, so without this they
    // would be hurt again and again.
    Set<Ref<MonsterTarget>> struck;
    std::array<Ref<DrawablePath>, 3> paths; // none in headless parties
    Ref<ParticleSystem> sparks; // none in headless parties
};

// Vyndra's wings. They fade out after the ultimate.
class FormationCharacterAnimationVyndraUltimate::PlainWings : public Aftermath
{
public:
    explicit PlainWings(HeroAttackInstance&);
    void FadeOut();

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    const Weak<Hero> hero;
    // Weak, as the hero holds the overlay and it may go before the wings do.
    Weak<OverlayGraphic> shown;
    // Empty until the fading begins, which makes it the flag for that too.
    std::optional<float> secondsLeft;
};

void FormationCharacterAnimationVyndraUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    SpreadWings();
    // Announcing the wings may have ended the attack, and then there is nothing left to play.
    if (!Active())
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    // Taken now, not at the ring's frame, so the ring starts from where she stood at the
    // beginning.
    const Vector2 center = character->Position()
        + Vector2{SafeRead::Float(data, "shoot_offsets_x"_sym), SafeRead::Float(data, "shoot_offsets_y"_sym, -100)};
    Graphic().ClearFrameEvents();
    // The damage and the attack are read only when the frame comes, hence the guard that the run
    // is still on.
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), ringFrame,
        WhileRunning([this, center] { New<LightRing>(*attackInstance, center, dmg)->Begin(ringTime); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationVyndraUltimate::SpreadWings()
{
    // Either way one transformation is announced for the new wings: old ones do it in their Ended,
    // otherwise it is done here.
    if (wings && wings->Running())
        wings->End(); // announces the change
    else
        Transformed(character->GameController());
    if (!Active())
        return; // a listener has benched her
    // With this effect on her the burning wings are used and no plain ones are made.
    if (auto* const burning = ActiveEffectKeyHandler::GetHandler<VyndraFlamingWingsHandler>(attackInstance->GetHero()))
        return burning->SpreadWings();
    const auto spread = New<PlainWings>(*attackInstance);
    // Begun without a duration of their own; FadeOut begins them again with ten seconds.
    spread->Begin(0, AftermathLimit::Adventure);
    wings = spread;
}

void FormationCharacterAnimationVyndraUltimate::Deactivate(bool finished)
{
    // The pointer is weak and may be empty, or may point to wings of an earlier run that have
    // ended, which FadeOut ignores.
    if (wings)
        wings->FadeOut();
    // Keeps a run cut short before frame 16 from leaving its event on the figure.
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Plain wings

FormationCharacterAnimationVyndraUltimate::PlainWings::PlainWings(HeroAttackInstance& attack)
    : Aftermath(attack),
      hero(attack.GetHero())
{
    OverlaySource source{Json()};
    // The skin may name its own wings; plainWings is the fallback.
    source.Graphic
        = engine::GraphicFactory::Instance().GetGraphicDefByID(hero->SkinGraphic("wing_graphic_id"_sym, plainWings));
    source.ShowFlags = OverlayShowFlags::Slot;
    shown = &hero->AddOverlayGraphic(source, false, false, VyndraFlamingWingsHandler::WingsLook(1));
}

void FormationCharacterAnimationVyndraUltimate::PlainWings::FadeOut()
{
    // A second call must not start the ten seconds afresh, and ended wings must not be begun
    // again.
    if (secondsLeft || !Running())
        return;
    secondsLeft = wingFadeTime;
    Begin(wingFadeTime);
}

void FormationCharacterAnimationVyndraUltimate::PlainWings::Update(float elapsed)
{
    if (!secondsLeft || !hero || !shown)
        return;
    *secondsLeft -= elapsed;
    // Falls from 1 to 0: with 6 of the 10 seconds left it is 0.6. The last update may overshoot,
    // so it stops at 0.
    shown->Properties.StackPercent = std::max(0.f, *secondsLeft / wingFadeTime);
    hero->OverlayUpdated(*shown);
}

void FormationCharacterAnimationVyndraUltimate::PlainWings::Ended()
{
    // The overlay goes before the announcement, so listeners already find her without it.
    if (hero && shown)
        hero->RemoveOverlayGraphic(*shown);
    Transformed(Party());
}

// --- The ring

FormationCharacterAnimationVyndraUltimate::LightRing::LightRing(HeroAttackInstance& attack, Vector2 center, Quad damage)
    : Aftermath(attack),
      center(center),
      damage(damage)
{
    if (!IsDrawn())
        return;
    Drawable& layer = Party().GameScreen().CharacterLayer();
    sparks = New<ParticleSystem>();
    sparks->SetParticleGraphic(engine::GraphicFactory::Instance().GetGraphicDefByID(sparkGraphic)->Name());
    // Gives each spark a random place on the ring. The radius is read at that moment, so new
    // sparks keep up with its growth; this->center is the member, as the constructor's parameter
    // is gone by then.
    sparks->SpawnShape = Bind(this, [this] {
        const float part = engine::LooksPart(), angle = turn * part;
        sparks->InitialRotation = -360 * part; // outwards
        return this->center + Vector2{std::cos(angle), std::sin(angle)} * radius;
    });
    sparks->VelocityJitter = {100, 100};
    sparks->ScaleLerp.Add({1, 1}, 0);
    sparks->ScaleLerp.Add({0, 0}, 1);
    Show(sparks->ParticleLayer(), layer);
    Show(*sparks, layer);
    sparks->Activate(&Party().GameInstance());
    for (Ref<DrawablePath>& path : paths) { // in front of the sparks
        path = New<DrawablePath>("ExplosionBitEffect", true, false, false);
        path->SetTint({250 / 255.f, 250 / 255.f, 160 / 255.f, 1});
        // The two wide bands are faint, and the narrow last one is the opaque core.
        path->SetAlpha(&path == &paths.back() ? 1 : 0.25f);
        Show(*path, layer);
    }
}

void FormationCharacterAnimationVyndraUltimate::LightRing::Update(float elapsed)
{
    passed += elapsed;
    const float part = std::min(1.f, passed / ringTime);
    // Grows evenly: about 551 after half a second, 1101 after one, and the full diagonal after
    // two.
    radius = screenDiagonal * part;
    if (sparks)
        Draw(part);
    // The order matters. In the update in which the ring first covers the field it still strikes,
    // and only then is the flag set, so monsters in the far corners are not missed.
    if (!coversField)
        Strike();
    coversField = engine::Utils::IsRectInCircle(Party().PlayAreaRect().PlayArea(), center, radius);
}

void FormationCharacterAnimationVyndraUltimate::LightRing::Strike()
{
    // A monster in transition is left out before it is added to struck, so a later update can
    // still hurt it. Running() is asked for each monster, as a hit may end the ring.
    for (Monster* const monster : Party().GetArea().GetMonstersInRange(center, radius))
        if (Running() && !monster->Transitioning() && struck.Add(&monster->TargetReference()))
            monster->DamageMonster(
                damage, MonsterDamageCategory::Other, Attack().Source(), {.NumUniqueHits = 1, .PopDamage = true});
}

void FormationCharacterAnimationVyndraUltimate::LightRing::Draw(float part)
{
    constexpr std::size_t corners = 90;
    constexpr float widths[] = {500, 300, 50}; // at the end
    std::vector<Vector2> ring;
    // Steps of 4 degrees. The last point, at a full turn, repeats the first and closes the ring.
    for (std::size_t i = 0; i <= corners; ++i) {
        const float angle = turn * static_cast<float>(i) / static_cast<float>(corners);
        ring.push_back(center + Vector2{std::cos(angle), std::sin(angle)} * radius);
    }
    // The bands widen with the ring: halfway they are 250, 150 and 25 wide. There must be a width
    // for each path.
    for (std::size_t i = 0; i < paths.size(); ++i)
        paths[i]->SetPath(ring, widths[i] * part);
    // More sparks that live longer as the ring grows, from 1450 to 2900 and from 0.1 to 0.3
    // seconds, since the circle they must fill gets longer.
    sparks->SpawnRate = 1450 * (1 + part);
    sparks->SetTimeToLive(0.1f + 0.2f * part);
}

void FormationCharacterAnimationVyndraUltimate::LightRing::Ended()
{
    if (sparks)
        sparks->Deactivate();
}

}
