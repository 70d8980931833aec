#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

struct NameAndParams;

// Answers for all conditions of one name, and says when the answer may have changed. The controller makes one of each
// from the table in game/tutorial/conditions/condition_table.cpp.
class TutorialConditionHandler : public base::Object
{
public:
    void Init(TutorialController& tutorial, OstvarsGameController& controller);
    Callback<void()> OnConditionUpdate;
    void WaitOnCondition(const NameAndParams& condition);
    void StopWaitOnCondition(const NameAndParams& condition);
    virtual bool CheckCondition(const NameAndParams& condition) = 0; // is it so now?
    virtual void AllConditionsChecked(); // once in each pass
    virtual void Forget(std::int32_t heroID = 0); // what it has seen, for the actions that clear it
};

}
