#pragma once

#include "game/console/menu/console_sections.h"
#include "game/console/panels/familiars/console_familiar_card.h"

namespace game
{

struct ConsoleFamiliarGroup {
    std::string Title; // or none
    std::vector<ConsoleFamiliarEntry> Entries;
};

// Cards of familiars in rows, group by group.
class ConsoleFamiliarSection : public ConsoleSection
{
public:
    explicit ConsoleFamiliarSection(std::string_view title); // or none
    void Fill(std::vector<ConsoleFamiliarGroup> groups); // again whenever something has changed
    void Layout(std::int32_t width) override;
    float Height() const override { return height; }

private:
    struct Group {
        Ref<engine::Drawable> title;
        std::size_t cards; // the number of following cards
    };

    const bool hasTitle;
    std::vector<Group> groups;
    std::vector<Ref<ConsoleFamiliarCard>> cards; // kept by place, so the selection stays
    float width = 0, height = 0;
};

}
