/*
 * Ties this process to its parent by Linux's parent death signal, and turns SIGTERM into a delayed
 * end.
 */
#include "playserver/parent.h"

#include <csignal>
#include <sys/prctl.h>
#include <unistd.h>

namespace playserver
{

namespace
{

constexpr unsigned secondsForTheLastSave = 5;

}

bool EndWithParent(std::int64_t parent)
{
    std::signal(SIGINT, SIG_IGN);
    std::signal(SIGHUP, SIG_IGN);
    // alarm may be called in a signal handler; SIGALRM then ends the process by its default
    // action.
    std::signal(SIGTERM, [](int) { alarm(secondsForTheLastSave); });
    // The order matters: a parent that died before prctl sends no signal any more, but getppid
    // then names another process and the result is false.
    return prctl(PR_SET_PDEATHSIG, SIGKILL) == 0 && getppid() == parent;
}

}
