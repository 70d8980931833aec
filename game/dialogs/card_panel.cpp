/*
 * Lays out a list of cards on a background, above a dimmed box that closes the panel when pressed.
 * The derived class hands over its list, fills it and calls Arrange with the entries.
 * PositionBlocker comes after the panel is placed, since it works from the panel's place on the
 * screen.
 */
#include "game/dialogs/card_panel.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_entry.h"
#include "engine/ui/scroll/scroll_window_base.h"
#include "game/dialogs/flair_container.h"

namespace game
{

namespace
{

constexpr float dimmed = 0.2f;
constexpr std::int32_t mostRows = 3;
constexpr float margin = 8, gap = 4, besidePanel = 20, barRoom = 24;

}

CardPanel::CardPanel(engine::ScrollWindowBase& cards)
    : blocker(engine::AddBox(*this, {}, Color::Black)),
      background(engine::AddPanel(*this, "BGStandard")),
      flair(New<FlairContainer>()),
      cards(&cards)
{
    blocker->SetAlpha(dimmed);
    blocker->Events().MouseDown.Add(Bind<&CardPanel::Close>(this));
    flair->Init();
    flair->SetMouseEnabled(false);
    flair->SetMouseChildren(false);
    addChild(flair);
    addChild(&cards);
}

// If all fit, in columns of equal heights as far as possible; the first are longer, and all stand on the lower edge.
void CardPanel::Arrange(std::span<engine::ScrollEntry* const> entries, Vector2 cardSize)
{
    const Vector2 step = cardSize + Vector2{gap, gap};
    const auto count = std::int32_t(entries.size());
    const float room = float(engine::EngineSettings::Instance().ScreenWidth) - 2 * (besidePanel + margin) - barRoom;
    // As few columns as keep to three rows, but no more than fit the screen. Ten cards want (10 +
    // 2) / 3 = 4. The inner max keeps the upper bound at 1 or more, which clamp needs even when a
    // card is wider than the room.
    const std::int32_t columns
        = std::clamp((count + mostRows - 1) / mostRows, 1, std::max(1, std::int32_t(room / step.x)));
    const std::int32_t rows = (count + columns - 1) / columns, shownRows = std::min(rows, mostRows);
    if (rows > shownRows)
        cards->AddScrollBar();
    else
        cards->RemoveScrollBar();
    cards->SetPosition({margin, margin});
    cards->Layout(std::int32_t(float(columns) * step.x - gap), std::int32_t(float(shownRows) * step.y - gap), columns,
        {gap, gap}, false);

    auto next = entries.begin();
    // This replaces the places that the list gave, unless it scrolls. Ten cards in 4 columns and 3
    // rows stand as 3, 3, 2, 2, and the short columns start at row 1.
    for (std::int32_t column = 0; column < columns && rows == shownRows; ++column) {
        const std::int32_t here = count / columns + (column < count % columns ? 1 : 0);
        for (std::int32_t row = rows - here; row < rows; ++row, ++next) {
            (*next)->SetX(float(column) * step.x);
            (*next)->SetY(float(row) * step.y);
        }
    }
    cards->SetScrollPercent(0, true);
    background->SetWidth(float(cards->GetScrollWidth()) + 2 * margin);
    background->SetHeight(float(shownRows) * step.y - gap + 2 * margin);
    flair->SetPositions(*background);
}

void CardPanel::PositionBlocker()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    blocker->Sprite().SetAsBox(screen.ScreenWidth, screen.ScreenHeight, Color::Black);
    // The box is a child, so the negated screen position puts it at the screen's corner.
    blocker->SetPosition({-float(ScreenX()), -float(ScreenY())});
}

void CardPanel::Close()
{
    cards->Clear();
    RemoveFromParent();
}

}
