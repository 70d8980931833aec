/*
 * Draws shop items that lack stored looks one at a time and sends the colours and fonts they turn
 * out to use to the server. A click loads the shop, ShopLoaded queues the renders, and ProcessNext
 * hands one to the item display. The display answers through ColorSet and TextSet; once both have
 * come, CheckDone times the next render or, with the queue empty, Finish. The answers carry no
 * item, so they are filed under the key in shown, which has to stay put until both are in.
 */
#include "game/debug/admin_cache_shop_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/server/server_requests.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

namespace
{

constexpr Vector2 panel{420, 452};
// An item is drawn at full size and at two thirds, and each drawing can add a font, hence the
// limit of two fonts.
constexpr float scales[]{1, 2.f / 3};
constexpr std::size_t mostInCall = 11, mostFonts = 2;

}

void AdminCacheShopDisplay::Show()
{
    // The weak reference doesn't keep a closed panel alive. Parent is tested too, since a panel
    // taken off by its X button may still be held elsewhere and must not block a new one.
    static Weak<AdminCacheShopDisplay> open;
    if (open && open->Parent())
        return;
    const auto made = New<AdminCacheShopDisplay>();
    open = made;
    made->SetPosition((engine::EngineSettings::Instance().ScreenSize() - panel) / 2);
    engine::DialogManager::Instance().DialogOverLayer()->addChild(made);
}

AdminCacheShopDisplay::AdminCacheShopDisplay() : itemDisplay(New<ItemDisplay>())
{
    engine::AddPanel(*this, "BGThin", {0, 0, panel.x, panel.y});
    const Ref<engine::DrawableButton> start = engine::AddButton(*this, "Button_SimpleGreen", "Cache Shop", {}, {8, 8});
    start->OnClick = Bind<&AdminCacheShopDisplay::CacheShop>(this);
    engine::AddButton(*this, "Button_SimpleRed", "X", {30, 30}, {panel.x - 38, 8})->OnClick
        = Bind<&engine::Drawable::RemoveFromParent>(this);
    itemDisplay->OnColorSet = Bind<&AdminCacheShopDisplay::ColorSet>(this);
    itemDisplay->OnTextSet = Bind<&AdminCacheShopDisplay::TextSet>(this);
    itemDisplay->SetPosition({8, 60});
    itemDisplay->SetVisible(false); // until it has an item
    addChild(itemDisplay);
}

void AdminCacheShopDisplay::CacheShop()
{
    if (queue.empty() && !nextTimer.Active())
        UserData::Instance().ShopHandler().GetShop(Bind<&AdminCacheShopDisplay::ShopLoaded>(this));
}

void AdminCacheShopDisplay::ShopLoaded(bool success)
{
    if (!success)
        return;
    queue.clear();
    // Having any one of the three looks is enough to leave an item out.
    for (ShopItemDef* const item : UserData::Instance().ShopHandler().AllShopItems())
        if (!item->ColorTop && !item->ColorBottom && item->DescriptionFonts.empty())
            for (const float scale : scales)
                queue.push_back({item, scale});
    // Items A and B are queued as A 1, A 2/3, B 1, B 2/3. Reversed, pop_back takes them in that
    // same order without shifting the vector.
    std::ranges::reverse(queue);
    if (!queue.empty())
        ProcessNext();
}

// --- Drawing

void AdminCacheShopDisplay::ProcessNext()
{
    const Render render = queue.back();
    queue.pop_back();
    shown = render.item->Key();
    // Cleared before Init and Layout, so that an answer given during those calls counts for this
    // render.
    colorSet = textSet = false;
    const Vector2 size = ShopDisplayItemDef::GetStyleSize("square") * render.scale;
    itemDisplay->SetVisible(true);
    itemDisplay->Clear();
    itemDisplay->Init(UserData::Instance().ShopHandler().GetItemDisplay(*render.item, "", "preview"));
    itemDisplay->Layout(size.x, size.y, render.scale);
}

void AdminCacheShopDisplay::ColorSet(const std::optional<Color>& top, const std::optional<Color>& bottom)
{
    // A missing colour leaves what an earlier render of the item found; a present one replaces it.
    if (top)
        found[shown].Set("color_top"_sym, top->HexDigits());
    if (bottom)
        found[shown].Set("color_bottom"_sym, bottom->HexDigits());
    colorSet = true;
    CheckDone();
}

void AdminCacheShopDisplay::TextSet(engine::ScalingText* text)
{
    if (text) {
        Json fonts = found[shown]["description_fonts"_sym];
        if (!fonts.AsList())
            fonts = Json::List();
        // Since found outlives a run, an item that already has two fonts gets no more in later
        // runs. The same font at both sizes is listed twice.
        if (fonts.AsList()->size() < mostFonts)
            fonts.Append(text->Font());
        found[shown].Set("description_fonts"_sym, std::move(fonts));
    }
    textSet = true;
    CheckDone();
}

void AdminCacheShopDisplay::CheckDone()
{
    // Either answer may come first. An active timer means that the next step is already arranged,
    // so a repeated answer doesn't arrange it twice.
    if (!colorSet || !textSet || nextTimer.Active())
        return;
    // The timer lets the display's callback return before ProcessNext clears that same display.
    if (queue.empty())
        nextTimer.Start(0, Bind<&AdminCacheShopDisplay::Finish>(this));
    else
        nextTimer.Start(0, Bind<&AdminCacheShopDisplay::ProcessNext>(this));
}

void AdminCacheShopDisplay::Finish()
{
    Json::List batch;
    // The exchange leaves batch empty for the next entries. With 25 items found, the calls carry
    // 11, 11 and 3; the empty check drops the last call when the count divides evenly.
    const auto send = [&] {
        if (!batch.empty())
            ServerRequests::Instance().CacheShop3({}, std::exchange(batch, {}));
    };
    for (const ShopItemDef* const item : UserData::Instance().ShopHandler().AllShopItems())
        if (const Json* const looks = found.Find(item->Key())) {
            Json entry;
            entry.Set("type"_sym, item->Type);
            entry.Set("id"_sym, item->TypeID);
            entry.Set("cache_data"_sym, *looks);
            batch.push_back(std::move(entry));
            if (batch.size() == mostInCall)
                send();
        }
    send();
}

}
