/*
 * Declares the dialog in which a familiar's skin is chosen. Each Show replaces the familiar, the
 * controller and the callback, so one dialog can serve many familiars.
 */
#pragma once

#include "engine/ui/forward.h"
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
    void FillItem(FamiliarSkinSelectorItem& item, const Ref<FamiliarSkinDef>& skin);
    void SkinSelected(FamiliarSkinDef& skin);

    // Items come from a pool and are filled again by FillItem, so they must not keep anything from
    // an earlier skin.
    const Ref<engine::ScrollWindow<Ref<FamiliarSkinDef>, FamiliarSkinSelectorItem>> list;
    OstvarsGameController* controller = nullptr;
    Ref<FamiliarDef> familiar;
    Callback<void()> onChanged;
};

}
