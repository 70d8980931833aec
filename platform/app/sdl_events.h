#pragma once

namespace platform
{

// Turns the SDL events since the last call into input events and events of Application.
void PumpSdlEvents();

}
