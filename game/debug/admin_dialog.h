#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class ScreenFacts;

// The administrators' switches for the running game. It acts on the party on the screen, and opens the developers'
// other tools. Switches last until the game ends.
//
// Its sources are split: admin_dialog.cpp (what it shows) and admin_dialog_actions.cpp (what its buttons do).
class AdminDialog : public FramedDialog
{
public:
    explicit AdminDialog(engine::Drawable* parentClip);
    void Show();
    void Hide(bool instant = false) override;

private:
    struct Tool {
        std::string_view label;
        void (*use)(AdminDialog&, engine::DrawableButton&); // none: nothing to do yet
    };
    static std::span<const Tool> Tools();

    Ref<Slider> AddAmount(
        const Ref<engine::DrawableButton>&, std::int32_t value, std::int32_t max, Callback<void(std::int32_t)> changed);
    void GoldSliderChanged(std::int32_t power);
    void AreaSliderChanged(std::int32_t areas);
    void ShowFigures();
    void CountNodes();
    ActiveCampaignData& Campaign() const;

    // admin_dialog_actions.cpp
    void GoldClicked();
    void AreaClicked();
    void SetAreaClicked();
    void OpenAreas(std::int32_t upTo);
    void LevelClicked();
    void EnableGamepad();
    void ToggleUI();
    void ActiveBRollMode();
    void ToggleBackgroundData();
    void RefreshBackgroundData();
    void ShowHeroLoot();

    std::vector<Ref<engine::DrawableButton>> buttons; // one for each tool
    Ref<engine::DrawableButton> goldButton;
    Ref<engine::DrawableButton> areaButton;
    Ref<engine::TextField> heroID;
    Ref<engine::Drawable> idleGold;
    Ref<engine::Drawable> monsterHealth;
    Ref<engine::Drawable> nodeCounts;

    const Ref<ScreenFacts> screenFacts;
    OstvarsGameController* controller = nullptr;
    bool pausesTutorial = false;
    Quad goldToAdd;
    std::int32_t areasToAdd = 0;
    bool dropsStreamOn = false;
    bool bloomed = false;
    Ref<engine::Drawable> backgroundData; // on the battle screen
    Ref<engine::Drawable> backgroundDataPanel;
    Ref<engine::Drawable> backgroundDataText;
    Weak<OstvarsGameController> backgroundDataOf; // while that is shown
};

}
