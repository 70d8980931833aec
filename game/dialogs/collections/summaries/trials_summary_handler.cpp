/*
 * Sets up a category that is disabled from its construction on and gives its box an icon.
 */
#include "game/dialogs/collections/summaries/trials_summary_handler.h"

#include "game/dialogs/collections/summary_box_item.h"

namespace game
{

TrialsSummaryHandler::TrialsSummaryHandler() : DataSummaryHandler(StatType::Server)
{
    SetDisabled(true);
}

SummaryBoxLook TrialsSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21809};
}

}
