/*
 * Builds one journal row in one of three shapes: a dialogue with portraits, a quest text with its
 * icon, or a title with amount icons and won loot. The constructor picks the shape and makes the
 * cheap parts; Layout then places them and works out the height, so it has to run before
 * FullHeight is read. Portraits are made later, in CameIntoView, with the width that Layout kept.
 * Loot is shown through at most six cards, which are filled anew whenever firstShown moves.
 */
#include "game/dialogs/journal/play_history_list_item.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/dialogs/journal/amount_icon.h"
#include "game/dialogs/journal/journal_entry.h"
#include "game/dialogs/journal/loot_box.h"
#include "game/dialogs/widgets/portrait_with_text.h"

namespace game
{

namespace
{

constexpr float top = 10, bottom = 5, inset = 8; // inset: of the title in its band
constexpr float contentGap = 18, cardGap = 5, lineGap = 6;
constexpr float questIconSize = 48, questIndent = questIconSize + 25;
constexpr std::int32_t cardsShown = 6;
constexpr std::int32_t portraitHeight = 115, portraitGap = 5;
const Color bandColor = Color::FromHex(0x574379);

const char* PickFont(const char* usual, const char* onConsoles)
{
    return engine::IsConsole() ? onConsoles : usual;
}

// An action without a name is silent. Layout counts with this test and CameIntoView makes
// portraits by it; if the two disagreed, the reserved height wouldn't fit the portraits.
bool IsSpoken(const CinematicSequenceItem& item)
{
    return item.Type != CinematicSequenceItemType::Action || !item.Name.empty();
}

}

PlayHistoryListItem::PlayHistoryListItem(const PlayHistoryDef& entry, OstvarsGameController* controller)
    : id(entry.PlayHistoryId),
      date(entry.Date),
      area(engine::AddBox(*this, {}, Color::Clear)),
      dialogue(entry.Cinematic)
{
    area->SetMouseEnabled(false);
    // A dialogue gets neither title nor icons; its portraits wait for CameIntoView.
    if (dialogue)
        return;
    if (!entry.QuestInfo.empty()) {
        AddQuest(entry.QuestInfo);
        return;
    }
    JournalEntry told = DescribeEntry(entry, controller);
    AddTitle(told.Title, told.IsCentered, told.HasBand);
    // Stable, so each group keeps its order: Value2 of 0, 5, 0, 7 becomes 0, 0, 5, 7.
    std::ranges::stable_partition(told.Icons, [](const PlayHistoryIconInfo& icon) { return !icon.Value2; }); // gains
    for (const PlayHistoryIconInfo& icon : told.Icons)
        AddIcon(icon);
    // AddLoot counts and reads the member, so it has to be set first.
    loot = told.Loot;
    if (!loot.empty())
        AddLoot(controller);
}

void PlayHistoryListItem::AddTitle(std::string_view text, bool isCentered, bool hasBand)
{
    // Added before the title to lie beneath it. The size of 1 by 1 holds until PlaceTitle knows
    // how tall the text is.
    if (hasBand)
        band = engine::AddBox(*this, {0, top, 1, 1}, bandColor);
    title = engine::AddLabel(*this, text, PickFont("Zhavarr14", "Zhavarr18"),
        {.at = {inset, top + 3}, .align = isCentered ? "center" : "left"});
}

void PlayHistoryListItem::AddQuest(std::string_view text)
{
    // PlaceTitle tells a quest by this icon. Both parts get their places there, since these depend
    // on the height of the wrapped text.
    questIcon = engine::AddIcon(*this, "QuestNotificationIcon", {questIconSize, questIconSize});
    title = engine::AddLabel(*this, text, PickFont("Verdana14", "Zhavarr18"));
}

void PlayHistoryListItem::AddIcon(const PlayHistoryIconInfo& icon)
{
    icons.push_back(New<AmountIcon>(icon));
    addChild(icons.back());
}

// --- Loot

void PlayHistoryListItem::AddLoot(OstvarsGameController* controller)
{
    // Six pieces fit without arrows; a seventh brings both.
    const bool scrolls = std::ssize(loot) > cardsShown;
    if (scrolls)
        lootRow.push_back(AddArrow(-1));
    for (std::int32_t i = 0; i < std::min<std::int32_t>(cardsShown, std::int32_t(loot.size())); ++i) {
        const auto card = New<LootBox>(controller);
        addChild(card);
        cards.push_back(card);
        lootRow.push_back(card);
    }
    if (scrolls)
        lootRow.push_back(AddArrow(1));
    ShowLoot();
}

Ref<engine::DrawableButton> PlayHistoryListItem::AddArrow(std::int32_t by)
{
    const auto arrow = engine::AddButton(*this, "Button_SimpleYellow", "", {30, LootBox::FixedSize});
    arrow->SetName(by < 0 ? "earlier loot" : "further loot");
    const char* const picture = "UI_AdventureItemBox_Arrow"; // to the right
    arrow->SetIcon(by < 0 ? "" : picture, 4);
    if (by < 0) { // an icon scales its contents anew, so what is mirrored lies in them
        engine::AddGraphic(arrow->Icon()->Contents(), picture)->SetScaleX(-1);
        arrow->Icon()->ContentsUpdated();
    }
    arrow->OnClick = Bind(this, [this, by] { ScrollLoot(by); });
    return arrow;
}

void PlayHistoryListItem::ShowLoot()
{
    // The index stays in range because ScrollLoot stops firstShown at the count less six, and
    // fewer pieces mean fewer cards. With 8 pieces and firstShown at 2, the cards show pieces 2 to
    // 7.
    for (std::size_t i = 0; i < cards.size(); ++i)
        cards[i]->Init(loot[std::size_t(firstShown) + i]);
}

void PlayHistoryListItem::ScrollLoot(std::int32_t by)
{
    // With 8 pieces the last start is 2, so a step right from there changes nothing. Rows with six
    // pieces or fewer stay at 0.
    const std::int32_t last = std::max(0, std::int32_t(loot.size()) - cardsShown);
    const std::int32_t first = std::clamp(firstShown + by, 0, last);
    if (first == firstShown)
        return;
    firstShown = first;
    ShowLoot();
}

engine::GamepadElements PlayHistoryListItem::LootCards() const
{
    return {cards.begin(), cards.end()};
}

bool PlayHistoryListItem::OnGamepadSelectionChanged(bool selected)
{
    // Losing the selection isn't reported, so the panel still knows the row while the gamepad is
    // among its cards.
    if (selected)
        OnSelected(*this);
    return true; // the usual ring shows it
}

// --- Places

void PlayHistoryListItem::Layout(std::int32_t toWidth)
{
    width = toWidth;
    if (dialogue) {
        // The height is found before the portraits exist: three spoken items give 10 + 3 * 120 =
        // 370. PlacePortraits has to step by the same amounts.
        const auto spoken = std::int32_t(std::ranges::count_if(
            dialogue->SequenceItems, [](const Ref<CinematicSequenceItem>& item) { return IsSpoken(*item); }));
        height = std::int32_t(top) + spoken * (portraitHeight + portraitGap);
        PlacePortraits();
    } else {
        // PlaceTitle sets the height; PlaceContents starts from it and adds its own, so they can't
        // be swapped.
        PlaceTitle();
        PlaceContents();
    }
    area->SetPosition({0, top});
    area->Sprite().SetAsBox(width, height - std::int32_t(top + bottom), Color::Clear);
}

void PlayHistoryListItem::PlaceTitle()
{
    if (questIcon) {
        // The width comes first, because the text wraps to it and TextHeight follows from that.
        title->SetTextAreaWidth(float(width) - questIndent - inset);
        // Text and icon are both centred in the taller of the two. A text 20 high gives 48, so the
        // title starts at 10 + 14 = 24 and the row is 63 high.
        const float tall = std::max(title->TextHeight(), questIconSize);
        questIcon->SetPosition({20, top + (tall - questIconSize) / 2});
        title->SetPosition({questIndent, top + (tall - title->TextHeight()) / 2});
        height = std::int32_t(std::ceil(top + tall + bottom));
        return;
    }
    title->SetTextAreaWidth(float(width) - 2 * inset);
    // The 6 are 3 above the text, where AddTitle put it, and 3 below.
    const float tall = std::ceil(title->TextHeight()) + 6;
    if (band)
        band->Sprite().SetAsBox(width, std::int32_t(tall), bandColor);
    height = std::int32_t(top + tall + bottom);
}

void PlayHistoryListItem::PlaceContents()
{
    std::vector<engine::Arrangement> contents(icons.begin(), icons.end());
    // The loot goes in as one part, so its cards and arrows aren't split between lines.
    if (!lootRow.empty())
        contents.push_back(engine::Row(cardGap, {lootRow.begin(), lootRow.end()}));
    if (contents.empty())
        return;
    std::vector<engine::Arrangement> lines, line;
    float taken = 0;
    for (const engine::Arrangement& part : contents) {
        // taken includes the gap after each part. At a width of 400, parts of 150, 150 and 100
        // give 168, then 336; the third would reach 436 and starts a new line. A part wider than
        // the row still gets a line, as an empty one isn't closed.
        if (!line.empty() && taken + part.Size().x > float(width)) {
            lines.push_back(engine::Row(contentGap, std::exchange(line, {})));
            taken = 0;
        }
        taken += part.Size().x + contentGap;
        line.push_back(part);
    }
    lines.push_back(engine::Row(contentGap, line));
    const engine::Arrangement all = engine::Column(lineGap, lines, engine::Across::Middle);
    all.PlaceAt({std::floor((float(width) - all.Size().x) / 2), float(height)});
    height += std::int32_t(std::ceil(all.Size().y) + bottom);
}

// --- What was said

void PlayHistoryListItem::CameIntoView()
{
    if (!dialogue || !portraits.empty())
        return;
    bool isLeft = false;
    for (const Ref<CinematicSequenceItem>& item : dialogue->SequenceItems) {
        // Spoken, silent, spoken therefore puts both portraits on the left.
        isLeft = !isLeft; // silent ones count, too
        if (!IsSpoken(*item))
            continue;
        const auto portrait = New<PortraitWithText>();
        portrait->Init(item->GraphicID, item->Name, PickFont("Zhavarr14", "Zhavarr18"), item->Text,
            PickFont("Verdana12", "Zhavarr16"), isLeft);
        portrait->SetMouseEnabled(false);
        portrait->SetMouseChildren(false);
        addChild(portrait);
        portraits.push_back(portrait);
    }
    // Layout ran while there were no portraits to place, so it is made up for here.
    PlacePortraits();
}

void PlayHistoryListItem::PlacePortraits()
{
    float y = top;
    for (const Ref<PortraitWithText>& portrait : portraits) {
        portrait->Layout(width, portraitHeight, width);
        portrait->RemoveCloseButton();
        portrait->Show(true);
        portrait->SetPosition({0, y});
        y += portraitHeight + portraitGap;
    }
}

}
