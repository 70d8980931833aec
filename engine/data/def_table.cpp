/*
 * Fills a table from the server's records. A record either updates the definition known under its
 * id or makes a new one, which is entered by id and then handed to the typed list.
 */
#include "engine/data/def_table.h"

namespace engine
{

using namespace base::literals;

void AnyDefTable::Read(base::Symbol table, base::Symbol idKey, const base::Json& records)
{
    name = table;
    for (const base::Json& record : records.Items()) {
        const std::int32_t id = record.Read(record.Has(idKey) ? idKey : "id"_sym, 0);
        ForRecord(table, id, [&] {
            if (!record.AsDictionary())
                return base::Log::Warning("is no dictionary");
            if (DataDef* known = byID.Get(id))
                return known->ReadData(record);
            // Reading comes first because Insert goes by the definition's own ID, and one whose
            // reading throws is never entered.
            const base::Ref<DataDef> made = Make();
            made->ReadData(record);
            Insert(made);
        });
    }
}

void AnyDefTable::Insert(base::Ref<DataDef> made)
{
    // byID holds bare pointers; the reference given to Append keeps the definition alive.
    if (byID.Add(made->ID, made))
        Append(std::move(made));
    else
        base::Log::Warning("has the id of another definition");
}

void AnyDefTable::TellAllDataLoaded() const
{
    for (const auto& [id, definition] : byID)
        ForRecord(name, id, [&] { definition->AllDataLoaded(); });
}

}
