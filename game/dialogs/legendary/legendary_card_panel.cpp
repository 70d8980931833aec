/*
 * Lays out a page about one item and leaves the costs and the action to derived classes. SetItem
 * must come before Show, which looks the item up, fills the card and the points, and passes the
 * item on to ShowCosts. Layout places the card in the left half and stacks title, costs, action
 * and bonuses in the right one. Layout also starts the card's floating, and Hide ends it.
 */
#include "game/dialogs/legendary/legendary_card_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/legendary/legendary_action_box.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/legendary/legendary_secondary_number_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr float gap = 18, padding = 14, cardShare = 0.27f; // of the width
constexpr Vector2 numberSize{260, 64}, backSize{90, 36}, bonusButtonSize{120, 40};
const Color pale = Color::FromHex(0xCDBFE0), gilt = Color::FromHex(0xFFDF7E);

}

// The action button is bound to the virtual Act, so a click reaches the version of the derived
// page.
LegendaryCardPanel::LegendaryCardPanel(const Words& words, std::int32_t actionGraphicID)
    : card(New<ChestCard>()),
      points(New<LegendaryNumberDisplay>()),
      favor(New<LegendaryNumberDisplay>()),
      action(New<LegendaryActionBox>(actionGraphicID, words.Action, Bind<&LegendaryCardPanel::Act>(this))),
      back(engine::AddButton(*this, "Button_SimpleRed", game::Text("back"_sym, "Back"), backSize)),
      title(engine::AddLabel(*this, words.Title, "Zhavarr24", {.outlined = true})),
      aboutCost(engine::AddLabel(*this, words.AboutCost, "Verdana14", {.color = pale})),
      aboutBonuses(engine::AddLabel(*this, words.AboutBonuses + ":", "Verdana14", {.color = pale})),
      bonusFrame(engine::AddPanel(*this, "ContainerBox2"))
{
    back->OnClick = Bind<&LegendaryCardPanel::GoBack>(this);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{card, points, favor, action})
        addChild(part);
    for (Ref<LegendarySecondaryNumberDisplay>& cost : costs) {
        cost = New<LegendarySecondaryNumberDisplay>();
        addChild(cost);
    }
    favor->SetVisible(false);
    bonuses = engine::AddLabel(*this, "", "Verdana14", {.color = gilt});
    bonusButton = engine::AddButton(*this, "Button_SimpleBlue", " ", bonusButtonSize);
    bonusButton->SetVisible(false);
}

// --- The item

void LegendaryCardPanel::SetItem(const LootDef& item)
{
    // Only the ID is kept. Each use looks the item up again through Item, so an item that has gone
    // meanwhile shows up as null instead of as a stale pointer.
    itemID = item.ID;
}

LootDef* LegendaryCardPanel::Item() const
{
    return UserData::Instance().LootHandler().GetLootByID(itemID);
}

OstvarsGameController* LegendaryCardPanel::Controller()
{
    // Without an active party there is no controller. The card and the effect descriptions are
    // then given null.
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

std::string LegendaryCardPanel::PossibleBonuses() const
{
    // Stays empty if the item is gone, and the joined text is then empty too. Otherwise each
    // effect the hero can get makes one line with a dash before it.
    std::vector<std::string> lines;
    if (LootDef* const item = Item())
        for (const LegendaryEffectDef* const effect :
            UserData::Instance().LegendaryHandler().GetHeroPossibleEffects(item->HeroID))
            lines.push_back("- " + effect->GetEffectDescription(Controller(), nullptr, item->AsHero()));
    return base::Join(lines, "\n");
}

void LegendaryCardPanel::Show()
{
    LootDef* const item = Item();
    // ShowCosts takes a reference, so it may be reached only with an item that was found. If the
    // item is gone, the page keeps what it showed before.
    if (!item)
        return;
    card->Init(Controller(), *item->GetChestCardDef(), true, item->Enchant);
    points->Init(UserLegendaryHandler::PointsGraphicID, UserLegendaryHandler::PointsName(),
        LegendaryAmount(UserData::Instance().LegendaryHandler().Points()));
    ShowCosts(*item);
}

void LegendaryCardPanel::Hide()
{
    card->EndFloat();
}

// --- Layout

void LegendaryCardPanel::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    card->Layout(std::int32_t(size.x * cardShare));
    // At a width of 1148 the card is 309 wide and its position is at 287, the middle of the left
    // half. The height of the number displays is taken off first, because they stand along the
    // bottom.
    card->SetPosition({std::floor(size.x / 4), std::floor((size.y - numberSize.y) / 2)});
    card->StartFloat(1);
    for (LegendaryNumberDisplay* const display : {points.Get(), favor.Get()})
        display->Layout(std::int32_t(numberSize.x), std::int32_t(numberSize.y));
    points->SetPosition({0, size.y - numberSize.y});
    favor->SetPosition({numberSize.x + gap, size.y - numberSize.y});

    const float left = std::floor(size.x / 2), room = size.x - left;
    title->SetPosition({left, 0});
    // The heights on the right depend on the texts, so each part starts where the one above it
    // ends. A title 30.4 high puts the costs at 31 + 18 = 49.
    const float costY = std::ceil(title->TextHeight()) + gap;
    engine::Row(4 * gap, {costs[0], costs[1]}).PlaceAt({left, costY});
    action->Layout(room);
    // The widths must be set before the column is placed, since wrapping decides how high the
    // texts are.
    for (engine::Drawable* const text : {aboutCost.Get(), aboutBonuses.Get()})
        text->SetTextAreaWidth(room);
    const engine::Arrangement column
        = engine::Column(4, {aboutCost, action, engine::Space({0, gap / 2}), aboutBonuses});
    const float top = costY + costs[0]->Height() + gap;
    // The frame begins 4 below the column and takes all the height that remains, so longer texts
    // above make it smaller.
    const float frameTop = top + column.PlaceAt({left, top}).y + 4;
    bonusFrame->SetPosition({left, frameTop});
    bonusFrame->SetWidth(room);
    bonusFrame->SetHeight(size.y - frameTop);
    bonuses->SetTextAreaWidth(room - 2 * padding);
    bonuses->SetPosition({left + padding, frameTop + padding});
    bonusButton->SetPosition(size - bonusButtonSize - Vector2{padding, padding});
}

engine::IGamepadElement* LegendaryCardPanel::GetDefaultGamepadElement() const
{
    return &action->Button();
}

bool LegendaryCardPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The bonus button gets the input first, but only while it is visible; the constructor hides
    // it.
    if (bonusButton->Visible() && bonusButton->OnGamepadButton(button, mode))
        return true;
    // Only the press of B leads back. Its release and the other buttons return false, so that the
    // caller can still handle them.
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    OnBack();
    return true;
}

}
