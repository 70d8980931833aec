#pragma once

#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/automation/geared_box.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class TikkorCoreChoice;

// The automation core of a party, and how far it has learnt. A click offers the account's other cores. The box assigns
// none itself: it tells its owner.
class TikkorCoreSelectBox : public GearedBox, public engine::IGamepadElementOwner
{
public:
    TikkorCoreSelectBox();
    base::Object& AsObject() override { return *this; }
    void Init(UserInstanceData& party);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void UpdateCoreID(std::int32_t coreID); // 0 and less: the party has none
    std::int32_t CoreID() const { return currentCoreID; }
    virtual void SwapClick(); // opens the choices
    void SwapEnd();
    bool IsShowingChoices() const { return !choices.empty(); }

    Callback<void(std::int32_t partyID, std::int32_t coreID)> OnCoreSwapped; // party -1: the core is taken away
    Callback<void()> OnSelect; // the core's grid was opened
    Callback<void()> OnChoicesChanged; // the choices opened or closed

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    engine::GamepadElements GetAllGamepadElements() const override; // the choices
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

protected:
    static std::vector<TikkorCoreDef*> OwnedCores();
    void ShowChoices(std::span<TikkorCoreDef* const> cores, bool below); // null: none
    virtual void OpenGrid(); // by the gamepad
    void Clicked() override { SwapClick(); }
    void Entered() override;
    void Left() override;

    std::int32_t currentCoreID = 0;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::UniformScaledGraphic> swapSign;
    Ref<engine::Drawable> noCore;
    Ref<engine::ProgressBar> levelBar;
    HoverTip tip;

private:
    void ShowLevel();
    void ExperienceGained(std::int32_t coreID);
    void Choose(TikkorCoreDef* core);
    void Assign(std::int32_t partyID, std::int32_t coreID);
    void PressedAnywhere(Vector2 at);

    UserInstanceData* party = nullptr;
    std::vector<Ref<TikkorCoreChoice>> choices; // while they are shown
};

}
