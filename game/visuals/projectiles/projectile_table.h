#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// 134 rows {"arrow", Make<Arrow>}; whoever writes a projectile adds its row.
class ProjectileTable : public base::Object, public base::Singleton<ProjectileTable>
{
public:
};

}
