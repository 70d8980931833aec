#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// One line of a cinematic, with its actions before and after. It ends by a click or after a while.
class CinematicPopupItem : public engine::Drawable
{
public:
    CinematicPopupItem(CinematicSequenceItem&, OstvarsGameController&, bool isPortraitOnRight);
    void Layout(std::int32_t width, std::int32_t height);
    void Show(Callback<void()> done); // always calls back
    void Finish();
    void Cancel(); // nobody is called back
    bool Speaks() const; // false: the item only acts
    float Height() const override;
    float GetContextY() const;

private:
    void Speak();
    bool IsForced() const; // the adventure wants it to be read
    void StartTimer();
    void ActiveDialogsChanged();
    void Done();

    OstvarsGameController& controller;
    Ref<CinematicSequenceItem> line;
    Ref<PortraitWithText> box; // none for actions
    Callback<void()> onDone;
    engine::SimpleTimer timer;
    bool finished = false;
};

}
