/*
 * Declares the section with a hero's formation effects. Its two categories have the same structure
 * and differ in type and texts; the generator is filled only during Init, while the rows stay
 * until the next one.
 */
#pragma once

#include "game/console/panels/heroes/console_valdrun_info_panel.h"
#include "game/dialogs/hero/formation_ability_description_content_generator.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

// The effects that a hero receives from others of the formation, and what he gives them.
class ConsoleValdrunInfoFormationPanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoFormationPanel();
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Clear() override;
    void Layout(std::int32_t width) override;

private:
    using Generator = FormationAbilityDescriptionContentGenerator;

    // The line in nothing is visible only while rows shows none.
    struct Category {
        Generator::CategoryType type;
        Ref<engine::Drawable> title;
        Ref<engine::Drawable> nothing;
        ConsoleInfoRows<FormationDescription> rows;
    };
    Category MakeCategory(Generator::CategoryType type, std::string_view title, std::string_view nothing);
    void Fill(Category& category, OstvarsGameController& controller, Hero& hero);
    void RowResized();

    Category incoming, outgoing;
    Generator generator;
    // Kept from the last Layout, so that RowResized can repeat it; 0 before the first.
    std::int32_t width = 0;
};

}
