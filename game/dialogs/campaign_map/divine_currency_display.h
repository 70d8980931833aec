#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class CurrencyBox;

// The account's amount of a campaign's favor, and what it gives. During an event its tokens stand below.
class DivineCurrencyDisplay : public engine::Drawable
{
public:
    explicit DivineCurrencyDisplay(std::string_view frameGraphic = {}); // empty: the usual one
    void Init(const ResetCurrencyDef*, const SpecialEventHandler* event); // without a currency the last one stays
    void Layout();
    void RemoveBackground();
    float Height() const override { return height * ScaleY(); } // with the tokens

    const std::int32_t FixedWidth;
    const std::int32_t FixedHeight;

private:
    void ShowAmount();
    void AmountChanged();
    void PlaceTokens();
    void TokensChanged();

    Ref<engine::Drawable> consoleBackground; // only on consoles
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> glowMask;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> amount;
    Ref<engine::Drawable> bonus;
    Ref<CurrencyBox> tokens; // while there is an event with some
    Weak<const SpecialEventHandler> tokensOf;
    const ResetCurrencyDef* currency = nullptr;
    base::Subscriptions listen;
    float height = 0;
};

}
