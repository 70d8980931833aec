#pragma once

#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class LegendaryNumberDisplay;
class ObjectiveRewardItem;
class TrialsCostButton;
class TrialsDifficultySelector;

// A new campaign: its difficulty, who may join, and how it is paid.
class TrialsCreateDialog : public FramedDialog
{
public:
    explicit TrialsCreateDialog(engine::Drawable* parentClip);
    void Show(UserTrialsHandler& trials);
    // Set it after Show. The cost is of the difficulty, or none where nothing has to be paid; nothing is paid here.
    Callback<void(TrialsCampaignDef&, Cost*, bool autoStart)> OnStart;

    // Each button has its own gamepad button; the stick chooses the difficulty.
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowDifficulty(TrialsDifficultyDef& difficulty);
    void ShowRewards(const TrialsDifficultyDef& difficulty);
    void ShowPrices(TrialsDifficultyDef& difficulty);
    void Layout();
    void ClickPrice(std::size_t index);
    void Start(Cost* cost);

    Ref<engine::Drawable> explanation;
    Ref<engine::Drawable> difficultyHeading;
    Ref<engine::Drawable> difficultyBox;
    Ref<TrialsDifficultySelector> selector;
    Ref<engine::Drawable> difficultyName;
    Ref<engine::Drawable> health;
    Ref<engine::Drawable> rewardsHeading;
    Ref<engine::Drawable> rewardsBox;
    std::vector<Ref<ObjectiveRewardItem>> rewards;
    Ref<TitledCheckbox> autoStart;
    Ref<TitledCheckbox> isPrivate;
    Ref<engine::Drawable> privateNote;
    std::vector<Ref<TrialsCostButton>> prices;
    Ref<engine::DrawableButton> freeButton;
    Ref<engine::Drawable> note;
    std::array<Ref<LegendaryNumberDisplay>, 2> vials;
    UserTrialsHandler* handler = nullptr;
    Ref<TrialsCampaignDef> campaign;
};

}
