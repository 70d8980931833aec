#pragma once

#include "game/names.h"

namespace game
{

// A schedule of entries by area level. Entries derive from MinAreaChange and read their own dictionary in the
// constructor.
class MinAreaChange : public base::Object
{
public:
    std::optional<std::int32_t> MinArea;
    std::optional<std::int32_t> MaxArea;
    void SetAreaRangeFrom(const Json&);
};

class IChangeByArea : public base::Interface
{
public:
    virtual bool SetNewAreaAndCheckForChange(std::int32_t level) = 0; // moves there; true: apply the rule anew
};

template <class T>
class ChangeByArea : public base::Object, public IChangeByArea
{
public:
    T* CurrentChange() const; // in force at the level moved to last, or none
    T* UpdateAndGetCurrentChange(std::int32_t level); // moves and gives
    T* GetChangeAtArea(std::int32_t level) const; // doesn't move
    bool SetNewAreaAndCheckForChange(std::int32_t level) override;
    const std::vector<Ref<T>>& GetAll() const;
    void AddChange(Ref<T>);
    void AddChanges(std::vector<Ref<T>>);
    void Clear();
    void ReadLoopAt(const Json&);
    bool RecheckEveryArea = false;
};

// An alias. Schedules are always there, an empty one stands for "none".
template <class T>
using ByArea = Ref<ChangeByArea<T>>;

}
