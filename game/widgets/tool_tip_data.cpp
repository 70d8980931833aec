/*
 * Fills the record a tooltip is drawn from: each BuildFrom overload turns one kind of source, such
 * as a buff, a hero or an upgrade, into texts, numbers and pictures. An overload writes its own
 * fields and leaves the others as they were, so Clear has to run before a record is reused for
 * another kind of source. Controller ties the texts to the running party and may be null, in which
 * case what depends on the party is left out or counts as unmet. Progress, loot, currency and
 * language come from the user data and settings singletons at the moment of the call.
 */
#include "game/widgets/tool_tip_data.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/progress/achievement_def.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_buff_handler.h"

namespace game
{

namespace
{

bool IsRussian()
{
    return GameSettings::Instance().Language() == GameLanguage::Russian;
}

// Russian names the value first, other languages last.
std::string WithLabel(std::string_view value, std::string_view label)
{
    // With "120" and "Damage" this gives "Damage: 120" in Russian and "120 Damage" elsewhere.
    return IsRussian() ? base::Concat(label, ": ", value) : base::Concat(value, " ", label);
}

}

void ToolTipData::Clear()
{
    // Starting from a fresh object gives every field its default from the header, also fields
    // added later. A new switch that should survive has to be copied below.
    ToolTipData empty(Controller);
    empty.DescriptionHasHighlight = DescriptionHasHighlight;
    empty.BigDescriptionHasHighlight = BigDescriptionHasHighlight;
    empty.BiggerDescriptionHasHighlight = BiggerDescriptionHasHighlight;
    empty.LowerDescriptionHasHighlight = LowerDescriptionHasHighlight;
    empty.TieredHighlightActive = TieredHighlightActive;
    empty.UseRichText = UseRichText;
    empty.ShowHeroPortraitOnCard = ShowHeroPortraitOnCard;
    *this = empty;
}

// --- Texts

void ToolTipData::BuildFrom(std::string_view name)
{
    // Passing an empty description also removes one left from an earlier build.
    BuildFrom(name, "");
}

void ToolTipData::BuildFrom(std::string_view name, std::string_view description)
{
    Name = std::string(name);
    Description = std::string(description);
    // These hold the value -1, which is not the same as being unset as they are after Clear.
    MinWidth = MinHeight = -1;
}

// Unlike the shorter overloads, this leaves MinWidth and MinHeight alone. An empty timeRemaining
// or rarity still overwrites, so older values don't linger.
void ToolTipData::BuildFrom(std::string_view name, std::string_view description,
    std::optional<std::int32_t> timeRemaining, std::optional<Rarity> rarity, std::string_view effect)
{
    Name = std::string(name);
    Description = std::string(description);
    Effect = std::string(effect);
    BuffTimeRemaining = timeRemaining;
    ItemRarity = rarity;
}

void ToolTipData::BuildFromDescription(
    std::string_view description, std::string_view font, std::optional<std::int32_t> minWidth, bool richText)
{
    // The text goes to BigDescription, which the font and the rich text switch apply to.
    // Description keeps what it had.
    BigDescription = std::string(description);
    OverrideFont = std::string(font);
    MinWidth = minWidth;
    MinHeight = 0;
    // Clear keeps this switch, so it is assigned on each call and the default of false turns it
    // off again.
    UseRichText = richText;
}

// For example, "Rewards", "12|Gold" and "Have fun" on three lines give the title "Rewards", the
// name of graphic 12 as an icon, and the descriptions "Gold" and "Have fun".
void ToolTipData::BuildFromItemListDescription(std::string_view text, std::optional<std::int32_t> minWidth)
{
    MinWidth = minWidth;
    MinHeight = 0;
    ItemListIcons.clear();
    ItemListDescs.clear();
    // The pieces are views into text, so whatever is kept is copied into strings. At least one
    // piece is needed, because front() and subspan(1) are undefined on an empty vector.
    const std::vector<std::string_view> lines = base::Split(text, "\n");
    ItemListTitle = std::string(lines.front());
    for (const std::string_view line : std::span(lines).subspan(1)) {
        const std::vector<std::string_view> parts = base::Split(line, "|");
        // A line with two or more bars is dropped whole.
        if (parts.size() > 2)
            continue;
        if (parts.size() == 2) {
            std::string icon(parts[0]);
            // A number other than 0 is a graphic's id and is replaced by that graphic's name.
            // Anything else is taken as a name already.
            if (const auto id = base::ParseInteger(icon); id && *id != 0) {
                const engine::GraphicDef* graphic
                    = engine::GraphicFactory::Instance().GetGraphicDefByID(std::int32_t(*id));
                // Skipping here, before either list has grown, drops the description together with
                // its icon.
                if (!graphic || graphic->Name().empty()) {
                    base::Log::Error(base::Concat("an icon list in a tooltip has an unknown graphic: ", *id));
                    continue;
                }
                icon = graphic->Name();
            }
            ItemListIcons.push_back(std::move(icon));
        }
        // Without a bar the only part is the whole line; with one, the last part is the text after
        // it.
        ItemListDescs.emplace_back(parts.back());
    }
}

void ToolTipData::BuildWithFancyGraphic(std::int32_t graphicID, std::string_view description)
{
    FancyGraphicId = graphicID;
    FancyGraphicDescription = std::string(description);
}

// The parameters are named differently from the fields: top becomes Description, while description
// becomes BigDescription.
void ToolTipData::BuildWithCornerPortrait(std::string_view top, std::string_view description, std::string_view bigger,
    game::HeroDef* hero, std::optional<std::int32_t> minWidth, std::string_view lower)
{
    Description = std::string(top);
    BigDescription = std::string(description);
    BiggerDescription = std::string(bigger);
    LowerDescription = std::string(lower);
    // Only the pointer is stored, so the hero definition has to outlive this record or the next
    // Clear.
    HeroDefForCornerPortrait = hero;
    MinWidth = minWidth;
    MinHeight = 100;
}

// With five tiers, an index of 3 and a last index of 2, the marking starts at tier 2 and covers 2,
// 3 and 4. With an index of 1, or a last index of -1, only the tier at the index is marked. An
// index of -1 marks none.
void ToolTipData::BuildFromTieredEffect(std::span<const std::string> tiers, std::string_view description,
    std::int32_t highlightIndex, std::optional<std::int32_t> minWidth, bool active, std::string_view optionBoost,
    std::int32_t maxIndexBeforeHighlightRest)
{
    Description = std::string(description);
    // An empty width keeps the one set before, unlike in BuildFromDescription.
    if (minWidth)
        MinWidth = minWidth;
    TieredHighlightActive = active;
    const bool highlightsRest = maxIndexBeforeHighlightRest >= 0 && highlightIndex > maxIndexBeforeHighlightRest;
    const std::int32_t first = highlightsRest ? maxIndexBeforeHighlightRest : highlightIndex;
    TieredEffectString.clear();
    for (std::int32_t i = 0; i < std::int32_t(tiers.size()); ++i) {
        const std::string& line = tiers[std::size_t(i)];
        const bool isMarked = i == first || (highlightsRest && i > first);
        // Braces enclose a marked line. Each line ends with a line break, the last one too.
        TieredEffectString += isMarked ? base::Concat("{", line, "}\n") : line + "\n";
    }
    if (!optionBoost.empty())
        TieredEffectBoost = std::string(optionBoost);
}

void ToolTipData::BuildFrom(engine::Drawable& panel)
{
    Panel = &panel;
}

// --- Cards

void ToolTipData::InitCard(ChestCardDef& card)
{
    IsCard = true;
    CardDef = &card;
}

void ToolTipData::InitCard(IChestCardSource& source)
{
    IsCard = true;
    CardDef = source.GetChestCardDef();
}

void ToolTipData::BuildFrom(LootDef& loot)
{
    InitCard(loot);
    EnchantLevel = loot.Enchant;
}

void ToolTipData::BuildFrom(TikkorPieceDef& piece)
{
    InitCard(piece);
}

// --- Definitions

void ToolTipData::BuildFrom(game::HeroDef& hero)
{
    HeroDef = &hero;
    // The player's loot for this hero is looked up now, so later changes to that list show only
    // after another build.
    LootDefs = UserData::Instance().LootHandler().GetLootByHeroID(hero.ID);
}

void ToolTipData::BuildFrom(AchievementDef& achievement)
{
    Name = achievement.Name;
    Description = achievement.Description();
    // The player's value and the required one are set together, since the progress bar needs both.
    UserAmount = UserData::Instance().AchievementHandler().GetUserAchievementValue(achievement.ID);
    RequiredAmount = achievement.RequiredAchievementValue;
    Effect = achievement.GetEffectDescription(Controller, false);
}

void ToolTipData::BuildFrom(FamiliarSkinDef& skin)
{
    // Undoes a card from an earlier build, which would otherwise take the place of the texts.
    IsCard = false;
    Name = skin.Name;
    Description = Text("a_skin_for_familiar"_sym, "A skin for a familiar");
}

void ToolTipData::BuildFrom(FamiliarDef& familiar, std::string_view extraDesc, std::optional<Color> extraColor)
{
    IsCard = false;
    const std::string word = Text("familiar"_sym, "Familiar");
    const bool isFrench = GameSettings::Instance().Language() == GameLanguage::French;
    // French puts the word before the name, other languages after it.
    Name = isFrench ? base::Concat(word, " ", familiar.Name) : base::Concat(familiar.Name, " ", word);
    FixedBoxWidth = 250;
    Description = familiar.Description;
    // Clear keeps this switch, so it is assigned in both cases. Extra text without a colour is
    // appended plainly and doesn't count as a highlight.
    DescriptionHasHighlight = !extraDesc.empty() && extraColor;
    if (!extraDesc.empty())
        Description += base::Concat(
            "\n\n", extraColor ? engine::Drawable::WithColor(*extraColor, extraDesc) : std::string(extraDesc));
    // Both are emptied first, so that an owned or free familiar doesn't show the price of the one
    // before.
    GemCost = {};
    CostMet = {};
    if (!familiar.Owned && familiar.GemCost() >= 1) {
        GemCost = familiar.GemCost();
        // Having exactly the price is enough: 50 rubies meet a cost of 50.
        CostMet = familiar.GemCost() <= UserData::Instance().RedRubies();
    }
}

void ToolTipData::BuildFrom(BuffDef& buff, bool isCard, bool isActive, bool appliesImmediately)
{
    if (isCard)
        InitCard(buff);
    // InitCard has already set this for a card. For other buffs it switches off an earlier card,
    // whose CardDef may remain.
    IsCard = isCard;
    Name = buff.Name;
    Description = buff.Description;
    BuffTimeRemainingMessage = buff.GetLastsUntilString(isActive);
    ItemRarity = buff.RarityValue;
    IsInventoryBuff = !isActive;
    AppliesImmediately = appliesImmediately;
    // A limit of 0 or less leaves the field untouched, so after Clear it stays unset.
    if (buff.MaxAllowed > 0)
        MaxAllowed = buff.MaxAllowed;
    // Without a controller there is no adventure to check against, and the buff's own effect is
    // told.
    if (Controller && !buff.CanUse(Controller->ActiveCampaign()))
        Effect = Text("has_no_effect_this_adventure"_sym, "Has no effect during this adventure");
    else
        Effect = buff.IsPigment() ? buff.PigmentEffectDescOverride() : buff.GetEffectDescription(Controller);
    // This appends, so it has to follow the assignment of Effect above. Three stacks add the line
    // "Current Stacks: 3", also below the message that the buff has no effect.
    if (buff.CurrentStacks() >= 1)
        Effect += base::Concat("\n", Text("current_stacks"_sym, "Current Stacks"), ": ",
            engine::Utils::FormatNumber(std::int64_t(buff.CurrentStacks())));
}

void ToolTipData::BuildFrom(ChestTypeDef& chest, std::string_view extraDesc)
{
    Name = chest.Name;
    Description = chest.CardDescription;
    GuaranteeDesc = std::string(extraDesc);
}

void ToolTipData::BuildFrom(AdventureDef& adventure, bool showCost, bool showFreeplayCost)
{
    Name = adventure.Name;
    Description = adventure.Description;
    if (showCost)
        AdventureStartCost = adventure.RequirementsText;
    if (!showFreeplayCost)
        return;
    // An unknown event adds nothing. The line break is added only after existing text, so a
    // freeplay cost alone starts on the first line.
    if (const SpecialEventHandler* event = UserData::Instance().SpecialEvents().GetEvent(adventure.EventID))
        AdventureStartCost += base::Concat(AdventureStartCost.empty() ? "" : "\n", event->FreeplayCostDescription);
}

void ToolTipData::BuildFrom(SpecialEventHandler& event, game::HeroDef& hero, bool onNotification)
{
    Name = event.BuffInfo ? event.BuffInfo->Title : Text("weekend_promo"_sym, "Weekend Promo");
    // The remaining time is known only while the buff is active in the controller's party.
    // Otherwise both fields keep their values.
    if (event.BuffInfo && event.BuffInfo->BuffID && Controller)
        if (const BuffDef* buff = Controller->GameInstance().BuffHandler().GetActiveBuff(*event.BuffInfo->BuffID)) {
            BuffTimeRemainingMessage = buff->GetLastsUntilString(true);
            KeepBuffOnReset = buff->KeepOnReset;
        }
    // Name has to be set before this, because it is filled in for $name.
    Description = onNotification
        ? Text("see_top_notification"_sym, "See the notification at the top for more details about the $name.",
              {{"$name", Name}})
        : "";
    Effect.clear();
    // The effects are listed by hero, so one event can tell something different for each. Their
    // descriptions are joined by line breaks.
    if (const std::vector<std::string>* effects = event.EffectsByOstvar().Find(hero.ID))
        for (const std::string& each : *effects) {
            EffectDescription text(Controller, UserData::Instance().HeroHandler().GetHeroByID(hero.ID));
            text.InitFromEffectString(each);
            Effect += (Effect.empty() ? "" : "\n") + text.GetDescription();
        }
}

// --- Upgrades and attacks

void ToolTipData::BuildFrom(UpgradeDef& upgrade, Hero* hero)
{
    // These belong to a choice between several upgrades. Emptying them makes a single upgrade show
    // as one, and lets the overload below fill the lists from the start.
    Names.clear();
    Descriptions.clear();
    Specialization = {};
    UnlockLevel = {};
    Name = upgrade.Name();
    Description = upgrade.Description();
    RequiredLevel = upgrade.RequiredLevel;
    // The hero only decides whether the condition is shown at all. With a hero but no controller
    // it counts as not met.
    if (hero)
        RequiredLevelMet = Controller && upgrade.MeetsRequiredLevel(&Controller->ActiveCampaign());
    Effect = upgrade.GetBaseDescription(Controller);
}

// No upgrade sets only the width, one is shown in full, and several become a choice between their
// names.
void ToolTipData::BuildFrom(std::span<UpgradeDef* const> next, Hero& hero, std::int32_t fixedWidth)
{
    FixedBoxWidth = fixedWidth;
    if (next.empty())
        return;
    // The required level becomes that of the next upgrade.
    BuildFrom(*next.front(), &hero);
    // Moves the values: a required level of 50 becomes an unlock level of 50 and RequiredLevel is
    // left empty, so the level isn't told twice.
    UnlockLevel = std::exchange(RequiredLevel, {});
    UnlockLevelMet = std::exchange(RequiredLevelMet, {});
    if (next.size() == 1)
        return;
    // The first upgrade was built for its level. Its own texts would wrongly stand for the whole
    // choice.
    Name.clear();
    Description.clear();
    Effect.clear();
    Specialization = true;
    for (const UpgradeDef* choice : next) {
        const std::string description = choice->SpecializationDescription();
        const bool isUnresolved = description.find('$') != std::string::npos;
        Names.push_back(choice->SpecializationName());
        // A "$" still in the text is a placeholder without a value. An empty entry takes its
        // place, so that Names and Descriptions keep matching indices.
        Descriptions.push_back(isUnresolved ? "" : description);
    }
}

void ToolTipData::BuildFrom(AttackDef& attack, Hero& hero)
{
    AttackName = attack.Name;
    AttackDescription
        = Text("ultimate_attack_for_hero"_sym, "Ultimate Attack for $heroName", {{"$heroName", hero.Def().Name()}});
    EffectDescription text(Controller, attack.GetDescriptionSource(&hero));
    text.InitFromDescriptionString(attack.LongDescription);
    Effect = text.GetDescription();

    const std::vector<Quad> damage = hero.GetAttackTooltipDamage(attack, true);
    std::vector<std::string> amounts;
    for (const Quad amount : damage)
        amounts.push_back(engine::Utils::FormatBigNumber(amount, true));
    AttackDamage.clear();
    // Amounts of 10 and 20 give "10+20 Dmg", a single 10 gives "10 Damage". Without amounts the
    // text stays empty.
    if (!amounts.empty())
        AttackDamage = WithLabel(
            base::Join(amounts, "+"), amounts.size() == 1 ? Text("damage"_sym, "Damage") : Text("dmg"_sym, "Dmg"));
    AttackCooldown.clear();
    if (attack.ShowCooldown)
        AttackCooldown = WithLabel(base::Concat(engine::Utils::FormatNumber(double(attack.CooldownTime()), "0.##"),
                                       Text("second_word_abbreviated"_sym, "s")),
            Text("cooldown"_sym, "Cooldown"));
}

}
