#pragma once

#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A favourite formation, by its number. A filled one has to be held for a second.
class ConsoleFormationItem : public engine::DrawableButton
{
public:
    static constexpr std::int32_t FullWidth = 410, FullHeight = 104;

    explicit ConsoleFormationItem(std::int32_t number);
    void Init(OstvarsGameController& controller);
    bool HasFormation() const { return hasFormation; }
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    static std::string Summary(const FormationSaveV2Def& save);

    const std::int32_t number;
    Ref<engine::Drawable> badge;
    Ref<engine::Drawable> summary;
    Ref<engine::Drawable> action; // what A does, beside its sign
    bool hasFormation = false;
};

}
