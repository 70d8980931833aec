/*
 * Turns an adventure's reward, or a campaign's favor, into a picture on a glow with a line of
 * text. Both Init overloads set the area note first, then fill a Contents and hand it to Show,
 * which loads picture and text and ends with Layout. Describe picks the Contents by the kind of
 * reward and touches no child, so the choice of what to show stays apart from the drawing. The
 * note has to come before Show because Layout measures it. Layout can run again later with a row
 * height, on what Show left in the children.
 */
#include "game/dialogs/campaign_select/objective_reward_item.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float usualIcon = 60, glowSize = 96, glowMargin = 12, textGap = 5;

std::string Times(Quad amount, bool round = false)
{
    return "x" + engine::Utils::FormatBigNumber(amount, round);
}

// Gem amounts pass their own digit limit to the formatter instead of its default.
std::string TimesGems(Quad amount)
{
    return "x" + engine::Utils::FormatBigNumber(amount, false, GameSettings::MaxGemDigitsBeforeScientific);
}

// "x5 - x10", or nothing.
std::string RangeText(const std::vector<std::int32_t>& range)
{
    // Callers read the empty text as "no range" and fall back to the single amount.
    if (range.empty())
        return {};
    // Just the ends are read: {5, 7, 10} gives "x5 - x10", while {5} and {5, 5} give "x5".
    return range.front() == range.back() ? Times(range.front())
                                         : base::Concat(Times(range.front()), " - ", Times(range.back()));
}

std::string PatronCurrencyText(
    const AdventureRewardData& reward, QuellaneGameInstance* party, const PatronDef* patron, bool amountUnknown)
{
    if (amountUnknown)
        return base::Concat("x??? ", patron ? patron->CurrencyNamePlural : "");
    const Quad amount = reward.GetAmount(party);
    // An amount of exactly 1 takes the singular name. Without a patron the text is the amount and
    // a space.
    std::string text = base::Concat(Times(amount), " ",
        !patron           ? ""
            : amount == 1 ? patron->CurrencyName
                          : patron->CurrencyNamePlural);
    if (!reward.Dynamic)
        return text;
    // The bonus is used as a fraction of the amount, and the result is rounded up: 45 with 0.1
    // gives 4.5, shown as "(+5 Bonus)". It stands beside the amount and is not added to it.
    // Without a party it counts as 0 and the note is left out.
    if (const Quad bonus = party ? party->GetActiveCampaignData().GetBonusPatronCurrencyPercent() : 0; bonus > 0)
        text += base::Concat(" (+", Quad::Ceiling(amount * bonus), " ",
            game::Text("DIVINEFAVORINCREASEDISPLAY_BONUS_TEXT"_sym, "Bonus"), ")");
    // The amount equals what is left under the cap, so the cap is what limits it. This note can
    // follow the bonus note.
    if (amount == reward.CapRemaining)
        text += base::Concat(" (", game::Text("at_weekly_cap"_sym, "At weekly cap"), ")");
    return text;
}

}

// What to show, before the look is applied. The font and graphic are views, so they must point to
// text that outlives Show; Describe gives them literals. The text is owned because it is mostly
// built on the spot.
struct ObjectiveRewardItem::Contents {
    std::string text;
    std::string_view font = "Zhavarr16";
    std::int32_t graphicID = 0;
    std::string_view graphic = {}; // where there is no id
    std::int32_t sequence = 0;
    Color glow = UIConstants::GlowTints::DivineFavor;
};

// Members are initialised in the order of their declaration in the class, so that order also
// decides the order in which the children are added. Moving a field there moves its child among
// the others.
ObjectiveRewardItem::ObjectiveRewardItem()
    : glow(engine::AddGraphic(*this, engine::IsConsole() ? "ConsoleIconCircleBorder" : "AdventureRewardIconGlow")),
      icon(engine::AddIcon(*this, "", {60, 60})),
      text(engine::AddLabel(*this, "", "Zhavarr16", {.outlined = true})),
      areaBackground(engine::AddBox(*this, {0, 0, 1, 1}, Color::Black)),
      areaText(engine::AddLabel(*this, "", "Zhavarr14")),
      checkmark(engine::AddGraphic(*this, "UI_Event_Icon_Checkmark")),
      cross(engine::AddIcon(*this, "ConsoleBulletCross", {32, 32}))
{
    areaBackground->SetAlpha(0.7f);
    SetCheckmarkVisible(false);
    SetNoReward(false);
}

void ObjectiveRewardItem::SetCheckmarkVisible(bool visible)
{
    checkmark->SetVisible(visible);
}

void ObjectiveRewardItem::SetNoReward(bool crossed)
{
    cross->SetVisible(crossed);
}

void ObjectiveRewardItem::Init(AdventureRewardData& reward, QuellaneGameInstance* party, const RewardItemLook& look)
{
    // The party is tested before RequiredAreaMet, which takes it by reference. Without a party
    // there is no note.
    const bool waitsForArea = reward.Type == RewardType::EventUserStat && reward.RequiredArea > 0 && party
        && !reward.RequiredAreaMet(*party);
    // An empty text hides the note, which matters when an item that showed one is filled again.
    ShowRequiredArea(waitsForArea ? base::Concat(game::Text("area"_sym, "Area"), " ", reward.RequiredArea) : "");
    Show(Describe(reward, party, look.AmountUnknown), look);
}

void ObjectiveRewardItem::Init(CampaignDef& campaign, const RewardItemLook& look)
{
    ShowRequiredArea("");
    const ResetCurrencyDef* const favor = campaign.GetResetCurrency();
    Show({.text = engine::IsConsole() && favor ? favor->Name : "x???",
             .font = "Zhavarr20",
             .graphicID = favor ? favor->GraphicID : 0},
        look);
}

// A kind whose definition can't be found leaves the switch and gets the general text at the end,
// so a reward with an unknown id still shows its own name and picture.
ObjectiveRewardItem::Contents ObjectiveRewardItem::Describe(
    const AdventureRewardData& reward, QuellaneGameInstance* party, bool amountUnknown)
{
    namespace Tints = UIConstants::GlowTints;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const PatronDef* const patron = definitions.GetPatronDefByID(reward.PatronID);
    const std::string range = RangeText(reward.AmountRange);
    switch (reward.Type) {
    case RewardType::Chest: {
        Contents chest{.text = range.empty() ? Times(reward.GetAmount(party), true) : range, .font = "Zhavarr20"};
        // A preview picture of the reward goes before that of its first chest type. The gold glow
        // comes with the chest type's picture; with a preview the default glow stays.
        if (reward.PreviewGraphicID.value_or(0) > 0) {
            chest.graphicID = *reward.PreviewGraphicID;
        } else if (const ChestTypeDef* const type
            = reward.ChestIDs.empty() ? nullptr : definitions.GetChestTypeDefByID(reward.ChestIDs.front())) {
            chest.graphicID = type->GraphicID;
            chest.glow = Tints::Gold;
        }
        return chest;
    }
    case RewardType::Ostvar:
        if (const HeroDef* const hero = definitions.GetHeroDefByID(reward.OstvarID))
            return {.text = hero->Name(),
                .graphicID = hero->Graphic,
                .sequence = hero->AnimationFrames.Idle(),
                .glow = Tints::GoldChest};
        break;
    case RewardType::RedRubies:
        return {
            .text = TimesGems(reward.GetAmount(party)), .font = "Zhavarr20", .graphic = "GemIcon", .glow = Tints::Gem};
    case RewardType::EventUserStat:
        return {.text = base::Concat("x", reward.GetAmount(party)), .font = "Zhavarr20", .graphicID = reward.GraphicID};
    case RewardType::Skin:
        if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(reward.SkinID))
            return {.text = skin->Name, .graphicID = skin->BaseGraphicID(), .sequence = 1, .glow = Tints::GoldChest};
        break;
    case RewardType::Feat:
        if (const HeroFeatDef* const feat = definitions.GetHeroFeatDefByID(reward.FeatID))
            return {.text = feat->Name, .graphicID = feat->GraphicID, .glow = Tints::GoldChest};
        break;
    case RewardType::PatronInfluence:
        return {
            .text = base::Concat(Times(reward.GetAmount(party)), " ", game::Text("INFLUENCE_TEXT"_sym, "Influence")),
            .graphicID = patron ? patron->InfluenceGraphicID : 0};
    case RewardType::PatronCurrency:
        // A known amount may carry the bonus and cap notes, so it gets the smaller font; the short
        // unknown text has room for the larger one.
        return {.text = PatronCurrencyText(reward, party, patron, amountUnknown),
            .font = amountUnknown ? "Zhavarr16" : "Zhavarr12",
            .graphicID = patron ? patron->CurrencyGraphicID : 0};
    case RewardType::TikkorCore: {
        const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(reward.TikkorCoreID);
        // Both an id and a name are given: Show takes the name when the id is 0, here when the
        // core is unknown.
        return {.text = game::Text("OBJECTIVEREWARDITEM_TIKKOR_CORE_TEXT"_sym, "Tikkor Core"),
            .graphicID = core ? core->GraphicID : 0,
            .graphic = "Icon_TikkorCore"};
    }
    case RewardType::GameInstance:
        return {.text = game::Text("OBJECTIVEREWARDITEM_UNLOCK_ADDITIONAL_TEXT"_sym, "Unlock Additional Party"),
            .graphicID = 8540};
    case RewardType::TrialsDPS:
        return {.text = reward.Description, .font = "Zhavarr14", .graphicID = reward.GraphicID};
    case RewardType::ResetCurrency:
        // Without a graphic of its own this reward appears as gems, so the icon and the glow both
        // switch on the same test.
        return {.text = "+" + engine::Utils::FormatBigNumber(reward.GetAmount(party)),
            .font = "Zhavarr20",
            .graphicID = reward.GraphicID,
            .graphic = "GemIcon",
            .glow = reward.GraphicID > 0 ? Tints::DivineFavor : Tints::Gem};
    case RewardType::CorruptedGems:
        return {.text = base::Concat(TimesGems(reward.GetAmount(party)), reward.Name.empty() ? "" : " ", reward.Name),
            .font = "Zhavarr20",
            .graphicID = reward.GraphicID};
    case RewardType::Generic:
        return {.text = reward.Description, .graphicID = reward.GraphicID};
    default:
        break;
    }
    const Quad amount = reward.GetAmount();
    // A range goes before the amount, and a negative amount is left out. With the name "Potion", a
    // range of 5 to 10 gives "x5 - x10 Potion", 3 gives "3 Potion", and -1 gives "Potion".
    const std::string prefix = !range.empty() ? range + " "
        : amount >= 0                         ? engine::Utils::FormatBigNumber(amount) + " "
                                              : "";
    return {.text = prefix + reward.Name, .graphicID = reward.GraphicID};
}

void ObjectiveRewardItem::Show(const Contents& contents, const RewardItemLook& look)
{
    amountOnRight = look.AmountOnRight;
    icon->Clear(); // a reward may have no picture
    icon->SetSize(look.IconSize, look.IconSize);
    // The icon is reused, so the sequence of the last picture is reset before the new one is
    // loaded. A sequence above 0 is set after loading, on the new picture.
    icon->Contents().SetSequence(0);
    if (contents.graphicID > 0)
        icon->SetGraphicByID(contents.graphicID);
    else
        icon->SetGraphicByName(contents.graphic);
    if (contents.sequence > 0)
        icon->Contents().SetSequence(contents.sequence);
    // On consoles the glow is a circle border, which takes white instead of the color of the
    // reward's kind.
    glow->SetTint(engine::IsConsole() ? Color::White : contents.glow);
    text->SetTextAreaWidth(look.TextWidth);
    text->SetText(
        contents.text, look.AmountFont.empty() ? contents.font : look.AmountFont, amountOnRight ? "left" : "center");
    Layout();
}

void ObjectiveRewardItem::ShowRequiredArea(std::string_view area)
{
    areaText->SetVisible(!area.empty());
    areaBackground->SetVisible(!area.empty());
    engine::ChangeText(*areaText, area);
}

// A height below 1 means the natural one. With an icon of 60 and a text of 20 below it, the text
// starts at 65 and the item is 85 high. Given 100, the text moves down to 80 and ends at 100, so
// items of one row can share a lower edge.
void ObjectiveRewardItem::Layout(float height)
{
    const float box = icon->MaxWidth(), textHeight = std::ceil(text->TextHeight());
    const float width = std::max(box, std::ceil(text->TextWidth()));
    if (amountOnRight) {
        icon->SetPosition({0, height >= 1 ? (height - box) / 2 : 0});
        // The text keeps clear of the glow, which reaches 12 beyond the icon: for an icon of 60 it
        // starts at 76.
        text->SetPosition({box + glowMargin + 4, icon->Y() + (box - textHeight) / 2});
        size = {text->X() + text->TextWidth(), std::max(icon->Y() + box, text->Y() + textHeight)};
    } else {
        icon->SetPosition({(width - box) / 2, 0});
        // The text is centered within its area, so the whole area is centered on the item. With a
        // width of 60 and an area of 120 it starts at -30, and both middles lie at 30.
        text->SetPosition({(width - text->TextAreaWidth()) / 2, height >= 1 ? height - textHeight : box + textGap});
        // The size covers icon and text. The glow reaches beyond it, so whoever places items side
        // by side has to leave room.
        size = {width, std::max(box, text->Y() + textHeight)};
    }
    const Vector2 middle = icon->Position() + Vector2{box, box} / 2;
    // For an icon of 60 the scale is (60 + 24) / 96 = 0.875.
    glow->SetScale((box + 2 * glowMargin) / glowSize);
    glow->SetPosition(middle); // its pivot is its middle
    cross->SetPosition(middle - Vector2{16, 16});
    checkmark->SetScale(box / usualIcon); // over the lower right corner
    checkmark->SetPosition(middle + Vector2{box, box} / 4);

    const Vector2 areaSize{std::ceil(areaText->TextWidth()), std::ceil(areaText->TextHeight())};
    // The note ends where the text begins, so with the text below it covers the lower part of the
    // picture.
    areaText->SetPosition({middle.x - areaSize.x / 2, text->Y() - areaSize.y});
    // The box is 6 wider and 2 higher than the note; moving it by half of that, 3 and 1, centers
    // it behind the text.
    areaBackground->Sprite().SetAsBox(std::int32_t(areaSize.x) + 6, std::int32_t(areaSize.y) + 2, Color::Black);
    areaBackground->SetPosition(areaText->Position() - Vector2{3, 1});
}

}
