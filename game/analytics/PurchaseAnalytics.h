// Tells the analytics what players buy with the money of the game.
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
