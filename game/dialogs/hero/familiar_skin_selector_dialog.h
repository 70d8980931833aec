#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/user/forward.h"

namespace game
{

class FamiliarSkinSelectorItem;

// The skins of a familiar that the account has, and its own look.
class FamiliarSkinSelectorDialog : public FramedDialog
{
public:
    explicit FamiliarSkinSelectorDialog(engine::Drawable* parentClip);
    void Show(const UserFamiliarHandler& familiars, FamiliarDef& familiar, OstvarsGameController* controller,
        Callback<void()> changed);

private:
    void SkinSelected(FamiliarSkinDef& skin);

    Ref<engine::Drawable> row;
    std::vector<Ref<FamiliarSkinSelectorItem>> items; // as many as were ever needed
    OstvarsGameController* controller = nullptr;
    Ref<FamiliarDef> familiar;
    Callback<void()> onChanged;
};

}
