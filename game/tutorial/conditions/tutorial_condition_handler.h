#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/tutorial/name_and_params.h"

namespace game
{

// Answers for all conditions of one name, and says when the answer may have changed. The controller makes one of each
// from the table in game/tutorial/conditions/condition_table.cpp.
class TutorialConditionHandler : public base::Object
{
public:
    void Init(OstvarsGameController& party, Callback<void()> onConditionUpdate);
    void WaitOnCondition(); // counted; it listens to the game only meanwhile
    void StopWaitOnCondition();
    virtual bool CheckCondition(const NameAndParams& condition) = 0; // whether the condition holds at present
    virtual void BeginCheck() { } // once in each pass
    virtual void Forget([[maybe_unused]] std::int32_t heroID) {
    } // what it has seen, for the actions that clear it; 0: of all heroes

protected:
    virtual void Listen(bool to) = 0;
    void Changed() { onConditionUpdate(); }
    OstvarsGameController& Party() const { return *party; }

private:
    OstvarsGameController* party = nullptr;
    Callback<void()> onConditionUpdate;
    std::int32_t waiting = 0;
};

}
