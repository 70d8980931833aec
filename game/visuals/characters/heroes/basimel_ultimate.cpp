/*
 * Moves the character by a tween while her figure plays, and burns the area's monsters from a
 * separate looping timer. Start sets the frame events and the first flight; one second later
 * BeginStorm puts up the full-screen effect, pauses the background and starts the ticker. Frame
 * events send her off to the right, and the end of that flight brings her back from the left. It
 * is the last Burn that completes the attack, not the flight or the figure. Deactivate takes down
 * the effect, the timers and the frame events.
 */
#include "game/visuals/characters/heroes/basimel_ultimate.h"

#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/downpour.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::Drawable;

namespace
{

// The figure plays frames 63 to 91 to and fro while she is away. Turning round at 63 keeps it from
// reaching 62 again, which would start FlyOff a second time.
constexpr std::int32_t leaveFrame = 62, firstGlideFrame = 63, lastGlideFrame = 91; // of the figure's ultimate
// Burn counts these down. With 2 seconds between them the fifth comes 8 seconds after the first,
// and ends the attack.
constexpr std::int32_t ticks = 5;
constexpr float secondsPerTick = 2;
constexpr float highAbove = 200; // the flight, below the top of the field
// Pause and Resume of the background must be given the same key.
const Symbol& pauseKey = "FormationCharacterAnimationBasimelUltimate"_sym;

// Fire that rains before the party, and a phoenix. The details may name other graphics.
class FireStorm : public Downpour
{
public:
    FireStorm()
        : Downpour({.Drop = usualDrop,
              .Splash = "Effect_Basimel_UltimateHit",
              .Wind = {-350, -300},
              .WindTime = {2, 8},
              .Upright = 80,
              .SplashesLean = true}),
          phoenix(New<Drawable>())
    {
        farRain->SetTimeToLive(0.5f);
        addChild(phoenix);
    }
    void Resize(std::int32_t width, std::int32_t height) override
    {
        constexpr Color night{0.1f, 0.1f, 0.1f, 0};
        const auto w = static_cast<float>(width), h = static_cast<float>(height);
        const Rect party = controller->GetFormation().FormationBounds();
        const Rect field = controller->PlayAreaRect().PlayArea();
        const float front = party.x + party.width;
        darkBackground->Sprite().SetAsBox(
            width + 2 * Beyond, height + 2 * Beyond, night, {0.1f, 0.1f, 0.1f, 0.75f}, true);
        darkBackground->SetPosition({-Beyond, -Beyond});
        // The drops start right of the party and up to 450 beyond the right edge, because the wind
        // carries them to the left.
        rain->SpawnShape = ParticleSystem::GetBoxSpawnShape({front, -field.height, w - front + 450, field.height});
        rain->LiveArea = Rect{-400, -100, w + 800, h + 200};
        // A drop lives as long as it takes to fall, at FallSpeed, from y = 0 to the lower edge of
        // the field. With a field at y 100 and 500 high that is a fall of 600: drops starting
        // between -500 and 0 end between 100 and 600, spread over the field's whole height.
        rain->SetTimeToLive((field.y + field.height) / FallSpeed);
        farRain->SpawnShape = ParticleSystem::GetBoxSpawnShape({front, -300, w - front + 200, 200});
        farRain->LiveArea = Rect{-400, 0, w + 800, h / 2};
        phoenix->SetPosition({w * 1.75f / 3, h / 3});
    }

protected:
    // Chooses the graphics before the base starts the effect. A key that the details lack falls
    // back to the usual drop or phoenix.
    void StartEffect(const Json& details) override
    {
        const std::string drop = SafeRead::GetString(details, "rain_override_graphic"_sym, usualDrop);
        rain->SetParticleGraphic(drop);
        farRain->SetParticleGraphic(drop);
        phoenix->LoadFromGraphicID(SafeRead::Int(details, "phoenix_override_graphic_id"_sym, 10153));
        phoenix->gotoAndPlay(0);
        Downpour::StartEffect(details);
    }
    Range DropsPerSecond() const override { return {200, 300}; }

private:
    static constexpr std::string_view usualDrop = "Effect_Basimel_RainingFire";

    const Ref<Drawable> phoenix;
};

// How the hero's skin wants it. The attack's definition stays as it is.
Json StormDetails(const HeroAttackInstance& attack)
{
    Json details = attack.GetAttackDef()->AnimationInfo()->AllData["rain_of_fire_details"_sym];
    const HeroSkinDef* const skin = attack.GetHero() ? attack.GetHero()->SkinDef() : nullptr;
    if (!skin)
        return details;
    const engine::GraphicDef* const drop
        = engine::GraphicFactory::Instance().GetGraphicDefByID(SafeRead::Int(skin->Properties, "ultimate_fire"_sym));
    // An unnamed graphic sets no key, so the definition's drop, or else the usual one, stays in
    // use.
    if (!drop->Name().empty())
        details.Set("rain_override_graphic"_sym, drop->Name());
    // Without this test a skin lacking the property would replace the definition's phoenix with
    // whatever the reader returns for a missing key.
    if (skin->Properties.Has("ultimate_pheonix"_sym)) // the records spell it like this
        details.Set("phoenix_override_graphic_id"_sym, SafeRead::Int(skin->Properties, "ultimate_pheonix"_sym));
    return details;
}

}

void FormationCharacterAnimationBasimelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const std::int32_t sequence = sequencesDef->Ultimate();
    Drawable& figure = Graphic();
    figure.ClearFrameEvents();
    figure.SetStopAtEnd(true);
    figure.SetFrameEvent(sequence, leaveFrame, WhileRunning([this] { FlyOff(); }));
    figure.SetFrameEvent(sequence, firstGlideFrame, WhileRunning([this] { Graphic().play(); }));
    // Once ComeBack has cleared gliding, this event does nothing and the figure plays on to its
    // end, where it stops.
    figure.SetFrameEvent(sequence, lastGlideFrame, WhileRunning([this] {
        if (gliding)
            Graphic().play(Drawable::PlayMode::Backwards);
    }));
    figure.SetSequence(sequence);
    figure.gotoAndPlay(0);

    gliding = true;
    const Rect party = character->GameController().GetFormation().FormationBounds();
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    // This flight to the party's front edge takes one second, as does the timer below, so the
    // storm begins about when she arrives.
    Fly(character->Position(), {party.x + party.width, field.y + 50}, 1);
    New<engine::SimpleTimer>(1.f, WhileRunning([this] { BeginStorm(); })); // also while the party's battle stands still
}

// --- The storm

void FormationCharacterAnimationBasimelUltimate::BeginStorm()
{
    OstvarsGameController& party = character->GameController();
    // A headless party gets no effect, but the ticker below still runs and does the damage.
    if (!party.GameInstance().IsHeadless())
        party.AddFullScreenEffect<FireStorm>(StormDetails(*attackInstance));
    party.GetArea().GetParalaxBackground().Pause(pauseKey);
    ticksLeft = ticks;
    StartTimer(ticker, secondsPerTick, Bind(this, [this] { Burn(); }), engine::Repeat::Loop);
}

void FormationCharacterAnimationBasimelUltimate::Burn()
{
    {
        Area& area = *character->GetArea();
        // The inner block ends the life of this loop object before Complete is called below.
        const ActiveMonstersLoop loop(area);
        for (const Ref<Monster>& monster : area.ActiveMonsters()) {
            if (!attackInstance)
                return; // a death has ended the area, and the attack
            // A monster passed over here can still be hit by a later tick, since the list is read
            // anew each time.
            if (!monster->IsAlive() || monster->Transitioning())
                continue;
            monster->FlashMonster();
            monster->DamageMonster(
                dmg, MonsterDamageCategory::Other, attackInstance->Source(), {.NumUniqueHits = 1, .PopDamage = true});
        }
    }
    if (--ticksLeft == 0)
        Complete();
}

// An interruption in the first second comes here before BeginStorm has run, so the effect and the
// pause may not exist yet.
void FormationCharacterAnimationBasimelUltimate::Deactivate(bool finished)
{
    OstvarsGameController& party = character->GameController();
    party.RemoveFullScreenEffect<FireStorm>();
    party.GetArea().GetParalaxBackground().Resume(pauseKey);
    ticker.Stop();
    flight.Stop();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Her flight

void FormationCharacterAnimationBasimelUltimate::Fly(Vector2 from, Vector2 to, float seconds, Callback<void()> then)
{
    flight.Init(Bind(this, [this, from, to](float part) { character->SetXYUnrounded(Lerp(from, to, part)); }),
        &engine::SimpleTween::EaseLinear, 0, 1, seconds);
    // Set on each flight, even when empty. Otherwise the last flight would keep the callback of
    // FlyOff, and ComeBack would run again.
    flight.OnFinish = std::move(then);
}

void FormationCharacterAnimationBasimelUltimate::FlyOff()
{
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    // The goal lies 300 beyond the field's width, so that the jump to the left side in ComeBack
    // happens out of view.
    Fly(character->Position(), {field.width + 300, field.y + highAbove}, 2, WhileRunning([this] { ComeBack(); }));
}

void FormationCharacterAnimationBasimelUltimate::ComeBack()
{
    // Cleared before the figure restarts at the first glide frame, so that this time it runs past
    // the last one.
    gliding = false;
    Graphic().gotoAndPlay(firstGlideFrame);
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    Fly({-300, field.y + highAbove}, character->DefaultPosition, 1);
}

}
