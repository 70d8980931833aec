#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class CinematicPopupItem;

// Plays the spoken lines of an area's start or end over the battle, one below the other, a page at a time.
class CinematicPopup : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    explicit CinematicPopup(UIController&);
    // Adds itself to the parent, and removes itself. Always calls back, at once when there is nothing to play. Another
    // one takes the place of the running one.
    void Show(engine::Drawable& parent, CinematicDef&, Callback<void()> onFinish, CinematicSequenceType);
    void Layout(std::int32_t width, std::int32_t height);
    bool CinematicShowing() const { return showing; }

    base::Object& AsObject() override { return *this; }
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Cinematic; }

private:
    void NextPage();
    void FillPage(); // with as many lines as there is room for
    void RefillPage();
    void ClearPage();
    void PlacePage();
    void ShowLine();
    void LineDone();
    void PageDone();
    void Clicked();
    void Stop(); // the area has changed
    void Finish();
    void FadeOut(Callback<void()> done);
    void PlacePrompt();

    UIController& ui;
    Ref<engine::Drawable> clickRegion; // in front
    Ref<engine::GamepadBottomContextMenu> prompt; // consoles only
    std::vector<Ref<CinematicSequence>> sequences; // still to play, with the running one
    std::size_t nextLine = 0; // of the first sequence
    std::int32_t speeches = 0; // of it: portraits change sides
    std::vector<Ref<CinematicPopupItem>> page;
    std::size_t current = 0; // line of the page
    Callback<void()> onFinish;
    bool showing = false;
    std::int32_t width = 0;
    std::int32_t height = 0;
    engine::SimpleTween fade;
    base::Subscriptions listen;
};

}
