#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

// Above a patron's shop: what the account has of his currency and influence, when the shop is filled again, and
// whether things that can't be bought any more are hidden.
class ShopCurrencySummaryDisplay : public engine::Drawable
{
public:
    ShopCurrencySummaryDisplay();
    void Init(PatronDef& patron, bool hideItems);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void()> HideUnavailableItems; // the player wants the other way
    Callback<void()> OnReset; // the shop is filled again

private:
    struct Amount {
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> name;
        Ref<engine::Drawable> count;
    };
    Amount AddAmount();
    void Show(const Amount& amount, std::int32_t graphic, std::string_view name, double count);
    void ShowTimeLeft();
    void TimeHasPassed();
    void Toggled() { HideUnavailableItems(); }

    Amount currency;
    Amount influence;
    Ref<engine::Drawable> resetText;
    engine::SimpleTimer refresh;
    Ref<TitledCheckbox> hideBox; // on consoles a prompt
    Ref<engine::ConsoleButton> hidePrompt;
    PatronDef* patron = nullptr;
    Vector2 size;
};

}
