/*
 * Declares the dialog for choosing who takes a seat; Show has to come before any row is filled or
 * A is pressed, because it supplies the party, the heroes and the callback.
 */
#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

class ConsoleSelector;
class ConsoleSelectorRow;

// The heroes of a seat; A seats the selected one.
class ConsoleSwapHeroDialog : public FramedDialog
{
public:
    explicit ConsoleSwapHeroDialog(engine::Drawable* parentClip);
    void Show(QuellaneGameInstance& party, std::int32_t seatID, Callback<void(Hero*)> swapped);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    void FillRow(ConsoleSelectorRow& row, std::int32_t index) const;
    void Swap();

    const Ref<ConsoleSelector> list;
    // Null until Show.
    QuellaneGameInstance* party = nullptr;
    // By row; replaced by each Show.
    std::vector<Hero*> heroes;
    Callback<void(Hero*)> swapped;
};

}
