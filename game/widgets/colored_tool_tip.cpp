/*
 * Lays out the contents of a tooltip from its data. Init empties the old column, then runs the Add
 * methods from top to bottom; they share y, the place of the next line, and width, which grows
 * with the widest part. A fancy graphic or a panel may then replace the size, and what depends on
 * the final size comes last: alignment, the icons beside the prices and the progress bar. Text
 * nodes and icons are borrowed from pools until the next Init, while the other parts made here are
 * made when first needed and kept.
 */
#include "game/widgets/colored_tool_tip.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::Drawable;
using TextPool = engine::SharedPool<Drawable, ColoredToolTip>;
using IconPool = engine::SharedPool<engine::UniformScaledGraphic, ColoredToolTip>;

namespace
{

constexpr float usualWidth = 90, usualHeight = 50;
constexpr float widest = 280; // of a line, unless the data say more
// The corner portrait starts at 5 and is 70 wide, so it ends at 75 and leaves a gap of 5 before
// the text.
constexpr float portraitInset = 80;
constexpr Color markColor{1, 235.f / 255, 4.f / 255, 1}, red = UIConstants::RedText, grey{0.5f, 0.5f, 0.5f, 1};

// The rarity's number indexes both arrays, so their order must follow the enum's, and a value
// outside 0 to 5 would read past them. 3 gives the key "rarity_rare" and the fallback "Rare".
std::string RarityText(Rarity rarity)
{
    constexpr const char* names[]{"trash", "common", "uncommon", "rare", "epic", "legendary"};
    constexpr const char* fallbacks[]{"Trash", "Common", "Uncommon", "Rare", "Epic", "Legendary"};
    return game::Text(Symbol(base::Concat("rarity_", names[int(rarity)])), fallbacks[int(rarity)]);
}

// A block is written several times, to measure, to centre and to align it. Each pass must hand
// over the same isMarked, or the highlighting would be lost.
void Write(Drawable& node, const std::string& text, const std::string& font, std::string_view align, bool isMarked,
    float spacing = 1)
{
    if (isMarked)
        node.SetTextWithHighlightFormating(text, markColor, font, align, spacing);
    else
        node.SetText(text, font, align, spacing);
}

}

ColoredToolTip::ColoredToolTip()
{
    SetMouseChildren(false);
}

// May be called again on the same object. The methods it calls read data, so they work only during
// this call.
void ColoredToolTip::Init(ToolTipData& newData, const Look& newLook)
{
    data = &newData;
    look = newLook;
    Clear();
    // Also the least width of the column, since the Add methods only raise it.
    width = float(data->MinWidth.value_or(std::int32_t(usualWidth)));
    AddTitle();
    AddCosts();
    AddRequirements();
    AddDescriptions();
    AddAttack();
    AddLevels();
    AddDuration();
    AddBlocks();
    AddItemList();
    AddChoices();
    AddHero();
    // A column of 30 becomes 50 high without a MinHeight, and one of 120 stays as it is.
    height = std::max(y, float(data->MinHeight.value_or(std::int32_t(usualHeight))));
    ShowFancyGraphic();
    ShowPanel();
    AddDismissHint();
    Align();
    // Overrides the width that the column, the fancy graphic or the panel came to, and must do so
    // before ShowProgress fits the bar to it.
    if (data->FixedBoxWidth)
        width = float(*data->FixedBoxWidth);
    // Only after Align, which can move the price lines and change their text areas.
    PlaceIcons();
    ShowProgress();
    // The data belong to the caller and may be gone after this call.
    data = nullptr;
}

// Nodes and icons go back to pools that other tooltips may draw from, so nothing here may still
// refer to them. A leftover costLine would make PlaceIcons put the coin beside a line that is no
// longer in this column.
void ColoredToolTip::Clear()
{
    for (const Line& line : std::exchange(lines, {})) {
        removeChild(line.node);
        TextPool::Instance().ReturnObject(line.node);
    }
    for (const Ref<engine::UniformScaledGraphic>& icon : std::exchange(icons, {})) {
        removeChild(icon);
        icon->Clear();
        IconPool::Instance().ReturnObject(icon);
    }
    for (Drawable* part : {separator.Get(), coin.Get(), gem.Get(), static_cast<Drawable*>(progressBar.Get()),
             heroGraphic.Get(), static_cast<Drawable*>(equipment.Get()), fancyGraphic.Get(), panel.Get()})
        removeChild(part);
    // The panel comes from the data and is not kept for the next Init, unlike the parts made here.
    panel = nullptr;
    costLine = gemCostLine = nullptr;
    y = 0;
}

// --- Parts

Drawable& ColoredToolTip::AddLine(std::string_view text, std::string_view font, const Color& color, bool isMarked)
{
    // A node from the pool may have been used before, so its position, tint, rich text and text
    // area are all set anew; AddBlock, for one, can leave rich text on.
    const Line& line = lines.emplace_back(Line{TextPool::Instance().GetNextObject(), std::string(text), 0, isMarked});
    Drawable& node = *line.node;
    node.SetPosition({0, y});
    node.SetTint(color);
    node.tmpText().SetRichTextEnabled(false);
    node.SetTextAreaWidth(data->FixedBoxWidth ? float(*data->FixedBoxWidth) : widest);
    Write(node, line.text, std::string(font), "left", isMarked);
    addChild(&node);
    // With a text 14 high and a padding of 8 the next line starts 22 lower. The width takes in the
    // text as it was wrapped, not its whole text area.
    y += node.TextHeight() + look.padding;
    width = std::max(width, node.TextWidth());
    return node;
}

// A text in the middle of the whole width, as wide as the data say or as it needs.
Drawable& ColoredToolTip::AddBlock(const std::string& text, std::string_view font, const BlockLook& block)
{
    // AddLine is called only to get a node into the column. What its empty text does to y and
    // width is undone below with the help of these copies.
    const float top = y, before = width;
    Drawable& node = AddLine("", font, Color::White, block.isMarked);
    // Align rewrites a line from its stored text and inset, so the block's own must replace the
    // empty ones.
    lines.back().text = text;
    lines.back().inset = block.inset;
    float room = float(data->FixedBoxWidth.value_or(data->MinWidth.value_or(std::int32_t(widest))));
    node.tmpText().SetRichTextEnabled(block.rich);
    // Measures the text unwrapped, so that a short one takes no more room than it needs: without a
    // FixedBoxWidth, 200 stays 200, while 500 is held to 280 and wraps. With a MinWidth nothing is
    // measured.
    if (!data->MinWidth) {
        constexpr float endless = 2000;
        node.SetTextAreaWidth(endless);
        Write(node, text, std::string(font), "left", block.isMarked);
        room = std::min(node.TextWidth(), room);
    }
    // Not narrower than the column so far. With 90 before, 200 measured and an inset of 80, the
    // text gets 120 and starts at 80, and the width becomes 200.
    room = std::max(room, before) - block.inset;
    node.SetTextAreaWidth(room);
    Write(node, text, std::string(font), "center", block.isMarked);
    node.SetX(block.inset);
    width = std::max(before, room + block.inset);
    // No padding is added, unlike in AddLine, so the callers see to the gap themselves.
    y = top + node.TextHeight();
    return node;
}

// The icons stay in the order in which they are added, and AddBlocks counts on the portrait being
// the first.
engine::UniformScaledGraphic& ColoredToolTip::AddIcon(std::string_view graphic, float size)
{
    const auto& icon = icons.emplace_back(IconPool::Instance().GetNextObject());
    icon->SetSize(size, size, 100);
    icon->SetGraphicByName(graphic);
    addChild(icon);
    return *icon;
}

// The graphic matters only when the part is first made. Later calls find it again and put it back
// on display, since Clear took it off.
Drawable& ColoredToolTip::EnsurePart(Ref<Drawable>& part, std::string_view graphic)
{
    if (!part)
        part = graphic.empty() ? New<Drawable>() : New<Drawable>(graphic);
    addChild(part);
    return *part;
}

// --- The column, from top to bottom

void ColoredToolTip::AddTitle()
{
    // Only the presence of both values counts here. Whether the level is met chooses the colour in
    // AddRequirements.
    if (data->UnlockLevel && data->UnlockLevelMet)
        AddLine(game::Text("next_upgrade_colon"_sym, "Next Upgrade:"), look.subFont);
    const Color rarityColor
        = data->ItemRarity ? UIConstants::RarityColors::GetRarityTextColor(int(*data->ItemRarity)) : Color::White;
    // The console look wins if reduced spacing is set as well. The line with the rarity's name
    // keeps its colour in both.
    if (!data->Name.empty()) {
        AddLine(data->Name, look.titleFont,
            look.isConsoleInventory  ? UIConstants::LightYellow
                : look.reduceSpacing ? Color::White
                                     : rarityColor);
        if (look.isConsoleInventory) {
            EnsurePart(separator, "ConsoleSeperatorLineLeft").SetPosition({0, y});
            y += separator->Height() + look.padding;
        }
    }
    if (data->Specialization)
        AddLine(game::Text("specialization_choice_colon"_sym, "Specialization Choice:"), look.titleFont);
    if (data->ItemRarity)
        AddLine(RarityText(*data->ItemRarity), look.mainFont, rarityColor);
}

void ColoredToolTip::AddCosts()
{
    // Only keeps the place of the bar, 20 high plus the padding. Its length has to wait for the
    // final width.
    if (data->UserAmount && data->RequiredAmount) {
        if (!progressBar)
            progressBar = New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar");
        addChild(progressBar);
        progressBar->SetPosition({0, y - 1});
        y += look.padding + 20;
    }
    // A missing CostMet counts as not met, and both prices share the one colour.
    const Color& color = data->CostMet.value_or(false) ? markColor : red;
    if (data->Cost) {
        costLine = &AddLine(base::Concat("Cost ", engine::Utils::FormatBigNumber(*data->Cost)), look.mainFont, color);
        EnsurePart(coin, "Icon_General_GoldBG");
    }
    if (data->GemCost) {
        gemCostLine = &AddLine(
            base::Concat(game::Text("tooltip_text_cost"_sym, "Cost"), " ",
                engine::Utils::FormatBigNumber(*data->GemCost, false, GameSettings::MaxGemDigitsBeforeScientific)),
            look.mainFont, color);
        if (!gem)
            gem = New<engine::UniformScaledGraphic>("GemIcon", 20.f, 20.f, 100.f);
        addChild(gem);
    }
}

void ColoredToolTip::AddRequirements()
{
    // A required level or area that is met gets no line, while the unlock line stays and only
    // changes its colour.
    if (data->RequiredLevel && data->RequiredLevelMet == false)
        AddLine(
            base::Concat(game::Text("tooltip_text_requires_level"_sym, "Text Not Found"), " ", *data->RequiredLevel),
            look.mainFont, red);
    if (data->UnlockLevel && data->UnlockLevelMet)
        AddLine(
            game::Text("unlocks_at_level"_sym, "Unlocks at level $unlockLevel", {{"$unlockLevel", *data->UnlockLevel}}),
            look.mainFont, *data->UnlockLevelMet ? markColor : red);
    if (data->RequiredMaxAreaCompleted && data->RequiredMaxAreaCompletedMet == false)
        AddLine(base::Concat(game::Text("tooltip_text_max_area_completed"_sym, "Text Not Found"), " ",
                    *data->RequiredMaxAreaCompleted),
            look.mainFont, red);
}

void ColoredToolTip::AddDescriptions()
{
    const auto add = [&](const std::string& text, const std::string& font, const Color& color, bool isMarked = false) {
        if (!text.empty())
            AddLine(text, font, color, isMarked);
    };
    add(data->HeroProperties, look.mainFont, UIConstants::Yellow);
    add(data->Description, look.subFont, Color::White, data->DescriptionHasHighlight);
    if (const HeroDef* def = data->HeroDefForCornerPortrait) {
        // A hero found among the user's own shows its own portrait graphic instead of the
        // definition's.
        const Hero* hero = UserData::Instance().HeroHandler().GetHeroByID(def->ID);
        engine::UniformScaledGraphic& portrait = AddIcon("", 70);
        portrait.SetGraphicByID(hero ? hero->HeroPortraitGraphic() : def->PortraitGraphic);
        // The portrait has its middle at y: with y at 60 it spans 25 to 95. It doesn't move y on;
        // AddBlocks makes room for it.
        portrait.SetPosition({5, y - 35});
    }
    add(data->GuaranteeDesc, look.subFont, data->GuaranteeTint);
    add(data->TieredEffectString, look.subFont, data->TieredHighlightActive ? Color::White : grey,
        data->TieredHighlightActive);
    add(data->TieredEffectBoost, look.subFont, markColor);
    add(data->AdventureStartCost, look.subFont, markColor);
}

void ColoredToolTip::AddAttack()
{
    if (!data->AttackName.empty())
        AddLine(data->AttackName, look.titleFont, red);
    if (!data->AttackDescription.empty()) {
        // The line above has already added its padding. This leaves 2 of it, so that the
        // description sits close under the name.
        y += 2 - look.padding;
        AddLine(data->AttackDescription, look.subFont, UIConstants::LightGrey);
    }
    if (!data->Effect.empty()) {
        constexpr std::size_t longest = GameSettings::UpgradePopupMaxEffectDescriptionLength;
        // A text over the limit is cut, and trimmed so that the dots don't follow a space. One of
        // exactly the limit keeps its size and is shown whole.
        const std::string_view part = base::FirstUnits(data->Effect, longest);
        AddLine(part.size() < data->Effect.size() ? base::Concat(base::Trim(part), "...") : data->Effect, look.subFont,
            UIConstants::Yellow);
    }
    if (data->MaxAllowed)
        AddLine(base::Concat(game::Text("max_allowed"_sym, "Max Allowed:"), " ", *data->MaxAllowed), look.durationFont,
            UIConstants::Yellow);
    if (!data->AttackDamage.empty())
        AddLine(data->AttackDamage, look.subFont, UIConstants::Orange);
    if (!data->AttackCooldown.empty()) {
        // Takes back the padding, so that the cooldown follows the line above without a gap.
        y -= look.padding;
        AddLine(data->AttackCooldown, look.subFont);
    }
}

void ColoredToolTip::AddLevels()
{
    // An empty text leaves out its label too.
    const auto add = [&](Symbol label, const std::string& text, const std::string& font) {
        if (text.empty())
            return;
        AddLine(game::Text(label, "Text Not Found") + ": ", look.subFont, grey);
        // Pulls the text up to its label; with a padding of 8 it starts 2 above the label's lower
        // edge.
        if (look.reduceSpacing)
            y -= 10;
        AddLine(text, font);
    };
    add("tooltip_text_current_level"_sym, data->CurrentLevelDescription, look.subFont);
    add("tooltip_text_next_level"_sym, data->NextLevelDescription, look.mainFont);
    if (data->MaxLevel)
        AddLine(
            base::Concat("(", game::Text("tooltip_text_max_level"_sym, "Text Not Found"), ": ", *data->MaxLevel, ")"),
            look.subFont, grey);
}

void ColoredToolTip::AddDuration()
{
    // A ready message wins over the number, and a number of 0 or less adds no line.
    std::string time = data->BuffTimeRemainingMessage;
    if (time.empty() && data->BuffTimeRemaining.value_or(0) > 0)
        time = engine::Utils::FormatTime(*data->BuffTimeRemaining);
    if (!time.empty()) {
        // Other languages show the time without the label.
        const bool isEnglish = GameSettings::Instance().Language() == GameLanguage::English;
        const std::string label = game::Text("CONSOLEBUFFITEM_DURATION_TEXT"_sym, "Duration:");
        AddLine(isEnglish ? base::Concat(label, " ", time) : time, look.mainFont, UIConstants::Yellow);
    }
    if (data->AppliesImmediately.value_or(false))
        AddLine(game::Text("applies_immediately"_sym, "Applies Immediately"), look.durationFont, UIConstants::Yellow);
}

void ColoredToolTip::AddBlocks()
{
    const bool isConsole = engine::IsConsole();
    // The override replaces the fonts of the two bigger texts; the lower description keeps
    // subFont.
    const auto fontOr
        = [&](std::string_view usual) { return data->OverrideFont.empty() ? std::string(usual) : data->OverrideFont; };
    const float inset = data->HeroDefForCornerPortrait ? portraitInset : 0;
    if (!data->BigDescription.empty()) {
        AddBlock(data->BigDescription, fontOr(isConsole ? std::string_view(look.titleFont) : "Zhavarr16"),
            {inset, data->BigDescriptionHasHighlight, data->UseRichText});
        y += 5;
    }
    if (!data->BiggerDescription.empty())
        AddBlock(data->BiggerDescription, fontOr(isConsole ? "Zhavarr16" : "Zhavarr18"),
            {inset, data->BiggerDescriptionHasHighlight});
    if (!data->LowerDescription.empty()) {
        // The lower text has no inset, so it must start below the portrait: one at 25 and 70 high
        // pushes y to at least 105. The first icon is the portrait, because AddDescriptions has
        // run before and is the first to add one.
        if (data->HeroDefForCornerPortrait)
            y = std::max(y, icons.front()->Y() + icons.front()->MaxHeight() + 10);
        AddBlock(data->LowerDescription, look.subFont, {0, data->LowerDescriptionHasHighlight});
    }
}

// Under its title lines with their icons before them, all together in the middle. Without icons each line stands there.
void ColoredToolTip::AddItemList()
{
    if (data->ItemListTitle.empty() && data->ItemListDescs.empty())
        return;
    const bool isConsole = engine::IsConsole();
    Drawable& title = AddBlock(data->ItemListTitle, isConsole ? std::string_view(look.titleFont) : "Zhavarr16", {});
    if (data->ItemListDescs.empty())
        return;
    const std::string font = isConsole ? look.mainFont : "Verdana14";
    constexpr float lineSpacing = 1.35f;
    const bool hasIcons = !data->ItemListIcons.empty();
    // The stored text stays empty, so Align moves the list but doesn't rewrite it, which would
    // lose the line spacing.
    Drawable& list = AddBlock("", font, {});
    // Wide enough to keep a description on one line, since the icons are placed by counting lines.
    list.SetTextAreaWidth(1000);
    list.SetText(base::Join(data->ItemListDescs, "\n"), font, hasIcons ? "left" : "center", lineSpacing);
    // A line height of 20 gives icons of 16, and 24 for an icon with its gap.
    const float lineHeight = list.TextLineHeight(), iconSize = std::floor(lineHeight - 4);
    const float iconRoom = hasIcons ? std::floor(1.5f * iconSize) : 0;
    // With 90 so far and a list 150 wide this gives 160, or 190 with icons.
    width = std::max(width, list.TextWidth() + 10) + (hasIcons ? 30 : 0);
    const float narrowTitle = title.TextHeight();
    // The title was wrapped for a narrower width. Now it may need fewer lines, and y goes up by
    // the height it saves.
    title.SetTextAreaWidth(width);
    y -= narrowTitle - title.TextHeight();
    if (!hasIcons)
        list.SetTextAreaWidth(width);
    // Centres icons and texts as one: in a width of 190, with texts of 150 and 24 for the icons,
    // the list starts at 32 and the icons at 8, which leaves 8 on the right too.
    list.SetPosition({hasIcons ? std::floor((width - list.TextWidth() + iconRoom) / 2) : 0, y + 5});
    for (std::size_t i = 0; i < data->ItemListIcons.size(); ++i)
        AddIcon(data->ItemListIcons[i], iconSize)
            .SetPosition({list.X() - iconRoom, list.Y() + lineHeight * float(i) + (lineHeight - iconSize) / 2});
    y = list.Y() + list.TextHeight();
}

void ColoredToolTip::AddChoices()
{
    // Both lists are read by the same index, so Descriptions needs at least as many entries as
    // Names.
    for (std::size_t i = 0; i < data->Names.size(); ++i) {
        if (i > 0)
            AddLine("---", look.titleFont);
        AddLine(data->Names[i], look.titleFont);
        AddLine(data->Descriptions[i], look.mainFont, UIConstants::Yellow);
    }
}

void ColoredToolTip::AddHero()
{
    if (!data->HeroDef)
        return;
    // The hero takes a strip 140 wide at the left, in which a name of 60 starts at 40.
    constexpr float room = 140, figureHeight = 180;
    Drawable& name = AddLine(data->HeroDef->Name(), look.titleFont);
    name.SetX(room / 2 - name.TextWidth() / 2);
    // Moved on first, so that the figure's origin lies at the bottom of the 180 kept for it.
    y += figureHeight;
    Drawable& figure = EnsurePart(heroGraphic, "");
    figure.LoadFromGraphicID(data->HeroDef->Graphic);
    figure.SetSequence(0);
    figure.gotoAndPlay(1);
    figure.SetPosition({room / 2, y});
    if (!equipment)
        equipment = New<HeroEquipmentCompactDisplay>();
    addChild(equipment);
    equipment->Init(data->LootDefs);
    equipment->Layout(room, 20, 2);
    equipment->SetPosition({(room - equipment->Width()) / 2, y + look.padding});
    width = std::max({width, room, equipment->Width()});
    y += look.padding + equipment->Height();
}

// --- What stands in place of the column

void ColoredToolTip::ShowFancyGraphic()
{
    if (data->FancyGraphicDescription.empty())
        return;
    constexpr float cell = 64;
    Drawable& graphic = EnsurePart(fancyGraphic, "");
    graphic.LoadFromGraphicID(data->FancyGraphicId);
    graphic.gotoAndStop(1);
    graphic.SetPosition({cell / 2, cell / 2});
    // Added empty, so that Align keeps the text centred in its 192 beside the graphic's 64. The
    // size set below makes up for what AddLine did to the width.
    Drawable& text = AddLine("", look.titleFont);
    text.SetTextAreaWidth(3 * cell);
    text.SetText(data->FancyGraphicDescription, look.titleFont, "center");
    text.SetPosition({cell, (cell - text.TextHeight()) / 2});
    width = 4 * cell;
    height = cell;
}

void ColoredToolTip::ShowPanel()
{
    panel = data->Panel;
    if (!panel)
        return;
    addChild(panel);
    // Replaces the size of the column or the fancy graphic, though a hint can still add to the
    // height.
    width = panel->Width();
    height = panel->Height();
}

void ColoredToolTip::AddDismissHint()
{
    if (!data->OnClose || engine::IsConsole())
        return;
    const bool isTouched = GameSettings::Instance().IsMobileDevice();
    const std::string hint = isTouched ? game::Text("tap_to_dismiss"_sym, "Tap to dismiss!")
                                       : game::Text("click_to_dismiss"_sym, "Click to dismiss!");
    // The height counts here and not y, as MinHeight, a fancy graphic or the panel may have set
    // it.
    y = height;
    Drawable& line = AddLine("", look.subFont);
    line.SetTextAreaWidth(width);
    line.SetText(hint, look.subFont, "center");
    height += line.TextHeight();
}

// --- Alignment

// Lines that need more room in it push down those below.
void ColoredToolTip::Align()
{
    if (look.textAlignment.empty())
        return;
    // The height gained by the lines so far, or lost if negative. A line that grows from 14 to 28
    // moves the later ones down by 14, which works because lines has the order of the column.
    float moved = 0;
    for (const Line& line : lines) {
        Drawable& node = *line.node;
        node.SetY(node.Y() + moved);
        // Texts set directly on their node have no stored copy and only move along.
        if (line.text.empty())
            continue;
        const float before = node.TextHeight();
        if (!data->FixedBoxWidth)
            node.SetTextAreaWidth(width - line.inset);
        Write(node, line.text, std::string(node.Font()), look.textAlignment, line.isMarked);
        if (!data->FixedBoxWidth && node.TextHeight() > before) { // the last letter, by rounding
            node.SetTextAreaWidth(width - line.inset + 1);
        }
        moved += node.TextHeight() - before;
    }
    height += moved;
}

// The coin stands behind its price; the gem before it, if there is room.
void ColoredToolTip::PlaceIcons()
{
    // Where the letters begin: a text of 60 centred in an area of 200 starts at 70, which puts the
    // coin at 135.
    const auto leftEdge = [&](const Drawable& line) {
        return look.textAlignment == "center" ? (line.TextAreaWidth() - line.TextWidth()) / 2 : 0;
    };
    if (costLine)
        coin->SetPosition({leftEdge(*costLine) + costLine->TextWidth() + 5,
            costLine->Y() + (costLine->TextHeight() - coin->Height()) / 2});
    if (gemCostLine) {
        // The 30 hold the gem's 20 and a gap of 10. A price starting at 70 has its gem at 40; one
        // starting at 0 has no room before it, so the gem goes behind.
        const float left = leftEdge(*gemCostLine), before = left - 30;
        gem->SetPosition({before >= 0 ? before : left + gemCostLine->TextWidth() + 5, gemCostLine->Y() + 1});
    }
}

void ColoredToolTip::ShowProgress()
{
    // The same test as in AddCosts, which has made the bar by now.
    if (!data->UserAmount || !data->RequiredAmount)
        return;
    progressBar->Init(0.2f, 0.6f, 0.5f, false);
    progressBar->Layout(std::int32_t(width), 20);
    // Leaves a rim of 3 on both sides: a width of 200 gives a filling of at most 194.
    progressBar->SetProgressBarMaxSize({3, 3, width - 6, 13});
    progressBar->UpdateBar(*data->UserAmount, *data->RequiredAmount, false);
}

}
