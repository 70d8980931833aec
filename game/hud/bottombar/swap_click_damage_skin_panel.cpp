#include "game/hud/bottombar/swap_click_damage_skin_panel.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/click_skin_def.h"
#include "game/dialogs/flair_container.h"
#include "game/hud/bottombar/click_damage_skin_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_click_skin_handler.h"

namespace game
{

namespace
{

constexpr std::size_t mostInColumn = 3;
constexpr std::int32_t gap = 4;
constexpr std::int32_t itemWidth = ClickDamageSkinItem::FixedWidth + gap;
constexpr std::int32_t itemHeight = ClickDamageSkinItem::FixedHeight + gap;

}

SwapClickDamageSkinPanel::SwapClickDamageSkinPanel()
    : closeWindowOutOfBounds(New<engine::Drawable>()),
      background(New<engine::Drawable>()),
      flair(New<FlairContainer>())
{
    closeWindowOutOfBounds->SetAlpha(0.2f);
    closeWindowOutOfBounds->Events().MouseDown.Add(Bind<&SwapClickDamageSkinPanel::Hide>(this));
    addChild(closeWindowOutOfBounds);
    background = engine::AddPanel(*this, "BGStandard");
    flair->Init();
    flair->SetMouseEnabled(false);
    flair->SetMouseChildren(false);
    addChild(flair);
}

void SwapClickDamageSkinPanel::UpdateSkins(OstvarsGameController& to, std::span<const Ref<ClickSkinDef>> skins)
{
    controller = &to;
    for (const Ref<ClickDamageSkinItem>& item : std::exchange(items, {}))
        item->RemoveFromParent();
    for (const Ref<ClickSkinDef>& skin : skins) {
        if (skin->Active)
            continue;
        items.push_back(New<ClickDamageSkinItem>(*skin, Bind<&SwapClickDamageSkinPanel::SwapButtonPressed>(this)));
        addChild(items.back());
    }
    Layout();
}

// Columns of equal heights as far as possible; the first ones are longer, and all stand on the lower edge.
void SwapClickDamageSkinPanel::Layout()
{
    const std::size_t count = std::max<std::size_t>(items.size(), 1);
    const std::size_t columns = (count + mostInColumn - 1) / mostInColumn, rows = (count + columns - 1) / columns;
    const auto height = float(std::int32_t(rows) * itemHeight + 12);
    background->SetWidth(float(std::int32_t(columns) * itemWidth + 12));
    background->SetHeight(height);
    flair->SetPositions(*background);
    std::size_t next = 0;
    for (std::size_t column = 0; column < columns; ++column) {
        const std::size_t inColumn = items.size() / columns + (column < items.size() % columns ? 1 : 0);
        const float top = height - 8 - float(std::int32_t(inColumn) * itemHeight - gap);
        for (std::size_t row = 0; row < inColumn; ++row)
            items[next++]->SetPosition(
                {float(8 + std::int32_t(column) * itemWidth), top + float(std::int32_t(row) * itemHeight)});
    }
}

void SwapClickDamageSkinPanel::PositionBlocker()
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    closeWindowOutOfBounds->Sprite().SetAsBox(settings.ScreenWidth, settings.ScreenHeight, Color::Black);
    closeWindowOutOfBounds->SetPosition({-float(ScreenX()), -float(ScreenY())});
}

void SwapClickDamageSkinPanel::SwapButtonPressed(ClickSkinDef& skin)
{
    Hide();
    controller->GetUserData().ClickSkinHandler().SwapSkin(skin);
}

}
