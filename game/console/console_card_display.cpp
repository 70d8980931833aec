/*
 * Owns the cards, remembers which is selected, and lays them over one another in the width it is
 * given. A card's place equals its seat, with the player's own attack at 0, so seats convert to
 * places without a table. Whatever changes the selection, the width, the mode or a seat's hero
 * ends in Arrange, which computes all places from scratch. The slide between the modes only moves
 * the cards up or down.
 */
#include "game/console/console_card_display.h"

#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_hero_card.h"
#include "game/console/console_spell_card.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float slideTime = 0.15f, lowered = 140;
// 748, the selected card at the 1.1 that ConsoleCard passes to ConsoleTile.
constexpr float grownWidth = ConsoleCard::Wide * 1.1f;

}

ConsoleCardDisplay::ConsoleCardDisplay(OstvarsGameController* controller)
    : controller(controller),
      spellCard(New<ConsoleSpellCard>(controller))
{
    addChild(spellCard);
}

std::size_t ConsoleCardDisplay::Count() const
{
    return heroCards.size() + 1;
}

ConsoleCard& ConsoleCardDisplay::CardAt(std::size_t place) const
{
    // Place 3 is heroCards[2]. The cast gives both branches one type.
    return place == 0 ? static_cast<ConsoleCard&>(*spellCard) : *heroCards[place - 1];
}

void ConsoleCardDisplay::Init(std::int32_t seatID)
{
    const std::int32_t last = controller->GetUserData().HeroHandler().MaxSeat();
    // Cards are only added here, never removed, so those already made are used again at the next
    // Init.
    while (std::int32_t(heroCards.size()) < last) {
        heroCards.push_back(New<ConsoleHeroCard>(controller));
        addChild(heroCards.back());
    }
    spellCard->Init();
    for (std::int32_t seat = 1; seat <= last; ++seat)
        heroCards[std::size_t(seat - 1)]->Init(controller->GameInstance().HeroHandler().GetHeroInSeat(seat));
    // The range is tested before CardAt uses the seat as an index. A seat without a hero selects
    // the player's own attack.
    const bool hasHero = seatID > 0 && seatID <= last && CardAt(std::size_t(seatID)).GetHero();
    selected = hasHero ? std::size_t(seatID) : 0;
    Arrange();
}

void ConsoleCardDisplay::InitCard(std::int32_t seatID)
{
    if (seatID < 1 || std::size_t(seatID) >= Count())
        return;
    heroCards[std::size_t(seatID - 1)]->Init(controller->GameInstance().HeroHandler().GetHeroInSeat(seatID));
    // Asked after the card's Init, since Arrange needs a selected card that is visible.
    if (!CardAt(selected).Visible())
        selected = 0;
    Arrange();
}

// --- Selection

ConsoleCard& ConsoleCardDisplay::SelectedCard() const
{
    return CardAt(selected);
}

ConsoleCard* ConsoleCardDisplay::CardOf(const Hero& hero) const
{
    // Cards without a hero give null, which never equals the address of a hero.
    const auto found = std::ranges::find(heroCards, &hero, &ConsoleHeroCard::GetHero);
    return found == heroCards.end() ? nullptr : found->Get();
}

void ConsoleCardDisplay::Select(ConsoleCard& card)
{
    for (std::size_t i = 0; i < Count(); ++i)
        if (&CardAt(i) == &card)
            selected = i;
    Arrange();
}

ConsoleCard* ConsoleCardDisplay::ShiftCard(std::int32_t direction) const
{
    // Steps over cards that aren't visible: from place 2 with −1, it returns place 0 if 1 is
    // hidden. The index is signed so that it can fall below 0 and end the loop, and a direction of
    // 0 would never end without its test.
    for (std::int32_t i = std::int32_t(selected) + direction; direction != 0 && i >= 0 && i < std::int32_t(Count());
        i += direction)
        if (CardAt(std::size_t(i)).Visible())
            return &CardAt(std::size_t(i));
    return nullptr;
}

void ConsoleCardDisplay::ShowAttackHint(bool to)
{
    spellCard->ShowAttackHint(to);
}

void ConsoleCardDisplay::LevelUp()
{
    SelectedCard().LevelUp();
}

bool ConsoleCardDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return SelectedCard().OnGamepadButton(button, mode);
}

void ConsoleCardDisplay::Update(float elapsed)
{
    for (std::size_t i = 0; i < Count(); ++i)
        CardAt(i).Update(elapsed);
}

// --- Places

void ConsoleCardDisplay::ChangeMode(bool to)
{
    inUse = to;
    Arrange();
    // Starts from the present offset, so a change in the middle of a slide turns round without a
    // jump.
    slide.Init(Bind<&ConsoleCardDisplay::SlideTo>(this), engine::SimpleTween::EaseLinear, offset, inUse ? 0 : lowered,
        slideTime);
}

void ConsoleCardDisplay::SlideTo(float y)
{
    offset = y;
    for (std::size_t i = 0; i < Count(); ++i)
        CardAt(i).SetY(offset);
}

void ConsoleCardDisplay::Layout(float to)
{
    width = to;
    Arrange();
}

// Each narrow card shows the same part of itself, on the side away from the selected one. Out of use the selected one
// hasn't grown, so the two beside it show more.
void ConsoleCardDisplay::Arrange()
{
    std::vector<ConsoleCard*> cards;
    for (std::size_t i = 0; i < Count(); ++i)
        if (CardAt(i).Visible())
            cards.push_back(&CardAt(i));
    const float others = float(cards.size() - 1);
    // At a width of 1728, 980 is left beside the selected card: ten others show 98 each, while
    // five could have 196 but get 168, which is the whole card and a gap of 8. Without others
    // there is nothing to divide by.
    const float shown = others > 0 ? std::min(ConsoleCard::Narrow + 8, (width - grownWidth) / others) : 0;
    const auto chosen = std::ranges::find(cards, &SelectedCard()) - cards.begin();
    // The selected card is 34 narrower on either side while it isn't grown, so a neighbour that
    // shows 98 then shows 132.
    const float besideChosen = inUse ? shown : shown + (grownWidth - ConsoleCard::Wide) / 2;
    const auto show = [&](std::ptrdiff_t i, float x) {
        cards[std::size_t(i)]->SetOverlap(i > chosen, std::abs(i - chosen) == 1 ? besideChosen : shown);
        cards[std::size_t(i)]->SetState(i == chosen, inUse);
        cards[std::size_t(i)]->SetPosition({x, offset});
        // Puts the card on top of those placed before, so the order of the calls to show decides
        // what covers what.
        setChildIndex(cards[std::size_t(i)], -1);
    };
    for (std::ptrdiff_t i = 0; i < chosen; ++i)
        show(i, shown * float(i));
    const float left = shown * float(chosen);
    // From the outermost inwards, so that each card covers the left part of the next one. With 98
    // shown and the selected card at place 2, left is 196 and card 3 stands at 196 + 748 + 98 −
    // 160 = 882, free from 944 to 1042.
    for (std::ptrdiff_t i = std::ssize(cards) - 1; i > chosen; --i)
        show(i, left + grownWidth + shown * float(i - chosen) - ConsoleCard::Narrow);
    // Last, to lie on top. The position is that of the card before it grows, hence the 34 added.
    show(chosen, left + (grownWidth - ConsoleCard::Wide) / 2);
}

}
