/*
 * Opens the collection, the guide quest rewards and the popup for a single item.
 */
#include "game/dialogs/collections/detailed_item_popup.h"
#include "game/dialogs/collections/guide_quest_reward_dialog.h"
#include "game/dialogs/collections/user_collection_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

// openTo is null unless given and is passed on unchecked.
UserCollectionDialog& GameDialogs::ShowCollectionDialog(OstvarsGameController* controller, DataSummaryHandler* openTo)
{
    return OpenDialog<UserCollectionDialog>(engine::UseLayer::Dialogs, controller, openTo);
}

GuideQuestRewardDialog& GameDialogs::ShowGuideQuestRewardDialog(ChestLootList rewards)
{
    return OpenDialog<GuideQuestRewardDialog>(engine::UseLayer::Dialogs, rewards);
}

// The three overloads differ in the definition's type alone, which also selects the matching Show
// in the popup. Another kind of item needs an overload in both places.
DetailedItemPopup& GameDialogs::ShowDetailedItemPopup(HeroSkinDef& skin)
{
    return OpenDialog<DetailedItemPopup>(engine::UseLayer::Dialogs, skin);
}

DetailedItemPopup& GameDialogs::ShowDetailedItemPopup(MonsterDef& monster)
{
    return OpenDialog<DetailedItemPopup>(engine::UseLayer::Dialogs, monster);
}

DetailedItemPopup& GameDialogs::ShowDetailedItemPopup(FamiliarDef& familiar)
{
    return OpenDialog<DetailedItemPopup>(engine::UseLayer::Dialogs, familiar);
}

}
