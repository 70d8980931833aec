/*
 * Shows the list of time gates below a header with the player's pieces, beside a bar of filter and
 * sort buttons. The buttons change the stored order, and ShowItems passes it with the stored gates
 * to the panel, which is the single entry of the scroll window. Scrolling tells the panel which
 * part is in view. Init starts over with the default order, whereas ShowGates takes new gates and
 * keeps order and scroll position. Choosing a gate, going back and the FAQ are left to the owner
 * through callbacks.
 */
#include "game/dialogs/timegate/time_gate_valdrun_select.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/game_text.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float top = 40, margin = 20, sideBarWidth = 190, gap = 8;
constexpr float headerHeight = 56, iconSize = 36;
constexpr Vector2 buttonSize{sideBarWidth, 36};

}

TimeGateValdrunSelect::TimeGateValdrunSelect(Vector2 size) : panel(New<TimeGateScrollPanel>())
{
    AddSideBar(size.y);
    AddHeader(size);
    // The list starts at x = 2 * 20 + 190 = 230 and y = 40 + 56 + 8 = 104. With a size of 1000 by
    // 700 it is 750 wide and 576 high.
    const float left = 2 * margin + sideBarWidth, listTop = top + headerHeight + gap;
    panel->OnSelected = Bind<&TimeGateValdrunSelect::Selected>(this);
    panel->IsGamepadTraversible = true;
    window = New<engine::ScrollWindow<TimeGateScrollPanel*, TimeGateScrollPanel>>();
    // The window gets the one existing panel instead of a new display item. Returning it does
    // nothing, because this class keeps the panel for its whole life.
    window->DisplayItemSource = [](TimeGateScrollPanel* const& shown) { return Ref<TimeGateScrollPanel>(shown); };
    window->DisplayItemReturn = [](TimeGateScrollPanel*) { };
    window->ScrollPane().OnScroll.Add(Bind<&TimeGateValdrunSelect::Scrolled>(this));
    window->SetPosition({left, listTop});
    window->Layout(std::int32_t(size.x - left - margin), std::int32_t(size.y - listTop - margin));
    addChild(window);
}

void TimeGateValdrunSelect::AddHeader(Vector2 size)
{
    // Same left edge and width as the list: 1000 - 190 - 60 = 750.
    const Rect area{2 * margin + sideBarWidth, top, size.x - sideBarWidth - 3 * margin, headerHeight};
    engine::AddPanel(*this, "FancyInnerContainerBox", area);
    const auto text = engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true});
    // The part in braces is shown in the highlight colour, so a translation has to keep the
    // braces.
    text->SetTextWithHighlightFormating(
        game::Text("TIMEGATEVALDRUNSELECT_OPEN_A_TEXT"_sym, "Open a time gate now for {6 time gate pieces.}"),
        UIConstants::LightBlue, "Zhavarr18");
    const auto icon = engine::AddIcon(*this, "", {iconSize, iconSize});
    icon->SetGraphicByID(UIConstants::TimeGatePieceGraphicID);
    // The row is arranged once, before the count is known. The three digits reserve room for what
    // ShowGates writes later.
    pieces = engine::AddLabel(*this, "x000", "Zhavarr18", {.outlined = true});
    // The spring takes up the free width, which pushes icon and count to the right end.
    engine::Row(gap, {text, engine::Spring(), icon, pieces})
        .PlaceIn({area.x + margin, area.y, area.width - 2 * margin, area.height});
}

void TimeGateValdrunSelect::AddSideBar(float height)
{
    // Runs down the bar: captions and buttons are placed at y and move it on by their height and a
    // gap.
    float y = top;
    const auto addCaption = [&](Symbol key, std::string_view english) {
        const auto caption = engine::AddLabel(*this, game::Text(key, english), "Zhavarr20",
            {.at = {margin, y}, .width = sideBarWidth, .align = "center", .outlined = true});
        y += caption->TextHeight() + gap;
    };
    addCaption("TIMEGATEVALDRUNSELECT_SHOW_TEXT"_sym, "SHOW:");
    for (const std::string& text : {game::Text("achievement_category_all"_sym, "All"), game::Text("owned"_sym, "Owned"),
             game::Text("unowned"_sym, "Unowned")}) {
        // The mode is the index the button is about to get, so it must be read before push_back,
        // and the texts must stand in the order of TGFilterMode.
        const auto mode = TGFilterMode(filterButtons.size());
        filterButtons.push_back(AddSideButton(text, y));
        filterButtons.back()->OnClick = Bind(this, [this, mode] { SetFilter(mode); });
    }
    y += gap;
    addCaption("TIMEGATEVALDRUNSELECT_SORT_BY_TEXT"_sym, "SORT BY:");
    for (const std::string& text : {game::Text("popularity"_sym, "Popularity"),
             game::Text("item_level"_sym, "Item Level"), game::Text("time_to_event"_sym, "Time To Event"),
             game::Text("year"_sym, "Year"), game::Text("alphabetical"_sym, "Alphabetical")}) {
        // As with the filters, the order of the texts has to match TGSortMode.
        const auto mode = TGSortMode(sortButtons.size());
        const Ref<engine::DrawableButton> button = AddSideButton(text, y);
        button->OnClick = Bind(this, [this, mode] { SetSort(mode); });
        // On a button of 190 by 36 the arrow is placed at (172, 16), near the right end.
        const Ref<Drawable> arrow = engine::AddGraphic(*this, "TimeGate_SortArrow",
            button->Position() + Vector2{buttonSize.x - buttonSize.y / 2, buttonSize.y / 2 - 2});
        // Lets a click on the arrow reach the button under it.
        arrow->SetMouseEnabled(false);
        sortButtons.push_back({.button = button, .arrow = arrow});
    }

    if (engine::IsConsole())
        return; // the dialog tells the buttons of the gamepad
    const auto faq = engine::AddButton(*this, "Button_SimpleBlue", game::Text("faq"_sym, "FAQ"), buttonSize);
    faq->OnClick = Bind<&TimeGateValdrunSelect::ShowFAQ>(this);
    const auto back = engine::AddButton(*this, "Button_SimpleRed", game::Text("BACK_TEXT"_sym, "Back"), buttonSize);
    back->OnClick = Bind<&TimeGateValdrunSelect::Back>(this);
    const engine::Arrangement below = engine::Column(gap, {faq, back});
    // The two buttons and their gap are 36 + 8 + 36 = 80 high, so in a height of 700 they start at
    // 600.
    below.PlaceAt({margin, height - margin - below.Size().y});
}

// Advances the caller's y by 44, ready for the next button.
Ref<engine::DrawableButton> TimeGateValdrunSelect::AddSideButton(std::string_view text, float& y)
{
    const auto button = engine::AddButton(*this, "Button_SimpleBlue", text, buttonSize, {margin, y});
    y += buttonSize.y + gap;
    return button;
}

void TimeGateValdrunSelect::Init(const UserTimeGateHandler& handler)
{
    order = {};
    // SetSort turns the direction kept in the button, so button and order have to agree from the
    // start. The other sort buttons keep the direction they had.
    sortButtons[std::size_t(order.Sort)].order = order.Order;
    ShowGates(handler);
    // ShowItems keeps the scroll position, so going to the top is a step of its own.
    window->SetScrollPercent(0, true);
}

void TimeGateValdrunSelect::ShowGates(const UserTimeGateHandler& handler)
{
    // Kept here so that filtering and sorting can refill the list without the handler.
    gates = handler.AvailableGates();
    engine::ChangeText(*pieces, base::Concat("x", handler.GatePieces));
    ShowItems();
}

void TimeGateValdrunSelect::SetFilter(TGFilterMode filter)
{
    order.Filter = filter;
    ShowItems();
    window->SetScrollPercent(0, true);
}

// The one that is chosen turns round; another one sorts as it did last.
void TimeGateValdrunSelect::SetSort(TGSortMode sort)
{
    // If the chosen button is at Descending, a click makes it Ascending. A click on another button
    // takes over that button's direction unchanged. Afterwards order.Order equals the direction of
    // the chosen button.
    SortButton& clicked = sortButtons[std::size_t(sort)];
    if (order.Sort == sort)
        clicked.order = clicked.order == TGOrderMode::Descending ? TGOrderMode::Ascending : TGOrderMode::Descending;
    order.Sort = sort;
    order.Order = clicked.order;
    ShowItems();
}

// The list stays where it was scrolled to.
void TimeGateValdrunSelect::ShowItems()
{
    const auto show = [](engine::DrawableButton& button, bool isChosen) {
        button.SetBackgroundGraphic(isChosen ? "Button_SimpleYellow" : "Button_SimpleBlue");
    };
    for (std::size_t i = 0; i < filterButtons.size(); ++i)
        show(*filterButtons[i], i == std::size_t(order.Filter));
    for (std::size_t i = 0; i < sortButtons.size(); ++i) {
        show(*sortButtons[i].button, i == std::size_t(order.Sort));
        sortButtons[i].arrow->SetRotation(sortButtons[i].order == TGOrderMode::Descending ? 180 : 0);
    }
    // The scroll bar takes its share of the width, so the cards don't run under it.
    const float width = float(window->GetScrollWidth() - window->ScrollBarWidth());
    // The panel is filled first, since its height depends on the gates that pass the filter and is
    // what the window needs below.
    panel->Init(gates, order, width);
    const std::array<TimeGateScrollPanel*, 1> only{panel};
    // Read before SetItems and restored after it. It is a percentage, so in a list of another
    // length it stands for another distance.
    const float scrolled = window->GetScrollPercent();
    window->SetItems(only, std::int32_t(width), std::int32_t(panel->Height()));
    window->SetScrollPercent(scrolled, true);
}

void TimeGateValdrunSelect::Scrolled()
{
    // Scrolled by 300 with 576 visible, the panel is told to show 300 to 876. This local hides the
    // constant of the same name.
    const float top = window->ScrollPane().CurrentScrollAmount();
    panel->ShowPart(top, top + float(window->ScrollPane().VisibleHeight()));
}

}
