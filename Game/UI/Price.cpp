/*
 * Fills a price's icon, text and colour from the currency kind and what the player's purse holds.
 * The returned answer is the same one that chose the colour.
 */
#include "Game/UI/Price.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

bool ShowPrice(Image* icon, Text* text, E_StackableItemType kind, int64_t amount) {
    bool isAffordable = Purse::CheckStackableItemEnough(kind, amount);
    auto* config = SO_ConfigData::Instance();
    icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(kind));
    text->SetText(std::to_string(amount));
    text->SetColor(isAffordable ? config->Color_White : config->Color_RedError);
    return isAffordable;
}
bool ShowShortPrice(Image* icon, Text* text, E_StackableItemType kind, int64_t amount) {
    // Icon, colour and answer come from ShowPrice; the full number it wrote is then replaced by
    // the short form.
    bool isAffordable = ShowPrice(icon, text, kind, amount);
    text->SetText(Exrensions::To1000KFormat(amount));
    return isAffordable;
}

} // namespace Vantrel
