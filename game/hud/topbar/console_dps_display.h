#pragma once

#include "game/hud/topbar/dps_display.h"
#include "game/user/forward.h"

namespace game
{

// On consoles: a column for each of gold, damage, and the favor that a reset would bring.
class ConsoleDpsDisplay : public DpsDisplay
{
public:
    explicit ConsoleDpsDisplay(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height) override;
    void UpdateDisplay(ActiveCampaignData*) override;
    Vector2 GoldIconPosition() const override;

protected:
    void ShowChosenFigures() override;

private:
    void ShowFavor();
    void SetFonts();

    Ref<engine::Drawable> goldIcon, dpsIcon, favorIcon;
    Ref<engine::Drawable> goldTitle, dpsTitle, averageTitle, favorTitle;
    Ref<engine::Drawable> favorText, favorGain;
    std::string titleFont = "Zhavarr14";
};

}
