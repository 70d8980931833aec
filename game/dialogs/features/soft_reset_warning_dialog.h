#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/resetscreen/forward.h"
#include "game/tutorial/forward.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Asks whether to end the adventure, and tells what that gives and takes. The favor grows on it while gold comes in.
class SoftResetWarningDialog : public engine::Dialog
{
public:
    explicit SoftResetWarningDialog(engine::Drawable* parentClip);
    // After "yes" it stays until the reset hides it or has failed. A forced one can't be declined.
    void Show(QuellaneGameInstance& party, const ResetInfo& info, Callback<void(bool yes)> answered, bool force);
    void Hide(bool instant = false) override;
    void ResetFailed(); // the player may answer again
    engine::DrawableButton& OKButton() const { return *okButton; }

private:
    void ShowFavor(const ResetInfo& info);
    void ShowObjectives(AdventureDef& adventure);
    std::string ForcedBecause() const;
    void GoldGained();
    void Confirm();
    void Dismiss();

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> consequences;
    Ref<engine::Drawable> favorTitle;
    Ref<CurrencyBoxDisplay> favor;
    Ref<engine::Drawable> basedOn;
    Ref<StringsWithStatus> objectives;
    Ref<engine::Drawable> leftBehind; // a warning
    Ref<engine::Drawable> rewardTitle;
    Ref<ObjectiveRewardBox> rewards;
    Ref<engine::UniformScaledGraphic> rewardsMark; // whether they are won
    Ref<engine::Drawable> alreadyClaimed; // in place of rewards and objectives
    Ref<engine::Drawable> reason;
    Ref<engine::DrawableButton> okButton;
    Ref<engine::DrawableButton> cancelButton;
    Weak<QuellaneGameInstance> party;
    Weak<TutorialController> pausedTutorial;
    Callback<void(bool)> callback;
};

}
