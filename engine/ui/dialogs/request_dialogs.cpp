#include "engine/ui/dialogs/request_dialogs.h"

#include "engine/core/text_defines.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"

namespace engine
{

namespace
{

// A class of its own, so that the end of a call never closes another message.
class RetryBox final : public MessageBox
{
public:
    explicit RetryBox(Drawable* parentClip) : MessageBox(parentClip)
    {
        AllowClose = false; // closing it without ending the call would allow a second purchase
    }
};

}

RequestBoxes::Waiting RequestDialogs::ShowWaiting(std::string_view text, float delay)
{
    LoadingTextBox& box = DialogManager::Instance().ShowLoadingTextBox(text, delay, true);
    return {Bind(&box, [&box](std::string_view again) { box.Show(again, 0, false, false); }),
        Bind(&box, [&box] { box.Hide(); })};
}

RequestBoxes::Waiting RequestDialogs::ShowRetry(std::string_view text, Callback<void()> givenUp)
{
    auto& box = DialogManager::Instance().GetDialog<RetryBox>(UseLayer::DialogsOver);
    const std::string cancel = TextDefines::Instance().GetTextDefineByKey("CANCEL_TEXT"_sym, "Cancel");
    box.Show(text, {}, cancel, Bind(&box, [givenUp] { givenUp(); }), {});
    return {{}, Bind(&box, [&box] { box.Hide(); })};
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
