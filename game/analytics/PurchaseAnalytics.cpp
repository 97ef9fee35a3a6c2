/*
 * Sends each purchase to two destinations: RAnalytics gets the flat properties and the optional
 * value, while AppMetrica gets the item nested under the purchase type, without the name or value.
 */
#include "game/analytics/PurchaseAnalytics.h"

#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"

namespace Project::Scripts::Analytics::Facades {

void PurchaseAnalytics::PurchaseCompleted(const std::string& productId, const std::string& productName,
                                          const std::string& purchaseType, std::optional<double> value) {
    RAnalytics::Track(
        RAnalyticsEventName::PurchaseCompleted, AnalyticsCategories::PurchaseSimple,
        {.value = value,
         .properties = {{"product_id", productId}, {"product_name", productName}, {"purchase_type", purchaseType}}});
    engine::Json attributes;
    // Empty texts become "unknown" only for AppMetrica; the RAnalytics event above keeps them
    // empty.
    attributes["item"] = productId.empty() ? "unknown" : productId;
    AppMetricaEvents::Send(AppMetricaEventName::Purchase,
                           AppMetricaEvents::Under(purchaseType.empty() ? "unknown" : purchaseType, attributes));
}

}  // namespace Project::Scripts::Analytics::Facades
