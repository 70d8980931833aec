#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/widgets/countdown_text.h"

namespace game
{

// Greets the players of a test version: where to write to, and chests once a day. Before the game has started, closing
// it starts the game.
// Nothing in the game makes one yet.
class AlphaDialog : public FramedDialog
{
public:
    explicit AlphaDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, Game&);
    void Hide(bool instant = false) override;

private:
    void AddButton(std::string_view label, Callback<void()> chosen);
    void OfferPage(Symbol key, std::string_view message, void (*open)());
    void AddChestsClicked();
    void ChestsAdded(const Json& answer);
    void WaitForChests();
    void ChestsAreReady();

    std::vector<Ref<engine::DrawableButton>> buttons; // the last one claims the chests
    Ref<engine::Drawable> chestTimerText;
    CountdownText chestTimer;
    OstvarsGameController* controller = nullptr; // or none
    bool pausesTutorial = false;
};

}
