/*
 * Clears old arrows before a subclass generates new ones, and tells listeners last, so that they
 * see the finished set.
 */
#include "game/battle/formation/arrow_generator.h"

#include "game/battle/formation/arrow_container.h"

namespace game
{

void ArrowGenerator::Setup(ArrowContainer& container)
{
    arrowContainer = &container;
    RefreshArrows();
}

void ArrowGenerator::RefreshArrows()
{
    if (!arrowContainer)
        return;
    arrowContainer->Clear();
    GenerateArrows();
    arrowContainer->OnArrowsChanged();
}

}
