#pragma once

#include "engine/names.h"
#include "engine/ui/widgets/text_arrow_display_horizontal.h"

namespace engine
{

class TitledFilterItem : public TextArrowDisplayHorizontal
{
public:
    void Init(std::vector<Symbol> values, Symbol key);
    Symbol Key;
    Symbol Value() const;
    void RemoveTitle();
    void ResetToInitialState();
    void Layout(float width, float scale) override;
};

}
