#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Tells that the adventure's objective is met, and offers to end the adventure or to go on.
class SoftResetReminderDialog : public engine::Dialog
{
public:
    explicit SoftResetReminderDialog(engine::Drawable* parentClip);
    // Nothing is shown before the party has come as far as the adventure wants.
    void Show(OstvarsGameController& controller, AdventureDef& adventure, Callback<void()> confirmed);
    void Hide(bool instant = false) override;

protected:
    virtual void Layout();

    static constexpr float width = 450;
    Ref<engine::Drawable> background;
    Ref<FlairContainer> flairs;
    Ref<engine::Drawable> iconFrame;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> headline;
    Ref<engine::Drawable> question;
    Ref<engine::Drawable> hint;
    Ref<ResponseButtonsHolder> buttons;
    OstvarsGameController* controller = nullptr;

private:
    void Confirm();
    void Decline();

    Callback<void()> confirmed;
    engine::SimpleTimer declinesItself; // runs only while a chat plays
};

}
