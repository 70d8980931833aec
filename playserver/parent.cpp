#include "playserver/parent.h"

#include <csignal>
#include <sys/prctl.h>
#include <unistd.h>

namespace playserver
{

bool EndWithParent(std::int64_t parent)
{
    std::signal(SIGINT, SIG_IGN);
    std::signal(SIGHUP, SIG_IGN);
    return prctl(PR_SET_PDEATHSIG, SIGTERM) == 0 && getppid() == parent;
}

}
