// A list with a row for each player, which follows the list of a service.
#pragma once

#include "engine/scene/Template.h"

#include <map>
#include <set>

template <class Row>
class PlayerRows {
public:
    // Set by the scene
    const engine::Template* rowTemplate = nullptr;
    engine::Ref<engine::SceneObject> container;
    engine::Ref<engine::SceneObject> emptyHint;  ///< shown while there is no row; may be missing
    bool newestFirst = false;

    bool IsEmpty() const { return _rows.empty(); }

    /// Creates the row if the player has none yet.
    Row& Of(int64_t playerId) {
        engine::Ref<Row>& row = _rows[playerId];
        if (row) return *row;
        row = rowTemplate->Instantiate(container.Get()).template Get<Row>();
        if (newestFirst) row->Object().SetSiblingIndex(0);
        ShowHint();
        return *row;
    }

    void Remove(int64_t playerId) {
        if (const auto row = _rows.extract(playerId)) row.mapped()->Object().Destroy();
        ShowHint();
    }

    /// Calls `init` with each player and their row, and removes all other rows.
    template <class Players, class Init>
    void Sync(Players&& players, Init init) {
        std::set<int64_t> gone;
        for (const auto& [playerId, row] : _rows) gone.insert(playerId);
        for (const auto& player : players) {
            gone.erase(player.playerId);
            init(Of(player.playerId), player);
        }
        for (const int64_t playerId : gone) Remove(playerId);
    }

private:
    void ShowHint() {
        if (emptyHint) emptyHint->SetActive(_rows.empty());
    }

    std::map<int64_t, engine::Ref<Row>> _rows;
};
