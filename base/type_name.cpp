/*
 * Demangles a type name through the C++ ABI, or returns it unchanged if that fails.
 */
#include "base/type_name.h"

#include <cxxabi.h>
#include <memory>

namespace base
{

std::string TypeName(const char* mangled)
{
    const std::unique_ptr<char, void (*)(void*)> readable(
        abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    return readable ? readable.get() : mangled;
}

}
