/*
 * Opens the prompt that compares two idol amounts and answers with a bool, and the dialog for a
 * redistribute offer. Both go on the Dialogs layer.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/idles_ad_buff_prompt.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/widgets/redistribute_dialog.h"

namespace game
{

IdlesAdBuffPrompt& GameDialogs::ShowIdlesAdBuffPrompt(Quad idols, Quad adIdols, Callback<void(bool)> answered)
{
    return OpenDialog<IdlesAdBuffPrompt>(engine::UseLayer::Dialogs, idols, adIdols, std::move(answered));
}

RedistributeDialog& GameDialogs::ShowRedistributeDialog(RedistributeDef& offer)
{
    return OpenDialog<RedistributeDialog>(engine::UseLayer::Dialogs, offer);
}

}
