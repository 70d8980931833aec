/*
 * Shows one tutorial step at a time over a dialog: a box with text and, if asked for, an arrow
 * with a highlight and a shade. Show looks the step up in the game's data and keeps its name in
 * `running`, which is empty while nothing is up. Closing the box goes through Closed to Finish,
 * which stores the step in the account, while Drop alone leaves the step unseen. Update has to be
 * called regularly, as it follows changes of the screen's size and hides the parts while another
 * dialog is on top.
 */
#include "game/dialogs/campaign_map/map_tutorial.h"

#include "engine/core/i_gamepad_element.h"
#include "engine/core/text_defines.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/tutorial_dialog.h"
#include "game/tutorial/tutorial_arrow.h"
#include "game/tutorial/tutorial_highlight.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float lightRadius = 0.6f; // of the target's diagonal
constexpr float darkness = 0.2f; // the map stays easy to read
constexpr double margin = 10;

const TutorialStateDef* FindStep(Symbol name)
{
    return OstvarsGameDataSet::Instance().GetTutorialStateDefByName(name.Text());
}

}

MapTutorial::MapTutorial(OstvarsGameController& controller)
    : box(New<TutorialDialog>(&controller)),
      arrow(New<TutorialArrow>()),
      highlight(New<TutorialHighlight>()),
      shade(New<engine::Drawable>())
{
    box->OnClose = Bind<&MapTutorial::Closed>(this);
    arrow->OnArrowPositionSet.Add(Bind<&MapTutorial::ArrowPlaced>(this));
}

bool MapTutorial::IsNew(Symbol step)
{
    const Set<Symbol>& done = UserData::Instance().CompletedProtipTutorialStates;
    // A step that the data doesn't have counts as not new. The entry "skipped" sits in the same
    // set as the steps and turns all of them off at once.
    return FindStep(step) && !done.Contains(step) && !done.Contains("skipped"_sym);
}

void MapTutorial::Show(
    Symbol step, engine::Dialog& of, engine::Drawable* target, std::initializer_list<engine::TextMark> marks)
{
    // Even if the new step can't be shown, the old one goes, and without being remembered.
    Drop();
    const TutorialStateDef* const state = FindStep(step);
    const HeroDef* const hero = state ? OstvarsGameDataSet::Instance().GetHeroDefByID(state->DialogHeroID) : nullptr;
    if (!hero || state->DialogText.empty())
        return;
    running = step;
    about = &of;
    pointedAt = target;
    box->Init(hero->PortraitGraphic, hero->Name(), engine::FillMarks(state->DialogText, marks), state->DialogSizeX,
        state->DialogSizeY);
    // Needs the size that the box got from Init, and `pointedAt`, which the box may have to avoid.
    PlaceBox(*state);
    box->ShowCloseButton(float(state->CloseButtonWaitTimer.value_or(0)));
    box->Show(true);
    if (!state->Blockers.empty() && state->Blockers.front() == BlockerMode::All)
        Darken();
    if (!target || (engine::IsConsole() && dynamic_cast<engine::IGamepadElement*>(target))) // the selection marks it
        return;
    engine::DialogManager::Instance().TutorialLayer()->addChildAt(highlight, 0);
    arrow->Show(state->ArrowDirection, *target, {.OffsetX = state->TargetOffsetX});
}

void MapTutorial::ShowDark(Symbol step, engine::Dialog& of, engine::Drawable* target)
{
    Show(step, of, target);
    // Show clears `running` first, so it equals the step only if this call has really put the step
    // up.
    if (running == step)
        Darken();
}

void MapTutorial::Darken()
{
    CoverScreen();
    engine::DialogManager::Instance().TutorialLayer()->addChildAt(shade, 0);
}

void MapTutorial::CoverScreen()
{
    // Takes the size that PlaceBox stored in `screen`, so PlaceBox has to run first.
    shade->Sprite().SetAsBox(std::int32_t(screen.x), std::int32_t(screen.y), Color(0, 0, 0, darkness));
}

void MapTutorial::PlaceBox(const TutorialStateDef& state)
{
    screen = engine::EngineSettings::Instance().ScreenSize();
    const Vector2 size{float(box->CurrentWidth()), float(box->CurrentHeight())}, most = screen - size;
    Vector2 place{float(state.DialogX.GetPosition(screen.x, margin, most.x - margin, size.x, nullptr)),
        float(state.DialogY.GetPosition(screen.y, margin, most.y - margin, size.y, nullptr))};
    // Mirrors the height: on a screen of 1000 with a box of 200, most.y is 800 and a y of 100
    // becomes 700, which leaves the same 100 at the bottom.
    if (pointedAt.Get() && pointedAt->ScreenBounds().Overlaps({place.x, place.y, size.x, size.y}))
        place.y = most.y - place.y; // the box stands at the opposite edge
    box->SetPosition(place);
}

void MapTutorial::ArrowPlaced()
{
    const Rect bounds = arrow->CurrentClipBounds();
    // Half the diagonal would just reach the corners. With 0.6, bounds of 60 by 80 get a radius of
    // 60 instead of 50.
    highlight->Layout(bounds.Center(), lightRadius * bounds.Size().Length(), darkness);
}

void MapTutorial::Remember(Symbol step)
{
    UserData& user = UserData::Instance();
    user.IsDirty |= user.CompletedProtipTutorialStates.Add(step);
}

void MapTutorial::Finish()
{
    if (!running.IsEmpty())
        Remember(running);
    Drop();
}

void MapTutorial::Drop()
{
    // Emptied before the parts are taken down, so a second call returns at once.
    if (std::exchange(running, {}).IsEmpty())
        return;
    if (box->HasParent())
        box->Hide();
    arrow->Hide();
    highlight->RemoveFromParent();
    shade->RemoveFromParent();
}

bool MapTutorial::CanBeClosed() const
{
    return !running.IsEmpty() && box->CloseButtonShown();
}

bool MapTutorial::CloseByButton()
{
    // Update hides the box while another dialog is on top, and then the button isn't used up here.
    if (!CanBeClosed() || !box->Visible())
        return false;
    box->CloseClicked();
    return true;
}

void MapTutorial::Closed()
{
    // Kept because Finish empties `running`. By the time OnClosed is called nothing runs, so its
    // handler can show the next step.
    const Symbol step = running;
    Finish();
    OnClosed(step);
}

void MapTutorial::Update()
{
    if (running.IsEmpty())
        return;
    if (screen != engine::EngineSettings::Instance().ScreenSize()) {
        // `running` is set only after Show has found the step, so this relies on the lookup
        // succeeding again.
        PlaceBox(*FindStep(running));
        ArrowPlaced();
        CoverScreen();
    }
    const bool visible = engine::DialogManager::Instance().GetTopDialog() == about.Get();
    box->SetVisible(visible);
    arrow->SetVisible(visible);
    highlight->SetVisible(visible);
    shade->SetVisible(visible);
}

}
