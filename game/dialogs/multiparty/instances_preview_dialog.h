#pragma once

#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/user/forward.h"

namespace game
{

class InstancePreviewItem;

// All parties side by side, and what brings another one. The player goes over to a party here, and hands out the
// automation cores.
class InstancesPreviewDialog : public FramedDialog
{
public:
    explicit InstancesPreviewDialog(engine::Drawable* parentClip);
    void Show();
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void Update(float elapsed) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // on the card of the party that is played

private:
    void FillItem(InstancePreviewItem& item, UserInstanceData* const& party);
    void CampaignLoaded(const Json& answer);
    void SwitchTo(UserInstanceData& party);
    void SwapCore(std::int32_t partyID, std::int32_t coreID);
    void ShowUnlockAdventure();
    void OpenShop();
    void SelectionChanged(engine::IGamepadElementOwner*, engine::IGamepadElement* from, engine::IGamepadElement* to);
    void ShowPrompts(); // anew, for the same selection
    InstancePreviewItem* HolderOf(const engine::IGamepadElement* element) const; // or none
    void RenameSelected(); // the party on whose card the selection is
    void Turn(bool right);
    void Scrolled();

    Ref<engine::ScrollWindow<UserInstanceData*, InstancePreviewItem>> cards;
    Ref<engine::LeftRightButtons> arrows;
    Ref<engine::DrawableButton> shopButton;
    bool offerKnown = false; // the server has told what brings another party
    Ref<CampaignDef> unlockCampaign; // or none
    Ref<AdventureDef> unlockAdventure; // the next one in it
};

}
