/*
 * Declares the upgrade question. The caller gives Show both pieces, the cost and a callback, and
 * hears back through that callback alone.
 */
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

class TikkorPieceGraphic;

// Asks whether components are to be spent on a better piece.
class TikkorUpgradeConfirmDialog : public engine::Dialog
{
public:
    explicit TikkorUpgradeConfirmDialog(engine::Drawable* parentClip);
    // Only a yes is answered.
    void Show(TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost, Callback<void(bool)> answer);

private:
    void Confirm();
    void Cancel() { Hide(); }

    // Held from Show until Confirm takes it out. Cancel leaves it in place unused, and the next
    // Show replaces it.
    Callback<void(bool)> answer;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> line;
    Ref<TikkorPieceGraphic> before;
    Ref<engine::Drawable> arrow;
    Ref<TikkorPieceGraphic> after;
    Ref<engine::Drawable> costText;
    Ref<engine::UniformScaledGraphic> componentIcon;
    Ref<engine::Drawable> componentText;
    Ref<engine::DrawableButton> goButton;
    Ref<engine::DrawableButton> cancelButton;
};

}
