#pragma once

#include "game/hud/topbar/quest_objective_display.h"

namespace game
{

// On consoles: the quest without its picture.
class ConsoleQuestObjectiveDisplay : public QuestObjectiveDisplay
{
public:
    static constexpr std::int32_t BaseWidth = 380;

    explicit ConsoleQuestObjectiveDisplay(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height) override;
    Vector2 QuestIconPosition() const override;

protected:
    void FitDescription() override;

private:
    std::vector<std::string> fonts; // the largest that fits
};

}
