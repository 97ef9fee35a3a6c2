/*
 * Keeps a label in step with one resource's amount while the panel is enabled.
 */
#include "game/ui/widgets/ResourcePanel.h"

#include "game/profile/DataBase.h"

static ResourceData& Resources() { return DataBase::PlayerData().progress.resource; }

void ResourcePanel::OnEnable() {
    _changed = Resources().OnResourcesChangedEvent.Subscribe([this] { UpdateView(); });
    // Catches up with changes made while it was not subscribed.
    UpdateView();
}

void ResourcePanel::UpdateView() { _textAmmount->SetText(fmt::format("{}", Resources().GetAmmount(_type))); }
