/*
 * Takes the game's switches from the command line once, in the constructor's initializers, and
 * leaves them as plain fields.
 */
#include "game/app/command_line.h"

#include "platform/app/switches.h"

namespace game
{

CommandLine::CommandLine(platform::Switches& line)
    : admin(line.Has("--admin")),
      gamepad(line.Has("--gamepad")),
      lighting(line.Has("--lighting")),
      olderCatchUp(line.Has("--older-catch-up")),
      server(line.Text("--server")),
      scene(line.Text("--scene")),
      journey(line.Text("--journey")),
      pictures(line.Text("--pictures", ".")),
      shot(line.Text("--shot")),
      seconds(line.Number("--seconds", 0, 0, 1e9))
{
    // An absent address stays empty instead of becoming a lone slash; "host/play" becomes
    // "host/play/".
    if (!server.empty() && !server.ends_with('/'))
        server += '/';
}

}
