#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class DivineFavorScroll;

// The conversion of a favor that doesn't last: the choice into which other one it is converted, or what the last
// conversion brought.
class BlessingConvertPanel : public engine::Drawable
{
public:
    explicit BlessingConvertPanel(Vector2 size);

    void ShowChoice(ResetCurrencyDef& from); // begins with the first target
    void ShowRecord(const ResetCurrencyDef& from, const ConvertData& record);
    void SetNote(std::string_view main, std::string_view secondary);
    void SetCanConvert(bool to);
    void FlashNote(); // red, once
    engine::GamepadElements GamepadElements() const; // of the choice; the button first
    // A favor that is converted into all others has no target.
    Callback<void(ResetCurrencyDef& from, ResetCurrencyDef* to)> OnConvert;

private:
    void ConvertClicked();
    void Chosen(ResetCurrencyDef& target);
    void ShowTarget();
    void Clear();
    void AddTile(const ResetCurrencyDef& favor, std::string_view amount);
    void Layout(std::string_view heading);

    Vector2 size;
    Ref<engine::Drawable> choiceTitle;
    Ref<DivineFavorScroll> choice;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> origin; // on consoles: when a converted favor was to be had
    Ref<engine::UniformScaledGraphic> fromIcon;
    Ref<engine::Drawable> arrow;
    std::vector<Ref<engine::Drawable>> tiles; // what it becomes
    Ref<engine::Drawable> owned;
    Ref<engine::Drawable> noteBox;
    Ref<engine::UniformScaledGraphic> noteMark;
    Ref<engine::Drawable> note;
    engine::SimpleTween noteFlash;
    Ref<engine::Drawable> secondaryNote;
    Ref<engine::DrawableButton> convertButton;
    ResetCurrencyDef* from = nullptr;
    ResetCurrencyDef* to = nullptr;
};

}
