#pragma once

#include "base/dictionary.h"
#include "base/log.h"
#include "base/scoped.h"
#include "engine/data/data_def.h"

namespace engine
{

// Does something for one record of a table. Warnings name both, and an exception ends nothing but this.
template <class Code>
void ForRecord(base::Symbol table, std::int64_t id, const Code& code)
{
    const base::Scoped reading(base::Log::Reading, {table, id});
    try {
        code();
    } catch (const std::exception& error) {
        base::Log::Warning(error.what());
    }
}

// The definitions of one table of the server's answer, in the order in which their ids first came. None is ever
// removed, and a record whose id is known is read on top of what is there: holders of a definition see the new
// values.
class AnyDefTable
{
public:
    AnyDefTable() = default;
    AnyDefTable(const AnyDefTable&) = delete;

    // A record that can't be read costs a warning that names table and id.
    void Read(base::Symbol table, base::Symbol idKey, const base::Json& records);
    void TellAllDataLoaded() const;

protected:
    ~AnyDefTable() = default;
    virtual base::Ref<DataDef> Make() const = 0;
    virtual void Append(base::Ref<DataDef> made) = 0;
    void Insert(base::Ref<DataDef> made);

    base::Dictionary<std::int32_t, DataDef*> byID;

private:
    base::Symbol name; // for warnings
};

template <class Def>
class DefTable final : public AnyDefTable
{
public:
    const std::vector<base::Ref<Def>>& All() const { return all; }
    Def* Find(std::int32_t id) const { return static_cast<Def*>(byID.Get(id)); }
    void Add(base::Ref<Def> made) { Insert(std::move(made)); }

private:
    base::Ref<DataDef> Make() const override { return base::New<Def>(); }
    void Append(base::Ref<DataDef> made) override { all.push_back(static_cast<Def*>(made.Get())); }

    std::vector<base::Ref<Def>> all;
};

}
