#pragma once

#include "game/tutorial/tutorial_controller.h"

namespace game
{

// The tutorial that new players see: tips that appear when they fit. The account remembers those that are done. Once
// none is left, the next Start ends the tutorial for good.
class TutorialControllerProTipStyle : public TutorialController
{
public:
    explicit TutorialControllerProTipStyle(OstvarsGameController& controller);
    void Init(std::span<TutorialStateDef* const> all) override;

private:
    bool InitialStateSetup() override;
    void StateFinished(TutorialStateDef& state) override;
    void ConditionDoneNoActiveState() override { OfferState(); }
    void ConditionDoneInActiveState() override;
    void RunAction(const NameAndParams& action) override;
    std::optional<bool> GetStartingConditionValue() const override { return false; }

    void OfferState();
    TutorialStateDef* FindStateToOffer();
    void RunState(TutorialStateDef& state);
    bool Hold(const std::optional<ConditionTree>& tree); // false without a tree
    void MarkComplete(TutorialStateDef& state);
    void RaiseFlag(const TutorialStateDef& state);

    std::vector<TutorialStateDef*> incomplete; // by their index
    bool finishing = false; // within StateFinished
};

}
