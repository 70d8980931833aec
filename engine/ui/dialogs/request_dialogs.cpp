#include "engine/ui/dialogs/request_dialogs.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/text_defines.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"

namespace engine
{

namespace
{

// One for all calls that are being sent again. A class of its own, so that their end never closes another message.
class RetryBox final : public MessageBox
{
public:
    struct Call : base::Object {
        Callback<void()> GivenUp;
    };

    explicit RetryBox(Drawable* parentClip) : MessageBox(parentClip)
    {
        AllowClose = false; // closing it without ending the call would allow a second purchase
        if (IsConsole())
            CancelButton().SetConsoleButton(GamepadButton::B);
    }

    // Only B gives up: A is pressed again by somebody who wonders why nothing happens.
    GamepadElements GetAllGamepadElements() const override { return {}; }
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override
    {
        return button == GamepadButton::A || MessageBox::OnGamepadOwnerButton(button, mode);
    }

    void Add(Call& call, std::string_view text)
    {
        if (!Active()) {
            calls.clear(); // a reset has closed the box
            const std::string cancel = TextDefines::Instance().GetTextDefineByKey("CANCEL_TEXT"_sym, "Cancel");
            Show(text, {}, cancel, Bind(this, [this](bool) { GiveUp(); }), {});
        }
        calls.emplace_back(&call);
    }
    void Remove(const Call& call)
    {
        if (std::erase(calls, &call) > 0 && calls.empty())
            Hide();
    }

private:
    void GiveUp()
    {
        for (const Ref<Call>& call : std::exchange(calls, {}))
            call->GivenUp();
    }

    std::vector<Ref<Call>> calls;
};

// A box while it shows one call. A reset closes all boxes, and another call may open the same one afterwards.
struct BoxOfCall : base::Object {
    Dialog* box = nullptr; // until it has left

    void Take(Dialog& opened)
    {
        box = &opened;
        box->OnHideFinish.Add(Bind(this, [this] { box = nullptr; }));
    }
    void Hide() const
    {
        if (box)
            box->Hide();
    }
};

}

RequestBoxes::Waiting RequestDialogs::ShowWaiting(std::string_view text, float delay)
{
    const auto call = New<BoxOfCall>();
    call->Take(DialogManager::Instance().ShowLoadingTextBox(text, delay, true));
    const auto showAgain = [call](std::string_view again) {
        if (call->box)
            static_cast<LoadingTextBox*>(call->box)->Show(again, 0, false, false);
        else
            call->Take(DialogManager::Instance().ShowLoadingTextBox(again, 0, true));
    };
    return {Bind(this, showAgain), Bind(this, [call] { call->Hide(); })};
}

RequestBoxes::Waiting RequestDialogs::ShowRetry(std::string_view text, Callback<void()> givenUp)
{
    DialogManager& manager = DialogManager::Instance();
    auto* box = manager.GetActiveDialog<RetryBox>(UseLayer::DialogsOver);
    if (!box || box->IsHiding())
        box = &manager.GetDialog<RetryBox>(UseLayer::DialogsOver);
    const auto call = New<RetryBox::Call>();
    call->GivenUp = std::move(givenUp);
    box->Add(*call, text);
    return {{}, Bind(this, [call, box = Weak<RetryBox>(box)] {
                if (box)
                    box->Remove(*call);
            })};
}

// Above what tells the player to wait for this very call.
void RequestDialogs::ShowMessage(const Message& message)
{
    MessageBox& box
        = DialogManager::Instance().ShowMessageBox(message.Text, message.OKText, message.CloseText, message.Pressed,
            {.width = message.Width, .height = message.Height, .overLayer = true, .forceNoHide = message.StaysOpen});
    box.OnHideFinish.Add(message.Closed);
}

void RequestDialogs::CloseMessage()
{
    if (Dialog* box = DialogManager::Instance().GetActiveDialog<MessageBox>(UseLayer::DialogsOver))
        box->Hide(true);
}

void RequestDialogs::ShowError(std::string_view text, float seconds)
{
    DialogManager::Instance().ShowErrorBox(text, seconds);
}

void RequestDialogs::ShowDownload(std::string_view url, platform::WebRequest& download)
{
    DialogManager::Instance().ShowDownloadingBoxSubtle(url, download, 1, true, false);
}

}
