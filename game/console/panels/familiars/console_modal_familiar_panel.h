/*
 * Declares the console menu's panel for familiars: one section of familiars and one of places,
 * each filled with groups of entries. EntryOf makes an entry from a familiar or from a place, and
 * Places gathers the groups for the second section. Changed does no rebuilding itself; it raises a
 * flag, and further calls add nothing while the flag is up.
 */
#pragma once

#include "base/subscriptions.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/defs/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// Forward declarations are enough while the methods below only name these types in their
// signatures; code that defines or calls them needs the full types.
class ConsoleFamiliarSection;
class ConsoleSections;
struct ConsoleFamiliarEntry;
struct ConsoleFamiliarGroup;
enum class AssignmentType;

// All familiars, and the places where they may work. Until the player has one, only where they come from.
class ConsoleModalFamiliarPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalFamiliarPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Fill();
    void Changed() { isOutdated = true; }
    FamiliarDisplay& Familiars() const; // of the party

    ConsoleFamiliarEntry EntryOf(FamiliarDef& familiar);
    void Pressed(FamiliarDef& familiar);
    void NextSkin(FamiliarDef& familiar);

    std::vector<ConsoleFamiliarGroup> Places();
    ConsoleFamiliarGroup Places(std::string title, std::initializer_list<AssignmentType> types);
    ConsoleFamiliarEntry EntryOf(FamiliarSlot& place);

    // The references are const, so the sections stay the same objects for the panel's whole life
    // and only their content changes.
    const Ref<ConsoleSections> sections;
    const Ref<ConsoleFamiliarSection> familiars, places;
    const Ref<engine::Drawable> hint;
    base::Subscriptions listen;
    bool isOutdated = false;
};

}
