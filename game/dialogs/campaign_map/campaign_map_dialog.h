#pragma once

#include "engine/core/simple_tween.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/progress/reset_details_data.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class LocationAdventuresDialog;
class MapTutorial;
class PatronSelectDisplay;

// The choice of the party's next adventure: a campaign, one of its maps, a place on it, an adventure there. It fills
// the screen, and closes when the adventure begins.
//
// When it has opened and the server has told the campaigns, it shows what the last reset has unlocked; the player waits
// as long.
//
// Its sources are split: campaign_map_dialog.cpp (opening, maps, ending), _layout (the place of all, the keyboard),
// _console (the same for consoles, the gamepad) and _tutorial.
class CampaignMapDialog : public engine::Dialog
{
public:
    using Campaigns = std::vector<Ref<CampaignDef>>;

    explicit CampaignMapDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, UserInstanceObjectiveHandler& objectives, Callback<void()> onClose,
        bool allowClose, bool showTimeGate);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void FinishHide() override;
    void Update(float elapsed) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;

    // The first map with adventures, unless one is given.
    void ShowCampaignMap(CampaignDef&, const MapDef* = nullptr);
    void SelectOnGamepad(LocationIndicator& place);
    void LockGamepad(bool to); // while the map shows something new; its prompts are grey
    void RevealsDone(); // the map has shown everything new
    void NewObjectiveStarted(); // an adventure was chosen: waits for it
    void ShowExtraDialogs(bool showTimeGates, bool showTrials); // also converts a currency that is due
    void ShowMainMenu() const;

    const Campaigns& UserCampaignDefs() const { return campaigns; }
    UserInstanceObjectiveHandler* ObjectiveHandler() const { return objectives; }
    const Callback<void()>& OnClose() const { return onClose; } // the callback given to Show
    bool Waiting() const { return waiting; }
    bool LoadingTimeGate() const { return showTimeGateOnLoad; } // the time gates open as soon as the map has loaded

private:
    using Button = Ref<engine::DrawableButton>;

    // Opening
    void AskForCampaigns();
    void TryAgain();
    void CampaignDetailsLoaded(const Campaigns& loaded, ResetDetailsData* reset);
    void CheckReadyForReveals();
    void DoReveals();
    void ShowParts(bool show);
    std::pair<CampaignDef*, const MapDef*> ChooseMap() const;
    CampaignDef* FindCampaign(std::int32_t id) const;
    AdventureDef* FindAdventure(std::int32_t id) const;
    void LocationsLoaded();
    void CountCompletedAdventures() const;

    // Maps
    const MapDef* FindMap(const CampaignDef&) const;
    void CampaignSelected(CampaignDef&);
    void LeavePatron(const CampaignDef&);
    void SetupAlternateMapBox();
    void SetupQuestLog();
    void SetupPatrons();
    void PatronSelected();
    void ShowAdventuresAtLocation(LocationDef&);

    // Other dialogs
    void ShowTimeGate();
    void ShowTrials();
    void ShowParties();
    void ShowSeasons();
    void ShowCollections();

    // Ending
    bool IsIdle() const { return !waiting; }
    void CloseClicked();
    void GameStarted();
    void SwitchingToParty() { Hide(); }

    // campaign_map_dialog_tutorial.cpp
    MapTutorial& Tutorial();
    void ExplainMap();
    void ExplainCampaign();
    void ExplainAdventures(LocationAdventuresDialog& adventures);
    void AdventuresClosed();
    void TutorialClosed(Symbol step);
    void ShowHold(); // in each pass: what the running step keeps from the player, until its box is closed
    bool MayShow(const CampaignDef& campaign) const;
    bool MayChoosePlace() const;
    bool MayLeaveAdventures() const;
    bool MaySelectAdventure(bool force) const;
    bool MustStart() const;
    bool CloseSpeech();

    // campaign_map_dialog_layout.cpp
    Button AddSideButton(std::string_view name, std::string_view icon);
    void Layout(std::int32_t width, std::int32_t height);
    float ScaleOfOtherMaps() const;
    void LayoutRightSide(const Rect& map);

    // campaign_map_dialog_console.cpp
    struct ConsoleParts;
    void BecomeConsoleMap();
    void ShowConsoleHints();
    void InitConsoleParts();
    void LayoutOnConsole(std::int32_t width, std::int32_t height);
    void LayoutConsoleButtons(const Rect& map, float scale);
    void ButtonPressed(engine::GamepadButton);
    void Blur(bool to);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    std::array<Ref<engine::Drawable>, 2> titleLamps;
    Ref<engine::Drawable> mapFrame;
    Ref<CampaignMapDisplay> mapDisplay;
    Ref<CampaignSelector> selector;
    Ref<DivineCurrencyDisplay> currency;
    std::array<Ref<AlternateMapDisplay>, 2> alternateMaps;
    Button parties;
    Button seasons;
    Button collections;
    Ref<QuestLogDropDown> questLog;
    Ref<PatronSelectDisplay> patrons;
    Ref<engine::Drawable> cover; // over the map, while it loads
    Button close;
    engine::SimpleTween fadeTween;
    Ref<ConsoleParts> console; // only on consoles
    Ref<MapTutorial> tutorial; // made for its first step
    Symbol held; // the step that holds the player, or none

    OstvarsGameController* controller = nullptr;
    QuellaneGameInstance* party = nullptr;
    UserInstanceObjectiveHandler* objectives = nullptr;
    Callback<void()> onClose;
    Campaigns campaigns; // with the account's progress; they own the adventures
    std::optional<ResetDetailsData> resetDetails; // of the last reset
    Ref<CampaignDef> currentCampaign;
    const MapDef* currentMap = nullptr;
    bool campaignsLoaded = false;
    bool finishedSlide = false;
    bool revealsUnlocks = false; // with the next map
    bool waiting = false; // for the map to show what is new, or for an adventure to begin
    bool showTimeGateOnLoad = false;
    bool leavesWithTimeGate = false; // opened from the battle for the time gates alone
    bool showTrialsOnLoad = false;
};

}
