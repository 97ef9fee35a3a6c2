// Refreshes a component after every change of the language, until either is gone.
#pragma once

#include "engine/core/Ref.h"
#include "game/localisation/LocalizationManager.h"

#include <functional>

class LocalizationSubscription {
public:
    /// `refresh` is a method of the owner, or a function that receives it.
    template <class T, class Refresh>
    [[nodiscard]] static LocalizationSubscription Subscribe(T& owner, Refresh refresh) {
        LocalizationSubscription made;
        made._subscription =
            LocalizationManager::OnLanguageChanged().Subscribe([owner = engine::Ref<T>(&owner), refresh] {
                if (owner) std::invoke(refresh, *owner);
            });
        return made;
    }

    void Dispose() { _subscription.End(); }

private:
    engine::Subscription _subscription;
};
