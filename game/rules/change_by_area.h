#pragma once

#include "game/names.h"

namespace game
{

// An entry of a schedule by area level. It reads its own dictionary in the constructor.
class MinAreaChange : public base::Object
{
public:
    MinAreaChange() = default;
    explicit MinAreaChange(const Json& details) { SetAreaRangeFrom(details); }

    std::optional<std::int32_t> MinArea;
    std::optional<std::int32_t> MaxArea;
    void SetAreaRangeFrom(const Json&);
};

class IChangeByArea : public base::Interface
{
public:
    virtual bool SetNewAreaAndCheckForChange(std::int32_t level) = 0; // moves there; true: apply the rule anew
};

// The part of ChangeByArea that doesn't depend on the entries' class.
class AreaSchedule : public base::Object, public IChangeByArea
{
public:
    void ReadLoopAt(const Json&); // how it repeats
    bool RecheckEveryArea = false; // each level counts as a change
    bool SetNewAreaAndCheckForChange(std::int32_t level) override;
    base::Object& AsObject() override { return *this; }

protected:
    std::optional<std::size_t> IndexAt(std::int32_t level) const;
    std::size_t MakePlaceFor(const MinAreaChange&); // the new change's index among the others
    std::optional<std::size_t> current;

private:
    struct Loop {
        std::int32_t At = 0;
        std::int32_t StartsAt = 1;
    };

    virtual std::size_t Count() const = 0;
    virtual const MinAreaChange& Entry(std::size_t) const = 0;
    std::int32_t InLoop(std::int32_t level) const;
    std::optional<std::size_t> IndexInRange(std::int32_t level) const;

    std::optional<std::int32_t> lastLevel; // within the loop
    std::optional<Loop> loop;
    bool predictableRandom = false; // any entry on any level, but always the same
};

// A schedule: which entry is in force depends on the area level. Entries are sorted by MinArea; one without MinArea
// comes last and wins over all others.
template <class T>
class ChangeByArea : public AreaSchedule
{
public:
    T* CurrentChange() const { return EntryAt(current); } // in force at the level moved to last, or none
    T* UpdateAndGetCurrentChange(std::int32_t level) // moves there and returns the entry
    {
        SetNewAreaAndCheckForChange(level);
        return CurrentChange();
    }
    T* GetChangeAtArea(std::int32_t level) const { return EntryAt(IndexAt(level)); } // doesn't move
    const std::vector<Ref<T>>& GetAll() const { return entries; }

    void AddChange(Ref<T> entry)
    {
        const std::size_t place = MakePlaceFor(*entry);
        entries.insert(entries.begin() + static_cast<std::ptrdiff_t>(place), std::move(entry));
    }
    void AddChanges(std::vector<Ref<T>> added)
    {
        for (Ref<T>& entry : added)
            AddChange(std::move(entry));
    }
    void Clear() { entries.clear(); }

private:
    T* EntryAt(std::optional<std::size_t> index) const
    {
        return index && *index < entries.size() ? entries[*index].Get() : nullptr;
    }
    std::size_t Count() const override { return entries.size(); }
    const MinAreaChange& Entry(std::size_t index) const override { return *entries[index]; }

    std::vector<Ref<T>> entries;
};

// Schedules of the rules are always there, an empty one stands for "none".
template <class T>
using ByArea = Ref<ChangeByArea<T>>;

}
