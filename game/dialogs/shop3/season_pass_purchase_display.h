#pragma once

#include "game/dialogs/shop3/purchase_display.h"

namespace game
{

class PassDisplay;
class PassPlusDisplay;

// The two passes of this season, as far as they are sold.
class SeasonPassPurchaseDisplay : public PooledPurchaseDisplay<SeasonPassPurchaseDisplay>
{
public:
    SeasonPassPurchaseDisplay();
    void Init(ShopDisplayItemDef& shown) override;
    void Layout(float width, float scale) override;
    void Clear() override;
    engine::GamepadElements GetAllGamepadElements() const override;

private:
    Ref<PassDisplay> pass;
    Ref<PassPlusDisplay> plus;
};

}
