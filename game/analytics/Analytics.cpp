/*
 * Passes named values to the SDK layer's AnalyticManager, and drops them while TessaroInit has no
 * instance.
 */
#include "game/analytics/Analytics.h"

#include "game/ads/sdk/TessaroInit.h"

void Analytics::Send(const std::string& name, const std::string& value) {
    if (auto sdk = Tessaro::TessaroInit::Instance()) sdk->AnalyticManager().SendAnalyticCustom(name, value);
}
