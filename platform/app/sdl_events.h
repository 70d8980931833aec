#pragma once

namespace platform
{

// Translates what the machine reports since the last time into input events and the application's own. Gamepads are
// opened and closed as they come and go.
void PumpSdlEvents();
void CloseSdlDevices();

}
