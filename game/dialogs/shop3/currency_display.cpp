/*
 * Shows an icon with a count and follows the count through events. Each change runs Refresh, which
 * writes the number, places the parts and then tells the owner. Both kinds of Init subscribe to
 * their own source, and Clear undoes either.
 */
#include "game/dialogs/shop3/currency_display.h"

#include "engine/display/scaling_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_token_info.h"
#include "game/widgets/ui_constants.h"

namespace game
{

ShopCurrencyDisplay::ShopCurrencyDisplay()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      icon(engine::AddIcon(*this, "", {40, 40})),
      amount(New<engine::ScalingText>())
{
    addChild(amount);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

// After the Init for corrupted gems, Clear has to come first, since Refresh prefers those to the
// token.
void ShopCurrencyDisplay::Init(SpecialEventTokenInfo* tokens)
{
    token = tokens;
    // Subscribes at the first Init only; a further one just changes the token. Otherwise each
    // event would refresh twice.
    if (!std::exchange(follows, true)) {
        UserEventDispatcher& events = UserData::Instance().EventDispatcher();
        events.RedRubiesChanged.Add(Bind<&ShopCurrencyDisplay::Refresh>(this));
        events.EventTokensChanged.Add(Bind<&ShopCurrencyDisplay::Refresh>(this));
    }
    icon->SetGraphicByID(token ? token->GraphicID : UIConstants::GemGraphicID);
    Refresh();
}

void ShopCurrencyDisplay::Init(CorruptedGemInfo& gems)
{
    // Drops the former subscription, even one to the same gems, before adding the new one.
    Clear();
    corrupted = &gems;
    corrupted->OnUpdateInventoryCount.Add(Bind<&ShopCurrencyDisplay::Refresh>(this));
    icon->SetGraphicByID(corrupted->GraphicID);
    Refresh();
}

void ShopCurrencyDisplay::Clear()
{
    amount->Clear();
    token = nullptr;
    // The local reference holds the gems while the field is emptied and the callback removed.
    if (const Ref<CorruptedGemInfo> last = std::exchange(corrupted, nullptr))
        last->OnUpdateInventoryCount.Remove(Bind<&ShopCurrencyDisplay::Refresh>(this));
    if (!std::exchange(follows, false))
        return;
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.RedRubiesChanged.Remove(Bind<&ShopCurrencyDisplay::Refresh>(this));
    events.EventTokensChanged.Remove(Bind<&ShopCurrencyDisplay::Refresh>(this));
}

void ShopCurrencyDisplay::Refresh()
{
    const Quad count = corrupted ? corrupted->InventoryCount()
        : token                  ? Quad(token->UserCount)
                                 : Quad(UserData::Instance().RedRubies());
    const std::int32_t digits = corrupted ? 7 : 10; // before it is shortened
    amount->SetTint(Color::FromHex(0xc9f58a));
    amount->SetText(engine::Utils::FormatBigNumber(count, corrupted != nullptr, digits), "Zhavarr26");
    Place();
    // Comes after the text is set, so that Width is already the new one.
    OnNumberChanged();
}

void ShopCurrencyDisplay::Layout(float toHeight, float toScale)
{
    height = toHeight;
    scale = toScale;
    Place();
}

void ShopCurrencyDisplay::Place()
{
    // An Init refreshes before the first Layout, when there is no height to place anything by.
    if (height <= 0)
        return;
    icon->SetSize(height, height, 4);
    amount->LayoutLine(0, scale, 1);
    amount->SetPosition({height + 6 * scale, (height - amount->TextHeight()) / 2});
    // The panel starts behind the middle of the icon and ends at Width.
    background->SetPosition({height / 2, 3 * scale});
    background->SetWidth(Width() - height / 2);
    background->SetHeight(height - 6 * scale);
}

float ShopCurrencyDisplay::Width() const
{
    // A square icon, a gap of 6, the text and 12 at the right. With height 56, scale 1 and a text
    // of 50 that is 124.
    return height + 18 * scale + amount->TextWidth();
}

}
