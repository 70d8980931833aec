/*
 * Reads one reward from JSON and works out what its card shows and how much it gives. ReadData
 * fills the plain fields, then ReadWhatItGives may correct the type from the fields present, and
 * FillCard picks graphic and description by the final type; this order matters, as each step uses
 * what the one before has set. GetAmount, RequiredAreaMet and IsKnownHero are asked later and
 * depend on the state of the party or the account. FillCard looks up definitions in
 * OstvarsGameDataSet, so these must be loaded before rewards are read if cards are to show them.
 */
#include "game/defs/campaigns/adventure_reward_data.h"

#include "base/log.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// CorruptedGems and StatChange have no name in this table; the first is recognised by its stat in
// ReadWhatItGives. A name that isn't listed gives Unknown.
RewardType TypeFromName(std::string_view name)
{
    using enum RewardType;
    constexpr std::pair<std::string_view, RewardType> types[]
        = {{"chest", Chest}, {"claim_ostvar", Ostvar}, {"red_rubies", RedRubies}, {"event_user_stat", EventUserStat},
            {"valdrun_skin", Skin}, {"valdrun_feat", Feat}, {"patron_influence", PatronInfluence},
            {"patron_currency", PatronCurrency}, {"tikkor_core", TikkorCore}, {"instance_unlock", GameInstance},
            {"trials_dps", TrialsDPS}, {"reset_currency", ResetCurrency}, {"generic", Generic}};
    for (const auto& [known, type] : types)
        if (known == name)
            return type;
    return Unknown;
}

}

bool AdventureRewardData::IsKnownHero() const
{
    // Other types skip the lookup and give false, whatever OstvarID holds.
    const Hero* const hero
        = Type == RewardType::Ostvar ? UserData::Instance().HeroHandler().GetHeroByID(OstvarID) : nullptr;
    return hero && hero->Owned;
}

void AdventureRewardData::ReadData(const Json& record)
{
    const FieldReader read(record);
    Type = TypeFromName(SafeRead::GetString(record, "reward"_sym));
    // The amount falls back to 1, so a record that names just a thing gives one of it. The reads
    // of count and dps below go to the same member.
    amount = SafeRead::Quad(record, "amount"_sym, 1);
    read("count"_sym, amount);
    read("dps"_sym, amount);
    ShowInDisplay = SafeRead::Bool(record, "show_in_display"_sym, true);
    AmountRange = SafeRead::ListInt(record, "amount_range"_sym);
    // The name also serves as the description until a step below finds a better one, so a reward
    // whose definition is missing still has its name to show.
    Name = Description = SafeRead::GetString(record, "name"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    PreviewGraphicID = SafeRead::Int(record, "preview_graphic_id"_sym);
    OstvarID = SafeRead::Int(record, "ostvar_id"_sym);
    PatronID = SafeRead::Int(record, "patron_id"_sym);
    // Two keys are given because a record may hold a list of chests or a single one; both end up
    // in ChestIDs.
    ChestIDs = SafeRead::ListInt(record, "chest_type_ids"_sym, "chest_type_id"_sym);
    ChestOdds = SafeRead::ListInt(record, "chest_odds"_sym);
    RequiredArea = SafeRead::Int(record, "required_area"_sym);
    Dynamic = SafeRead::Bool(record, "dynamic"_sym);
    Formula = SafeRead::GetSymbol(record, "formula"_sym);
    CapRemaining = SafeRead::Int(record, "cap_remaining"_sym);
    CountsTowardsCap = SafeRead::Bool(record, "counts_towards_cap"_sym);
    // Has to come before FillCard, which switches on the type that this may change and needs the
    // TikkorCoreID that it reads.
    ReadWhatItGives(record);
    FillCard();
}

// Some records name only the thing that they give.
void AdventureRewardData::ReadWhatItGives(const Json& record)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // A record {"red_rubies": 50} needs neither a reward name nor an amount: it becomes RedRubies
    // with the amount 50.
    if (record.Has("red_rubies"_sym)) {
        Type = RewardType::RedRubies;
        amount = SafeRead::Int(record, "red_rubies"_sym);
    }
    SkinID = SafeRead::Int(record, "skin_id"_sym);
    // Skins and feats get their card here, since FillCard has no case for them. If the definition
    // is missing, the graphic and name read from the record stay.
    if (record.Has("skin_id"_sym)) {
        Type = RewardType::Skin;
        if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(SkinID)) {
            GraphicID = skin->BaseGraphicID();
            Description = skin->Name;
        }
    }
    FeatID = SafeRead::Int(record, "feat_id"_sym);
    // Comes after the skin, so a record with both ids ends as a Feat.
    if (record.Has("feat_id"_sym)) {
        Type = RewardType::Feat;
        if (const HeroFeatDef* const feat = definitions.GetHeroFeatDefByID(FeatID)) {
            GraphicID = feat->GraphicID;
            Description = feat->Name;
        }
    }
    TikkorCoreID = SafeRead::Int(record, "core_id"_sym);
    InstanceUnlockID = SafeRead::Int(record, "instance_id"_sym);
    // Sets just the graphic; the type still has to come from the reward name "instance_unlock".
    if (record.Has("instance_id"_sym))
        GraphicID = PartyGraphicID;
    // Tested last, so this stat overrides the type found by the name or by the ids above.
    if (SafeRead::GetString(record, "stat"_sym) == "corrupted_gems_earned")
        Type = RewardType::CorruptedGems;
}

void AdventureRewardData::FillCard()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Looked up ahead of the switch because two cases use it. Other rewards may have no patron,
    // hence the tests for null in those cases.
    const PatronDef* const patron = definitions.GetPatronDefByID(PatronID);
    switch (Type) {
    case RewardType::Chest:
        FillChestCard();
        break;
    case RewardType::Ostvar:
        // Without a definition the values from the record stay, as in the patron and core cases.
        if (const HeroDef* const hero = definitions.GetHeroDefByID(OstvarID)) {
            GraphicID = hero->Graphic;
            Description = hero->Name();
        }
        break;
    case RewardType::RedRubies:
        GraphicID = UIConstants::GemGraphicID;
        Description = Text("gems"_sym, "Gems");
        break;
    case RewardType::PatronInfluence:
        if (patron) {
            GraphicID = patron->InfluenceGraphicID;
            Description = patron->Name + " " + Text("INFLUENCE_TEXT"_sym, "Influence");
        }
        break;
    case RewardType::PatronCurrency:
        if (patron) {
            GraphicID = patron->CurrencyGraphicID;
            Description = patron->CurrencyName;
        }
        break;
    case RewardType::TikkorCore:
        if (const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(TikkorCoreID)) {
            GraphicID = core->GraphicID;
            Description = core->Name;
        }
        break;
    case RewardType::TrialsDPS:
        GraphicID = TrialsGraphicID;
        Description = Text("trials_dps"_sym, "Trials of Zhavarr DPS");
        break;
    // The remaining types keep the graphic and description they got from the record or from
    // ReadWhatItGives.
    default:
        break;
    }
}

void AdventureRewardData::FillChestCard()
{
    // Has to be tested before front() is used below.
    if (ChestIDs.empty())
        return;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // With several chests, the first one stands for all of them in the text.
    const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(ChestIDs.front());
    if (ChestIDs.size() == 1) {
        if (chest) {
            GraphicID = chest->GraphicID;
            Description = chest->Name;
        }
        return;
    }
    // One of several: "Random Silver Chest".
    GraphicID = PreviewGraphicID.value_or(0);
    if (!chest)
        return;
    if (GameSettings::Instance().Language() == GameLanguage::English) {
        // Takes the last word of the short name: "Epic Silver" gives "Random Silver Chest".
        Description = base::Concat("Random ", base::Split(chest->ShortName, " ").back(), " Chest");
        return;
    }
    std::string name = chest->ShortName;
    // A hero chest is named after its first hero, whose name comes from the hero's definition and
    // not from the chest.
    if (chest->IsHeroChest()) {
        const HeroDef* const hero = chest->Heroes.empty() ? nullptr : definitions.GetHeroDefByID(chest->Heroes.front());
        // Leaves the description as read from the record, as a name for the template is missing.
        if (!hero)
            return;
        name = hero->Name();
    }
    Description = Text("random_name_chest"_sym, "Random $name Chest", {{"$name", name}});
}

// A fixed amount needs no party. A dynamic one without a party comes out as 0 at most, so callers
// who want the real number have to pass one.
Quad AdventureRewardData::GetAmount(QuellaneGameInstance* party) const
{
    if (!Dynamic)
        return amount;
    // "AREA*2" is the one formula known here. Others are logged and give 0, so a new formula needs
    // a branch of its own.
    if (Formula != "AREA*2"_sym) {
        base::Log::Error("UNDEFINED REWARD FORMULA");
        return 0;
    }
    const std::int32_t wanted = party ? 2 * party->GetActiveCampaignData().HighestAvailableAreaLevel() : 0;
    // At area 150 the formula wants 300; if the reward counts towards the cap and 120 remain, it
    // gives 120.
    return CountsTowardsCap ? std::min(wanted, CapRemaining) : wanted;
}

bool AdventureRewardData::RequiredAreaMet(QuellaneGameInstance& party) const
{
    // No party is asked in these two cases: a negative area, the member's initial value, counts as
    // met, and 0 as not met.
    if (RequiredArea <= 0)
        return RequiredArea < 0;
    // The area counts only while the party is on an adventure; the campaign data isn't asked
    // otherwise.
    return party.ObjectiveHandler().CurrentAdventure()
        && party.GetActiveCampaignData().HighestAvailableAreaLevel() >= RequiredArea;
}

}
