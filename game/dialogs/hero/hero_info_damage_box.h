#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace game
{

// A hero's base attack above its ultimate.
class HeroInfoDamageBox : public engine::Drawable
{
public:
    HeroInfoDamageBox();
    void Init(OstvarsGameController&, Hero&);
    virtual void Layout(std::int32_t width, std::int32_t height);
    // The box follows changes of the attacks from AddListeners to RemoveListeners.
    void AddListeners();
    void RemoveListeners();

private:
    Ref<HeroInfoDamageBoxItem> primaryAttack;
    Ref<HeroInfoDamageBoxItem> secondaryAttack;
};

}
