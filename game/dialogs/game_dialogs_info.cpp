/*
 * Opens the dialogs that inform the user, such as news, credits and hotkeys. The changelog and the
 * news need the user's data, the others take no arguments. Which layer a dialog uses is fixed in
 * its method: the changelog and the disclaimer go on Dialogs, the rest on DialogsOver.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/info/changelog_dialog.h"
#include "game/dialogs/info/credits_dialog.h"
#include "game/dialogs/info/disclaimer_dialog.h"
#include "game/dialogs/info/hotkeys_dialog.h"
#include "game/dialogs/info/news_dialog.h"
#include "game/dialogs/info/newsletter_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

ChangelogDialog& GameDialogs::ShowChangelogDialog(UserData& user)
{
    return OpenDialog<ChangelogDialog>(UseLayer::Dialogs, user);
}

CreditsDialog& GameDialogs::ShowCreditsDialog()
{
    return OpenDialog<CreditsDialog>(UseLayer::DialogsOver);
}

DisclaimerDialog& GameDialogs::ShowDisclaimerDialog()
{
    return OpenDialog<DisclaimerDialog>(UseLayer::Dialogs);
}

HotkeysDialog& GameDialogs::ShowHotkeysDialog()
{
    return OpenDialog<HotkeysDialog>(UseLayer::DialogsOver);
}

NewsDialog& GameDialogs::ShowNewsDialog(UserData& user)
{
    return OpenDialog<NewsDialog>(UseLayer::DialogsOver, user);
}

NewsletterDialog& GameDialogs::ShowNewsletterDialog()
{
    return OpenDialog<NewsletterDialog>(UseLayer::DialogsOver);
}

}
