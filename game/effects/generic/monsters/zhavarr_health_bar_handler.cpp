/*
 * Lays out the shared bar with a centred row of portraits under it and puts both on the battle's
 * UI layer. AddHead passes a head to the bar and makes its portrait, Show places everything, and
 * Clear takes it down. Heads have to be added before Show, as it sums and positions just those it
 * finds.
 */
#include "game/effects/generic/monsters/zhavarr_health_bar_handler.h"

#include "engine/foundation/engine_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/generic/monsters/zhavarr_head.h"
#include "game/effects/generic/monsters/zhavarr_health_bar.h"
#include "game/effects/generic/monsters/zhavarr_health_bar_portrait.h"

namespace game
{

ZhavarrHealthBarHandler::ZhavarrHealthBarHandler() : container(New<engine::Drawable>()), bar(New<ZhavarrHealthBar>())
{
    container->addChild(bar);
}

void ZhavarrHealthBarHandler::AddHead(ZhavarrHead& head)
{
    bar->AddHead(head);
    container->addChild(portraits.emplace_back(New<ZhavarrHealthBarPortrait>(head)));
}

void ZhavarrHealthBarHandler::Show(OstvarsGameController& controller)
{
    // Has to come first: it hands the bar its width, which the layout below measures.
    bar->Init();
    constexpr float gap = 4;
    const float step = ZhavarrHealthBarPortrait::Size + gap;
    // The last gap doesn't count. Three portraits take 3 * 54 - 4 = 158, so under a bar of 458 the
    // row starts at 150.
    float x = (bar->Width() - (step * float(portraits.size()) - gap)) / 2;
    for (ZhavarrHealthBarPortrait* const portrait : portraits) {
        portrait->SetPosition({x, bar->Height() + gap});
        x += step;
    }
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    container->SetPosition({(float(screen.ScreenWidth) - bar->Width()) / 2, float(screen.ScreenHeight) * 0.2f});
    controller.GameScreen().UILayer().addChild(container);
}

void ZhavarrHealthBarHandler::Clear()
{
    container->RemoveFromParent();
    bar->Clear();
    for (const Ref<ZhavarrHealthBarPortrait>& portrait : std::exchange(portraits, {}))
        portrait->End();
}

}
