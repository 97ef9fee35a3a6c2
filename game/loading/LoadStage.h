// Load stages. The load screen shows each with the text "LoadScreen.Stage." plus its name.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>

enum class LoadStage : int32_t {
    None,
    Sdk,
    Auth,
    Profile,
    Content,
    Prepare,
    Settings,
    Chat,
    SearchServer,
    GameServer,
    EnterRoom,
    RoomScene,
    MapLoad,
    MatchPrepare,
    Reconnect,
    Node,
};
BOOST_DESCRIBE_ENUM(LoadStage, None, Sdk, Auth, Profile, Content, Prepare, Settings, Chat, SearchServer, GameServer,
                    EnterRoom, RoomScene, MapLoad, MatchPrepare, Reconnect, Node)
