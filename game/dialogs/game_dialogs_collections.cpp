#include "game/dialogs/collections/guide_quest_reward_dialog.h"
#include "game/dialogs/collections/user_collection_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

UserCollectionDialog& GameDialogs::ShowCollectionDialog(OstvarsGameController* controller, DataSummaryHandler* openTo)
{
    return OpenDialog<UserCollectionDialog>(engine::UseLayer::Dialogs, controller, openTo);
}

GuideQuestRewardDialog& GameDialogs::ShowGuideQuestRewardDialog(ChestLootList rewards)
{
    return OpenDialog<GuideQuestRewardDialog>(engine::UseLayer::Dialogs, rewards);
}

}
