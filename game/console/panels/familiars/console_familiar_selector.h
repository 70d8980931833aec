#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/visuals/forward.h"

namespace game
{

class ConsoleBulletList;
class ConsoleFamiliarSection;
class ConsoleSections;

// Asks who shall work at a place, and tells what familiars do there.
class ConsoleFamiliarSelector : public FramedDialog
{
public:
    explicit ConsoleFamiliarSelector(engine::Drawable* parentClip);
    void Show(OstvarsGameController& of, FamiliarSlot& at, std::string_view placeName);
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void FamiliarUnlocked();
    void ListFamiliars();
    void Explain();
    void Layout();
    void Chosen(FamiliarDef& familiar);
    void Assign(FamiliarDef& familiar);

    const Ref<ConsoleSections> list;
    const Ref<ConsoleFamiliarSection> familiars;
    const Ref<engine::Drawable> textFrame, description;
    const Ref<ConsoleBulletList> notes; // what more of them do together
    OstvarsGameController* controller = nullptr;
    Weak<FamiliarSlot> place;
    std::string name; // of the place
};

}
