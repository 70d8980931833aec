/*
 * Keeps a grid of familiar cards under optional group titles. Fill() replaces the contents and,
 * once a width is known, lays them out again; Layout() computes the positions and the height that
 * Height() reports.
 */
#include "game/console/panels/familiars/console_familiar_section.h"

#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"

namespace game
{

namespace
{

constexpr float titleHeight = 56, groupTitleHeight = 38, gap = 10, groupGap = 20;

}

ConsoleFamiliarSection::ConsoleFamiliarSection(std::string_view title) : hasTitle(!title.empty())
{
    if (hasTitle)
        ConsoleLook::AddSectionTitle(*this, title);
}

void ConsoleFamiliarSection::Fill(std::vector<ConsoleFamiliarGroup> shown)
{
    for (const Group& group : std::exchange(groups, {}))
        group.title->RemoveFromParent();
    std::size_t count = 0;
    for (ConsoleFamiliarGroup& group : shown) {
        groups.push_back({engine::AddLabel(*this, group.Title, "Zhavarr22", {.outlined = true}), group.Entries.size()});
        for (ConsoleFamiliarEntry& entry : group.Entries) {
            // Cards are reused by their running number across all groups, and one is created just
            // when the list has grown. Those left over are detached below.
            if (count == cards.size())
                addChild(cards.emplace_back(New<ConsoleFamiliarCard>()));
            cards[count++]->Init(std::move(entry));
        }
    }
    for (std::size_t i = count; i < cards.size(); ++i)
        cards[i]->RemoveFromParent();
    cards.resize(count);
    if (width > 0)
        Layout(std::int32_t(width));
    OnResized();
}

void ConsoleFamiliarSection::Layout(std::int32_t newWidth)
{
    width = float(newWidth);
    const Vector2 card = ConsoleFamiliarCard::CardSize;
    const float columns = std::floor((width + gap) / (card.x + gap));
    // The space left in a row is spread between the columns: a width of 1000 holds 5 cards, so the
    // step is 180 + (1000 - 900) / 4 = 205. At least one card must fit.
    const float step = card.x + (columns > 1 ? (width - columns * card.x) / (columns - 1) : 0);
    height = hasTitle ? titleHeight : 0;
    std::size_t next = 0;
    for (const Group& group : groups) {
        if (next > 0)
            height += groupGap;
        group.title->SetPosition({0, height});
        if (!group.title->Text().empty())
            height += groupTitleHeight;
        for (std::size_t i = 0; i < group.cards; ++i) {
            const float column = std::fmod(float(i), columns);
            if (i > 0 && column == 0)
                height += card.y + gap;
            cards[next++]->SetPosition({std::floor(column * step), height});
        }
        // Adds the last row, as the loop counts a row when the next one begins.
        height += card.y;
    }
}

}
