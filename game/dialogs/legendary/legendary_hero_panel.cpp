/*
 * Shows the heroes who wear something of epic rarity or above, as a row of recently forged ones
 * over a paged carousel, and passes the clicked piece on through OnChoose. Show refills both
 * lists, and the page that was open comes back in the Layout after it. The filter box works on the
 * carousel through FindHeroes and on both lists through the chosen favor, which FillHero hands to
 * the items. HeroEquipmentBox::ShowLegendaryLevel is state shared with the equipment boxes: Show
 * and the checkbox set it, Hide clears it.
 */
#include "game/dialogs/legendary/legendary_hero_panel.h"

#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/carousel.h"
#include "engine/ui/lists/filter_box.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/dialogs/legendary/legendary_hero_item.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

using ItemPool = engine::SharedPool<LegendaryHeroItem>;

namespace
{

constexpr Vector2 item = LegendaryHeroItem::FixedSize, pointsSize{260, 56};
constexpr float gap = 6, padding = 10, dotSize = 24;
constexpr std::int32_t columns = 5, rows = 4;
// The last item of a row or column has no gap behind it, so one is taken off again: five columns
// count four gaps of 6, which is 24 besides the items themselves.
constexpr float pageWidth = columns * (item.x + gap) - gap, pageHeight = rows * (item.y + gap) - gap;

UserLegendaryHandler& Forge()
{
    return UserData::Instance().LegendaryHandler();
}

// The entry for all favors stands first, and ChosenFavor turns it into an empty symbol. An ID
// without a definition is left out, so the filter offers nothing that the data set doesn't know.
engine::FilterGroups FavorFilter()
{
    std::vector<Symbol> favors{"all_reset_currency"_sym};
    for (const std::int32_t id : {1, 3, 15, 22, 23, 25, 30})
        if (const ResetCurrencyDef* const favor = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(id))
            favors.emplace_back(favor->Name);
    return {{"reset_currency"_sym, std::move(favors)}};
}

}

LegendaryHeroPanel::LegendaryHeroPanel()
    : question(engine::AddLabel(*this,
          game::Text("legendary_select_epic"_sym, "Select an Epic or higher piece of equipment to begin reforging"),
          "Zhavarr20", {.align = "center", .outlined = true})),
      ground(engine::AddPanel(*this, "ContainerBox2")),
      recentTitle(engine::AddLabel(*this, game::Text("recently_crafted_loot_hero"_sym, "Recent"), "Zhavarr18")),
      heroes(New<engine::Carousel<Hero*, LegendaryHeroItem>>(2)),
      points(New<LegendaryNumberDisplay>()),
      showLevels(New<TitledCheckbox>())
{
    hint = engine::AddLabel(*this,
        game::Text("legendary_select_epic_sub"_sym, "(Only epic equipment can be reforged legendary)"), "Verdana14",
        {.align = "center", .color = Color::FromHex(0xCDBFE0)});
    for (Ref<LegendaryHeroItem>& each : recent) {
        each = New<LegendaryHeroItem>();
        addChild(each);
    }
    heroes->AddButtons();
    heroes->AddDots("Shop2PageButton");
    // The carousel borrows its items from a shared pool instead of owning one for each hero. A
    // pooled item may have shown another hero before, so LendHero sets it up anew on each loan.
    heroes->Pane->DisplayItemSource = Bind(this, [this](Hero* const& hero, float, float) { return LendHero(hero); });
    heroes->Pane->DisplayItemReturn = [](LegendaryHeroItem* lent) { ItemPool::Instance().ReturnObject(lent); };
    addChild(heroes);
    nobody = engine::AddLabel(*this, game::Text("TIMEGATESCROLLPANEL_NO_VALDRUNS_TEXT"_sym, "No valdruns to show."),
        "Zhavarr20", {.align = "center"});
    addChild(points);
    showLevels->Init(game::Text("show_legendary_levels"_sym, "Show Legendary Levels"), "Verdana14");
    showLevels->SetGamepadButton(engine::GamepadButton::X);
    showLevels->SetConsoleButtonScale(0.7f); // the button stands at the edge
    showLevels->OnClick = Bind<&LegendaryHeroPanel::LevelsToggled>(this);
    addChild(showLevels);
    filter = New<engine::FilterBox>(TitledSortFilters::CommonHeroFilters(), TitledSortFilters::CommonHeroSorts(),
        Bind<&LegendaryHeroPanel::FilterChanged>(this), Bind<&LegendaryHeroPanel::FilterChanged>(this));
    filter->AddFilters(FavorFilter());
    addChild(filter);
}

void LegendaryHeroPanel::Show()
{
    filter->Leave();
    // Hide has cleared the shared flag while the checkbox kept its tick, so the flag is set again
    // before the items are filled.
    HeroEquipmentBox::ShowLegendaryLevel = showLevels->Selected();
    points->Init(
        UserLegendaryHandler::PointsGraphicID, UserLegendaryHandler::PointsName(), LegendaryAmount(Forge().Points()));
    // The page has to be read before ShowHeroes, because the carousel starts over when it gets its
    // heroes. Left on page 2, returnPage becomes 2 and waits for Layout; after ForgetPage it is 0.
    returnPage = forgetsPage ? 0 : heroes->Pane->GetPage();
    // The request to forget counts for one Show. The remembered choice goes with it, so the
    // gamepad starts at the default element again.
    if (std::exchange(forgetsPage, false))
        choice.reset();
    ShowHeroes();
    ShowRecent();
}

// No other dialog shows the levels.
void LegendaryHeroPanel::Hide()
{
    HeroEquipmentBox::ShowLegendaryLevel = false;
}

// --- Heroes

std::vector<Hero*> LegendaryHeroPanel::FindHeroes() const
{
    // This vector belongs to the method, so erasing and sorting don't touch the handler's own
    // heroes.
    std::vector<Hero*> found = UserData::Instance().HeroHandler().Heroes();
    // One epic piece is enough to stay. A hero who wears nothing drops out too, since none_of is
    // true for an empty range.
    std::erase_if(found, [](const Hero* hero) {
        return std::ranges::none_of(
            hero->Loot(), [](const LootDef* worn) { return worn->RarityValue() >= Rarity::Epic; });
    });
    return TitledSortFilters::FilterSortFromFilterDisplayItem(
        std::move(found), *filter, [](Hero* const& hero) { return &hero->Def(); });
}

void LegendaryHeroPanel::ShowHeroes()
{
    const std::vector<Hero*> found = FindHeroes();
    heroes->Pane->SetItems(found, item.x, item.y);
    // The carousel and the text for nobody take turns. The text also appears when the filters
    // leave no hero, not just when no one wears such a piece.
    heroes->SetVisible(!found.empty());
    nobody->SetVisible(found.empty());
}

// An empty symbol means that no single favor is chosen; ShowRecent tests for it.
Symbol LegendaryHeroPanel::ChosenFavor() const
{
    const Symbol favor = filter->GetFilterStateByName("reset_currency"_sym);
    return favor == "all_reset_currency"_sym ? Symbol() : favor;
}

void LegendaryHeroPanel::FilterChanged()
{
    ShowHeroes();
    ShowRecent();
    // Layout gets the size of its last call again and places the lists below the filter box, whose
    // height it reads anew. The first page is set after that, so a page that Layout brings back
    // can't win over it.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
    heroes->Pane->SetPage(0, true, true);
}

Ref<LegendaryHeroItem> LegendaryHeroPanel::LendHero(Hero* const& hero)
{
    const Ref<LegendaryHeroItem> lent = ItemPool::Instance().GetNextObject();
    if (!hero) { // behind the last one
        lent->InitEmpty();
        return lent;
    }
    FillHero(*lent, *hero);
    // The slot is pointed out just while the heroes are sorted by it.
    lent->ShowSeat(filter->SelectedSort() == "sort_type_slot"_sym);
    return lent;
}

void LegendaryHeroPanel::FillHero(LegendaryHeroItem& to, Hero& hero)
{
    to.Init(hero, ChosenFavor());
    // Whether the item stands in the recent row is settled here, when it is filled, and goes into
    // the callback by value. The choice is stored before OnChoose runs, so it is already there if
    // the listener leaves this panel at once.
    to.OnChoose = Bind(this, [this, isRecent = IsRecent(&to)](LootDef& chosen) {
        choice = {chosen.HeroID, chosen.SlotID, isRecent};
        OnChoose(chosen);
    });
}

void LegendaryHeroPanel::ShowRecent()
{
    const std::vector<std::int32_t>& ids = Forge().RecentlyCraftedHeroIDs;
    for (std::size_t i = 0; i < recent.size(); ++i) {
        // Fewer IDs than places, or an ID whose hero isn't found, leave the place empty. With two
        // known heroes, places 0 and 1 are filled and 2 to 4 are emptied, which also removes
        // heroes from an earlier call.
        Hero* const hero = i < ids.size() ? UserData::Instance().HeroHandler().GetHeroByID(ids[i]) : nullptr;
        if (hero)
            FillHero(*recent[i], *hero);
        else
            recent[i]->InitEmpty();
        if (ChosenFavor().IsEmpty())
            recent[i]->ShowAllInColour();
    }
}

// Compares addresses, not heroes: the same hero can stand in the row and in the carousel, and just
// the item in the row counts.
bool LegendaryHeroPanel::IsRecent(const engine::Drawable* which) const
{
    return std::ranges::any_of(recent, [which](const auto& each) { return each == which; });
}

void LegendaryHeroPanel::LevelsToggled()
{
    // The flag must change first, because UpdateLegendaryLevels takes no argument that would tell
    // it the new state.
    HeroEquipmentBox::ShowLegendaryLevel = showLevels->Selected();
    for (const Ref<LegendaryHeroItem>& each : recent)
        each->UpdateLegendaryLevels();
    for (LegendaryHeroItem* const each : heroes->Pane->CurrentItemClips())
        each->UpdateLegendaryLevels();
}

// --- Layout

void LegendaryHeroPanel::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // Rounded down to keep the page on whole pixels: a page of 800 in a width of 1001 starts at
    // 100, not at 100.5.
    const float left = std::floor((size.x - pageWidth) / 2);
    question->SetTextAreaWidth(size.x);
    question->SetPosition({0, 0});
    float top = std::ceil(question->TextHeight()) + padding + 4;
    // The ground begins one padding above and left of its content. With a question 25 high, top is
    // 39 and the ground starts at 29.
    ground->SetPosition({left - padding, top - padding});
    recentTitle->SetPosition({left, top});
    top += std::ceil(recentTitle->TextHeight()) + 2;
    for (std::size_t i = 0; i < recent.size(); ++i)
        recent[i]->SetPosition({left + float(i) * (item.x + gap), top});
    top += item.y + gap;
    filter->Layout(std::int32_t(pageWidth));
    filter->SetPosition({left, top});

    heroes->Pane->Layout(pageWidth, pageHeight, {gap, gap}, true, item.x, item.y);
    heroes->Dots->SetSize(dotSize);
    const float heroesTop = filter->Y() + filter->Height() + padding;
    // With a height of 700 and heroesTop at 200 the carousel gets 468 and ends at 668, while the
    // ground ends at 640: the 28 between them hold the dots of 24.
    heroes->Layout(size.x, size.y - pointsSize.y - heroesTop + dotSize); // the dots stand below the ground
    // The page is set after the pane has its measures, and just once: the exchange leaves 0, so a
    // later Layout doesn't turn the page back. Page 0 needs no call, as the carousel starts there.
    if (const std::int32_t page = std::exchange(returnPage, 0))
        heroes->Pane->SetPage(page, true, false);
    heroes->SetPosition({0, heroesTop});
    nobody->SetTextAreaWidth(size.x);
    nobody->SetPosition({0, heroes->Y() + std::floor((pageHeight - nobody->TextHeight()) / 2)});
    ground->SetWidth(pageWidth + 2 * padding);
    ground->SetHeight(size.y - pointsSize.y - 4 - ground->Y());

    points->Layout(std::int32_t(pointsSize.x), std::int32_t(pointsSize.y));
    points->SetPosition({left - padding, size.y - pointsSize.y});
    hint->SetTextAreaWidth(size.x);
    hint->SetPosition({0, size.y - hint->TextHeight()});
    showLevels->Layout();
    // The right edge meets that of the ground, and the middle that of the points box: a checkbox
    // 30 high starts 43 above the bottom, so both middles lie 28 above it.
    showLevels->SetPosition(
        {left + pageWidth + padding - showLevels->Width(), size.y - (pointsSize.y + showLevels->Height()) / 2});
}

bool LegendaryHeroPanel::InFilters() const
{
    return filter->InUse();
}

// The filters and the rest are never offered together: while the filters are in use the gamepad
// reaches their pickers alone, otherwise all but those.
engine::GamepadElements LegendaryHeroPanel::GetAllGamepadElements() const
{
    const engine::GamepadElements pickers = filter->GetAllGamepadElements();
    if (filter->InUse())
        return pickers;
    engine::GamepadElements all = DialogPanel::GetAllGamepadElements();
    std::erase_if(all,
        [&pickers](engine::IGamepadElement* element) { return std::ranges::find(pickers, element) != pickers.end(); });
    return all;
}

engine::IGamepadElement* LegendaryHeroPanel::GetDefaultGamepadElement() const
{
    const engine::GamepadElements all = GetAllGamepadElements();
    // Looks for the box with the remembered hero and slot, in the same list as before, since a
    // hero may appear in both. An element that is no equipment box, or an empty box, has no loot
    // and is passed over before its parent is asked for.
    const auto chosen = std::ranges::find_if(all, [this](const engine::IGamepadElement* element) {
        const auto* const box = dynamic_cast<const HeroEquipmentBox*>(element);
        const LootDef* const loot = box ? box->GetLoot() : nullptr;
        return choice && loot && loot->HeroID == choice->HeroID && loot->SlotID == choice->SlotID
            && IsRecent(box->Parent()) == choice->IsRecent;
    });
    return chosen == all.end() ? DialogPanel::GetDefaultGamepadElement() : *chosen;
}

bool LegendaryHeroPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The checkbox is asked first; the filters get the button if it doesn't take it.
    return showLevels->OnGamepadButton(button, mode) || filter->OnGamepadOwnerButton(button, mode);
}

bool LegendaryHeroPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return filter->OnGamepadOwnerAxis(axis, mode, stick) || heroes->OnGamepadOwnerAxis(axis, mode, stick);
}

}
