#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The row of buttons above the right end of the bottom bar: inventory, and what the account has of familiars, parties,
// music and seasons. New players don't see it.
//
// Its sources are split: inventory_button.cpp and inventory_button_parties.cpp (marks of parties in the background).
class InventoryButton : public engine::Drawable
{
public:
    explicit InventoryButton(OstvarsGameController* controller = nullptr);
    void Init();
    void Layout(std::int32_t, std::int32_t) { Arrange(); } // it has one size only

    void ShowFamiliarButton() { ShowButton(Familiars, true); }
    void ShowSeasonButton();
    void HideSeasonButton();
    void RefreshSeasonButtonGraphic();
    // Stays until the pointer enters a button of the row, or the quest log.
    void ShowInfoNotification(std::string_view, engine::DrawableButton& above);
    void HideInfoNotification();
    // Meanwhile the row lies above its neighbours. Call it after another one was added to their layer.
    void KeepInfoNotificationReadable();
    engine::DrawableButton& InvButton() const { return *buttons[Inventory]; }
    engine::DrawableButton& FamiliarButton() const { return *buttons[Familiars]; }
    engine::DrawableButton& SeasonsButton();
    FamiliarSlot* HideFamiliarSlot() const { return hideSlot; } // none until Init
    float BackgroundWidth() const;

private:
    enum Place { Inventory, Familiars, Parties, Jukebox, Season, PlaceCount };

    void ShowButton(Place, bool);
    void Arrange();
    void HideForNewPlayer();
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void RevealToPlayer();
    void FamiliarUnlocked();

    void Clicked(Place);
    void MouseEntered(engine::Drawable& background);
    void MouseLeft();
    std::string ToolTipText(Place) const;
    void UpdateFamiliarsCount();
    void FamiliarsPressed();
    void FamiliarsReleased();
    void FamiliarsDragged(Vector2);

    void AddPartyMarks();
    void CheckCompletedParties();
    void PartyFinishedProgress(std::int32_t partyID);
    void PartyLoaded(std::int32_t partyID);
    void PartyStarted(std::int32_t partyID);
    void SwitchingToParty(UserInstanceData&);
    void TargetAreaLimitChanged(std::int32_t partyID, std::int32_t from, std::int32_t to);
    void PartyResetting(std::int32_t partyID);
    void UpdatePartyMarks();
    void PlacePartyMarks();
    void BounceMarks(float from, float to);
    std::string PartyAlertText() const;

    OstvarsGameController* controller;
    Ref<BottomBarTopPiece> background;
    std::array<Ref<engine::DrawableButton>, PlaceCount> buttons; // in the tree while they are shown
    std::array<Ref<engine::UniformScaledGraphic>, PlaceCount> icons;
    Ref<engine::Drawable> unassignedCount; // a red badge
    Ref<engine::Drawable> unassignedCountText;
    Ref<FamiliarSlot> hideSlot; // takes familiars off their places
    Vector2 dragStart;
    bool listens = false;
    Ref<ColoredGameToolTip> hoverToolTip;
    ToolTipData hoverToolTipData;
    Ref<ColoredGameToolTip> infoToolTip;
    ToolTipData infoToolTipData;
    std::optional<std::int32_t> usualIndex; // in its layer, while the row is raised

    Set<std::int32_t> stalledParties;
    Set<std::int32_t> completeParties;
    Ref<engine::Drawable> partyMarks;
    Ref<engine::Drawable> stalledMark;
    Ref<engine::Drawable> completeMark;
    engine::SimpleTween bounce;
    float marksY = 0;
};

}
