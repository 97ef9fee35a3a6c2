// Reports purchases made with in-game currency to analytics.
#pragma once

#include <optional>
#include <string>

namespace Project::Scripts::Analytics::Facades {

class PurchaseAnalytics {
public:
    /// The type is "soft" for obolins and "hard" for gems.
    static void PurchaseCompleted(const std::string& productId, const std::string& productName,
                                  const std::string& purchaseType, std::optional<double> value = {});
};

}  // namespace Project::Scripts::Analytics::Facades
