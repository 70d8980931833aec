#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/dialogs/hero/formation_description.h"

namespace game
{

// The effects that a hero gives to the formation, and those that he receives.
class FormationDescriptionBox : public engine::Drawable
{
public:
    FormationDescriptionBox();
    void Init(Hero&, OstvarsGameController&, std::int32_t width, std::int32_t height);
    void Hide(); // ends following the hero

private:
    struct Row {
        FormationDescription::CategoryType category{};
        FormationDescription::EffectGroup effects; // none: the header
        bool operator==(const Row&) const = default;
    };

    void Update();
    void AddRows(FormationDescription::CategoryType);
    Ref<engine::Drawable> GetRow(const Row&);
    void ReturnRow(engine::Drawable*);
    void HeightChanged() { heightsChanged = true; }

    FormationAbilityDescriptionContentGenerator generator;
    Ref<engine::ScrollWindow<Row>> scrollWindow;
    Ref<engine::Drawable> nothing;
    Ref<FormationDescription> measured; // never shown
    Ref<FormationDescriptionHeader> measuredHeader; // never shown
    Hero* hero = nullptr;
    OstvarsGameController* controller = nullptr;
    std::int32_t width = 0;
    bool heightsChanged = false;
};

}
