/*
 * Builds one clickable row for a patron and keeps it in step with the account. The constructor
 * creates the parts, shows the current state and then subscribes to three account events, each of
 * which leads through PatronChanged to ShowState. A clear box over the whole row receives the
 * pointer, passes clicks to the owner's callback and doubles as the faint shine under the pointer.
 * Which row is selected isn't decided here: the owner turns the border on and off.
 */
#include "game/dialogs/patrons/patron_list_item.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/patrons/currency_display.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float border = 6;
constexpr Vector2 amountIcon{22, 22};
constexpr engine::LabelLook amountLook{.color = UIConstants::LightYellow};

}

PatronListItem::PatronListItem(PatronDef& of, Vector2 size, Callback<void(PatronListItem&)> onClicked)
    : patron(&of),
      size(size),
      onClicked(std::move(onClicked)),
      panel(engine::AddPanel(*this, "ContainerBox2", {0, 0, size.x, size.y})),
      selection(engine::AddPanel(*this, "UI_BorderGreenSelect", {0, 0, size.x, size.y}))
{
    // The portrait is a square as high as the row less a border above and below: a row 84 high
    // gives 84 - 2 * 6 = 72.
    const float side = size.y - 2 * border;
    engine::AddIcon(*this, "", {side, side}, {border, border})->SetGraphicByID(of.PortraitGraphicID);
    name = engine::AddLabel(
        *this, of.Name, "Zhavarr14", {.width = size.x - size.y - border, .align = "center", .outlined = true});
    influenceIcon = engine::AddIcon(*this, "", amountIcon);
    influenceIcon->SetGraphicByID(of.InfluenceGraphicID);
    influence = engine::AddLabel(*this, "", "Verdana12", amountLook);
    currencyIcon = engine::AddIcon(*this, "", amountIcon);
    currencyIcon->SetGraphicByID(of.CurrencyGraphicID);
    currency = engine::AddLabel(*this, "", "Verdana12", amountLook);
    lock = engine::AddIcon(*this, "Icon_BigLock", {28, 28});
    lock->SetTint(UIConstants::LightGrey);
    // The box spans the row and is added after the other parts, so that one set of handlers serves
    // the row wherever the pointer is.
    hover = engine::AddBox(*this, {0, 0, size.x, size.y}, Color::Clear);
    hover->SetName("patron " + of.Name);
    hover->Events().MouseClick.Add(Bind<&PatronListItem::Clicked>(this));
    hover->Events().MouseEnter.Add(Bind<&PatronListItem::PointerEntered>(this));
    hover->Events().MouseExit.Add(Bind<&PatronListItem::PointerLeft>(this));
    SetSelected(false);
    ShowState();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.PatronChanged.Add(Bind<&PatronListItem::PatronChanged>(this));
    events.PatronInfluenceChanged.Add(Bind<&PatronListItem::PatronChanged>(this));
    events.PatronCurrencyChanged.Add(Bind<&PatronListItem::PatronChanged>(this));
}

void PatronListItem::SetSelected(bool to)
{
    selection->SetVisible(to);
}

void PatronListItem::PointerEntered()
{
    Shine({1, 1, 1, 0.05f});
}

void PatronListItem::PointerLeft()
{
    Shine(Color::Clear);
}

void PatronListItem::Shine(const Color& color)
{
    hover->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), color);
}

// The events tell of any patron, so a row has to pick out its own by the id.
void PatronListItem::PatronChanged(std::int32_t id)
{
    if (id == patron->ID)
        ShowState();
}

void PatronListItem::ShowState()
{
    const bool isOpen = patron->Unlocked();
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{influenceIcon, influence, currencyIcon, currency})
        part->SetVisible(isOpen);
    lock->SetVisible(!isOpen);
    // The texts are set before the parts are arranged, since their widths decide where the centred
    // column puts them.
    engine::ChangeText(*influence, CurrencyDisplay::AmountText(patron->InfluenceCurrentAmount));
    engine::ChangeText(*currency, CurrencyDisplay::AmountText(patron->CurrencyCurrentAmount));
    const engine::Arrangement amounts
        = engine::Row(16, {engine::Row(3, {influenceIcon, influence}), engine::Row(3, {currencyIcon, currency})});
    // The column is centred in what lies right of the portrait's square: for a row of 300 by 84,
    // from x 84 over a width of 216.
    engine::Column(6, {name, amounts, lock}, engine::Across::Middle)
        .PlaceInMiddleOf({size.y, 0, size.x - size.y, size.y});
}

}
