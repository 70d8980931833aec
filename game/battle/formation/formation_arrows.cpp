/*
 * Shows the arrows of one generator at a time and marks the slots they join. Showing a generator
 * takes down the former one, puts the shared container into a layer, lets the generator fill it
 * and registers a callback that updates both. When the container reports changed arrows, the alpha
 * of heroes and the circles of slots follow. Arrows end at once or by a fade; both ways stop the
 * updates first and finish in RemoveArrows.
 */
#include "engine/core/enter_frame_manager.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/i_arrow_endpoint.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

void Formation::ShowFormationAbilityArrows(ArrowGenerator& generator)
{
    // This also cuts short a fade that still runs, since the generator stays set until the fade
    // has ended. Otherwise the old tween would go on with the new arrows and remove them.
    ClearFormationArrows();
    // Made once and then shared by all generators, so the callback is added a single time.
    if (!arrowContainer) {
        arrowContainer = New<ArrowContainer>();
        arrowContainer->SetMouseEnabled(false);
        arrowContainer->SetMouseChildren(false);
        arrowContainer->OnArrowsChanged.Add(Bind<&Formation::ApplyFormationArrowSlotEffects>(this));
    }
    arrowGenerator = &generator;
    // A finished fade leaves the container at alpha 0, and one that was cut short somewhere in
    // between.
    arrowContainer->SetAlpha(1);
    if (generator.GetArrowLayer() == FormationAbilityArrowsLayer::UI) {
        arrowContainer->SetZ(99999);
        engine::DialogManager::Instance().UILayer()->addChildAt(arrowContainer, 0);
    } else {
        arrowContainer->SetZ(-999);
        controller.GameScreen().CharacterLayer().addChild(arrowContainer);
    }
    generator.Setup(*arrowContainer);
    // Registered under this object, by which ClearArrowUpdating takes it out again.
    engine::EnterFrameManager::Instance().Add(this, Bind<&Formation::UpdateArrows>(this));
}

void Formation::UpdateArrows()
{
    if (!arrowGenerator)
        return; // the arrows have ended earlier in this pass
    arrowGenerator->Update();
    arrowContainer->Update();
}

void Formation::ClearFormationArrows(ArrowGenerator& generator)
{
    if (arrowGenerator == &generator)
        ClearFormationArrows();
}

void Formation::ClearFormationArrows()
{
    if (!arrowGenerator)
        return;
    ClearArrowUpdating();
    RemoveArrows();
}

void Formation::ClearArrowUpdating()
{
    // A drag may have changed the alpha of heroes in ApplyFormationArrowSlotEffects, so it is set
    // back here, before a fade as well.
    for (FormationSlot* slot : slots)
        slot->SetHeroAlpha();
    engine::EnterFrameManager::Instance().Remove(this);
}

void Formation::RemoveArrows()
{
    arrowContainer->Clear();
    arrowContainer->RemoveFromParent();
    // The member is empty before Clear runs, so a nested ClearFormationArrows returns at once,
    // while the local reference keeps the generator alive.
    if (const Ref<ArrowGenerator> shown = std::exchange(arrowGenerator, nullptr))
        shown->Clear();
    arrowsFadeTween.Stop();
    // During a drag the circles stay as they are.
    if (!IsDragging())
        for (FormationSlot* slot : slots)
            slot->ShowFormationCircle(false);
}

void Formation::FadeFormationArrows()
{
    if (!arrowGenerator)
        return;
    ClearArrowUpdating();
    // The generator stays set while the arrows fade, so ShownArrows still returns it and a new
    // call can end the fade early. It starts from the present alpha, so a second call doesn't make
    // the arrows flash up.
    arrowsFadeTween.Init(Bind<&engine::Drawable::SetAlpha>(arrowContainer.Get()), engine::SimpleTween::QuadEaseIn,
        arrowContainer->Alpha(), 0, 2.8f);
    arrowsFadeTween.OnFinish = Bind<&Formation::RemoveArrows>(this);
}

// Heroes whom the arrows don't concern fade while one is dragged; circles stand under those who are reached.
void Formation::ApplyFormationArrowSlotEffects()
{
    // Ends that aren't slots are left out, and a slot at the end of several arrows counts once.
    const auto slotsAmong = [](const std::vector<IArrowEndpoint*>& ends) {
        Set<FormationSlot*> found;
        for (IArrowEndpoint* end : ends)
            if (FormationSlot* slot = end->GetAsSlot())
                found.Add(slot);
        return found;
    };
    const Set<FormationSlot*> sources = slotsAmong(arrowContainer->AllSources());
    const Set<FormationSlot*> targets = slotsAmong(arrowContainer->AllTargets());
    if (sources.IsEmpty() && targets.IsEmpty())
        return;
    for (FormationSlot* slot : slots) {
        const Hero* hero = slot->GetHero();
        const bool alive = hero && hero->Alive();
        if (IsDragging()) {
            // Only sources keep their default alpha. A living hero who is merely a target goes to
            // 0.5 too, and is told apart by the circle below.
            if (alive)
                slot->SetHeroAlpha(sources.Contains(slot) ? hero->DefaultAlpha : 0.5f);
            else if (slot == draggingSlot)
                slot->SetHeroAlpha(0.5f);
            else
                slot->SetHeroAlpha();
        }
        // A slot that is both source and target gets no circle. Circles of empty slots and of dead
        // heroes aren't touched.
        if (alive)
            slot->ShowFormationCircle(targets.Contains(slot) && !sources.Contains(slot));
    }
}

}
