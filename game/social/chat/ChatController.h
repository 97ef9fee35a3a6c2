// Connects the chat window of a scene to the ChatModel, which outlasts it.
#pragma once

#include "engine/scene/SceneObject.h"

class ChatUi;

class ChatController : public engine::Component {
public:
    // Set by the scene
    bool _hasGlobalChat = false;  ///< otherwise the chat of the room
    engine::Ref<ChatUi> _chatUI;

    void OnStart() override;
};
