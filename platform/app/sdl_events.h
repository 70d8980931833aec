#pragma once

namespace platform
{

// Translates what the machine reports since the last time into input events and the application's own.
void PumpSdlEvents();

}
