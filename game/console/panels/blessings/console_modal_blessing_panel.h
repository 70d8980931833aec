#pragma once

#include "game/console/menu/console_selector_panel.h"
#include "game/defs/forward.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class BlessingStoreConvertWindow;
class ConsoleBlessingTier;
class ConsoleSections;
class FavorDeals;

// The favors, and the uses of the selected one: blessings that it buys, or another favor that it is converted into.
// Purchases are sent when the player leaves a favor.
class ConsoleModalBlessingPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalBlessingPanel(ConsoleModalMenuDialog& menu);
    void ForceConvert(ResetCurrencyDef& currency, Callback<void()> done); // until then nothing else is possible
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;

protected:
    void RowSelected(std::int32_t row) override;
    void LayoutContent(const Rect& area) override;
    engine::GamepadElements ContentElements() const override;
    bool MayEnter() const override;
    void Entering() override;
    void Leaving() override;
    bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ListFavors(const ResetCurrencyDef* also);
    void ShowAmounts();
    void Converted();
    void EndForcing();
    void PlaceHeader();

    const Ref<FavorDeals> deals;
    const Ref<engine::Drawable> header;
    Rect headerArea;
    Ref<engine::Drawable> title;
    const Ref<engine::Drawable> available, spent;
    const Ref<engine::ConsoleButton> resetPrompt;
    const Ref<ConsoleSections> tierList;
    std::vector<Ref<ConsoleBlessingTier>> tiers;
    const Ref<BlessingStoreConvertWindow> convertWindow;
    const Ref<engine::Drawable> comingSoon;
    std::vector<ResetCurrencyDef*> favors; // by row
    ResetCurrencyDef* current = nullptr;
    Callback<void()> onForcedDone;
    bool isForced = false;
};

}
