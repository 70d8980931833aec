#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

class PD_GenericProjectile : public Projectile
{
public:
    static void ClearDetailsCache();
    static PD_ParsedDetails& GetParsedDetails(const Json*);

protected:
    virtual void OnTargetDamaged(Target&);
};

}
