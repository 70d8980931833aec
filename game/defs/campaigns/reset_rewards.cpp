/*
 * Converts a summary of granted rewards into a flat list of AdventureRewardData, one object per
 * thing given, so a kind that holds several IDs yields several objects. Each kind has its own
 * branch, which creates the reward through a common helper and then fills in the fields specific
 * to it. A final pass completes the rewards that ended up without a graphic. The result follows
 * the iteration order of the summary, and kinds without a branch are passed over silently.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"

namespace game
{

// The summary lists what was given by kind: {"chests": {"1": 3}, "red_rubies": 50}.
std::vector<Ref<AdventureRewardData>> AdventureRewardData::ParseRewardsData(const Json& summary)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<Ref<AdventureRewardData>> rewards;
    // The returned reference is to the reward object itself and not to the vector's element, so it
    // stays valid when later rewards make the vector grow.
    const auto add = [&rewards](RewardType type, Quad amount = 0) -> AdventureRewardData& {
        rewards.push_back(New<AdventureRewardData>());
        rewards.back()->Type = type;
        rewards.back()->amount = amount;
        return *rewards.back();
    };
    // IDs arrive as text keys. Keys that are not integers are skipped, and an entry that is not an
    // object yields nothing.
    const auto forEachID = [](const Json& entries, const auto& code) {
        if (const Json::Dictionary* const byID = entries.AsDictionary())
            for (const auto& [key, value] : *byID)
                if (const auto id = base::ParseInteger(key.Text()))
                    code(static_cast<std::int32_t>(*id), value);
    };
    // Anything but an object gives an empty list, which callers can treat as no rewards.
    if (!summary.AsDictionary())
        return rewards;
    for (const auto& [kind, value] : *summary.AsDictionary()) {
        const std::string_view name = kind.Text();
        if (name == "chests")
            forEachID(value, [&](std::int32_t id, const Json& count) {
                // For {"1": 3} this makes one reward with amount 3 and chest ID 1, not three
                // rewards.
                add(RewardType::Chest, count.To<std::int32_t>(0)).ChestIDs = {id};
            });
        else if (name == "event_user_stat") {
            AdventureRewardData& reward = add(RewardType::EventUserStat, SafeRead::Int(value, "amount"_sym));
            reward.Description = SafeRead::GetString(value, "name"_sym);
            reward.GraphicID = SafeRead::Int(value, "graphic_id"_sym);
        } else if (name == "valdrun_skin_id") {
            AdventureRewardData& reward = add(RewardType::Skin);
            reward.SkinID = value.To<std::int32_t>(0);
            // With an unknown skin the reward is still listed; its graphic is then left to the
            // pass at the end.
            if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(reward.SkinID))
                reward.GraphicID = skin->BaseGraphicID();
        } else if (name == "valdrun_feat_id") {
            AdventureRewardData& reward = add(RewardType::Feat);
            reward.FeatID = value.To<std::int32_t>(0);
            if (const HeroFeatDef* const feat = definitions.GetHeroFeatDefByID(reward.FeatID))
                reward.GraphicID = feat->GraphicID;
        } else if (name == "generic") {
            // A missing amount counts as one here, unlike the event stat above, which has no such
            // default.
            AdventureRewardData& reward = add(RewardType::Generic, SafeRead::Quad(value, "amount"_sym, 1));
            reward.Description = SafeRead::GetString(value, "name"_sym);
            reward.GraphicID = SafeRead::Int(value, "graphic_id"_sym);
            reward.Actions = SafeRead::ListObject(value, "actions"_sym);
        } else if (name == "patron_currency" || name == "patron_influence")
            forEachID(value, [&](std::int32_t id, const Json& amount) {
                // Both kinds have the same shape, and the name decides the type and which of the
                // patron's two graphics is used.
                const bool currency = name == "patron_currency";
                AdventureRewardData& reward
                    = add(currency ? RewardType::PatronCurrency : RewardType::PatronInfluence, amount.To<double>(0));
                reward.PatronID = id;
                if (const PatronDef* const patron = definitions.GetPatronDefByID(id))
                    reward.GraphicID = currency ? patron->CurrencyGraphicID : patron->InfluenceGraphicID;
            });
        else if (name == "trials_dps") {
            const std::int32_t dps = SafeRead::Int(value, "dps"_sym);
            AdventureRewardData& reward = add(RewardType::TrialsDPS, dps);
            // A value of 250 without a name reads "250 Bonus Trials DPS".
            reward.Description = base::Concat(dps, " ", SafeRead::GetString(value, "name"_sym, "Bonus Trials DPS"));
            reward.GraphicID = SafeRead::Int(value, "graphic_id"_sym, TrialsGraphicID);
        } else if (name == "tikkor_core")
            forEachID(value, [&](std::int32_t id, const Json&) { add(RewardType::TikkorCore).TikkorCoreID = id; });
        else if (name == "game_instance")
            forEachID(value, [&](std::int32_t id, const Json&) {
                AdventureRewardData& reward = add(RewardType::GameInstance);
                reward.InstanceUnlockID = id;
                reward.GraphicID = PartyGraphicID;
            });
        else if (name == "stat_changes" && value.AsDictionary()) {
            for (const auto& [stat, change] : *value.AsDictionary())
                if (change.Has("graphic_id"_sym))
                    add(RewardType::StatChange,
                        SafeRead::Quad(change, "after"_sym) - SafeRead::Quad(change, "before"_sym))
                        .GraphicID = SafeRead::Int(change, "graphic_id"_sym);
        } else if (name == "ostvar_id")
            add(RewardType::Ostvar, 1).OstvarID = value.To<std::int32_t>(0);
        else if (name == "red_rubies")
            add(RewardType::RedRubies, value.To<std::int32_t>(0));
        else if (name == "reset_currency")
            add(RewardType::ResetCurrency, SafeRead::Quad(summary, "amount"_sym)).ShowInDisplay
                = SafeRead::Bool(summary, "show_in_display"_sym, true);
    }
    // Runs last so that graphics found in the summary or in a definition take precedence; FillCard
    // is called only where the ID is still zero or negative.
    for (const Ref<AdventureRewardData>& reward : rewards)
        if (reward->GraphicID <= 0)
            reward->FillCard();
    return rewards;
}

}
