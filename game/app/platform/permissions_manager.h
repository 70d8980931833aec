/*
 * Callers get their `done` run inside CheckForPermissions, before the call returns to them.
 */
#pragma once

#include "base/singleton.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Nothing in the game makes one yet.
class PermissionsManager : public base::Object, public base::Singleton<PermissionsManager>
{
public:
    // The result is false although `done` has already run, so it doesn't mean that the request is
    // still open.
    bool CheckForPermissions(PermissionRequest, Callback<void()> done, bool userRequested);
    bool HasPermission(std::string_view) const;
    bool WasSavedAsDenied(std::string_view) const;
    void SetController(OstvarsGameController&);
};

struct PermissionRequest {
    std::vector<std::string> Permissions;
    std::string DescTextKey;
    std::string RisksTextKey;
};

}
