#pragma once

#include "base/date.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

class LootBox;
class PortraitWithText;
struct PlayHistoryIconInfo;

// A row of the journal. It keeps what it shows of an entry, not the entry.
class PlayHistoryListItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    PlayHistoryListItem(const PlayHistoryDef& entry, OstvarsGameController* controller);
    base::Object& AsObject() override { return *this; }

    std::int32_t PlayHistoryId() const { return id; }
    const base::Date& Date() const { return date; }
    void Layout(std::int32_t width);
    std::int32_t FullHeight() const { return height; }
    void CameIntoView(); // what is costly is made now

    // Six cards are shown at a time; the rest come by shifting them.
    engine::GamepadElements LootCards() const;
    void ScrollLoot(std::int32_t by);

    Callback<void(PlayHistoryListItem&)> OnSelected; // by the gamepad
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void AddTitle(std::string_view text, bool isCentered, bool hasBand);
    void AddQuest(std::string_view text);
    void AddIcon(const PlayHistoryIconInfo& icon);
    void AddLoot(OstvarsGameController* controller);
    Ref<engine::DrawableButton> AddArrow(std::int32_t by);
    void ShowLoot();
    void PlaceTitle();
    void PlaceContents(); // below the title, in as many lines as it takes
    void PlacePortraits();

    std::int32_t id;
    base::Date date;
    std::int32_t width = 0;
    std::int32_t height = 0;

    Ref<engine::Drawable> area; // as wide as the list, so that the gamepad goes from row to row
    Ref<engine::Drawable> band;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> questIcon;
    std::vector<Ref<engine::Drawable>> icons;

    ChestLootList loot;
    std::int32_t firstShown = 0;
    std::vector<Ref<LootBox>> cards;
    std::vector<Ref<engine::Drawable>> lootRow; // the cards, perhaps between arrows

    Ref<CinematicSequence> dialogue;
    std::vector<Ref<PortraitWithText>> portraits; // none before it came into view
};

}
