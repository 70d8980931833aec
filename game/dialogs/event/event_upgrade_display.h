#pragma once

#include "game/dialogs/event/event_content_display.h"

namespace game
{

// Two upgrades of a hero, each with its name and what it does.
class EventUpgradeDisplay : public EventContentDisplay
{
public:
    explicit EventUpgradeDisplay(std::string_view title);
    void Clear();
    void AddUpgrade(std::int32_t graphicID, std::string_view name, std::string_view description);
    void Layout(float width, float height) override;

private:
    struct Words {
        Ref<engine::Drawable> name;
        Ref<engine::Drawable> description;
    };
    std::vector<Words> words; // one for each tile
};

}
