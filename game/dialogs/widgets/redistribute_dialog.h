#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/countdown_text.h"

namespace game
{

// Offers to take back what a hero has learned and how far his things were raised, and shows what the player gets for
// it.
class RedistributeDialog : public engine::Dialog
{
public:
    explicit RedistributeDialog(engine::Drawable* parentClip);
    void Show(RedistributeDef& offer); // opens once the server has told how it stands now
    void Hide(bool instant = false) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    // Things below a title, in rows; hidden without any.
    struct Section {
        Ref<engine::Drawable> title;
        std::vector<Ref<engine::Drawable>> items;
    };
    Section AddSection(Symbol key, std::string_view title);
    static void Clear(Section& section);
    static float Place(const Section& section, float y);

    void Refreshed();
    void Add(Section& section, const Ref<engine::Drawable>& item);
    void Layout();

    void AcceptClicked();
    void Accept();
    void Close() { Hide(); }

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> timeLeft;
    Ref<engine::Drawable> description;
    Section losses;
    Section changes;
    Section gains;
    Ref<engine::Drawable> warning;
    Ref<engine::DrawableButton> acceptButton;
    Ref<engine::DrawableButton> closeButton;
    CountdownText countdown;
    std::int32_t heroID = 0;
    Ref<RedistributeDef> offer;
};

}
