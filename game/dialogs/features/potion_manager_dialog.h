#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/features/buff_group_def.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class PotionGroupItem;

// The potions of the party on the screen by kind: what runs, how long, and what else can be used. Familiars that use
// them are placed here.
class PotionManagerDialog : public FramedDialog
{
public:
    explicit PotionManagerDialog(engine::Drawable* parentClip);
    void Show();
    void FinishHide() override;
    void Update(float elapsed) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

    static const std::vector<BuffGroupDef>& AllBuffGroups(); // in the order shown
    static const BuffGroupDef* GetBuffGroupForFamiliarAssignment(std::int32_t assignment); // or none
    static const BuffGroupDef* GetBuffGroupForBuffId(std::int32_t buffID);

    // While familiars are moved in it
    FamiliarSlot& HideSlot() const; // the slot that takes familiars off
    void ShowFamiliarHideSlot();
    void CancelFamiliarHideSlot();
    static float FixedHeight();

private:
    void Fill();
    void Layout();
    void BuffChanged(QuellaneGameInstance&, BuffDef&);
    void InventoryChanged() { isOutdated = true; }
    void TimePassed();
    void EnterPlacementMode();

    Ref<engine::DrawableButton> placementButton;
    Ref<FamiliarSlot> hideSlot; // of the party that was on the screen when the dialog was shown
    std::vector<Ref<PotionGroupItem>> groups;
    std::size_t places = 0; // for potions, in each row
    bool isOutdated = false;
};

}
