#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

class DialogTransitioner : public base::Object
{
public:
    explicit DialogTransitioner(Dialog&);
    virtual void TransitionIn(Callback<void()>);
    virtual void TransitionOut(Callback<void()>);
    bool Active() const;
    virtual Vector2 GetTargetPosition() const;
};

}
