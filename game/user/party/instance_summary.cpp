/*
 * Fills a summary either from a party's JSON entry or from a running party. The JSON path turns
 * ids into definitions through the game data and the account, while the running path asks the
 * party, its campaign and its handlers directly. Both call SetAreaGoal once adventure, patron and
 * tier are set, since the goal depends on all three. The compressed offline log and
 * HighestBaseDamageDealtHeroID are filled for a running party alone.
 */
#include "game/user/party/instance_summary.h"

#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

InstanceSummary::InstanceSummary(const Json& details)
{
    // Anything but a dictionary leaves Loaded false and every member at its default, so callers
    // check Loaded before they trust an Area of 0.
    if (!details.AsDictionary())
        return;
    Loaded = true;
    // An entry without an area counts as area 1, not as the member's default of 0.
    Area = SafeRead::Int(details, "current_area"_sym, 1);
    Gold = SafeRead::Quad(details, "gold"_sym);
    if (const std::int32_t id = SafeRead::Int(details, "current_adventure_id"_sym, -1); id != -1)
        Adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id);
    if (details.Has("formation"_sym))
        Formation = SafeRead::ListInt(details, "formation"_sym);
    // Both 0 and the fallback of -1 mean no patron here, unlike the adventure id above, where just
    // -1 does.
    if (const std::int32_t id = SafeRead::Int(details, "current_patron_id"_sym, -1); id > 0) {
        ActivePatron = UserData::Instance().PatronHandler().GetPatronByID(id);
        // No tier is read from the entry, so a patron counts as tier 1; without one the tier stays
        // 0.
        ActivePatronTier = 1;
    }
    ResetArea = SafeRead::Int(details, "multi_reset_area"_sym);
    ResetCountWelcomeBack = SafeRead::Int(details, "multi_reset_count"_sym);
    ResetsSinceLastManual = SafeRead::Int(details["auto_reset_stats"_sym], "resets_since_last_manual"_sym);
    // Must follow the adventure and patron lookups, as it uses both results.
    if (Adventure)
        Rules = Adventure->GetGameRules(ActivePatron, 0);
    SetAreaGoal();
    FormationCampaignID = SafeRead::Int(details, "formation_saves_v2_campaign_id"_sym, -1);
    HighestBaseDamageHeroID = SafeRead::Int(details["stats"_sym], "this_reset_highest_base_damage_dealt_hero_id"_sym);
}

InstanceSummary::InstanceSummary(QuellaneGameInstance& party) : Loaded(true)
{
    ActiveCampaignData& campaign = party.GetActiveCampaignData();
    Area = campaign.CurrentAreaID();
    Gold = campaign.Gold();
    Adventure = campaign.GetAdventureDef();
    Rules = campaign.CurrentRules();
    // Without a controller there is no formation to walk, and the list stays empty.
    if (party.Controller())
        for (const FormationSlot* const slot : party.Controller()->GetFormation().Slots()) {
            const Hero* const hero = slot->GetHero();
            // Every slot adds one entry, so positions match the slots: hero 7, an empty slot and
            // an escort give 7, -1, -1.
            Formation.push_back(hero && !hero->IsEscort() ? hero->Def().ID : -1);
        }
    ActivePatron = party.PatronHandler().ActivePatron();
    ActivePatronTier = party.PatronHandler().ActiveTier();
    ResetsSinceLastManual = party.ResetsSinceLastManual;
    FormationCampaignID = party.FormationSaveHandler().FormationCampaignID();
    const TikkorCoreData* const core
        = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(party.GameInstanceId());
    // A negative target becomes 0, which ResetArea defines as none.
    if (core)
        ResetArea = std::max(core->TargetArea(), 0);
    if (const OfflineProgressHandlerV2* const offline = party.OfflineHandler()) {
        ResetCountWelcomeBack = offline->NumResets();
        LastOfflineLog = offline->GetCompressedLog();
    }
    SetAreaGoal();
    HighestBaseDamageHeroID = party.StatHandler().ThisResetHighestBaseDamageDealtHeroID;
    HighestBaseDamageDealtHeroID = party.StatHandler().GetHighestBaseDamageValdrunThisReset();
}

void InstanceSummary::SetAreaGoal()
{
    const std::int32_t goal = Adventure ? Adventure->GetAreaGoal(ActivePatron, ActivePatronTier) : 0;
    // Without an adventure or a positive goal the text stays empty. With the wording given here, a
    // goal of 50 reads "Complete Area 50".
    if (goal > 0)
        AreaGoalText
            = engine::Utils::Replace(Text("complete_area"_sym, "Complete Area $areaNumber"), "$areaNumber", goal);
}

}
