/*
 * Declares a row that shows one patron and reports clicks on itself. The callback gets the row,
 * and Patron tells the owner whom it stands for. The owner then calls SetSelected on its rows,
 * since a click doesn't mark the row by itself.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A patron in the list: his portrait, and what the account has of his influence and currency, or a lock.
class PatronListItem : public engine::Drawable
{
public:
    PatronListItem(PatronDef& patron, Vector2 size, Callback<void(PatronListItem&)> onClicked);
    PatronDef& Patron() const { return *patron; }
    void SetSelected(bool to);

private:
    void Clicked() { onClicked(*this); }
    void PointerEntered();
    void PointerLeft();
    void Shine(const Color& color);
    void PatronChanged(std::int32_t id);
    void ShowState();

    // Set once and never null, as it comes from a reference.
    PatronDef* patron;
    Vector2 size;
    Callback<void(PatronListItem&)> onClicked;
    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> selection;
    Ref<engine::Drawable> hover;
    Ref<engine::Drawable> name;
    Ref<engine::UniformScaledGraphic> influenceIcon;
    Ref<engine::Drawable> influence;
    Ref<engine::UniformScaledGraphic> currencyIcon;
    Ref<engine::Drawable> currency;
    Ref<engine::UniformScaledGraphic> lock;
};

}
