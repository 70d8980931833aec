#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// The speech box of the tutorial: a portrait, a name and some words, on the layer above all dialogs. Its owner keeps it
// for all texts. For each: Init, place it by its size, ShowCloseButton where it may be closed, Show.
class TutorialDialog : public engine::Drawable
{
public:
    // The party whose tutorial is told about the box, or null.
    explicit TutorialDialog(OstvarsGameController* controller);

    // Words in braces are lit up. Without a size it takes the usual one.
    void Init(std::int32_t portraitGraphicID, std::string_view speaker, std::string_view words, std::int32_t width = 0,
        std::int32_t height = 0);
    void Show(bool pop);
    void Hide();

    // Until the next Init. The seconds are the game's; the button also waits until the box has popped up.
    void ShowCloseButton(float after = 0);
    bool CloseButtonShown() const { return closeButtonShown; }
    engine::DrawableButton& CloseButton() const;
    void CloseClicked();
    Callback<void()> OnClose;

    std::int32_t CurrentWidth() const { return currentWidth; }
    std::int32_t CurrentHeight() const { return currentHeight; }
    Rect Place() const; // on the screen, with the hint below it

private:
    void Layout(std::int32_t width, std::int32_t height);
    void ScaleTo(float scale);
    void Settle();
    void Popped();
    void CloseButtonDue();
    void OfferCloseButton();

    OstvarsGameController* controller;
    Ref<PortraitWithText> item;
    Ref<engine::GamepadBottomContextMenu> prompts; // in place of the close button; only on consoles
    engine::SimpleTimer closeButtonTimer;
    engine::SimpleTween scaleTween;
    std::int32_t currentWidth = 0;
    std::int32_t currentHeight = 0;
    bool closeButtonShown = false;
    bool isUp = true; // the dialog has finished appearing
};

}
