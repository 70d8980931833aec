#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

class DPSDetailsPanel;

// The party's gold and damage per second.
class DpsDisplay : public engine::Drawable
{
public:
    explicit DpsDisplay(OstvarsGameController&);
    void Init(ActiveCampaignData&); // at the start of each run
    virtual void Layout(std::int32_t width, std::int32_t height);

    virtual void UpdateDisplay(ActiveCampaignData*); // everything; none: of the last one
    void SetGold(Quad);
    void SetGoldFind(Quad multiplier);
    void SetDPS(Quad, bool animate); // the large number: static or modified damage
    void SetAverageDPS(std::optional<Quad>); // none: not measured yet

    virtual Vector2 GoldIconPosition() const; // on the screen, where drops fly
    engine::Drawable* GetDPSText() const;
    engine::Drawable* GetClickDamageText() const { return nullptr; }

protected:
    virtual void ShowChosenFigures(); // follows the player's options
    void ChangeText(engine::Drawable& label, std::string_view text, std::string_view font);
    void ChangeFigure(engine::Drawable& label, std::string_view text, std::string_view font);

    OstvarsGameController& controller;
    Ref<engine::Drawable> goldBanner, dpsBanner;
    Ref<engine::Drawable> goldText, goldFindText;
    Ref<CountingText> mainDPSText;
    Ref<engine::Drawable> averageDPSText;
    Ref<engine::Drawable> staticCaption, averageCaption;
    std::string numberFont, averageFont, captionFont;
    std::string narrowFont = "Zhavarr14"; // of numbers that are too wide, like 3.63e107
    std::string_view goldFindGap = " ";
    std::int32_t width = 0;
    std::int32_t height = 0;

private:
    void ShowGoldFind(std::string_view text);
    void SetFonts(float room);
    float ColumnHeight() const;
    void ShowAdventureGold();
    void PlaceAdventureGold();
    void DisplayStyleChanged();
    void NotationChanged();
    void Counting(bool);
    void ShowDetails();

    Ref<engine::Drawable> adventureGold; // on the banner, where the adventure has a gold of its own
    Ref<engine::Drawable> detailsArrow;
    Ref<engine::Drawable> detailsArea; // opens the panel
    Ref<DPSDetailsPanel> details; // damage of each hero
    ActiveCampaignData* campaign = nullptr; // shown last
    bool goldFindFits = false; // into the present width, with these fonts
};

}
