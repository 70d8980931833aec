/*
 * Controls the figure of Obrix's echo, the companion at his formation slot: its coming and going,
 * its moods, its sparks and its wandering. Appear sets isHere and the leaving methods clear it;
 * Update gets the wanted mood and does nothing while the echo isn't here. An empty mood means that
 * none is shown, so the next one is set in full. The figure is looked up at each use, because
 * Obrix may have no slot.
 */
#include "game/effects/heroes/obrix/obrix_echo.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

ObrixEcho::ObrixEcho(Hero& obrix) : obrix(obrix), sparks(New<ParticleSystem>())
{
    sparks->SetParticleGraphic("AdventureQuestIcon");
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(20);
    sparks->SetTimeToLive(1);
    sparks->SetBaseScale(2);
    // A spark fades in over the first fifth of its life and out over the rest, while it grows from
    // 0.5 to 1.2.
    sparks->AlphaLerp.Add(0, 0);
    sparks->AlphaLerp.Add(1, 0.2f);
    sparks->AlphaLerp.Add(0, 1);
    sparks->ScaleLerp.Add({0.5f, 0.5f}, 0);
    sparks->ScaleLerp.Add({1.2f, 1.2f}, 1);
}

FormationCharacter* ObrixEcho::Figure() const
{
    FormationCharacter* const figure = obrix.Slot() ? obrix.Slot()->Companion() : nullptr;
    // A companion without a graphic counts as none, so the other methods can use the graphic
    // without a check of their own.
    return figure && figure->HasGraphic() ? figure : nullptr;
}

// --- Coming and going

void ObrixEcho::Appear(CompanionWay way)
{
    isHere = true;
    // Forgetting the mood makes the next Update set it anew, even if it is the same as before.
    mood = {};
    wanders = false;
    RemoveSparks();
    if (FormationCharacter* const figure = Figure())
        ShowCompanion(*figure, way);
}

void ObrixEcho::Leave()
{
    FormationCharacter* const figure = Figure();
    if (!figure)
        return Vanish();
    SetMood(*figure, {});
    // Cleared at once, so that Update leaves the figure alone on its way out. If Appear is called
    // before it has gone, isHere is true again and the callback must not hide the echo.
    isHere = false;
    SendCompanionAway(*figure, Bind(this, [this](bool) {
        if (!isHere)
            Vanish();
    }));
}

void ObrixEcho::Vanish()
{
    isHere = wanders = false;
    mood = {};
    RemoveSparks();
    if (FormationCharacter* const figure = Figure())
        HideCompanion(*figure);
}

void ObrixEcho::End()
{
    Vanish();
    if (FormationCharacter* const figure = Figure())
        RestoreCompanion(*figure);
}

// --- Appearance

void ObrixEcho::PlayColors()
{
    // A repeated call keeps the running time, so it can't delay the next change of colour. Update
    // clears the time once the transition is over.
    if (!colorTime)
        colorTime = 0;
}

void ObrixEcho::Update(float elapsed, Mood now)
{
    constexpr float colorChange = 0.2f;
    FormationCharacter* const figure = Figure();
    if (!isHere || !figure || figure->GameController().GameInstance().IsHeadless())
        return;
    if (figure->GameController().Transitioning()) {
        SetMood(*figure, {});
        // Moves to the next sequence after 0.2 seconds, and from the last back to the first: with
        // four of them 0, 1, 2, 3, 0. Without sequences the lower limit of 1 prevents a division
        // by zero.
        if (colorTime && (*colorTime += elapsed) >= colorChange) {
            colorTime = 0;
            const engine::Drawable& graphic = figure->HeroGraphic();
            ShowSequence(*figure, (graphic.GetSequence() + 1) % std::max(1, graphic.NumSequences()));
        }
        return;
    }
    // A leap that isn't the echo's own wandering has control of the figure, so the mood waits
    // until it is over.
    if (figure->GetAnimation<FormationCharacterAnimationLeap>()->Active() && !wanders)
        return;
    colorTime = {};
    SetMood(*figure, now);
    // SetMood does nothing for an unchanged mood, so the next walk is started here after the last
    // one has ended.
    if (mood == Mood::Wander && !wanders)
        WanderOn(*figure);
}

void ObrixEcho::SetMood(FormationCharacter& figure, std::optional<Mood> to)
{
    if (to == mood)
        return;
    // A walk that is cut short would leave the figure away from its place.
    if (wanders) {
        figure.StopAnimation();
        figure.RestoreDefaultPosition();
    }
    sparks->Deactivate();
    mood = to;
    if (!mood)
        return;
    // The mood's value is the index here and also the number of its sequence, so a new mood needs
    // both. The frame rates are 15, 120, 30 and 60.
    constexpr float speeds[] = {0.5f, 4, 1, 2};
    const auto index = static_cast<std::int32_t>(*mood);
    ShowSequence(figure, index);
    figure.HeroGraphic().SetFramerate(30 * speeds[index]);
    if (mood == Mood::Alert || mood == Mood::Cautious)
        ShowSparks(figure, mood == Mood::Alert ? 5 : 1);
}

// Plays this sequence in place of each animation that the formation asks for.
void ObrixEcho::ShowSequence(FormationCharacter& figure, std::int32_t sequence)
{
    const auto poses = New<AnimationSequencesDef>();
    poses->SetAllToSingleSequence(sequence);
    figure.SetAnimationFrames(*poses);
    // Keeps the current frame, so that the new sequence goes on where the old one was.
    figure.HeroGraphic().SetSequence(sequence, figure.HeroGraphic().CurrentFrame());
}

// The echo wanders to a place near Obrix, never on the side of the monsters.
void ObrixEcho::WanderOn(FormationCharacter& figure)
{
    wanders = true;
    auto* const leap = figure.GetAnimation<FormationCharacterAnimationLeap>();
    figure.SetAnimation(leap);
    // Measured from the default position and not from the present one, so that many walks in a row
    // don't carry the echo away.
    const Vector2 to = figure.DefaultPosition + Vector2{-40 * engine::LooksPart(), engine::LooksJitter(20)};
    leap->Start(to, 5, 0, Bind(this, [this](bool) { wanders = false; }),
        {.Delay = 2, .Ease = engine::SimpleTween::QuadEaseInOut});
}

void ObrixEcho::ShowSparks(FormationCharacter& figure, float rate)
{
    sparks->SpawnRate = rate;
    sparks->SetPosition({0, -20 - figure.HeroGraphic().Height()});
    figure.addChild(sparks);
    // The particles have a node of their own, which RemoveSparks must take off as well.
    figure.addChild(&sparks->ParticleLayer());
    sparks->Activate(&figure.GameController().GameInstance());
}

void ObrixEcho::RemoveSparks()
{
    sparks->Deactivate();
    sparks->RemoveFromParent();
    sparks->ParticleLayer().RemoveFromParent();
}

}
