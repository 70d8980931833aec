/*
 * Declares the lobby panel, which displays the handler's active campaign and reports through three
 * callbacks when the player should go elsewhere. Its owner sets these callbacks; the private
 * methods are bound to the buttons, rows and seats.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/trials/trials_dialog_panel.h"
#include "game/names.h"

namespace game
{

class TrialsDetails;
class TrialsLobbyPlayerDisplay;
class TrialsLobbyRoleDisplay;

// A campaign before it starts: everybody takes a trial and lends a hero.
class TrialsLobbyPanel : public TrialsDialogPanel
{
public:
    TrialsLobbyPanel();
    // Called after the player has left, or if leaving failed but the campaign is gone.
    Callback<void()> OnBack;
    Callback<void()> OnStart; // the campaign runs
    // Called when the player closes the message that there is no campaign.
    Callback<void()> OnNoCampaign;

    void Show() override;
    void Refreshed() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    std::string Title() const override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowDetails(const TrialsCampaignDef& campaign);
    void ShowBonuses(const TrialsCampaignDef& campaign);
    void ShowStart(const TrialsCampaignDef& campaign);

    void ChooseHero(TrialsRoleDef& role);
    void Lend(TrialsRoleDef&, Hero&);
    std::vector<Hero*> FreeHeroes(const TrialsCampaignDef& campaign) const;
    void GiveRoleBack();
    // Common end of the calls for picking, giving back and kicking, and of failed attempts to
    // leave or start.
    void Answered(bool success);
    void Kick(TrialsPlayerDef& player);
    void AskToLeave();
    void Leave();
    void AskToStart();
    void Start();

    Ref<engine::DrawableButton> backButton;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> subTitle;
    Ref<engine::Drawable> rolesHeading;
    Ref<engine::Drawable> skinHint;
    // In the order of the handler's roles; grows in Show.
    std::vector<Ref<TrialsLobbyRoleDisplay>> roles;
    Ref<engine::Drawable> partyHeading;
    // In the order of the campaign's players, also filled by Show.
    std::vector<Ref<TrialsLobbyPlayerDisplay>> seats;
    Ref<engine::Drawable> detailsHeading;
    // Layout derives the places of the heading and the details from this frame.
    Ref<engine::Drawable> detailsFrame;
    Ref<TrialsDetails> details;
    Ref<engine::Drawable> bonusesHeading;
    Ref<engine::Drawable> bonuses;
    Ref<engine::DrawableButton> startButton;
    Ref<engine::Drawable> startText;
    bool isBusy = false; // a call is on its way that must not be sent twice
};

}
