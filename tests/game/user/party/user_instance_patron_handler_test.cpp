/*
 * Checks how a party chooses its patron and how patrons' perks become effects on that party. The
 * account knows which patrons are unlocked and the level of each perk; the party's handler takes
 * the chosen ID from its details and turns perks into effects in the active campaign. A changed
 * perk level has to be reported to the handler, which then replaces the effect.
 */
#include "game/user/party/user_instance_patron_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

TEST_F(BattleParty, PatronsPerksHelpTheirParties)
{
    Define(R"({"patron_defines": [{"id": 1, "name": "Blot"}, {"id": 2, "name": "Ink"}, {"id": 3, "name": "Dot"}],
        "patron_perk_defines": [
            {"id": 11, "patron_id": 1, "type": 2, "levels": 5, "effects": [
                {"effect_string": "global_dps_multiplier_mult,$replace", "base_value": 5, "per_level": 10}]},
            {"id": 12, "patron_id": 2, "type": 1, "levels": 5, "effects": [
                {"effect_string": "hero_dps_multiplier_mult,$replace", "per_level": 10}]}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserPatronHandler& account = UserData::Instance().PatronHandler();
    account.ReadData(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1}, {"patron_id": 2, "unlocked": 1}],
        "patron_perks": [{"patron_perk_id": 11, "level": 2}, {"patron_perk_id": 12, "level": 1}]})"));
    UserInstancePatronHandler& party = Party().PatronHandler();
    const auto choose = [&party](std::int32_t id) {
        Json details;
        details.Set("current_patron_id"_sym, id);
        party.ReadData(details);
    };
    choose(1);
    EXPECT_EQ(party.ActivePatronID(), 1);
    choose(3);
    EXPECT_EQ(party.ActivePatronID(), 1) << "the third one isn't unlocked";
    // The active patron 1 is left out, and so is 3, who is still locked.
    EXPECT_EQ(party.InactivePatrons(), std::vector{account.GetPatronByID(2)});

    // Sums the effects placed directly on the campaign, without those of its parents, so a
    // leftover effect would raise the total.
    const auto amount = [this](Symbol key) {
        Quad sum;
        for (EffectKey* const effect :
            Party().GetActiveCampaignData().EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents))
            sum += effect->GetDefaultComputedAmount();
        return sum;
    };
    PatronPerkDef& global = *account.GetPatronPerks(1)[0];
    PatronPerkDef& local = *account.GetPatronPerks(2)[0];
    // The base value is 5 with 10 for each level, so level 2 gives 5 + 2 * 10 = 25 and level 3
    // below gives 35. The other perk adds nothing, since its patron isn't the party's.
    party.ApplyPerk(global);
    party.ApplyPerk(local);
    EXPECT_EQ(amount("global_dps_multiplier_mult"_sym), 25);
    EXPECT_EQ(amount("hero_dps_multiplier_mult"_sym), 0);
    global.Level = 3;
    party.PerkLevelChanged(global);
    EXPECT_EQ(amount("global_dps_multiplier_mult"_sym), 35);
    global.Level = 0;
    // At level 0 the effect is removed whole: the base value of 5 doesn't remain.
    party.PerkLevelChanged(global);
    EXPECT_EQ(amount("global_dps_multiplier_mult"_sym), 0) << "all levels were given back";
    // ID 0 means no patron, and unlike a locked one it is accepted.
    choose(0);
    EXPECT_FALSE(party.HasPatronActive());
}
