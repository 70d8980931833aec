#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class PatronListItem;

// All patrons in a column, of whom one is selected.
class PatronListPanel : public engine::Drawable
{
public:
    explicit PatronListPanel(Vector2 size);
    void Init(std::span<const Ref<PatronDef>> patrons);
    void Select(const PatronDef* patron); // the first one for a patron that isn't listed
    Callback<void(PatronDef&)> OnSelected; // also when he was selected before

private:
    void Clicked(PatronListItem& item);
    Ref<PatronListItem> Lend(PatronListItem* const& item);
    void TakeBack(PatronListItem*) { }

    Vector2 inside;
    Ref<engine::ScrollWindow<PatronListItem*, PatronListItem>> window;
    std::vector<Ref<PatronListItem>> items;
};

}
