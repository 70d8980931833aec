/*
 * Covers the screen with a black layer that holds one scrollable page about a hero. The static
 * entry point lets only one such layer be open and puts it above the rest of the interface. The
 * constructor builds everything, and the red button closes the layer by taking it off its parent.
 */
#include "game/debug/loot_debug.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/debug/hero_loot_clip.h"

namespace game
{

namespace
{

constexpr std::int32_t margin = 30, maskLayer = 14;

}

bool LootDebug::Show(OstvarsGameController& controller, std::int32_t heroID)
{
    static Weak<LootDebug> open;
    // A closed layer that something still holds has no parent, so it doesn't block a new one.
    if (open && open->Parent())
        return false;
    const auto made = New<LootDebug>(controller, heroID);
    open = made;
    engine::DialogManager::Instance().OverLayer()->addChild(made);
    return true;
}

LootDebug::LootDebug(OstvarsGameController& controller, std::int32_t heroID)
    : window(New<engine::ScrollWindow<std::int32_t, engine::Drawable>>(maskLayer))
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    engine::AddBox(*this, {0, 0, screen.x, screen.y}, Color::Black);
    addChild(window);
    engine::AddButton(*this, "Button_SimpleRed", "X", {30, 30}, {screen.x - 31, 1})->OnClick
        = Bind<&engine::Drawable::RemoveFromParent>(this);
    // The page is read when the window asks for it, not here: it can be made only after the layout
    // below has settled the scroll width. The member keeps it alive, so there is nothing to do on
    // its return.
    window->DisplayItemSource = Bind(this, [this](std::int32_t) { return Ref<engine::Drawable>(page); });
    window->DisplayItemReturn = [](engine::Drawable*) { };
    window->SetPosition({margin, margin});
    window->Layout(std::int32_t(screen.x) - 2 * margin, std::int32_t(screen.y) - 2 * margin);
    page = New<HeroLootClip>(controller, heroID, float(window->GetScrollWidth()));
    window->AddItem(0, window->GetScrollWidth(), std::int32_t(page->Bottom()) + 50);
    window->Refresh();
}

}
