/*
 * Shows a single advertisement and opens what it leads to. Init picks a random featured item that
 * still has a deal and hasn't been bought, falls back on the stream's own picture and address, and
 * reports false if neither exists. Show stores the chosen action, which the button and the gamepad
 * both run. The picture's size is known only once it has loaded, so Place runs from Layout as well
 * as after loading.
 */
#include "game/dialogs/stream/stream_ad_display.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_package_deals_handler.h"

namespace game
{

namespace
{

// What the first pair leaves of the second is the right and bottom edge: 4 and 5.
constexpr Vector2 border{4, 4}, borders{8, 9}; // of the frame: left and top, both sides
constexpr Vector2 plainSize{800, 480}; // without a picture
constexpr float buttonSize = 36, buttonEdge = 12;

}

StreamAdDisplay::StreamAdDisplay()
    : frame(engine::AddPanel(*this, "ContainerBox1")),
      picture(New<engine::Drawable>()),
      button(engine::AddButton(*this, "Button_SimpleGreen", "", {buttonSize, buttonSize}))
{
    // Index 1 lies between the frame and the button, which were added before.
    addChildAt(picture, 1);
    picture->SetMouseEnabled(false);
    picture->OnGraphicLoaded.Add(Bind<&StreamAdDisplay::Place>(this));
    button->SetIcon("UI_AdventureItemBox_Arrow", 8);
    button->OnClick = Bind<&StreamAdDisplay::Open>(this);
    // The button stays as a hidden child, because Place still uses its position for the prompt.
    if (engine::IsConsole()) {
        button->SetVisible(false);
        prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData("[X]"));
        prompt->Layout();
        prompt->SetVisible(false);
        addChild(prompt);
    }
}

bool StreamAdDisplay::Init(StreamDef& stream)
{
    Clear(); // listens once
    UserData::Instance().EventDispatcher().PremiumItemPurchased.Add(Bind<&StreamAdDisplay::Purchased>(this));
    const UserPackageDealsHandler& deals = UserData::Instance().PackageDealsHandler();
    const std::vector<std::int32_t>& items = stream.FeaturedPremiumItemIDs;
    const std::vector<std::int32_t>& graphics = stream.FeaturedPremiumItemCustomGraphicIDs;
    // Holds indices instead of IDs, as the same index finds the picture that belongs to an item.
    std::vector<std::size_t> offered;
    for (std::size_t i = 0; i < items.size(); ++i)
        if (!purchased.Contains(items[i]) && deals.GetDealByPremiumItem(items[i]))
            offered.push_back(i);
    // An empty list yields nothing, which leads on to the stream's own advertisement. The list of
    // pictures may be shorter than that of items: with three items and two pictures, the third is
    // shown without one.
    if (const auto chosen = engine::Utils::GetRandom(offered))
        Show(*chosen < graphics.size() ? graphics[*chosen] : 0,
            Bind(
                this,
                [id = items[*chosen]] {
                    UserData::Instance().PackageDealsHandler().ShowPackageDealsDialogByPremiumID(
                        "stream_dialog_premium_item", id);
                }));
    else if (stream.ShowAdGraphicID > 0 && !stream.ShowAdURL.empty())
        Show(stream.ShowAdGraphicID, Bind(this, [url = stream.ShowAdURL] { Game::Instance().OpenURL(url); }));
    else
        return false;
    return true;
}

void StreamAdDisplay::Clear()
{
    // Only the listening ends here. The purchases stay remembered, so a later Init still leaves
    // those items out.
    UserData::Instance().EventDispatcher().PremiumItemPurchased.Remove(Bind<&StreamAdDisplay::Purchased>(this));
}

void StreamAdDisplay::Purchased(PremiumItemDef& item)
{
    // Noted before the callback, so that an Init called from it no longer offers this item.
    purchased.Add(item.ID);
    OnPurchased();
}

void StreamAdDisplay::Show(std::int32_t graphicID, Callback<void()> to)
{
    open = std::move(to);
    // Place takes a hidden picture as a sign to use the plain size.
    picture->SetVisible(graphicID > 0);
    if (graphicID > 0)
        picture->LoadFromGraphicID(graphicID);
}

void StreamAdDisplay::Layout(std::int32_t width, std::int32_t height)
{
    most = {float(width), float(height)};
    Place();
}

void StreamAdDisplay::Place()
{
    // The picture is measured at its own size. Without this a second call would start from the
    // scale set by the first.
    picture->SetScale(1);
    const Vector2 base
        = picture->Visible() && picture->Width() > 0 ? Vector2{picture->Width(), picture->Height()} : plainSize;
    // Without a picture and with 408 by 309 available, 800 by 480 has to fit into 400 by 300. The
    // scale is 0.5, the frame becomes 408 by 249 and starts at y 30.
    const float scale = engine::Utils::FindScaleToFit(base.x, base.y, most.x - borders.x, most.y - borders.y);
    picture->SetScale(scale);
    const Vector2 size = Vector2{std::floor(base.x * scale), std::floor(base.y * scale)} + borders;
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    frame->SetPosition({(most.x - size.x) / 2, (most.y - size.y) / 2});
    // At the origin the bounds in the parent give just the offset of the picture's corner from its
    // pivot, which the next step subtracts.
    picture->SetPosition({});
    picture->SetPosition(
        frame->Position() + border - picture->GetBoundsInParent().Position()); // its pivot may be inside
    // Leaves 12 between the button and the lower right corner of the frame.
    button->SetPosition(frame->Position() + size - Vector2{buttonEdge + buttonSize, buttonEdge + buttonSize});
    if (prompt)
        prompt->SetPosition(button->Position());
}

bool StreamAdDisplay::OnGamepadSelectionChanged(bool selected)
{
    if (prompt)
        prompt->SetVisible(selected);
    frame->SetTint(selected ? Color{0, 1, 0, 1} : Color::White);
    return true;
}

bool StreamAdDisplay::OnGamepadButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    // Only pressing X counts, not letting it go, so one push opens the offer once.
    if (pressed != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down)
        return false;
    Open();
    return true;
}

}
