#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace engine
{
enum class NumericTextFieldType;
}

namespace game
{

template <class T>
class LabeledControl;

// A form for the projectile of a ranged attack. Its last line is the attack's animation as definitions have it, to be
// copied from there. Any attack with such a projectile can be taken as a start.
class ProjectileDesigner : public DraggableUIBoxContent
{
public:
    static void Show(OstvarsGameController&);

    explicit ProjectileDesigner(OstvarsGameController&);
    Color GetBackgroundColor() const override { return {0.1f, 0.1f, 0.1f, 1}; }
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;

private:
    using Number = LabeledControl<engine::NumericTextField>;
    template <class T>
    using Choice = LabeledControl<engine::DropdownBox<T>>;
    struct NumberRow {
        Ref<Number> control;
        std::string_view caption;
        engine::NumericTextFieldType type;
    };

    template <class T>
    Ref<T> AddRow();
    Ref<Number> AddNumber(std::string_view caption, engine::NumericTextFieldType);
    Ref<engine::TextField> AddText(std::string_view placeholder);
    Ref<TitledCheckbox> AddSwitch(std::string_view title);
    void Fill(const Json& animation);
    void FillTrail(const Json& trail);
    void PresetChosen(AttackDef*);
    void Changed();
    Json Animation() const;
    Json Details() const;
    Json Trail() const;

    std::vector<Ref<engine::Drawable>> rows;
    std::vector<NumberRow> numbers; // the rows that contain numbers
    Ref<Choice<AttackDef*>> preset;
    Ref<Number> shootFrame, shootOffset, targetOffset;
    Ref<Choice<std::string>> tweenFunction;
    Ref<Number> speed, rotationSpeed, arc;
    Ref<TitledCheckbox> autoRotation;
    Ref<Number> graphic, sequence, freezeFrame, tint, hitGraphic;
    Ref<TitledCheckbox> hasTrail;
    Ref<engine::TextField> particles;
    Ref<Number> lifespan, spawnRate, spawnShape;
    Ref<engine::TextField> alphaLerp, scaleLerp;
    Ref<Number> velocity, velocityJitter, rotationJitter, trailTint;
    Ref<engine::TextField> tintLerp;
    Ref<engine::TextField> result;
    Json hitDetails; // of the preset, and without a row of their own
    bool filling = false;
};

}
