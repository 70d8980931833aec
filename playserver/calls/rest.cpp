#include "playserver/calls.h"

namespace playserver
{

Json Noted(Visit&)
{
    return Accept();
}

}
