#include "game/dialogs/hero/hero_dialog_swap_seat_panel2.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_item2.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

using Cards = engine::SharedPool<HeroDialogSwapSeatItem2>;

constexpr float dimmed = 0.2f;
constexpr std::int32_t mostRows = 3;
constexpr float margin = 8, gap = 4;

}

HeroDialogSwapSeatPanel2::HeroDialogSwapSeatPanel2()
    : blocker(engine::AddBox(*this, {}, Color::Black)),
      background(engine::AddPanel(*this, "BGStandard")),
      flair(New<FlairContainer>())
{
    blocker->SetAlpha(dimmed);
    blocker->Events().MouseDown.Add(Bind<&HeroDialogSwapSeatPanel2::Close>(this));
    flair->Init();
    addChild(flair);
}

void HeroDialogSwapSeatPanel2::Init(std::span<Hero* const> candidates, OstvarsGameController* party, Hero& seated)
{
    controller = party;
    ClearCards();
    for (Hero* const hero : candidates) {
        if (hero == &seated)
            continue;
        const Ref<HeroDialogSwapSeatItem2> card = Cards::Instance().GetNextObject();
        card->Init(controller->GameInstance(), *hero, Bind<&HeroDialogSwapSeatPanel2::SwapButtonPressed>(this));
        addChild(card);
        cards.push_back(card);
    }
}

void HeroDialogSwapSeatPanel2::ClearCards()
{
    for (const Ref<HeroDialogSwapSeatItem2>& card : std::exchange(cards, {})) {
        card->Clear();
        removeChild(card);
        Cards::Instance().ReturnObject(card);
    }
}

void HeroDialogSwapSeatPanel2::Layout()
{
    const Vector2 size = HeroDialogSwapSeatItem2::FixedSize();
    const auto count = std::int32_t(cards.size());
    const std::int32_t columns = (count + mostRows - 1) / mostRows;
    const std::int32_t rows = columns == 0 ? 0 : (count + columns - 1) / columns;
    background->SetWidth(float(columns) * (size.x + gap) + 2 * margin - gap);
    background->SetHeight(float(rows) * (size.y + gap) + 2 * margin - gap);
    flair->SetPositions(*background);

    auto card = cards.begin();
    for (std::int32_t column = 0; column < columns; ++column) {
        const std::int32_t here = count / columns + (column < count % columns ? 1 : 0);
        float y = background->Height() - margin - float(here) * size.y - gap * float(here - 1); // all end below
        for (std::int32_t row = 0; row < here; ++row, ++card) {
            (*card)->SetPosition({margin + float(column) * (size.x + gap), y});
            y += size.y + gap;
        }
    }
}

void HeroDialogSwapSeatPanel2::PositionBlocker()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    blocker->Sprite().SetAsBox(screen.ScreenWidth, screen.ScreenHeight, Color::Black);
    blocker->SetPosition({-float(ScreenX()), -float(ScreenY())});
}

void HeroDialogSwapSeatPanel2::Close()
{
    ClearCards();
    RemoveFromParent();
}

void HeroDialogSwapSeatPanel2::SwapButtonPressed(Hero& hero)
{
    Close();
    controller->GameInstance().HeroHandler().SwapInHero(hero, true);
}

}
