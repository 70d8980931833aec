#pragma once

#include "game/user/completion/data_summary_handler.h"

namespace game
{

// The place of the trials among the collections. Nothing of them is counted yet, so its box stays locked.
// Nothing in the game makes one yet.
class TrialsSummaryHandler : public DataSummaryHandler
{
public:
    TrialsSummaryHandler();
    Symbol ReferenceName() const override { return "trials"_sym; }
    std::string PanelName() const override { return "Trials Completion"; }
    std::string ShortName() const override { return "Trials"; }
    std::string Description() const override { return "$amount Trials Progress"; }
    SummaryBoxLook BoxLook() const override;
    void Refresh() override { Clear(); }
};

}
