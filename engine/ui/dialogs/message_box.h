#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

// A message with a green button, a red one, or both. DialogManager::ShowMessageBox shows it.
class MessageBox : public Dialog
{
public:
    explicit MessageBox(Drawable* parentClip) : MessageBox(parentClip, {}) { }

    struct Options {
        std::optional<std::int32_t> width;
        std::optional<std::int32_t> height; // long messages make it higher
        bool overLayer = false; // above everything else
        bool forceNoHide = false; // nothing closes it
        bool instantHide = false;
    };
    // A button without a text is left out; nothing closes a box without buttons. The callback is called before the box
    // hides.
    void Show(std::string_view message, std::string_view okText, std::string_view closeText,
        Callback<void(bool ok)> answered, const Options& options);

    void Hide(bool instant = false) override;
    void Leave() override;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override;

protected:
    struct Measures {
        std::int32_t width = 290;
        std::int32_t height = 170;
        std::string_view font = "Verdana14";
        Vector2 buttonSize{85, 35};
        std::string_view buttonFont = "Zhavarr14";
    };
    MessageBox(Drawable* parentClip, const Measures& measures);
    DrawableButton& CancelButton() { return *cancelButton; }

private:
    void ClickedOK() { Answer(true); }
    void ClickedCancel() { Answer(false); }
    void Answer(bool ok);

    Measures measures;
    Ref<Drawable> background;
    Ref<Drawable> text;
    Ref<DrawableButton> okButton;
    Ref<DrawableButton> cancelButton;
    Callback<void(bool)> callback;
    bool enableHide = true;
    bool instantHide = false;
    std::uint32_t questions = 0; // asked so far
};

}
