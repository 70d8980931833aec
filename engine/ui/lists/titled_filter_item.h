#pragma once

#include "engine/ui/widgets/text_arrow_display_horizontal.h"

namespace engine
{

// Chooses one value of a group, below the group's title.
class TitledFilterItem : public TextArrowDisplayHorizontal
{
public:
    TitledFilterItem();

    // `key` is also that of the title; an empty one has none.
    void Init(std::vector<Symbol> values, Symbol key);
    void Clear() override;
    Symbol Key;
    Symbol Value() const;
    void RemoveTitle();
    void ResetToInitialState() { SetIndex(0); } // tells nobody
    void Layout(float width, float scale) override;

private:
    Ref<Drawable> title;
};

}
