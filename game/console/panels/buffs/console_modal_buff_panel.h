/*
 * Lists the boosts between Show and Hide. The bar found by Show is remembered, so that Hide
 * unsubscribes from that same one even if the screen has another by then.
 */
#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/console/panels/buffs/console_buff_item.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The party's present boosts. There is nothing to select: the sticks scroll.
class ConsoleModalBuffPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalBuffPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void BoxesChanged();
    void Fill();
    void FillCard(ConsoleBuffItem& card, const ConsoleBuff& buff);

    using List = engine::ScrollWindow<ConsoleBuff, ConsoleBuffItem>;
    const Ref<engine::Drawable> title;
    const Ref<List> list;
    const Ref<engine::Drawable> nothing;
    Weak<ActiveBuffsBar2> topBar; // of the last showing
    // Grows by the elapsed time until it reaches 1, when the cards renew their times.
    float sinceUpdate = 0;
    // Set by BoxesChanged, read by Update, cleared by Fill and Hide.
    bool fillsLater = false;
};

}
