#pragma once

#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
struct TextMark;
}

namespace game
{

class TutorialArrow;
class TutorialDialog;
class TutorialHighlight;
class TutorialStateDef;

// Hedda's tutorial of the campaign map and of the gamepad's page about the adventure. Each step of its table is shown
// once in an account, and none to those who have skipped the tutorial. Its owner is the map or that page, which decides
// when a step fits and what it blocks.
class MapTutorial : public base::Object
{
public:
    explicit MapTutorial(OstvarsGameController& controller);

    static bool IsNew(Symbol step); // whether the account hasn't seen the step yet
    static void Remember(Symbol step); // the account won't hear it again
    // In place of the step that runs. It points at the target, or at nothing, and shows while `about` is the top
    // dialog.
    void Show(Symbol step, engine::Dialog& about, engine::Drawable* target = nullptr,
        std::initializer_list<engine::TextMark> marks = {});
    // All but the box is darkened, and the pointer can't reach it.
    void ShowDark(Symbol step, engine::Dialog& about, engine::Drawable* target = nullptr);
    Symbol Running() const { return running; }
    bool CanBeClosed() const; // the box has been up long enough
    bool CloseByButton(); // false if it can't be closed
    void Finish(); // the account remembers the step
    void Drop(); // removes the box; the text comes again another time
    void Update();
    Callback<void(Symbol step)> OnClosed; // by the cross of its box, after Finish

private:
    void Closed();
    void PlaceBox(const TutorialStateDef& state);
    void Darken();
    void CoverScreen();
    void ArrowPlaced();

    const Ref<TutorialDialog> box;
    const Ref<TutorialArrow> arrow;
    const Ref<TutorialHighlight> highlight;
    const Ref<engine::Drawable> shade; // a child of the layer while it is wanted
    Weak<engine::Dialog> about;
    Weak<engine::Drawable> pointedAt;
    Vector2 screen; // size of the screen when the box was placed
    Symbol running;
};

}
