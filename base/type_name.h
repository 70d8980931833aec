#pragma once

#include <string>

namespace base
{

// The name that the source gives a type, with its namespaces. Takes what typeid(…).name() says.
std::string TypeName(const char* mangled);

}
