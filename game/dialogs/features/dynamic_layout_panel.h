#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class DynamicLayoutElement;

// The contents of a dialog that the server describes.
class DynamicLayoutPanel : public engine::Drawable
{
public:
    DynamicLayoutPanel();
    void Init(QuellaneGameInstance* party, LayoutDef& layout); // in place of the last one
    void Update(float elapsed);
    LayoutDef* Layout() const { return layout; }
    QuellaneGameInstance* GameInstance() const { return party; }
    Callback<void(LayoutElementActionData&)> ActionHandler; // does what buttons and countdowns ask for
    std::int32_t Showings = 0; // how often the dialog has opened: delayed actions of an earlier time are dropped

private:
    Ref<DynamicLayoutElement> root;
    Ref<LayoutDef> layout;
    Weak<QuellaneGameInstance> party;
};

}
