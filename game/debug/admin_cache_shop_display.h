#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
}

namespace game
{

class ItemDisplay;

// Draws each item of the shop that has neither colours nor fonts, and tells the server those that were found, so that
// players needn't look for them.
class AdminCacheShopDisplay : public engine::Drawable
{
public:
    static void Show(); // does nothing while it is open

    AdminCacheShopDisplay();

private:
    struct Render {
        ShopItemDef* item;
        float scale;
    };

    void CacheShop();
    void ShopLoaded(bool success);
    void ProcessNext();
    void ColorSet(const std::optional<Color>& top, const std::optional<Color>& bottom);
    void TextSet(engine::ScalingText*);
    void CheckDone();
    void Finish();

    Ref<ItemDisplay> itemDisplay;
    std::vector<Render> queue; // the next one last
    Dictionary<std::string, Json> found; // by the items' keys, of all runs
    std::string shown; // the key of the item that is being drawn
    bool colorSet = false;
    bool textSet = false;
    engine::SimpleTimer nextTimer;
};

}
