/*
 * Forward declarations of the shop dialog's display, panel and helper classes, so that headers can
 * name them in parameters, pointers and Ref members without including each other. A source file
 * that creates one of them, calls its methods or derives from it needs that class's own header as
 * well. A class that is renamed or moved to another namespace must be changed here too, or the
 * name here declares a different, undefined type.
 */
#pragma once

namespace game
{

class AbilitiesAttacksDisplay;
class AddChestsDisplay;
class AvailablePacksDisplay;
class ShopBackground;
class BannerDisplay;
class Box;
class BuffItemPurchaseDisplay;
class CategoryBar;
class CategoryPanel;
class ChestItemPurchaseDisplay;
class ClaimDisplay;
class DescriptionDisplay;
class EmergenceEventDisplay;
class EventDisplay;
class FiltersDisplay;
class GemItemPurchaseDisplay;
class GraphicDisplay;
class HeroItemPurchaseDisplay;
class HeroNameDisplay;
class ItemDisplay;
class LimitedTimeDisplay;
class MoreChestsDisplay;
class MultiHeroDisplay;
class MultiPremiumItemPurchaseDisplay;
class PackFeaturedValdrunDisplay;
class PackItemPurchaseDisplay;
class PackRow;
class PassDisplay;
class PassPlusDisplay;
class PercentOffDisplay;
class PityTimerDisplay;
class PriceDisplay;
class PurchaseDisplay;
class PurchasePanel;
class PurchasedDisplay;
class RarityBackground;
class RemainingStockDisplay;
class RewardDisplay;
class SeasonPassDisplay;
class SeasonPassPurchaseDisplay;
class SeasonValdrunDisplayItem;
class ShinyDisplay;
class Shop3Panel;
class ShopCurrencyDisplay;
class SpotlightDisplay;
class TagsDisplay;
class TextArrowDisplayVertical;
class TitleDisplay;
class TypeDisplay;
class ViewDisplay;
class WildOfferDisplay;

}
