#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Which arrows to show; handed to ShowFormationAbilityArrows.
class ArrowGenerator : public base::Object
{
public:
    virtual FormationAbilityArrowsLayer GetArrowLayer() const;
    virtual void GenerateArrows() = 0;
    virtual void UpdateArrows();
    virtual void Clear();
    void Setup(ArrowContainer&);
    void RefreshArrows();
    void Update();
};

}
