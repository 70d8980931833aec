#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

#include <deque>

namespace game
{

// Asks before a potion is used on any of the things that heroes wear, and shows what became of that thing.
//
// After OnConfirm its opener asks the server, hands over each action of the answer, and calls Answered.
class CardUpgradeDialog : public engine::Dialog
{
public:
    explicit CardUpgradeDialog(engine::Drawable* parentClip);
    // Without a text for "again" the potion is used once only.
    void Show(OstvarsGameController* controller, std::string_view title, std::string_view description,
        std::string_view confirmText, std::string_view doAgainText);
    void FinishHide() override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; } // its buttons show theirs
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

    Callback<void()> OnConfirm; // set after Show
    bool WasAnswered() const { return isConfirmed; }
    bool Waiting = false; // for the server, or for the end of what is shown: it can't be closed
    void SetBuffsRemaining(std::int32_t count);
    void HandleLootAction(const Json& action); // played one after the other
    void Answered(); // also when the server refused

private:
    void Begin();
    void Confirm();
    void DoAgain();
    void ShowButtons();
    void ShowNext();
    void ShowCard();
    void CountLevels(std::int32_t from, std::int32_t to);
    void TurnOver();
    void Shake();
    void Finished();
    void Close();

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> portrait; // of the hero whose item becomes shiny
    Ref<ChestCard> cardBack;
    Ref<ChestCard> card;
    Ref<engine::DrawableButton> confirmButton;
    Ref<engine::DrawableButton> againButton;

    OstvarsGameController* controller = nullptr;
    bool isConfirmed = false;
    bool mayDoAgain = false;
    bool hasAgainText = false;
    std::deque<Json> actions;
    Ref<LootDef> shown; // the item that the card shows at present
    Shininess newGild{};
    bool isPlaying = false;
    engine::SimpleTween tween;
    engine::SimpleTimer timer;
};

}
