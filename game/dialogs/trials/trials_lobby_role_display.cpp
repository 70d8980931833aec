/*
 * Shows one trial as a row with its player, hero and reward, or with a button to choose it while
 * it is free. Init reads the state from the campaign and Layout places what Init has made visible.
 * A click on the button may first ask a guest how he wants to pay and then reports the role
 * through OnChoose, whose receiver goes on to pick the hero.
 */
#include "game/dialogs/trials/trials_lobby_role_display.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t chooseWidth = 92, chooseHeight = 32;
// The size on screen. The button is created at twice this size, 42, and scaled by half, so Layout
// has to reckon with 21.
constexpr float unchooseSize = 21;

}

TrialsLobbyRoleDisplay::TrialsLobbyRoleDisplay()
    : chooseButton(engine::AddButton(
          *this, "Button_SimpleGreen", game::Text("choose"_sym, "Choose"), {chooseWidth, chooseHeight})),
      rewardGround(engine::AddPanel(*this, "circle_32")),
      reward(engine::AddIcon(*this, "", {})),
      unchooseButton(engine::AddButton(*this, "UI_CloseButton", "", {2 * unchooseSize, 2 * unchooseSize}))
{
    if (engine::IsConsole())
        unchooseButton->SetConsoleButton(engine::GamepadButton::RightBump);
    rewardGround->SetNineRect(CenterNineRect);
    rewardGround->SetTint(Color::FromHex(0x241A38));
    chooseButton->OnClick = Bind<&TrialsLobbyRoleDisplay::ChooseClicked>(this);
    unchooseButton->SetScale(0.5f); // stretched, its cross would suffer
    unchooseButton->OnClick = Bind<&TrialsLobbyRoleDisplay::UnchooseClicked>(this);
}

// Can be called again for each refresh. A role has a player before it necessarily has a hero, so
// the two are tested separately.
void TrialsLobbyRoleDisplay::Init(TrialsCampaignDef& of, TrialsRoleDef& shown)
{
    campaign = &of;
    role = &shown;
    const TrialsPlayerDef* const player = campaign->GetRolePlayer(shown);
    const HeroDef* const hero = player ? player->GetHeroDef() : nullptr;
    const bool isOwn = player && player->IsActivePlayer();
    // The role has to be free, and the player must not have chosen another one yet.
    const bool canChoose = !player && campaign->ActivePlayer && !campaign->ActivePlayer->Chosen();
    engine::ChangeText(*title, shown.Name);
    TrialsLook::ShowPlayerName(*second, player ? player->Name() : game::Text("none"_sym, "None"));
    engine::ChangeText(*third, hero ? hero->Name() : game::Text("none"_sym, "None"));
    second->SetTint(player ? TrialsLook::Pale : TrialsLook::Grey);
    third->SetTint(hero ? TrialsLook::Honey : TrialsLook::Grey);
    ShowPictures(&shown, hero);
    SetLook(isOwn ? Look::Own : player ? Look::Taken : Look::Free);
    unchooseButton->SetVisible(isOwn);
    chooseButton->SetVisible(canChoose);
    chooseButton->SetEnabled(canChoose); // a gamepad may still have it selected
    // For a free role both lines are hidden, which makes room for the choose button under the
    // title.
    second->SetVisible(player);
    third->SetVisible(player);
    // Only the first reward is pictured; without rewards the circle behind it disappears too.
    const std::vector<Ref<AdventureRewardData>>& rewards = campaign->Handler->GetRoleRewards(shown);
    reward->SetVisible(!rewards.empty());
    rewardGround->SetVisible(!rewards.empty());
    if (!rewards.empty())
        reward->SetGraphicByID(rewards.front()->GraphicID);
    // The choose button may have appeared or gone, which moves the title. Before the first Layout
    // there is no size yet, so nothing is placed.
    if (size.x > 0)
        Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void TrialsLobbyRoleDisplay::Layout(std::int32_t width, std::int32_t height)
{
    // The base class goes first, because the title it has placed is moved again below if the
    // choose button is visible.
    TrialsSeatRow::Layout(width, height);
    if (chooseButton->Visible()) {
        // In a row 77 high the column begins at 38 - 26 - 4 = 8 with the gap of 8, and at 38 - 26
        // - 1 = 11 with the gap of 2. Half the gap is taken off so that the pair stays centred
        // around the same height.
        const std::int32_t gap = engine::IsConsole() ? 8 : 2; // the selection's ring must not touch the title
        engine::Column(float(gap), {title, chooseButton})
            .PlaceAt({title->X(), std::floor(size.y / 2) - 26 - float(gap / 2)});
    }
    constexpr float edge = 10, inset = 6;
    // A row 77 high gives a circle of 53 with 12 above and below, and within it a picture of 53 -
    // 12 = 41.
    const float side = size.y - 24;
    rewardGround->SetPosition({size.x - edge - side, 12});
    rewardGround->SetWidth(side);
    rewardGround->SetHeight(side);
    reward->SetSize(side - 2 * inset, side - 2 * inset);
    reward->SetPosition(rewardGround->Position() + Vector2{inset, inset});
    unchooseButton->SetPosition({size.x - unchooseSize - 4, 4});
}

// The host has paid already. A guest says which vials he gives, and pays when he has a hero.
void TrialsLobbyRoleDisplay::ChooseClicked()
{
    TrialsDifficultyDef* const difficulty = campaign->DifficultyDef();
    const bool isHost = campaign->ActivePlayer && campaign->ActivePlayer->IsHostPlayer();
    // The cost dialog is skipped for the host, if there is nothing to select from, or while the
    // revamp setting is off.
    if (isHost || !difficulty || difficulty->CostOptions.empty() || !GameSettings::Instance().TrialsRevampEnabled) {
        OnChoose(*role);
        return;
    }
    GameDialogs::Instance().ShowTrialsCostSelectDialog(*difficulty,
        game::Text("trials_participant_vial_fee_prompt"_sym,
            "The starting fee for Trials campaigns is split between all participants. Please choose a Vial type to "
            "contribute. Vials will not be deducted until the campaign begins."),
        Bind(this, [this, chosen = role](Cost& cost) {
            // Despite its name this holds a pointer to the chosen cost. It is stored before
            // OnChoose, because the lobby passes it on when the hero is picked. The role was
            // captured at the click, as Init may have changed the member since.
            campaign->Handler->IsJoinCostSelected = &cost;
            OnChoose(*chosen);
        }));
}

}
