/*
 * Plays the ultimate's sequence twice on the hero and his companions, once into the box and once
 * out of it, and shakes the box between. Each frame the jumpers are placed by how far their own
 * sequence has got, and a waiter starts the next part when all figures have landed. Deactivation
 * can come at any of these points and brings everybody back to their default places.
 */
#include "game/visuals/characters/heroes/quomps_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/quomp/quomp_wagon_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr std::int32_t shakeSound = 235;
constexpr float scaleInBox = 0.75f;

}

void FormationCharacterAnimationQuompsUltimate::Start(const AttackRun& run)
{
    using A = FormationCharacterAnimationQuompsUltimate;
    FormationCharacterAnimationAttack::Start(run);
    shaken = false;
    FormationSlot& slot = *character->ParentSlot();
    box = slot.SlotBasePosition() - Vector2{0, 20};
    // Only the first two companions jump along with the character. Others with a graphic play the
    // sequence where they are, and the landing waits for them too.
    figures = {{character, true}};
    for (const Ref<FormationCharacter>& companion : slot.CompanionGraphics())
        if (companion->HasGraphic())
            figures.push_back({companion, companion == slot.GetCompanion(0) || companion == slot.GetCompanion(1)});
    listen(engine::EnterFrameManager::Instance(), Bind<&A::Update>(this));
    // Kept apart from the other subscription because it ends earlier: a change of area completes
    // the run before the shake, but not during the jump out.
    untilShaken(character->GameController().ActiveCampaign().EventDispatcher().AreaChangedTransitionStart,
        Bind<&A::Complete>(this));
    ThrowCaltrops();
    Jump(Way::In, WhileRunning([this] {
        ThrowCaltrops();
        ShakeTheBox();
        Jump(Way::Out, WhileRunning([this] { Complete(); }));
    }));
}

void FormationCharacterAnimationQuompsUltimate::Jump(Way to, Callback<void()> then)
{
    way = to;
    landed.Init(std::move(then));
    // Each figure is counted before it plays, and Go comes after the last. A figure that finished
    // at once could otherwise start the next part while others are not yet counted.
    for (std::size_t i = 0; i < figures.size(); ++i) {
        if (!figures[i].figure)
            continue;
        figures[i].plays = true;
        landed.Wait();
        PlayWithManagedCallback(
            figures[i].figure->HeroGraphic(), sequencesDef->Ultimate(), WhileRunning([this, i] { Landed(i); }));
    }
    landed.Go();
}

void FormationCharacterAnimationQuompsUltimate::Landed(std::size_t index)
{
    // The figure is set to its exact end, as the last update may have seen an earlier frame. This
    // must precede WaitDone, which may begin the next jump and so turn the way round.
    figures[index].plays = false;
    Place(figures[index], 1);
    landed.WaitDone();
}

void FormationCharacterAnimationQuompsUltimate::Update()
{
    for (const Figure& one : figures) {
        if (!one.plays || !one.figure)
            continue;
        const engine::Drawable& graphic = one.figure->HeroGraphic();
        const std::int32_t last = graphic.TotalFrames() - 1;
        // With 21 frames, frame 5 is a quarter of the way. A single frame would divide by 0, so
        // such a figure moves only when it lands.
        if (last > 0)
            Place(one, std::min(1.f, static_cast<float>(graphic.CurrentFrame()) / static_cast<float>(last)));
    }
}

void FormationCharacterAnimationQuompsUltimate::Place(const Figure& one, float part) const
{
    if (!one.jumps || !one.figure)
        return;
    // A quarter of the way in gives 0.25 and a scale of 0.9375. A quarter of the way out gives
    // 0.75 and 0.8125.
    const float inBox = way == Way::In ? part : 1 - part;
    one.figure->SetHeroPos(Lerp(one.figure->DefaultPosition, box, inBox), false);
    one.figure->SetScaleMod(1 - (1 - scaleInBox) * inBox, true);
}

void FormationCharacterAnimationQuompsUltimate::ThrowCaltrops()
{
    PlaySound(shakeSound, 1);
    OstvarsGameController& party = character->GameController();
    if (party.GameInstance().IsHeadless())
        return;
    const auto caltrops = New<ParticleSystem>();
    caltrops->SetParticleGraphics(
        std::vector<std::string>{"Effect_PinkQuompCaltrop1", "Effect_PinkQuompCaltrop2", "Effect_PinkQuompCaltrop3",
            "Effect_PinkQuompCaltrop4", "Effect_PinkQuompCaltrop5", "Effect_PinkQuompCaltrop6"});
    caltrops->SpawnShape = ParticleSystem::GetLineSpawnShape({-50, 0}, {50, 0});
    caltrops->SpawnRate = 100;
    caltrops->InitialVelocity = {0, -250};
    caltrops->VelocityJitter = {100, 100};
    caltrops->ExtraVelocityLerp.Add({0, 0}, 0);
    // The added speed grows to 500 downwards against the 250 upwards of the start, so the throw
    // turns into a fall.
    caltrops->ExtraVelocityLerp.Add({0, 500}, 1);
    caltrops->RotationJitter = 360;
    caltrops->LiveArea = base::Rect{box.x - 50, box.y - 500, 100, 500};
    caltrops->SetPosition(box);
    caltrops->ParticleLayer().SetZ(character->Z() - 0.25f);
    character->CharacterLayer()->addChild(caltrops);
    character->CharacterLayer()->addChild(&caltrops->ParticleLayer());
    caltrops->Activate(&party.GameInstance(), 0.25f);
}

void FormationCharacterAnimationQuompsUltimate::ShakeTheBox()
{
    // Both the regular course and Deactivate come here. The flag is set before the wagon is
    // called, so a run that ends during the shake does not shake twice.
    if (std::exchange(shaken, true))
        return;
    untilShaken.Clear();
    SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    if (auto* const wagon = ActiveEffectKeyHandler::GetHandler<QuompWagonHandler>(hero))
        wagon->ShakeTheBox();
    SetExpectingHeroGraphicChange(false);
}

// Nobody stays in the box, and it is shaken even when they were disturbed.
void FormationCharacterAnimationQuompsUltimate::Deactivate(bool finished)
{
    // The waiter and the frame updates go first, so that nothing starts another jump or moves a
    // figure while they are put back.
    landed.Clear();
    listen.Clear();
    ShakeTheBox();
    // The list is emptied before the figures are touched, so a second call finds nobody to reset.
    for (const Figure& one : std::exchange(figures, {})) {
        if (!one.figure)
            continue;
        if (one.jumps) {
            one.figure->SetHeroPos(one.figure->DefaultPosition, false);
            one.figure->SetScaleMod(1, true);
        }
        if (one.figure != character)
            one.figure->SetNormalCompanionState();
    }
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
