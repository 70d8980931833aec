#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class IGamepadElement;
class TextField;
struct ConsoleButtonData;
class UniformScaledGraphic;
}

namespace game
{

class FormationSavePreviewPortrait;
class TikkorAutomationDisplayBox;
class TikkorCoreSelectBox;
struct InstanceSummary;

// The card of a party: its name, where it is, who stands in its formation, and its automation core. The last card of a
// row offers another party instead.
//
// Its sources are split: instance_preview_item.cpp (what it shows) and instance_preview_item_actions.cpp (new name,
// reset by hand, dialogs).
class InstancePreviewItem : public engine::Drawable
{
public:
    static constexpr std::int32_t ItemWidth = 300, ItemHeight = 520;

    InstancePreviewItem();
    void Init(UserInstanceData& shown);
    // Without an adventure, or with a message, it can't be had now.
    void InitUnlock(const AdventureDef* next, std::string_view message);
    void Rename(); // by typing
    void EndTyping(); // of the party's name
    void Clear();
    void Update(float elapsed); // each pass while it is shown
    void UpdateContent();
    UserInstanceData* Party() const { return party; } // null: the offer
    bool ShowsCurrentParty() const;
    void SelectionChanged(const engine::IGamepadElement* to);
    // Prompts for the gamepad's actions on the selected part of the card. None for parts that have their own.
    std::vector<engine::ConsoleButtonData> PromptsFor(const engine::IGamepadElement* selected) const;

    Callback<void(UserInstanceData&)> OnSwitchClicked;
    Callback<void()> OnUnlockClicked;
    Callback<void(std::int32_t partyID, std::int32_t coreID)> OnCoreSwapped; // as TikkorCoreSelectBox tells it
    Callback<void()> OnGridOpened; // in place of the dialog

private:
    enum class ResetState { No, Yes, CatchingUp, NotEnoughCurrency, InCall };

    void ShowOffer(bool isOffer);
    void Refresh(); // once a second
    void ShowAdventure(const InstanceSummary& summary);
    void ShowFormation(const InstanceSummary& summary);
    void ShowCore();
    void PlaceButtons();
    void ShowProgress();
    std::string ProgressText(bool goesOn) const;

    void Renamed();
    ResetState FindResetState(const InstanceSummary& summary) const;
    void ShowResetButton(const InstanceSummary& summary);
    void AskToReset();
    void Reset();
    void MainClicked();
    void OpenGrid();
    void OpenSettings();
    void AddDebugTools(); // for developers
    void ShowDebugText() const;

    UserInstanceData* party = nullptr; // none: the offer
    float sinceRefresh = 0;

    Ref<engine::Drawable> card;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> line;
    Ref<engine::DrawableButton> renameButton;
    Ref<engine::TextField> nameField; // while the player types

    Ref<engine::Drawable> adventurePart; // hidden while the party has none
    Ref<engine::Drawable> campaign;
    Ref<engine::Drawable> adventure;
    Ref<engine::Drawable> goal;
    Ref<engine::Drawable> areaShield;
    Ref<engine::Drawable> area;
    Ref<engine::Drawable> autoProgress;
    HoverTip progressTip;
    Ref<engine::Drawable> patronRing;
    Ref<engine::UniformScaledGraphic> patronMask;
    Ref<engine::UniformScaledGraphic> patron;
    Ref<FormationSavePreviewPortrait> formation;
    std::vector<std::int32_t> shownFormation;
    FormationDef* shownPlaces = nullptr;
    Ref<engine::Drawable> calculating;
    Ref<engine::Drawable> atWorldMap;

    Ref<TikkorCoreSelectBox> coreBox;
    Ref<TikkorAutomationDisplayBox> automationBox;
    Ref<engine::DrawableButton> viewCoreButton;
    Ref<engine::DrawableButton> automationButton;

    Ref<engine::Drawable> resetsDone;
    Ref<engine::Drawable> currentParty;
    Ref<engine::DrawableButton> mainButton; // switches to the party, or begins what brings another one
    Ref<engine::DrawableButton> resetButton;
    HoverTip resetTip;
    engine::SimpleTimer tipEnds;

    Ref<engine::Drawable> offerPart;
    Ref<engine::Drawable> offer;
    Ref<engine::Drawable> requirements;

    Ref<engine::Drawable> debugTools; // only for developers
    Ref<engine::Drawable> debugText; // only for developers
    Ref<engine::DrawableButton> catchUpButton; // only for developers
};

}
