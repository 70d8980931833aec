#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/forward.h"

#include <deque>

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Uses potions on the things that a hero wears: several on any of them, or one on the one that the player chooses.
// Sparks fly from the hero to what has changed.
//
// Its opener asks the server, hands over each action of the answer, and calls Answered.
class MultiCardUpgradeDialog : public engine::Dialog
{
public:
    explicit MultiCardUpgradeDialog(engine::Drawable* parentClip);
    // Texts may name "$amount" and "$buffName". The slot is 0 unless the player chooses one.
    void Show(OstvarsGameController* controller, std::string_view title, std::string_view description,
        std::string_view confirmText, std::string_view doAgainText, BuffDef& buff, Hero& hero,
        Callback<void(std::int32_t slotID)> confirm, Callback<bool(LootDef&)> filter, Callback<void()> onClose);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void FinishHide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

    std::int32_t SliderValue() const { return count; } // how many are to be used
    void SetCount(std::int32_t to); // or as many as there are
    void SetUsesRemaining(std::int32_t uses);
    void RefreshSliderLimits();
    void HandleLootAction(const Json& action); // played one after the other
    void Answered(); // also when the server refused
    bool MayDoAgain = false;

private:
    struct Worn {
        Ref<LootDef> item; // made anew whenever the account is read
        Vector2 place;
        Ref<engine::Drawable> whole; // the card with its text and button
        Ref<ChestCard> card;
        Ref<engine::Drawable> gain; // above the card
        Ref<engine::DrawableButton> select; // none: the potion can't change it
        std::optional<std::int32_t> levelBefore; // of the first change in this showing
        Ref<engine::SimpleTween> counting; // the gain goes up
    };
    struct Change {
        std::size_t card = 0;
        std::optional<std::int32_t> from; // levels
        std::int32_t to = 0;
    };
    struct Flight;

    void MakeCards();
    void MoveCards(float time);
    void Place();
    void ShowControls();
    void CountChanged(std::int32_t to);
    void MoreToggled();
    void Confirm(std::int32_t slotID);
    void Use(std::int32_t slotID);
    void StartNext();
    void Land(Flight& flight);
    void ShowGain(const Change& change);

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> heroPicture;
    Ref<engine::Drawable> cardLayer;
    Ref<engine::Drawable> text;
    Ref<engine::UniformScaledGraphic> buffIcon;
    Ref<engine::Drawable> usesText;
    Ref<TitledCheckbox> showMore;
    Ref<engine::ConsoleButton> sliderHint; // only on consoles
    Ref<Slider> slider;
    Ref<engine::DrawableButton> confirmButton;
    Ref<engine::DrawableButton> doneButton;

    OstvarsGameController* controller = nullptr;
    Ref<BuffDef> buff;
    Hero* hero = nullptr;
    std::string description;
    std::string confirmLabel;
    std::string againLabel;
    Callback<void(std::int32_t)> onConfirm;
    Callback<bool(LootDef&)> lootFilter;
    Callback<void()> closed;

    std::vector<Worn> cards;
    engine::SimpleTween arrival; // of the cards
    std::deque<Change> waitingChanges;
    std::vector<Ref<Flight>> flights;
    engine::SimpleTimer pace;
    std::int32_t count = 1;
    std::int32_t confirms = 0; // in this showing
    std::int32_t usedSlot = 0; // of the item that was chosen last
    std::int32_t shownChanges = 0; // since the last use
    bool isWaiting = false; // for the server, or for the end of what is shown
    bool asksNoMore = false;
};

}
