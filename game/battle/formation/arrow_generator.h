#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Which arrows to show; handed to ShowFormationAbilityArrows.
class ArrowGenerator : public base::Object
{
public:
    virtual FormationAbilityArrowsLayer GetArrowLayer() const { return FormationAbilityArrowsLayer::Formation; }
    virtual void GenerateArrows() = 0; // into the container
    virtual void Update() { } // once a pass while they show
    virtual void Clear() { }
    void Setup(ArrowContainer&);
    void RefreshArrows();

protected:
    Weak<ArrowContainer> arrowContainer; // none before they are shown
};

}
