#pragma once

#include "game/dialogs/features/dynamic_layout_element.h"

namespace game
{

// A text, or a countdown in real time that acts when it ends.
class DynamicLayoutElementText : public DynamicLayoutElement
{
public:
    using DynamicLayoutElement::DynamicLayoutElement;
    void Init(LayoutElementData& element) override;
    void Update(float elapsed) override;

private:
    std::string TimeText() const;

    std::int64_t secondsLeft = 0; // 0: it doesn't count
    float uncounted = 0;
};

}
