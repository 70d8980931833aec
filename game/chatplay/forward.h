#pragma once

namespace game
{

class TwitchPlaysHandler;

}
