#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A perk of a patron, its level, and the button that buys the next one.
class PatronPerkDisplay : public engine::Drawable
{
public:
    using PurchaseCallback = Callback<void(PatronPerkDef& perk, engine::DrawableButton& clicked)>;

    PatronPerkDisplay();
    void Init(QuellaneGameInstance& party, PatronPerkDef& perk, PatronDef& patron, PurchaseCallback onPurchase);
    void Layout(std::int32_t width, std::int32_t height); // after Init
    engine::DrawableButton& PurchaseButton() const { return *purchaseButton; }

private:
    void PurchaseClicked() { onPurchase(*perk, *purchaseButton); }

    Ref<engine::Drawable> panel;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::ProgressBar> level;
    Ref<engine::DrawableButton> purchaseButton;
    Ref<engine::UniformScaledGraphic> completeMark; // in its place at the highest level
    PatronPerkDef* perk = nullptr;
    PurchaseCallback onPurchase;
};

}
