/*
 * Hands out random keys and decides who may play: an issued key takes over only when Take sees it,
 * and until then the current one goes on.
 */
#include "playserver/sessions.h"

#include "base/codec.h"

namespace playserver
{

std::int64_t Session::Issue()
{
    std::int64_t key = 0;
    // Zero means no key, and a repeated key couldn't tell two games apart.
    while (key == 0 || key == issued || key == current)
        key = base::RandomNumber();
    issued = key;
    return key;
}

bool Session::Take(std::int64_t key, std::int64_t instance)
{
    if (key == keep)
        return current != 0 && instance == current;
    if (key == noKey) {
        if (current == 0)
            current = Issue();
        return true;
    }
    if (key != issued && key != current)
        return false;
    current = key;
    return true;
}

}
