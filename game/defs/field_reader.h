/*
 * Lets a definition read its record in one line for each field. The call operator checks the key
 * and passes the field's address to Read, where overload resolution picks the conversion from the
 * pointer's type. The conversions themselves are left to SafeRead.
 */
#pragma once

#include "engine/foundation/safe_read.h"
#include "game/names.h"

namespace game
{

// Sets fields from the keys that a record has; the other fields stay. A value that doesn't convert gives 0, false or an
// empty one.
class FieldReader
{
public:
    // Keeps only a reference, so the record must outlive the reader.
    explicit FieldReader(const Json& record) : record(record) { }

    // The key stays out of the result: a caller can't tell whether the field was set. A field
    // whose type has no Read overload doesn't compile, since pointers to different number types
    // don't convert into each other.
    template <class T>
    void operator()(Symbol key, T& field) const
    {
        if (record.Has(key))
            field = Read(key, &field);
    }

private:
    // The pointers only choose the type.
    bool Read(Symbol key, const bool*) const { return SafeRead::Bool(record, key); }
    std::int32_t Read(Symbol key, const std::int32_t*) const { return SafeRead::Int(record, key); }
    float Read(Symbol key, const float*) const { return SafeRead::Float(record, key); }
    double Read(Symbol key, const double*) const { return SafeRead::Double(record, key); }
    Quad Read(Symbol key, const Quad*) const { return SafeRead::Quad(record, key); }
    Symbol Read(Symbol key, const Symbol*) const { return SafeRead::GetSymbol(record, key); }
    std::string Read(Symbol key, const std::string*) const { return SafeRead::GetString(record, key); }
    Set<Symbol> Read(Symbol key, const Set<Symbol>*) const { return SafeRead::SymbolSet(record, key); }
    std::vector<std::int32_t> Read(Symbol key, const std::vector<std::int32_t>*) const
    {
        return SafeRead::ListInt(record, key);
    }
    std::vector<double> Read(Symbol key, const std::vector<double>*) const { return SafeRead::ListDouble(record, key); }
    // This and the list below return references, and the assignment to the field makes the copy.
    const Json& Read(Symbol key, const Json*) const { return SafeRead::DictStrObj(record, key); } // a dictionary
    const Json::List& Read(Symbol key, const Json::List*) const { return SafeRead::ListObject(record, key); }
    template <class T>
    T Read(Symbol key, const std::optional<T>*) const
    {
        // Picks the overload of the inner type. A key that is present gives the optional a value
        // even if it doesn't convert, such as 0 for a number; only an absent key leaves it empty.
        return Read(key, static_cast<const T*>(nullptr));
    }

    const Json& record;
};

}
