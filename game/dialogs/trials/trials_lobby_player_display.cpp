/*
 * Draws one seat of the lobby with its name, a mark for the leader or for readiness, and a button
 * to kick. Init takes over a player and sets what is visible, and Layout places the parts. A click
 * on the button asks first and then reports the player through OnKick.
 */
#include "game/dialogs/trials/trials_lobby_player_display.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

TrialsLobbyPlayerDisplay::TrialsLobbyPlayerDisplay()
    : frame(engine::AddPanel(*this, "Trials_Box")),
      leaderIcon(engine::AddIcon(*this, "Icon_TrialsofMountZhavarr_PartyLeader", {})),
      readyIcon(engine::AddIcon(*this, "Icon_QuestCompleteArrow", {})),
      name(engine::AddLabel(*this, "", "Verdana12")),
      kickButton(engine::AddButton(*this, "empty", "", {}))
{
    kickButton->SetIcon("Icon_TrialsofMountZhavarr_Boot", 0);
    kickButton->OnClick = Bind<&TrialsLobbyPlayerDisplay::AskToKick>(this);
}

void TrialsLobbyPlayerDisplay::Init(TrialsPlayerDef& shown)
{
    player = &shown;
    const TrialsPlayerDef* const user = shown.Campaign->ActivePlayer;
    leaderIcon->SetVisible(shown.IsHostPlayer());
    // Never shown together with the leader's icon, as Layout puts both in the same place.
    readyIcon->SetVisible(!shown.IsHostPlayer() && shown.Chosen());
    TrialsLook::ShowPlayerName(*name, shown.Open() ? game::Text("trials_open_lobby_slot"_sym, "Open") : shown.Name());
    name->SetTint(shown.Open() ? TrialsLook::Grey : Color::White);
    // Only the host gets the button, and not for his own seat or an open one. Without an active
    // player nobody does.
    kickButton->SetVisible(user && user->IsHostPlayer() && !shown.IsActivePlayer() && !shown.Open());
}

void TrialsLobbyPlayerDisplay::Layout(std::int32_t width, std::int32_t height)
{
    // A seat 174 by 25 gives icons of 19 with 3 above and below, a name from x = 33 and the kick
    // button at 174 - 19 - 5 = 150.
    const float wide = float(width), high = float(height), side = high - 6;
    frame->SetWidth(wide);
    frame->SetHeight(high);
    for (const Ref<engine::UniformScaledGraphic>& icon : {leaderIcon, readyIcon}) {
        icon->SetSize(side, side);
        icon->SetPosition({5, 3});
    }
    name->SetPosition({high + 8, std::floor((high - name->TextHeight()) / 2)});
    kickButton->SetDimensions(std::int32_t(side), std::int32_t(side));
    kickButton->SetPosition({wide - side - 5, 3});
}

void TrialsLobbyPlayerDisplay::AskToKick()
{
    GameDialogs::Instance().Ask(game::Text("trials_campaign_lobby_kick_confirm"_sym,
                                    "Are you sure you want to kick $value?", {{"$value", player->Name()}}),
        Bind(this, [this, asked = player, name = player->Name()] {
            if (asked->Name() == name) // the seat may have another player by now
                OnKick(*asked);
        }));
}

}
