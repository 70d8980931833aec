#pragma once

#include "game/battle/forward.h"
#include "game/console/menu/console_sections.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"

namespace game
{

// A page of the patron dialog below its title, larger, and as high as its contents.
class ConsolePatronSection : public ConsoleSection
{
public:
    ConsolePatronSection(std::string_view title, PatronDialogPanel& page);
    void Init(OstvarsGameController& party, PatronDef& patron); // before Layout
    void Refresh(); // shows the patron's amounts anew
    void Update(); // follows when the page has more or less to show
    void Layout(std::int32_t width) override;
    float Height() const override;
    float LeastHeight = 0;

private:
    std::int32_t WantedHeight() const;
    void LayoutPage();

    const Ref<PatronDialogPanel> page;
    float scale = 1;
    std::int32_t pageHeight = 0;
};

}
