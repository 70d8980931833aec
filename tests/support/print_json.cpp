/*
 * Writes Json as its own text and a Symbol as its literal in the source, like "id"_sym.
 */
#include "base/json.h"

#include <ostream>

namespace base
{

void PrintTo(const Json& value, std::ostream* out)
{
    *out << value.Write();
}

void PrintTo(Symbol value, std::ostream* out)
{
    *out << '"' << value.Text() << "\"_sym";
}

}
