/*
 * Runs a toggle button with a drop-down list of filters and sort orders for one shop category.
 * Init builds the rows from the category's definition and marks what was chosen before; each later
 * change ends in OnFilterSortChanged, after which the owner reads Filters, Sort and SortAscend.
 * The rows hold the choice themselves, so there is no second copy to keep in step. Toggle is the
 * one way to open or close the list, since the pointer listener and the gamepad's elements depend
 * on whether it's open.
 */
#include "game/dialogs/shop3/filters_display.h"

#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/shop3/filter_item.h"
#include "game/dialogs/shop3/text_arrow_display_vertical.h"
#include "game/game_text.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

using Direction = TextArrowDisplayVertical::Direction;

namespace
{

constexpr float outerPadding = 14, innerPadding = 6, toggleHeight = 40, tipHeight = 12; // unscaled
constexpr float ringPadding = 12; // so that a gamepad's selection covers no title
constexpr float arrowScale = 0.5f, arrowPlace = 20; // from the toggle's right edge
constexpr float reach = 40; // how far the pointer may go away

// The heroes for whom a category has something.
std::vector<std::int32_t> HeroesIn(Symbol category)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<std::int32_t> heroes;
    // Skips ids of 0 or less and those already found, so each hero appears once, in the order of
    // first sight.
    const auto add = [&heroes](std::int32_t id) {
        if (id > 0 && std::ranges::find(heroes, id) == heroes.end())
            heroes.push_back(id);
    };
    // Serves skins and loot alike, as both definitions have a HeroID. A lookup that found nothing
    // is passed over.
    const auto addOwner = [&add](const auto* def) {
        if (def)
            add(def->HeroID);
    };
    for (const ShopItemDef* const item : UserData::Instance().ShopHandler().GetItems(category.Text())) {
        if (item->Type == "hero")
            add(item->TypeID);
        else if (item->Type == "skin")
            addOwner(definitions.GetHeroSkinDefByID(item->TypeID));
        // A pack can concern a hero in four ways: it holds him, a skin of his, his equipment, or a
        // chest for him.
        for (const PremiumItemDef* const pack : item->UserItems)
            for (const Ref<ChestLootDetails>& loot : pack->Loot) {
                // The id alone isn't enough here; the pack must really grant the hero.
                if (loot->AddHeroAmount >= 1)
                    add(loot->AddHeroID);
                addOwner(definitions.GetHeroSkinDefByID(loot->AddSkinID));
                addOwner(definitions.GetLootDefByID(loot->AddLootID));
                if (const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(loot->AddChestID))
                    std::ranges::for_each(chest->Heroes, add);
            }
    }
    return heroes;
}

}

FiltersDisplay::FiltersDisplay()
    : toggle(engine::AddButton(
          *this, "Button_SimpleYellow", game::Text("shop_show_filters"_sym, "Filter and Sort"), {220, toggleHeight})),
      arrow(engine::AddGraphic(*this, "ShopFilterArrow")),
      list(New<engine::Drawable>())
{
    // The arrow lies over the toggle and must not catch its clicks.
    arrow->SetMouseEnabled(false);
    toggle->SetName("filters");
    toggle->OnClick = Bind<&FiltersDisplay::Toggle>(this);
    addChild(list);
    list->SetVisible(false);
    frame = engine::AddPanel(*list, "BGStandard");
    tip = engine::AddGraphic(*list, "ToolTip_AboveArrow");
    filterTitle = engine::AddLabel(*list, "", "Zhavarr14");
    sortTitle = engine::AddLabel(*list, "", "Zhavarr14");
    if (!engine::IsConsole())
        return;
    // Exists only on a console, so other code has to test prompt before using it.
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::X, "$", "Zhavarr20", 32));
    addChild(prompt);
}

void FiltersDisplay::Init(Symbol name, std::span<const std::string> chosen, Symbol sort, bool ascending)
{
    Clear();
    // Set even if no definition is found, and needed later, when ChooseHero looks for the
    // category's heroes.
    category = name;
    const ShopCategoryDef* const def = OstvarsGameDataSet::Instance().GetShopCategoryByName(name.Text());
    if (!def)
        return;
    engine::ChangeText(*filterTitle, def->FilterTitleString);
    engine::ChangeText(*sortTitle, def->SortTitleString);
    for (std::size_t i = 0; i < def->Filters.size(); ++i) {
        const auto filter = New<FilterItem>();
        // Choices belong to filters by position. If chosen is shorter than the list of filters,
        // the rest start with an empty choice.
        filter->Init(def->Filters[i], i < chosen.size() ? std::string_view(chosen[i]) : "");
        filter->OnFilterChanged = Bind(this, [this] { OnFilterSortChanged(); });
        filter->OnHeroWanted = Bind<&FiltersDisplay::ChooseHero>(this);
        list->addChild(filter);
        filters.push_back(filter);
    }
    for (const Symbol key : def->Sorts) {
        if (!UserData::Instance().ShopHandler().HasSort(key.Text()))
            break;
        const auto item = New<TextArrowDisplayVertical>();
        // Only the row that matches sort gets a direction; None on a row means that it isn't the
        // active one.
        item->Init(key, key != sort ? Direction::None : ascending ? Direction::Ascending : Direction::Descending);
        item->OnClick = Bind<&FiltersDisplay::SortClicked>(this);
        list->addChild(item);
        sorts.push_back(item);
    }
    filterTitle->SetVisible(!filters.empty());
    sortTitle->SetVisible(!sorts.empty());
    // Zero means that Layout hasn't run yet and will place the rows itself. After that, new rows
    // must be placed here, as nobody else may call it.
    if (width > 0)
        LayoutList();
}

void FiltersDisplay::Clear()
{
    // Closes through Toggle instead of just hiding the list, so that the pointer listener is
    // removed as well.
    if (list->Visible())
        Toggle();
    // The member is emptied before the rows leave the tree, so nothing that runs meanwhile finds
    // half-removed rows in it.
    for (const Ref<FilterItem>& filter : std::exchange(filters, {}))
        filter->RemoveFromParent();
    for (const Ref<TextArrowDisplayVertical>& sort : std::exchange(sorts, {}))
        sort->RemoveFromParent();
}

// --- What was chosen

std::vector<std::string> FiltersDisplay::Filters() const
{
    std::vector<std::string> chosen;
    // One entry per filter, in the order of the definition, so that Init can take the result back
    // as chosen.
    for (const Ref<FilterItem>& filter : filters)
        chosen.push_back(filter->Filter());
    return chosen;
}

const TextArrowDisplayVertical* FiltersDisplay::Sorted() const
{
    // Finds the first row with a direction; SortClicked sees to it that no other row keeps one.
    // The pointer belongs to sorts and is of no use after Clear.
    const auto active
        = std::ranges::find_if(sorts, [](const auto& sort) { return sort->GetDirection() != Direction::None; });
    return active == sorts.end() ? nullptr : active->Get();
}

Symbol FiltersDisplay::Sort() const
{
    const TextArrowDisplayVertical* const sort = Sorted();
    // An empty Symbol tells the owner that no sort is active.
    return sort ? sort->Sort() : Symbol();
}

bool FiltersDisplay::SortAscend() const
{
    const TextArrowDisplayVertical* const sort = Sorted();
    return sort && sort->GetDirection() == Direction::Ascending;
}

void FiltersDisplay::SortClicked(TextArrowDisplayVertical& clicked)
{
    // The clicked row is left alone, so its direction is the one that SortAscend reports.
    for (const Ref<TextArrowDisplayVertical>& sort : sorts)
        if (sort != &clicked)
            sort->SetDirection(Direction::None);
    OnFilterSortChanged();
}

void FiltersDisplay::ChooseHero(FilterItem& filter)
{
    // The dialog's answer goes straight to the filter's SetHero, which reports the change by the
    // same path as any other choice.
    GameDialogs::Instance().ShowHeroFilterDialog(HeroesIn(category), Bind<&FilterItem::SetHero>(&filter));
}

// --- Opening and closing

void FiltersDisplay::Toggle()
{
    const bool open = !list->Visible();
    list->SetVisible(open);
    TurnArrow();
    // Listens to the pointer only while the list is open. PointerMoved calls Toggle without a test
    // of its own and would otherwise open a closed list.
    if (open)
        engine::MouseUpdater::Instance().MouseMove.Add(Bind<&FiltersDisplay::PointerMoved>(this));
    else
        engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&FiltersDisplay::PointerMoved>(this));
    // The set of gamepad elements has just changed, because a closed list offers none.
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RefreshOwner();
}

void FiltersDisplay::PointerMoved(Vector2 to)
{
    const Rect area = frame->ScreenBounds();
    // The toggle is above the frame and has to be within reach, or the list would close while the
    // pointer is on it. At scale 1 the pointer may go 40 away on three sides but 80 upwards, where
    // the toggle's top edge is 52 from the frame.
    const float away = reach * scale, above = away + toggleHeight * scale;
    if (to.x < area.x - away || to.x >= area.x + area.width + away || to.y < area.y - above
        || to.y >= area.y + area.height + away)
        Toggle();
}

// --- Layout

void FiltersDisplay::Layout(float toWidth, float toScale)
{
    // Width and scale are kept because Init and PointerMoved work with them later.
    width = toWidth;
    scale = toScale;
    toggle->SetDimensions(std::int32_t(width), std::int32_t(toggleHeight * scale));
    arrow->SetScaleX(arrowScale * scale);
    arrow->SetPosition({width - arrowPlace * scale, toggleHeight * scale / 2});
    // Has to follow SetScaleX, from which it takes the size: at scale 1 the arrow's vertical scale
    // is 0.5 when closed and -0.5 when open.
    TurnArrow();
    if (prompt) {
        prompt->Layout();
        prompt->SetPosition({width + 8 * scale, (toggleHeight * scale - prompt->Height()) / 2});
    }
    LayoutList();
}

void FiltersDisplay::TurnArrow()
{
    arrow->SetScaleY(list->Visible() ? -arrow->ScaleX() : arrow->ScaleX()); // drawn pointing down
}

void FiltersDisplay::LayoutList()
{
    const float outer = outerPadding * scale;
    const float inner = (engine::IsConsole() ? ringPadding : innerPadding) * scale;
    // The top of the next row; each title and item moves it down by its own height and one gap.
    float y = outer;
    const auto placeTitle = [&](engine::Drawable& title) {
        title.SetScale(scale);
        // Centres the title over the rows, which start at outer and are as wide as the toggle.
        title.SetPosition({outer + (width - title.TextWidth()) / 2, y});
        y += title.TextHeight() + inner;
    };
    const auto place = [&](auto& items) {
        for (const auto& item : items) {
            // Must come before Height is read, since the height can depend on the scale.
            item->Layout(width, scale);
            item->SetPosition({outer, y});
            y += item->Height() + inner;
        }
    };
    if (!filters.empty())
        placeTitle(*filterTitle);
    place(filters);
    // Doubles the gap between the two groups, but only if there are two.
    if (!filters.empty() && !sorts.empty())
        y += inner;
    if (!sorts.empty())
        placeTitle(*sortTitle);
    place(sorts);
    frame->SetWidth(width + 2 * outer);
    // The last row has added a gap that is not wanted below it, so it's taken off. At scale 1
    // without a gamepad, a title of 20 and one row of 30 bring y to 76, and the frame is 76 + 14 -
    // 6 = 84 high.
    frame->SetHeight(y + outer - inner);
    tip->SetScale(scale);
    tip->SetPosition({outer + width / 2, 5 * scale});
    // Moved left by the frame's padding, so that the rows line up with the toggle; the tip fits
    // between toggle and frame.
    list->SetPosition({-outer, (toggleHeight + tipHeight) * scale});
}

// --- Gamepad

engine::GamepadElements FiltersDisplay::GetAllGamepadElements() const
{
    engine::GamepadElements all;
    if (!list->Visible())
        return all;
    // Filters come before sorts, as on the screen, which makes the top row the default element.
    all.assign(filters.begin(), filters.end());
    all.insert(all.end(), sorts.begin(), sorts.end());
    return all;
}

engine::IGamepadElement* FiltersDisplay::GetDefaultGamepadElement() const
{
    const engine::GamepadElements all = GetAllGamepadElements();
    return all.empty() ? nullptr : all.front();
}

bool FiltersDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // X works with the list open or closed. Any other button is left to others by returning false.
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down)
        return false;
    Toggle();
    return true;
}

}
