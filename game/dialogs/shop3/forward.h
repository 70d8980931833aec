#pragma once

namespace game
{

class AbilitiesAttacksDisplay;
class Background;
class BannerDisplay;
class Box;
class CategoryBar;
class CategoryPanel;
class ChestItemPurchaseDisplay;
class ClaimDisplay;
class DescriptionDisplay;
class FiltersDisplay;
class GemItemPurchaseDisplay;
class GraphicDisplay;
class ItemDisplay;
class LimitedTimeDisplay;
class MultiHeroDisplay;
class PackItemPurchaseDisplay;
class PercentOffDisplay;
class PriceDisplay;
class PurchaseDisplay;
class PurchasePanel;
class PurchasedDisplay;
class RarityBackground;
class RemainingStockDisplay;
class Shop3Panel;
class TagsDisplay;
class TextArrowDisplayVertical;
class TitleDisplay;
class ViewDisplay;

}
