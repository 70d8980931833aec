#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class Slider;
class TikkorPieceGraphic;

// Takes pieces of one kind apart, which gives components. Asks before it does.
class TikkorTrashDialog : public engine::Dialog
{
public:
    explicit TikkorTrashDialog(engine::Drawable* parentClip);
    void Show(TikkorPieceDef& piece, std::int32_t available, Callback<void(const Json& answer)> consumed);
    Callback<void(std::int32_t amount)> OnSend; // before the server is asked; set it after Show

private:
    void Layout();
    void AmountChosen(std::int32_t amount);
    void Ask();

    TikkorPieceDef* piece = nullptr;
    std::int32_t yield = 0; // of one piece
    std::int32_t selectedAmount = 0;
    Callback<void(const Json&)> consumed;
    Ref<engine::Drawable> title;
    Ref<TikkorPieceGraphic> pieceGraphic;
    Ref<engine::Drawable> arrow;
    Ref<engine::UniformScaledGraphic> componentIcon;
    Ref<engine::Drawable> amountText;
    Ref<engine::Drawable> yieldText;
    Ref<Slider> slider;
    Ref<engine::DrawableButton> goButton;
};

}
