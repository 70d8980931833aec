/*
 * Draws a row of toggle buttons for the shop's categories and keeps at most one of them selected.
 * Init builds the buttons from the game data, Layout then spaces them, and a click or a trigger
 * ends in Select, which moves the highlight and may tell the owner. A button registers with the
 * shop handler if its category had a free item when it was built, so Clear has to run before the
 * buttons are dropped. Init does that itself and can be repeated.
 */
#include "game/dialogs/shop3/category_bar.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/stream/stream_notification.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// --- A button

class CategoryBarItem : public engine::Drawable
{
public:
    // The item's origin is the middle of the button: with a size of 56 the button starts at -28,
    // and the icon of 32 sits 12 further in. The bar can therefore place and scale an item by its
    // centre.
    CategoryBarItem(ShopCategoryDef& category, Callback<void()> clicked)
        : Category(category),
          button(engine::AddButton(*this, "ShopCategoryButton", "", {size, size}, {-size / 2, -size / 2})),
          icon(engine::AddIcon(
              *button, category.IconName, {iconSize, iconSize}, {(size - iconSize) / 2, (size - iconSize) / 2}))
    {
        SetName("category " + category.Name);
        icon->SetMouseEnabled(false);
        button->SetIsTwoStateToggle(true);
        button->OnClick = std::move(clicked);
        button->Background().Events().MouseEnter.Add(Bind<&CategoryBarItem::PointedAt>(this));
        button->Background().Events().MouseExit.Add(Bind<&CategoryBarItem::PointedAway>(this));
        if (HasFreeItem())
            Follow();
    }
    // Undoes what reaches beyond the item: its tooltip and its actions in the shop handler.
    // Without a mark nothing was registered, so there is nothing more to remove.
    void Clear()
    {
        PointedAway();
        if (!freeClaimMark)
            return;
        freeClaimMark->StopPulse();
        UserData::Instance().ShopHandler().RemoveFreeClaimActions(
            Bind<&CategoryBarItem::FreeClaimCame>(this), Bind<&CategoryBarItem::FreeClaimTaken>(this));
    }
    void SetSelected(bool to) { button->SetToggled(to); }

    ShopCategoryDef& Category;

private:
    static constexpr float size = 56, iconSize = 32;

    bool HasFreeItem() const
    {
        const std::vector<ShopItemDef*> items = UserData::Instance().ShopHandler().GetItems(Category.Name);
        return std::ranges::any_of(items, [](const ShopItemDef* item) { return item->Type == "free_claim"; });
    }
    // The mark stays hidden until the handler reports a claim. Clear must pass the same two
    // methods, or the handler keeps actions for an item that has left the bar.
    void Follow()
    {
        freeClaimMark = New<StreamNotification>();
        freeClaimMark->SetPosition({20, 8 - size / 2});
        freeClaimMark->SetVisible(false);
        addChild(freeClaimMark);
        UserData::Instance().ShopHandler().AddFreeClaimActions(
            Bind<&CategoryBarItem::FreeClaimCame>(this), Bind<&CategoryBarItem::FreeClaimTaken>(this));
    }
    void FreeClaimCame()
    {
        freeClaimMark->SetVisible(true);
        freeClaimMark->Pulse(0.6f, 0.75f, 1);
    }
    void FreeClaimTaken()
    {
        freeClaimMark->SetVisible(false);
        freeClaimMark->StopPulse();
    }
    void PointedAt()
    {
        toolTip.Clear();
        toolTip.BuildFrom(Category.TitleString);
        GameDialogs::Instance().InitColoredToolTip(
            toolTip, {.textAlignment = "center", .showArrow = true, .reduceSpacing = true});
        GameDialogs::Instance().ShowColoredToolTip(
            button->Background().ScreenBounds(), ToolTipPosition::Below, 25, ToolTipAlignment::Center);
    }
    void PointedAway() { GameDialogs::Instance().HideColoredToolTip(toolTip); }

    // Declared before icon because members are initialised in this order and the icon is created
    // inside the button.
    Ref<engine::DrawableButton> button;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<StreamNotification> freeClaimMark; // only where free items are
    ToolTipData toolTip;
};

// --- The bar

CategoryBar::CategoryBar() : strip(engine::AddPanel(*this, "ContainerBox1"))
{
    if (!engine::IsConsole())
        return;
    for (Ref<engine::ConsoleButton>* const prompt : {&left, &right}) {
        *prompt = New<engine::ConsoleButton>();
        addChild(*prompt);
    }
}

void CategoryBar::Init()
{
    Clear();
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    for (const Ref<ShopCategoryDef>& category : OstvarsGameDataSet::Instance().ShopCategories()) {
        if (category->HideIfNoItems && shop.GetItems(category->Name).empty())
            continue;
        items.push_back(New<CategoryBarItem>(
            *category, Bind(this, [this, name = category->Name] { SelectCategory(name, Tell::Owner); })));
        addChild(items.back());
    }
}

void CategoryBar::Clear()
{
    // A plain pointer to one of items, so it is reset before the buttons go.
    selected = nullptr;
    for (const Ref<CategoryBarItem>& item : std::exchange(items, {})) {
        item->Clear();
        item->RemoveFromParent();
    }
}

// An unknown name takes the selection away, and the owner isn't told of that.
void CategoryBar::SelectCategory(std::string_view name, Tell tell)
{
    const auto item
        = std::ranges::find(items, name, [](const auto& item) -> std::string_view { return item->Category.Name; });
    Select(item == items.end() ? nullptr : item->Get(), tell);
}

void CategoryBar::Select(CategoryBarItem* item, Tell tell)
{
    // Switched off first, since item may be the same button: its click has toggled it, and it must
    // end switched on.
    if (selected)
        selected->SetSelected(false);
    selected = item;
    if (!item)
        return;
    item->SetSelected(true);
    if (tell == Tell::Nobody)
        return;
    OnCategorySelected(item->Category);
    UserData::Instance().AnalyticsHandler().CategoryViewed();
}

// Works from the number of buttons, so it follows Init. With a spacing of 70, three buttons have
// their centres at 35, 105 and 175, and the width is 210.
void CategoryBar::Layout(float spacing, float height, float scale)
{
    width = spacing * float(items.size());
    const float stripHeight = 24 * scale;
    strip->SetPosition({0, (height - stripHeight) / 2});
    strip->SetWidth(width);
    strip->SetHeight(stripHeight);
    float x = spacing / 2;
    for (const Ref<CategoryBarItem>& item : items) {
        item->SetScale(scale);
        item->SetPosition({x, height / 2});
        x += spacing;
    }
    if (!left)
        return;
    const auto icon = std::int32_t(40 * scale);
    left->Init(engine::ConsoleButtonData(engine::GamepadButton::LeftTrigger, "$", "Zhavarr20", icon));
    right->Init(engine::ConsoleButtonData(engine::GamepadButton::RightTrigger, "$", "Zhavarr20", icon));
    left->Layout();
    right->Layout();
    // The prompts stand outside the width, 8 scaled units from either end, and are measured after
    // their own Init and Layout.
    left->SetPosition({-left->Width() - 8 * scale, (height - left->Height()) / 2});
    right->SetPosition({width + 8 * scale, (height - right->Height()) / 2});
}

bool CategoryBar::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    return button == engine::GamepadButton::LeftTrigger ? Step(-1)
                                                        : button == engine::GamepadButton::RightTrigger && Step(1);
}

// Stops at both ends: from the first of four buttons -1 gives place -1, from the last +1 gives 4,
// and neither selects anything. True is returned even then, so the trigger counts as handled. With
// nothing selected it does nothing either.
bool CategoryBar::Step(std::int32_t by)
{
    const auto now = std::ranges::find(items, selected, [](const auto& item) { return item.Get(); });
    const std::ptrdiff_t next = now - items.begin() + by;
    if (now != items.end() && next >= 0 && next < std::ssize(items))
        Select(items[std::size_t(next)], Tell::Owner);
    return true;
}

}
