#include "game/app/platform/permissions_manager.h"

// There are no permissions to ask for on a desktop: every request is settled at once, and nothing was ever refused.
namespace game
{

bool PermissionsManager::CheckForPermissions(PermissionRequest, Callback<void()> done, bool)
{
    done();
    return false;
}

bool PermissionsManager::HasPermission(std::string_view) const
{
    return false;
}

bool PermissionsManager::WasSavedAsDenied(std::string_view) const
{
    return false;
}

void PermissionsManager::SetController(OstvarsGameController&) { }

}
