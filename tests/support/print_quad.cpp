// A source of its own, because tests of base/ aren't linked to engine/.
#include "engine/foundation/quad.h"

#include <ostream>

namespace engine
{

void PrintTo(Quad value, std::ostream* out)
{
    *out << value.ToString(QuadrupleStringFormat::ScientificExact);
}

}
