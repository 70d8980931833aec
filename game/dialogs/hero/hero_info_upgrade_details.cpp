/*
 * Shows one upgrade's icon, texts and cost over a panel, with a button whose click runs a callback
 * given by the owner. Init stores the upgrade and its surroundings, then UpdateDetails sets prices
 * and visibility, UpdateDescriptionText sets the long texts, and Layout places it all. Each step
 * calls the next, so an update may start at any of them. InitEmpty drops the upgrade, after which
 * the two update methods do nothing. InitSimpleMessage builds on that state and shows a single
 * text.
 */
#include "game/dialogs/hero/hero_info_upgrade_details.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/widgets/ui_constants.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float iconSize = 60, iconTop = 20, panelBelowIcon = 40;
constexpr Vector2 buttonSize{165, 75}, textInset{5, 15};
constexpr float fullHeight = 380, mostText = 380, mostTextWithButton = 280;
constexpr float messageTop = 100;
constexpr Rect panelCuts{0.45f, 0.45f, 0.5f, 0.5f};
constexpr std::string_view usualFont = "Verdana16", smallFont = "Verdana14";
const Color yellow{1, 0.92157f, 0.015686f, 1}, red = UIConstants::RedText, grey{0.73f, 0.73f, 0.73f, 1};

// The texts ignore the mouse, so one that lies on the button doesn't take its clicks.
Ref<engine::DropShadowText> AddText(engine::Drawable& to, const Color& color = Color::White)
{
    const auto text = New<engine::DropShadowText>();
    text->SetTint(color);
    text->SetMouseEnabled(false);
    to.addChild(text);
    return text;
}

}

HeroInfoUpgradeDetails::HeroInfoUpgradeDetails()
    : iconGround(engine::AddGraphic(*this, "UIPhone_Character_SkillContainer")),
      panel(engine::AddPanel(*this, "UIPhone_Character_InfoContainer")),
      buyHolder(New<Drawable>()),
      buyButton(engine::AddButton(*buyHolder, "UIPhone_GenericGreenButton", "", buttonSize, buttonSize / -2)),
      buyHeader(AddText(*buyHolder, yellow)),
      buyPrice(AddText(*buyHolder)),
      coin(engine::AddGraphic(*buyHolder, "UIPhone_HeroBench_GoldIcon")),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      title(AddText(*this)),
      description(AddText(*this, grey)),
      cost(AddText(*this)),
      requirement(AddText(*this, red)),
      effect(AddText(*this, {1, 0.917f, 0, 1})),
      message(AddText(*this))
{
    // Moves the holder, made without a parent, to the icon's place in the order: above the panel,
    // below the icon and the texts.
    addChildAt(buyHolder, getChildIndex(icon));
    panel->SetNineRect(panelCuts);
    iconGround->gotoAndStop(2);
    coin->SetMouseEnabled(false);
    buyHeader->SetText(game::Text("buy_word"_sym), "Zhavarr19");
    buyPrice->SetText("?", "Zhavarr26");
    buyButton->OnClick = Bind<&HeroInfoUpgradeDetails::BuyClicked>(this);
    InitEmpty();
}

void HeroInfoUpgradeDetails::Init(
    UpgradeDef& shown, Hero& of, OstvarsGameController& party, Callback<void(UpgradeDef&)> buy)
{
    upgrade = &shown;
    hero = &of;
    controller = &party;
    onBuy = std::move(buy);
    // Shows everything but the message first; UpdateDetails below then hides what doesn't apply.
    // The other way round, this loop would bring those parts back.
    for (Drawable* const part : GetAllChildren())
        part->SetVisible(part != message);
    icon->SetGraphicByID(upgrade->Graphic);
    UpdateDetails(controller->ActiveCampaign().Gold());
}

void HeroInfoUpgradeDetails::InitEmpty()
{
    // The hero, controller and callback stay as they were; a null upgrade is what marks the box as
    // empty.
    upgrade = nullptr;
    for (Drawable* const part : GetAllChildren())
        part->SetVisible(false);
}

void HeroInfoUpgradeDetails::InitSimpleMessage(std::string_view text, std::string_view font)
{
    InitEmpty();
    // Must come after InitEmpty, which hides the message along with the rest.
    message->SetVisible(true);
    message->SetTextAreaWidth(size.x);
    message->SetText(text, font, "center");
    message->SetPosition({0, messageTop});
}

// --- Texts

void HeroInfoUpgradeDetails::UpdateDetails(Quad gold)
{
    if (!upgrade)
        return;
    ActiveCampaignData* const campaign = &controller->ActiveCampaign();
    const double price = upgrade->GetFinalCost(campaign);
    const std::string written = engine::Utils::FormatBigNumber(price);
    const bool isForSale = !upgrade->IsPurchased;
    // The game decides whether the button works. The colour below looks at gold alone, so a price
    // can be yellow while the button is off.
    buyButton->SetEnabled(hero->CanPurchaseUpgrade(controller->GameInstance(), upgrade->ID));
    buyHolder->SetVisible(isForSale);
    cost->SetVisible(isForSale);
    cost->SetText(base::Concat(game::Text("tooltip_text_cost"_sym), " ", written), smallFont);
    buyPrice->SetText(written, "Zhavarr26");
    // Gold equal to the price is enough for yellow.
    for (engine::DropShadowText* const text : {cost.Get(), buyPrice.Get()})
        text->SetTint(gold >= price ? yellow : red);
    // Shown just while the upgrade is unbought and its level isn't reached.
    requirement->SetVisible(isForSale && !upgrade->MeetsRequiredLevel(campaign));
    requirement->SetText(
        base::Concat(game::Text("tooltip_text_requires_level"_sym), " ", upgrade->RequiredLevel), usualFont);
    UpdateDescriptionText();
}

void HeroInfoUpgradeDetails::UpdateDescriptionText()
{
    if (!upgrade)
        return;
    // Widths before texts, since the heights measured below depend on wrapping. At width 270 this
    // leaves 260.
    for (engine::DropShadowText* const text : {title.Get(), description.Get(), effect.Get()})
        text->SetTextAreaWidth(size.x - 2 * textInset.x);
    title->SetText(upgrade->Name(), "Zhavarr26", "center");
    effect->SetText(upgrade->GetBaseDescription(controller, hero), usualFont);
    description->SetText(upgrade->Description(), usualFont);
    const engine::Arrangement texts = engine::Column(0, {title, description, cost, requirement, effect});
    // The texts may take 280 with the button below them and 380 without. Beyond that the
    // description alone goes to the smaller font, and the result isn't measured again.
    if (texts.Size().y > (upgrade->IsPurchased ? mostText : mostTextWithButton))
        description->SetText(upgrade->Description(), smallFont);
    // Places everything again at the stored size, as the text heights may have changed.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

// --- Places

void HeroInfoUpgradeDetails::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // An empty box is laid out as if it had a button.
    const bool hasButton = !upgrade || !upgrade->IsPurchased;
    panel->SetWidth(size.x);
    // 380 - 75 - 5 = 300 with the button, 380 once the upgrade is bought.
    panel->SetHeight(hasButton ? fullHeight - buttonSize.y - 5 : fullHeight);
    iconGround->SetPosition({std::floor(size.x / 2) - 2, iconTop});
    icon->SetPosition(iconGround->Position() - Vector2{iconSize, iconSize} / 2);
    panel->SetPosition({0, iconTop + panelBelowIcon});
    engine::Column(10, {title, description, engine::Column(0, {cost, requirement}), effect})
        .PlaceAt(panel->Position() + textInset);
    // The holder's origin is the button's middle, hence the added half height. With a panel at 60
    // that is 300 high, y is 60 + 300 + 10 + 37 = 407.
    buyHolder->SetPosition({std::floor(size.x / 2), panel->Y() + panel->Height() + 10 + std::floor(buttonSize.y / 2)});
    PlaceBuyButton();
}

// The coin's origin is its middle.
void HeroInfoUpgradeDetails::PlaceBuyButton()
{
    const Vector2 price{buyPrice->TextWidth(), buyPrice->TextHeight()};
    // Centres price and coin as a pair. A price 40 wide and a coin 20 wide put the price from -33
    // to 7 and the coin's middle at 20, so it covers 10 to 30.
    buyPrice->SetPosition({-price.x / 2 - coin->Width() / 2 - 3, 10 - price.y / 2});
    buyHeader->SetPosition({-buyHeader->TextWidth() / 2, -buyHeader->TextHeight() / 2 - 19});
    coin->SetPosition(buyPrice->Position() + Vector2{price.x + coin->Width() / 2 + 3, price.y / 2});
}

// --- The button

void HeroInfoUpgradeDetails::BuyClicked()
{
    // Off while the callback runs. UpdateDetails then sets the button from the state after the
    // purchase, with the gold read anew.
    buyButton->SetEnabled(false);
    onBuy.CallOnce(*upgrade);
    UpdateDetails(controller->ActiveCampaign().Gold());
}

void HeroInfoUpgradeDetails::ShakeBuyButton()
{
    // One full sine turn in half a second: the scale swings up to 1.2, down to 0.8 and ends at 1,
    // so the button isn't left distorted.
    constexpr float round = 2 * std::numbers::pi_v<float>, seconds = 0.5f;
    shake.Init(
        Bind<&HeroInfoUpgradeDetails::ScaleBuyButton>(this), engine::SimpleTween::QuadEaseOut, 0, round, seconds);
}

void HeroInfoUpgradeDetails::ScaleBuyButton(float phase)
{
    buyHolder->SetScale(1 + 0.2f * std::sin(phase));
}

void HeroInfoUpgradeDetails::SendTutorialEvents() const
{
    // The controller is null until the first Init.
    if (buyButton->Enabled() && controller && controller->TutorialActive())
        controller->GetTutorialEvents().FireTutorialClipAvailable("hero_info_upgrade_confirm");
}

}
