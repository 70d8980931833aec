#pragma once

#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class BuffDisplay;
class ChestDisplay;
class PromoCountdownTimer;
class TripleChestDisplay;

// A small event or an offer for the party: its buff and the heroes whom it strengthens, the chests on sale, and the way
// to them. It closes with the event.
class PromoDialog : public FramedDialog
{
public:
    explicit PromoDialog(engine::Drawable* parentClip);
    void Show(SpecialEventHandler& shown);
    void Update(float elapsed) override;

private:
    bool SellsChests() const;
    void ShowPrompts(); // of a gamepad
    void ShowChests();
    void ShowConsoleTime();
    void Layout();
    void OpenShop();
    void ShowActiveBuffs();

    Ref<engine::UniformScaledGraphic> header;
    Ref<BuffDisplay> buff;
    Ref<ChestDisplay> chest;
    Ref<TripleChestDisplay> chests;
    Ref<PromoCountdownTimer> timeLeft;
    Ref<engine::Drawable> consoleTimeLeft; // instead, below the heroes
    Ref<engine::DrawableButton> shopButton;
    Weak<SpecialEventHandler> event;
};

}
