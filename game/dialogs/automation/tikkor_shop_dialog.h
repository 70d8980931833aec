#pragma once

#include "base/subscriptions.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

class TikkorShopItem;

// The automation cores that can be bought and that the player lacks.
class TikkorShopDialog : public FramedDialog
{
public:
    explicit TikkorShopDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);
    void FinishHide() override;

private:
    void ShowCores();
    void FillItem(TikkorShopItem& item, TikkorCoreDef* const& core);

    OstvarsGameController* controller = nullptr;
    Ref<engine::ScrollWindow<TikkorCoreDef*, TikkorShopItem>> list;
    Ref<engine::Drawable> soldOut;
    base::Subscriptions listen; // while it is open
};

}
