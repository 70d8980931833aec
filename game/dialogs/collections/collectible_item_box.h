#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

#include <variant>

namespace game
{

class Checkmark;
class CollectionsBuyableOriginIndicator;
class CollectionsShopButton;
class SimpleSquare;
enum class BuyableOrigin;

using Collectible = std::variant<FamiliarDef*, HeroSkinDef*>;

// A familiar or a skin. One that the player lacks is grey, and tells where it can be bought. A click shows it large.
class CollectibleItemBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    CollectibleItemBox();
    base::Object& AsObject() override { return *this; }
    void Init(const Collectible& item);
    void Layout(float width, float height);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override; // the glow is larger than the tile

private:
    void Init(FamiliarDef& familiar);
    void Init(HeroSkinDef& skin);
    void Show(std::int32_t graphicID, std::string_view title, std::string_view text, bool isOwned);
    void ShowOffer(std::string ownKey, LootType kind, std::int32_t id, std::optional<BuyableOrigin> origin);
    void ShowShopButton();
    void Clicked();
    void OpenShop();

    Collectible item;
    std::string shopKey; // of what the shop sells now; empty: nothing
    Ref<SimpleSquare> background;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<Checkmark> checkmark;
    Ref<CollectionsShopButton> shopButton;
    bool isSelected = false; // with a gamepad
    Ref<CollectionsBuyableOriginIndicator> originIndicator;
};

}
