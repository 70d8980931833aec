/*
 * Runs a screen wipe over a notice and checks by child index that the notice isn't on top of its
 * layer until a message box opens.
 */
#include "game/battle/screen_wipe_effect.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/game_dialogs.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

TEST_F(BattleParty, TheDarkBetweenAreasCoversNoticesButNoDialog)
{
    Logs = false;
    MakeDialogLayers(*root);
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    engine::Drawable& notices = *engine::DialogManager::Instance().DialogOverLayer();
    const auto dark = New<ScreenWipeEffect>(*Party().Controller());
    dark->Start(2, {}, {});
    const auto notice = New<engine::Drawable>();
    notices.addChild(notice);
    // The notice was added after the wipe had started, so something has to move above it during
    // this half second.
    Run(0.5f);
    EXPECT_LT(notices.getChildIndex(notice), notices.NumChildren() - 1);
    GameDialogs::Instance().ShowPrettyMessageBox("Really?", "Yes");
    EXPECT_EQ(notices.getChildIndex(notice), notices.NumChildren() - 1);
    dark->Clear();
}
