/*
 * Shows how much of a reset currency the account holds, the bonus it gives and, during an event
 * with tokens, a box with their count. Init picks the currency and event and subscribes to the
 * account's events; those handlers refresh the texts and call Layout, since new text can change
 * the sizes. Layout computes the height anew each time, first for the texts and then with the
 * tokens, and fits the frame, mask and background to the result.
 */
#include "game/dialogs/campaign_map/divine_currency_display.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/event/currency_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 10, rim = 4, iconSize = 48;
constexpr std::int32_t glowMaskLayer = 4;
const Color honey = Color::FromHex(0xffd765);

// One effect with HasDPSEffects is enough; without such an effect, the bonus is worded as gold.
bool RaisesDamage(const ResetCurrencyDef& currency)
{
    return std::ranges::any_of(currency.Effects, [](const EffectDef* effect) { return effect->HasDPSEffects; });
}

}

DivineCurrencyDisplay::DivineCurrencyDisplay(std::string_view frameGraphic)
    : FixedWidth(engine::IsConsole() ? 260 : 230),
      FixedHeight(engine::IsConsole() ? 80 : 70)
{
    // The box is added before the frame so that it lies behind it. Its size of 1 by 1 holds until
    // Layout sets the real one.
    if (engine::IsConsole())
        consoleBackground = engine::AddBox(*this, {rim, rim, 1, 1}, Color::Black);
    background = engine::AddPanel(*this,
        !frameGraphic.empty()     ? frameGraphic
            : engine::IsConsole() ? "ConsoleBorder"
                                  : "ContainerBox2");
    glowMask = engine::AddBox(*this, {rim, rim, 1, 1}, Color::White);
    glowMask->SetMask(glowMaskLayer);
    glowMask->SetMouseEnabled(false);
    glow = engine::AddGraphic(*this, "DivineFavorIconBackground");
    glow->SetTint(UIConstants::GlowTints::DivineFavor);
    // The mask covers the area inside the rim, so the glow can't spill over the frame.
    glow->SetMaskedBy(glowMask);
    glow->SetMouseEnabled(false);
    icon = engine::AddIcon(*this, "", {iconSize, iconSize});
    // Padding stands left of the icon, between icon and text, and at the right: 230 - 48 - 30
    // leaves 152, or 182 on consoles.
    const float textWidth = float(FixedWidth) - iconSize - 3 * padding;
    amount = engine::AddLabel(
        *this, "x0", engine::IsConsole() ? "Zhavarr26" : "Zhavarr22", {.width = textWidth, .align = "center"});
    bonus = engine::AddLabel(*this, game::Text("DIVINECURRENCYDISPLAY_DPS_TEXT"_sym, "(+0% DPS)"),
        engine::IsConsole() ? "Verdana16" : "Verdana14", {.width = textWidth, .align = "center", .color = honey});
    Layout();
}

void DivineCurrencyDisplay::Init(const ResetCurrencyDef* toShow, const SpecialEventHandler* event)
{
    if (toShow) {
        currency = toShow;
        icon->SetGraphicByID(currency->GraphicID);
        ShowAmount();
    }
    // The member is cleared along with the child, so that Layout doesn't reserve room for a box
    // that is gone.
    if (tokens)
        removeChild(std::exchange(tokens, nullptr));
    // Init can run repeatedly; without this, each run would add another set of handlers.
    listen.Clear();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // The blessings may lie over the display, and spend or convert what it shows.
    listen(events.ResetCurrencyConverted, Bind<&DivineCurrencyDisplay::AmountChanged>(this));
    listen(events.ResetUpgradePurchased, Bind<&DivineCurrencyDisplay::AmountChanged>(this));
    listen(events.ResetUpgradesReset, Bind<&DivineCurrencyDisplay::AmountChanged>(this));
    if (event && event->EventToken) {
        tokens = New<CurrencyBox>();
        tokens->Init(
            event->EventToken->MiniGraphicID, event->EventToken->DisplayCount(), event->EventToken->NameOfCount());
        addChild(tokens);
        // The event is held weakly, so the display doesn't keep it alive; TokensChanged checks
        // whether it still exists.
        tokensOf = event;
        listen(events.EventTokensChanged, Bind<&DivineCurrencyDisplay::TokensChanged>(this));
        listen(events.EventDisplayTokensChanged, Bind<&DivineCurrencyDisplay::TokensChanged>(this)); // one arrived
    }
    Layout();
}

void DivineCurrencyDisplay::ShowAmount()
{
    const std::string held = engine::Utils::FormatBigNumber(currency->CurrentAmount);
    engine::ChangeText(*amount, base::Concat("x", held));
    // For an amount shown as 12, the text is "+12% Gold" or "(+12% DPS)". The second replaces the
    // "0%" in the translated text, so translations must contain it. A currency without effects
    // leaves the label unchanged.
    if (!currency->Effects.empty())
        engine::ChangeText(*bonus,
            !RaisesDamage(*currency) ? base::Concat("+", held, "% ", game::Text("goober_gold_name"_sym, "Gold"))
                                     : base::Replace(game::Text("DIVINECURRENCYDISPLAY_DPS_TEXT"_sym, "(+0% DPS)"),
                                           "0%", base::Concat(held, "%")));
}

void DivineCurrencyDisplay::AmountChanged()
{
    // The handlers are subscribed even if Init has never been given a currency.
    if (!currency)
        return;
    ShowAmount();
    Layout();
}

void DivineCurrencyDisplay::TokensChanged()
{
    const Ref<const SpecialEventHandler> event = tokensOf.Get();
    if (!event || !event->EventToken)
        return;
    // The handler is subscribed only after the box is made, and Init clears the subscription when
    // it drops the box, so tokens is set here.
    tokens->UpdateText(event->EventToken->DisplayCount(), event->EventToken->NameOfCount());
    Layout();
}

void DivineCurrencyDisplay::Layout()
{
    const float texts = amount->TextHeight() + bonus->TextHeight();
    // Texts with a total height of 66 need 75, more than the usual 70 off consoles; shorter ones
    // keep the fixed height.
    height = std::max(float(FixedHeight), texts + 9);
    const float left = background->HasParent() ? padding : 0;
    icon->SetPosition({left, (height - iconSize) / 2});
    glow->SetPosition({left + iconSize / 2 - glow->Width() / 2, (height - glow->Height()) / 2});
    amount->SetPosition({left + iconSize + padding, (height - texts) / 2});
    bonus->SetPosition({amount->X(), amount->Y() + amount->TextHeight()});
    // This comes after the icon and texts, which are centred in the height without tokens, and
    // before the frame, which has to enclose the tokens as well.
    if (tokens)
        PlaceTokens();
    background->SetWidth(float(FixedWidth));
    background->SetHeight(height);
    const auto width = FixedWidth - std::int32_t(2 * rim), inside = std::int32_t(height - 2 * rim);
    glowMask->Sprite().SetAsBox(width, inside, Color::White);
    if (consoleBackground)
        consoleBackground->Sprite().SetAsBox(width, inside, ConsoleLook::GroundBelow, ConsoleLook::Ground);
}

void DivineCurrencyDisplay::PlaceTokens()
{
    // At a height of 70, a box 30 high starts at 68 and raises the height to 104. Layout resets
    // the height first, so repeated calls don't add up.
    tokens->SetPosition({std::floor((float(FixedWidth) - tokens->Width()) / 2), height - 2});
    height += tokens->Height() + rim;
}

void DivineCurrencyDisplay::RemoveBackground()
{
    // The background for consoles is null elsewhere. The members stay set after removal, and
    // Layout sees that the frame has no parent and drops the left padding.
    for (const Ref<engine::Drawable>& part : {background, glowMask, glow, consoleBackground})
        if (part)
            removeChild(part);
    Layout();
}

}
