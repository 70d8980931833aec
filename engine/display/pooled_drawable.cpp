#include "engine/display/pooled_drawable.h"

namespace engine
{

void PooledDrawable::Release()
{
    if (!InUse)
        return;
    InUse = false;
    SetX(-1000);
    SetY(-1000);
}

}
