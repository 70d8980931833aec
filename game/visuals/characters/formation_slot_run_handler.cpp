/*
 * Slides a slot along x between its base position and a point out of view while its figures walk.
 * Start prepares the figures and the tween, Finished ends the run and reports it, and Stop ends it
 * silently.
 */
#include "game/visuals/characters/formation_slot_run_handler.h"

#include "engine/display/node/drawable.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

template <class Code>
void FormationSlotRunHandler::ForEachFigure(Code code)
{
    code(slot.HeroGraphic());
    // Companions without a graphic are skipped, since the code passed in works on the graphic.
    for (const Ref<FormationCharacter>& companion : slot.CompanionGraphics())
        if (companion->HasGraphic())
            code(*companion);
}

void FormationSlotRunHandler::Start(TransitionDirection to, Callback<void()> done)
{
    // An earlier run ends here, and its callback is replaced without being called.
    Stop();
    active = true;
    direction = to;
    whenDone = std::move(done);

    const float home = slot.SlotBasePosition().x;
    const float beyondLeft = home - 850;
    const auto beyondRight
        = static_cast<float>(slot.ParentFormation().GameController().PlayAreaRect().PlayAreaRight()) + 900;
    // The switch moves just one end away from home. With home at 300, OnFromLeft runs from -550 to
    // 300 and OffToLeft from 300 to -550.
    float start = home, end = home;
    switch (direction) {
    case TransitionDirection::OnFromLeft:
        start = beyondLeft;
        break;
    case TransitionDirection::OnFromRight:
        start = beyondRight;
        break;
    case TransitionDirection::OffToLeft:
        end = beyondLeft;
        break;
    case TransitionDirection::OffToRight:
        end = beyondRight;
        break;
    }
    ForEachFigure([&](FormationCharacter& figure) {
        figure.Idle();
        figure.Walk();
        figure.HeroGraphic().SetSequence(figure.AniFrames().Walk());
        figure.HeroGraphic().gotoAndPlay(0);
        // Mirrored when the run goes left, as in OnFromRight and OffToLeft.
        figure.SetBaseScale(end < start ? -1.f : 1.f, {});
    });
    run.Init(Bind(this, [this](float x) { slot.MoveSlot({x, slot.SlotBasePosition().y}); }),
        engine::SimpleTween::QuadEaseOut, start, end, 2, true);
    run.OnFinish = Bind<&FormationSlotRunHandler::Finished>(this);
    slot.MoveSlot({start, slot.SlotBasePosition().y});
}

void FormationSlotRunHandler::Stop()
{
    if (!active)
        return;
    active = false;
    run.Stop();
    // A slot on its way in is put in its place even when stopped halfway; one on its way out stays
    // where it is.
    if (direction == TransitionDirection::OnFromLeft || direction == TransitionDirection::OnFromRight)
        slot.MoveSlot(slot.SlotBasePosition());
    ForEachFigure([](FormationCharacter& figure) { figure.SetBaseScale(1, {}); });
}

void FormationSlotRunHandler::Finished()
{
    // Comes first, so that Active() is already false in the callback.
    Stop();
    whenDone.CallOnce();
}

}
