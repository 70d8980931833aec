/*
 * Turns a buff's JSON record into fields and an effect, and answers how that effect and its
 * duration read, whether the player may use the buff now and what card shows it. ReadData fills
 * the fields, and AllDataLoaded then parses the raw effect string, so the methods that use the
 * parsed effect check that there is one. Key and amount come from the raw string instead, which
 * stays the same when a copy gets another effect. The card and the loot details are built when
 * first asked for and then kept.
 */
#include "game/defs/items/buff_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/core/util/utils_time.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_buff_handler.h"

namespace game
{

namespace
{

// The ID of the one buff that is also refused once the assault party bonus of the trials campaign
// has reached its cap.
constexpr std::int32_t assaultPartyScroll = 1737;

// The part of "key,amount,…" at this place, empty for none.
std::string_view PartOf(std::string_view effectString, std::size_t place)
{
    // For "time_scale,2", place 0 gives "time_scale", place 1 gives "2" and place 2 gives an empty
    // view. The result is a view and not a string of its own, so use it while the text still
    // exists.
    const auto parts = base::Split(effectString, ",");
    return place < parts.size() ? parts[place] : std::string_view();
}

}

void BuffDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("description"_sym, Description);
    read("effect"_sym, BaseEffectString);
    if (record.Has("rarity"_sym)) {
        const std::int32_t rarity = SafeRead::Int(record, "rarity"_sym);
        // A number outside 0 to 5, such as 7, becomes Common, so the cast can't produce a value
        // beyond that range. A record without the key leaves the rarity as it was.
        RarityValue = rarity >= 0 && rarity <= 5 ? static_cast<Rarity>(rarity) : Rarity::Common;
    }
    read("duration"_sym, Duration);
    read("graphic_id"_sym, Graphic);
    read("odds"_sym, Odds);
    read("tags"_sym, Tags);
    // Both expressions are matched against Tags, so the tags must have been read before this.
    IsFireBreathPotion = ParseTagExpression("potion^duration^click_damage^!legacy", false);
    IsBuffPotion = ParseTagExpression("potion^duration", false);
    // The key may stand anywhere in the string, but the speed is taken from the second part:
    // "time_scale,2" gives 2. A missing or unreadable number gives 1.
    if (BaseEffectString.find("time_scale") != std::string::npos)
        SpeedBuffTimeScale = static_cast<float>(base::ParseReal(PartOf(BaseEffectString, 1)).value_or(1));
    read("properties"_sym, Properties);
    // Works on Properties, so it has to follow the line that fills them.
    ReadProperties();
}

void BuffDef::AllDataLoaded()
{
    // Creates the effect only now, when the other definitions are there too. The cards are renewed
    // after it, since a card lists the effect.
    UpdateEffectString(BaseEffectString);
    RenewCards(*this, chestCard, chestLoot);
}

void BuffDef::ReadProperties()
{
    const FieldReader read(Properties);
    const auto isTrue = [this](Symbol key) { return SafeRead::Bool(Properties, key); };
    read("name_plural"_sym, NamePlural);
    read("show_on_active_buff_display"_sym, ShowOnActiveBuffDisplay);
    read("dont_show_on_buff_panel"_sym, DontShowOnBuffPanel);
    read("apply_offline"_sym, ApplyOffline);
    read("should_buff_duration"_sym, ShouldBuffDuration);
    read("inventory_graphic_id"_sym, InventoryGraphic);
    read("wait_for_inventory_decrement"_sym, WaitForInventoryDecrement);
    // Either key is enough: "server_call" turns waiting on even where the other key says false.
    WaitForInventoryDecrement = WaitForInventoryDecrement || isTrue("server_call"_sym);
    read("has_use_count"_sym, HasUseCounts);
    // Stands after "has_use_count" and so overrules it, but before "select_hero" and "show_slot",
    // whose own values are read later and can still change these two.
    if (isTrue("new_blacksmith_screen"_sym))
        HasUseCounts = SelectHero = ShowSlot = true;
    read("select_hero"_sym, SelectHero);
    read("show_slot"_sym, ShowSlot);
    read("select_slot"_sym, SelectSlot);
    // A slot can't be picked unless it is shown, so "select_slot" also turns on ShowSlot, whatever
    // "show_slot" said.
    ShowSlot = ShowSlot || isTrue("select_slot"_sym);
    read("can_upgrade_multiple"_sym, CanUpgradeMultiple);
    read("upgrade_multiple_are_you_sure"_sym, UpgradeMultipleAreYouSure);
    read("show_upgraded_text"_sym, ShowUpgradedText);
    read("keep_on_reset"_sym, KeepOnReset);
    read("combine_rested_tooltips"_sym, CombineRestedTooltips);
    read("affected_by_speed_potion"_sym, AffectedBySpeedPotion);
    read("for_event_id"_sym, ForEventID);
    read("all_instance_buff"_sym, AllInstanceBuff);
    read("for_trials"_sym, ForTrials);
    read("type"_sym, Type);
    read("max_allowed"_sym, MaxAllowed);
    graphicXL = SafeRead::Int(Properties, "xl_graphic_id"_sym);
}

Ref<BuffDef> BuffDef::Copy() const
{
    // The copy takes over amounts, stacks and remaining time, and points to the same parsed effect
    // until UpdateEffectString gives it another. The running effect, use count and saved time
    // belong to one running buff, so they start afresh.
    const auto copy = New<BuffDef>(*this);
    copy->ActiveEffect = nullptr;
    copy->BuffUseCount = copy->ActiveBuffSavedTime = 0;
    return copy;
}

void BuffDef::UpdateEffectString(std::string_view text)
{
    // Text that begins with a brace is tried as JSON. If it doesn't parse, it is handed on as a
    // plain effect string like any other. BaseEffectString stays untouched, so BaseEffectKey,
    // BaseEffectAmount and PigmentDef go on answering from the old text.
    const auto data = base::Trim(text).starts_with('{') ? Json::Parse(text) : std::nullopt;
    effect = data ? EffectDef::GetEffectDefFromJSONObject(*data) : EffectDef::GetEffectDefFromString(text);
}

Symbol BuffDef::BaseEffectKey() const
{
    return Symbol(PartOf(BaseEffectString, 0));
}

Quad BuffDef::BaseEffectAmount() const
{
    // A missing second part and one that is no number both give 0.
    return Quad::Parse(PartOf(BaseEffectString, 1)).value_or(0);
}

std::string BuffDef::GetEffectDescription(OstvarsGameController* controller) const
{
    // The effect wants a source that it may change, hence the cast in a const method.
    return effect ? effect->GetEffectDescription(controller, const_cast<BuffDef*>(this)) : std::string();
}

PigmentEffectDef* BuffDef::PigmentDef() const
{
    // For a pigment the amount in the effect string is the ID of its definition: a second part of
    // "12" looks up pigment effect 12. The tag isn't checked here, so callers ask IsPigment first
    // where the buff may be of another kind.
    return OstvarsGameDataSet::Instance().GetPigmentEffectByID(static_cast<std::int32_t>(BaseEffectAmount()));
}

std::string BuffDef::PigmentEffectDescOverride() const
{
    const PigmentEffectDef* const pigment = PigmentDef();
    return pigment ? pigment->Description : std::string();
}

std::string BuffDef::GetPigmentEffectDesc(OstvarsGameController* controller, Hero* hero) const
{
    // A buff that is no pigment, a pigment without a definition and a definition without an effect
    // all end in an empty text.
    const PigmentEffectDef* const pigment = IsPigment() ? PigmentDef() : nullptr;
    const EffectDef* const added = pigment ? pigment->GetEffectDef() : nullptr;
    return added ? added->GetEffectDescription(controller, const_cast<BuffDef*>(this), {.targetHero = hero})
                 : std::string();
}

// The battle asks its party by itself.
EffectKeyCollection& BuffDef::EffectKeys()
{
    // Needs an active party, since the instance is used without a check.
    return Game::Instance().ActiveValdrunsInstance()->Controller()->ActiveCampaign().KeysOf(*this);
}

std::string BuffDef::GetLastsUntilString(bool active) const
{
    // The order decides: a trials buff ends with its campaign whatever its duration, and one of a
    // year or more is never shown as a number of seconds.
    if (ForTrials)
        return Text("lasts_trials_campaign"_sym, "Lasts Until Campaign Ends");
    if (LastsUntilReset())
        return Text("CHESTCARD_LASTS_UNTIL_TEXT"_sym, "Lasts Until Adventure Complete");
    // Instant buffs have nothing to tell unless one is running, in which case its remaining time
    // is shown below.
    if (!active && IsInstant())
        return {};
    std::string text;
    if (active) {
        // Fractions are cut off, so 59.9 seconds left count as 59 and fall under the limit of 60.
        const auto left = static_cast<std::int64_t>(RemainingTime);
        text = engine::Utils::FormatTime(left, left < 60);
    } else {
        QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
        // The party may lengthen durations, so its figure is preferred. The plain Duration serves
        // when no party is active.
        const std::int32_t seconds = party ? party->BuffHandler().GetBuffedDurationTime(*this) : Duration;
        text = base::Concat(Text("lasts"_sym, "Lasts"), " ", engine::Utils::FormatTime(seconds, true, true));
    }
    if (!KeepOnReset)
        text += base::Concat(" ", Text("or_until_adventure_complete"_sym, "(or until adventure complete)"));
    return text;
}

bool BuffDef::ParseTagExpression(std::string_view expression, bool fallback) const
{
    return TagParser::Parse(expression, Tags, fallback);
}

NonStandardBuffType BuffDef::BuffType() const
{
    // The first match wins, so a trials buff that also carries the pigment tag is reported as
    // Trials.
    return IsLegendaryPotion()      ? NonStandardBuffType::LegendaryPotion
        : IsBlacksmithingContract() ? NonStandardBuffType::Blacksmith
        : ForTrials                 ? NonStandardBuffType::Trials
        : IsPolishPotion()          ? NonStandardBuffType::PotionOfPolish
        : IsGoldenPolishPotion()    ? NonStandardBuffType::GoldenPotionOfPolish
        : IsPigment()               ? NonStandardBuffType::Pigment
                                    : NonStandardBuffType::Unknown;
}

BuffBoxKey BuffDef::GetBuffBoxKey() const
{
    // Buffs without a Type share a box when their effect keys are equal, whatever their amounts. A
    // Type in the data groups them by that instead.
    return {BuffBoxType::Buff, Type.IsEmpty() ? BaseEffectKey() : Type};
}

bool BuffDef::CanUse(ActiveCampaignData& campaign) const
{
    const GameRules* const rules = campaign.CurrentRules();
    // One forbidden key is enough to refuse the whole buff. Without rules or without an effect
    // there is nothing to forbid.
    return !rules || !effect || std::ranges::none_of(effect->KeyParams(), [rules](const Ref<EffectKeyParams>& key) {
        return rules->CantUseBuffEffect.Contains(key->OriginalEffectKey);
    });
}

bool BuffDef::ConfirmUserUsageAllowed(QuellaneGameInstance& party, std::string* error) const
{
    // Every refusal goes through here, so the caller gets the reason of the first check that
    // fails. The error may be null, and it stays unchanged when use is allowed.
    const auto refuse = [error](std::string why) {
        if (error)
            *error = std::move(why);
        return false;
    };
    if (!CanUse(party.Controller()->ActiveCampaign()))
        return refuse(Text("INVENTORYITEM_UNABLE_TO_TEXT"_sym, "Unable to use buff due to adventure restrictions"));
    const BuffDef* const running = party.BuffHandler().GetActiveBuff(ID);
    // Only buffs that last until the reset are refused while running, since a second one couldn't
    // add any time. Shorter ones pass.
    if (LastsUntilReset() && running)
        return refuse(Text("buff_already_active"_sym, "$buff already active, and will last until adventure complete!",
            {{"$buff", running->Name}}));
    if (!ForTrials)
        return true;
    const TrialsCampaignDef* const trials = UserData::Instance().TrialsHandler().ActiveCampaign();
    if (!trials || !trials->Started)
        return refuse(Text(
            "buff_needs_trials_campaign"_sym, "You can only use this in a campaign of the Trials that has begun."));
    // This object and the running copy each keep a count, and either one at the limit refuses.
    // They aren't added up: with a limit of 3, counts of 0 and 3 are refused, while 2 and 2 pass.
    if (MaxAllowed > 0 && (currentStacks >= MaxAllowed || (running && running->currentStacks >= MaxAllowed)))
        return refuse(Text(
            "buff_has_max_amount_applied"_sym, "$buffName already has the max amount applied!", {{"$buffName", Name}}));
    if (ID == assaultPartyScroll && trials->AssaultPartyDPSMultAtCap())
        return refuse(Text("assault_party_dps_buff_is_at_cap"_sym,
            "Assault Party DPS Bonus is already capped, scroll would have no effect."));
    return true;
}

bool BuffDef::RequiresPickerDialogToApply() const
{
    // The kinds that BuffType names, except Trials. It asks the tags directly, so a trials buff
    // with one of these tags needs the dialog too.
    return IsLegendaryPotion() || IsPolishPotion() || IsGoldenPolishPotion() || IsPigment()
        || IsBlacksmithingContract();
}

void BuffDef::SetInventoryAmount(std::int32_t to)
{
    // Stored before the event, so that listeners already read the new amount. SetCurrentStacks
    // keeps the same order.
    inventoryAmount = to;
    OnBuffChanged(*this);
}

void BuffDef::SetCurrentStacks(std::int32_t to)
{
    currentStacks = to;
    OnBuffChanged(*this);
}

ChestCardDef* BuffDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    chestCard = ChestCardDef::Of(CardType::Buff, RarityValue, Name, Description, Graphic);
    chestCard->CardDurationMessage = GetLastsUntilString(false);
    // The card asks this buff when it describes the effect, so the source is the very object that
    // was asked for the card, be it the definition or a copy.
    chestCard->CardEffectSource = const_cast<BuffDef*>(this);
    if (effect) {
        chestCard->CardEffectDefs.emplace_back(effect, std::nullopt);
        for (const Ref<EffectKeyParams>& key : effect->KeyParams())
            if (key->OriginalEffectKey == "seconds_worth_of_rewards"_sym)
                chestCard->ChestCardType = CardType::Warp;
    }
    if (IsPigment())
        chestCard->CardEffectTextOverride = PigmentEffectDescOverride();
    return chestCard;
}

ChestLootDetails* BuffDef::GetChestLootDetails() const
{
    // Takes its contents from the card, which this call builds if nobody has asked for it yet.
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(
            LootType::Buff, ID, &ChestLootDetails::AddBuffID, &ChestLootDetails::AddBuffAmount, *GetChestCardDef());
    return chestLoot;
}

}
