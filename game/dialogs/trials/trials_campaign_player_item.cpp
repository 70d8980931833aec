/*
 * Fills a seat's three lines, pictures and look from a player who may be missing. Texts and
 * pictures are set before PlaceLines arranges the lines.
 */
#include "game/dialogs/trials/trials_campaign_player_item.h"

#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

void TrialsCampaignPlayerItem::Init(const TrialsPlayerDef* player)
{
    const TrialsRoleDef* const role = player ? player->RoleDef : nullptr;
    const HeroDef* const hero = player ? player->GetHeroDef() : nullptr;
    // A seat can exist and still be open. It then shows no player's name, but a trial or hero
    // already set for it still appears, since those two do not depend on this flag.
    const bool isTaken = player && !player->Open();
    TrialsLook::ShowPlayerName(
        *title, isTaken ? player->Name() : game::Text("trials_join_campaign_open_slot"_sym, "Open slot"));
    engine::ChangeText(
        *second, role ? role->Name : game::Text("trials_join_campaign_trial_not_chosen"_sym, "Trial not chosen"));
    engine::ChangeText(
        *third, hero ? hero->Name() : game::Text("trials_join_campaign_valdrun_not_chosen"_sym, "Valdrun not chosen"));
    ShowPictures(role, hero);
    SetLook(isTaken ? Look::Taken : Look::Free);
    PlaceLines();
}

}
