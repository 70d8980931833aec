/*
 * Fills, sizes and stacks the texts on a chest card. ShowTexts takes words and visibility from the
 * card's definition, and SetEffectDescription writes the effect, pigment and legendary texts.
 * WriteTexts writes the words already held again, in fonts and widths for cardScale.
 * PlaceDescriptions measures the results, so it has to run after whatever changes words, fonts or
 * visibility; it then centres the stack or prepares a scroll, which waits in scrollAfterFlip until
 * the card is flipped. The enchantment bar and the shiny text are made on first use and have
 * layout methods of their own.
 */
#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/outline_text.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/chest_card_bg.h"
#include "game/widgets/enchant_progress_bar.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float lineSpacing = 0.75f;
constexpr float textsTop = 198, textsHeight = 67, textGap = 3; // at scale 1

// Small letters of Zhavarr reach farther down than those of Verdana.
float SpacingOf(std::string_view font)
{
    return font.starts_with("Zhavarr") ? 0.9f : lineSpacing;
}

// On a small card larger letters would reach below the name.
std::string_view LevelFont(float cardScale)
{
    return cardScale < 0.9f ? "Verdana9" : "Verdana12";
}

// PlaceDescriptions leaves out texts that fail this test, so a hidden, transparent or empty one
// takes neither height nor a gap.
bool IsSeen(const engine::Drawable& text)
{
    return text.Visible() && text.Alpha() > 0 && !text.Text().empty();
}

// Null both for a card without an effect source and for one whose source isn't loot; callers have
// to check.
LootDef* LootOf(const ChestCardDef& card)
{
    IEffectSource* source = card.CardEffectSource;
    return source ? source->AsLootDef() : nullptr;
}

}

// One row of the font table. leastScale is the lowest card scale the row serves, itself included.
struct ChestCard::Fonts {
    float leastScale;
    const char *title, *titleSmall, *duration, *description, *flavor, *enchant, *shiny;
};

const ChestCard::Fonts& ChestCard::CardFonts() const
{
    // The rows must stay in falling order of leastScale, since the first match wins: a scale of
    // 1.25 fails 1.5, 1.4 and 1.3 and takes the 1.2 row. The last row catches the rest down to 0.
    // The result is dereferenced unchecked, so cardScale must not be negative.
    static constexpr Fonts all[]{
        {1.5f, "Zhavarr22", "Zhavarr22", "Zhavarr15", "Zhavarr16", "Zhavarr15", "Zhavarr20", "Zhavarr18"},
        {1.4f, "Zhavarr20", "Zhavarr20", "Zhavarr14", "Zhavarr15", "Zhavarr14", "Zhavarr18", "Zhavarr18"},
        {1.3f, "Zhavarr18", "Zhavarr18", "Zhavarr13", "Zhavarr14", "Zhavarr13", "Zhavarr16", "Zhavarr18"},
        {1.2f, "Zhavarr18", "Zhavarr16", "Verdana11", "Verdana12", "Verdana11", "Zhavarr16", "Zhavarr18"},
        {1.1f, "Zhavarr16", "Zhavarr15", "Verdana10", "Verdana11", "Verdana10", "Zhavarr15", "Zhavarr16"},
        {1.0f, "Zhavarr16", "Zhavarr14", "Verdana9", "Verdana10", "Verdana9", "Zhavarr14", "Zhavarr16"},
        {0.0f, "Zhavarr14", "Zhavarr12", "Verdana9", "Verdana10", "Verdana9", "Zhavarr12", "Zhavarr12"}};
    return *std::ranges::find_if(all, [&](const Fonts& fonts) { return cardScale >= fonts.leastScale; });
}

// From top to bottom
std::array<engine::Drawable*, 5> ChestCard::DescriptionTexts() const
{
    // PlaceDescriptions stacks the texts in this order, so changing it moves them on the card.
    return {description, legendaryDescription, pigmentDescription, flavorText, durationText};
}

void ChestCard::ShowTexts(bool removeAll)
{
    std::string name = base::ToUpper(card->CardName);
    // A count of 3 adds " X3"; a single card shows its name alone.
    if (card->Count >= 2)
        name += base::Concat(" X", card->Count);
    // This font lasts only until WriteTexts, which reads the words back from the text and sets the
    // font that suits the scale.
    title->SetText(name, "Zhavarr16", "center");
    title->SetTextColor(UIConstants::ShininessColors::GetColorFromShininess(int(card->CardShininess)));
    ChangeText(*flavorText, card->CardDescription);
    ChangeText(*durationText, card->CardDurationMessage);
    const LootDef* loot = LootOf(*card);
    title->SetVisible(!removeAll);
    description->SetVisible(!removeAll);
    // Visibility follows the rarity alone. If the card has no legendary effect the text is empty,
    // and IsSeen keeps it out of the stack.
    legendaryDescription->SetVisible(!removeAll && card->CardRarity == Rarity::Legendary);
    pigmentDescription->SetVisible(!removeAll && loot && loot->HasAnyPigmentsApplied());
    flavorText->SetVisible(!removeAll);
    durationText->SetVisible(!removeAll && !card->CardDurationMessage.empty());
}

// Sizes and fonts for the card's scale.
void ChestCard::WriteTexts()
{
    const float s = cardScale;
    const Fonts& fonts = CardFonts();
    // Widths are given for scale 1. The area's width is set before the words, and the title's
    // height and line count are read only after both.
    const auto write = [&](Drawable& text, const char* font, float width) {
        text.SetTextAreaWidth(width * s);
        text.SetText(std::string(text.Text()), font, "center", SpacingOf(font));
    };
    write(*title, fonts.title, 140);
    // A title gets up to three tries: the usual font, the small one if it is higher than 30 at
    // scale 1, and then a wider area with the lines fitted to two. From scale 1.3 up both fonts
    // are the same, so the second try changes nothing there.
    if (title->TextHeight() > 30 * s)
        write(*title, fonts.titleSmall, 140);
    if (title->NumTextLines() > 2) { // the third would lie over the picture
        write(*title, fonts.titleSmall, 170);
        title->FitTextOnLines(2, engine::Utils::GetFontList(fonts.titleSmall));
    }
    // The effect, legendary and pigment texts share the description font; only flavour and
    // duration have their own.
    for (Drawable* text : DescriptionTexts())
        write(*text,
            text == durationText     ? fonts.duration
                : text == flavorText ? fonts.flavor
                                     : fonts.description,
            160);
    write(*effectIncreasedText, fonts.enchant, 90);
    // It exists only once ShowShinyText has run.
    if (shinyText)
        write(*shinyText, fonts.shiny, 180);
    // SetEnchantmentValue reads this width back from the text, so it has to be set again whenever
    // the scale changes.
    enchantmentLevelText->SetTextAreaWidth(120 * s);
    enchantmentLevelText->SetText(std::string(enchantmentLevelText->Text()), 120 * s, 25,
        engine::Utils::GetFontList(LevelFont(cardScale)), "center");
}

// --- What it does

void ChestCard::SetEffectDescription(LootDef* withEnchantmentOf)
{
    const char* font = CardFonts().description;
    const auto write = [&](Drawable& text, const std::string& words) {
        text.SetTextWithHighlightFormating(
            words, ChestCardBG::GetRarityBorderColor(Rarity::Legendary), font, "center", SpacingOf(font));
    };
    // Everything below reads the card, so without one the method ends here.
    if (!card)
        return write(*description, "");
    const LootDef* loot = LootOf(*card);
    // The title stands in for the effect on a card without an effect source.
    std::string effect = card->CardTitle;
    if (card->CardEffectSource) {
        // The effect can be shown with the enchantment of another piece of loot, while the count
        // and pigments below still come from the card's own. If neither is there, GetEffectText
        // gets an empty level.
        const LootDef* enchanted = withEnchantmentOf ? withEnchantmentOf : loot;
        effect = card->GetEffectText(
            controller, card->CardShininess, enchanted ? enchanted->Enchant : std::optional<double>());
    }
    // With a count of 3 and the default text this adds " (3 total)".
    if (loot && card->ChestCardType == CardType::Trinket)
        effect += base::Concat(" (", loot->Count, " ", base::ToLower(game::Text("total"_sym, "Total")), ")");
    write(*description, effect);
    write(*pigmentDescription, PigmentText());
    // Either step may yield null; the text is then emptied, so that words of an earlier card don't
    // stay.
    const LegendaryEffectDef* legendary = card->CardLegendary ? card->CardLegendary->GetEffectDef() : nullptr;
    write(*legendaryDescription,
        legendary ? base::Concat(game::Text("rarity_legendary"_sym, "Legendary"), ": ",
                        legendary->GetEffectDescription(controller, card->CardLegendary))
                  : "");
}

std::string ChestCard::PigmentText() const
{
    std::vector<std::string> lines;
    if (const LootDef* loot = LootOf(*card)) {
        UserData& user = UserData::Instance();
        Hero* hero = user.HeroHandler().GetHeroByID(loot->HeroID);
        // Pigments are a 32-bit mask, while their buff IDs begin at 1: bit 4, mask 16, is buff 5.
        // The literal must be unsigned for the shift by 31. A bit without a buff definition gives
        // no line.
        for (std::uint32_t bit = 0; bit < 32; ++bit)
            if (loot->HasPigmentsApplied(1u << bit))
                if (const BuffDef* buff = user.BuffHandler().GetPigmentBuffByID(bit + 1))
                    lines.push_back(base::Concat(buff->Name, ": ", buff->GetPigmentEffectDesc(controller, hero)));
    }
    return base::Join(lines, "\n");
}

// --- Where its description stands: in the middle of its area, or scrolling if there is too much

void ChestCard::PlaceDescriptions()
{
    // Traces of an earlier layout go first. The loop resets hidden texts too, or one that scrolled
    // before would still be clipped and shifted when it is next seen.
    scroller->Clear();
    scrollAfterFlip = {};
    const float s = cardScale;
    std::vector<Drawable*> seen;
    for (Drawable* text : DescriptionTexts()) {
        text->tmpText().RemoveClipRect();
        text->tmpText().SetOffset({});
        if (IsSeen(*text))
            seen.push_back(text);
    }
    // Starting one gap below zero leaves gaps only between texts. At scale 1, heights of 20 and 30
    // give -3 + 23 + 33 = 53. That fits into 67, so y starts at 7 and the texts stand at 205 and
    // 228.
    float total = -textGap * s;
    for (const Drawable* text : seen)
        total += textGap * s + text->TextHeight();
    const bool scrolls = total > textsHeight * s;
    float y = scrolls ? 0 : (textsHeight * s - total) / 2;
    for (Drawable* text : seen) {
        const float x = (float(CardWidth()) - text->TextAreaWidth()) / 2;
        // When scrolling, all texts share the top of the area, and the scroller gets each one's
        // offset in the stack instead. Heights of 40 and 50 make 93, so the second has the offset
        // 43.
        text->SetPosition({x, textsTop * s + (scrolls ? 0 : y)});
        if (scrolls) { // the texts stay, and their letters move behind a window
            constexpr float endless = 10000;
            // The window is far wider than a card, so it cuts the letters only above and below.
            text->tmpText().SetClipRect({-endless / 2, 0, endless, textsHeight * s}, {0, 10});
            scroller->AddText(*text, y);
        }
        y += textGap * s + text->TextHeight();
    }
    if (!scrolls)
        return;
    // The distance is what doesn't fit, plus 2: a total of 93 at scale 1 gives 28. If the card
    // isn't flipped yet, the value waits for ScrollDescriptions.
    scrollAfterFlip = total - textsHeight * s + 2;
    if (flipped)
        ScrollDescriptions();
}

void ChestCard::ScrollDescriptions()
{
    // Taking the value out makes a second call do nothing, so each layout starts its scroll at
    // most once.
    if (const std::optional<float> amount = std::exchange(scrollAfterFlip, {}))
        scroller->Start(*amount, 5 * cardScale);
}

// --- Enchantment

void ChestCard::SetEnchantmentValue(std::optional<double> level)
{
    // Levels count from 0 but are shown from 1: with the default texts, a golden card at level 4
    // reads "Golden Level 5". Without a level the text is hidden and emptied.
    enchantmentLevelText->SetVisible(level.has_value());
    std::string words;
    if (level) {
        if (card->CardShininess == Shininess::Gold)
            words = game::Text("golden_notification_golden"_sym, "Golden") + " ";
        else if (card->CardShininess == Shininess::Shiny)
            words = game::Text("shiny"_sym, "Shiny") + " ";
        words += base::Concat(
            game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), " ", engine::Utils::FormatBigNumber(*level + 1));
    }
    enchantmentLevelText->SetText(
        words, enchantmentLevelText->TextAreaWidth(), 25, engine::Utils::GetFontList(LevelFont(cardScale)), "center");
}

void ChestCard::SetEnchantmentProgress(std::optional<double> level, std::optional<double> max)
{
    // The bar needs both numbers. It is only taken off the card here and kept for the next call.
    if (!level || !max) {
        if (enchantProgressBar)
            enchantProgressBar->RemoveFromParent();
        return;
    }
    if (!enchantProgressBar)
        enchantProgressBar = New<EnchantProgressBar>();
    // Both ends move up by one to agree with the level text: level 4 of 9 is shown as 5 of 10.
    enchantProgressBar->Init(*level + 1, *max + 1);
    // Index 0 puts it behind the holder's other children.
    frontHolder->addChildAt(enchantProgressBar, 0);
}

// The bar stands out behind the upper edge. A small card only hides it: the next layout may be larger.
void ChestCard::LayoutEnchantProgress()
{
    if (!enchantProgressBar || !enchantProgressBar->HasParent())
        return;
    constexpr float leastScale = 0.75f;
    const float s = cardScale;
    enchantProgressBar->SetVisible(s >= leastScale);
    // At scale 1 the bar is 100 wide and ends 14 before the right edge. It rises 14 above the
    // card, with its lowest 2 overlapping it.
    enchantProgressBar->Layout(std::int32_t(100 * s), std::int32_t(16 * s));
    enchantProgressBar->SetPosition({float(CardWidth()) - 114 * s, -14 * s});
}

// --- Guaranteed shiny

void ChestCard::ShowShinyText()
{
    if (!shinyText) {
        shinyText = New<engine::DropShadowText>();
        shinyText->SetText(
            game::Text("CHESTCARD_GUARANTEED_SHINY_TEXT"_sym, "Guaranteed Shiny"), "Zhavarr16", "center", lineSpacing);
    }
    // It must be added before it is placed, since PlaceShinyText skips a text without a parent.
    addChildAt(shinyText, -1);
    PlaceShinyText();
}

void ChestCard::HideShinyText()
{
    removeChild(shinyText);
}

void ChestCard::PlaceShinyText()
{
    if (!shinyText || !shinyText->HasParent())
        return;
    // These coordinates start at the card's middle, not at its corner as the descriptions' do. A
    // card 180 wide at scale 1 gives an area of 160 from -80 to 80. The text's own middle lies 0.4
    // of the height above the centre.
    shinyText->SetTextAreaWidth(float(CardWidth()) - 20 * cardScale);
    shinyText->SetPosition(
        {10 * cardScale - float(CardWidth()) / 2, -0.4f * float(CardHeight()) - shinyText->TextHeight() / 2});
}

}
